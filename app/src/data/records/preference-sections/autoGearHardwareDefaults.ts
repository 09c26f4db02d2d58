import { record } from '@/shared/utils/shape'
import type { HardwareDefaults } from '@/types'
import { preferenceSection } from '../../recordSection'

declare module '@/data/records/preferences' {
  interface Preferences {
    autoGearHardwareDefaults?: Partial<HardwareDefaults>
  }
}

export const autoGearHardwareDefaults = preferenceSection('autoGearHardwareDefaults', { read: record })
