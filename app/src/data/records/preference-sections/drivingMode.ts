import { type DrivingReminderSettings, normalizeDrivingReminders } from '@/data/agenda'
import { preferenceSection } from '../../recordSection'

declare module '@/data/records/preferences' {
  interface Preferences {
    drivingMode?: DrivingReminderSettings
  }
}

export const drivingMode = preferenceSection('drivingMode', { read: normalizeDrivingReminders })
