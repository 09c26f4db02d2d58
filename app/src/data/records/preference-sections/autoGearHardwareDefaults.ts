import type { HardwareDefaults } from '@/types'
import { record } from '../../normalizers/shape'
import { preferenceSection } from '../../recordSection'

declare module '@/data/records/preferences' {
  interface Preferences {
    autoGearHardwareDefaults?: Partial<HardwareDefaults>
  }
}

export const autoGearHardwareDefaults = preferenceSection('autoGearHardwareDefaults', { read: record })
