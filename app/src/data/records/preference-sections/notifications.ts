import { isRecord } from '@/shared/utils/plain'
import { preferenceSection } from '../../recordSection'

/** How this person is told of things, on all devices. */
export interface NotificationPreferences {
  /** How long a message in the corner stays, in milliseconds. */
  duration?: number
  sound?: boolean
  /** How much a person is told, from 0, quiet, to 2. */
  noiseLevel?: number
  /** Categories whose messages only stand in the list. */
  muted?: string[]
  /** Likewise, of categories that came later. Without it they follow "projects". */
  mutedTalk?: string[]
  /** Categories that ring on no device. Without it these are the muted ones. */
  mutedOnDevices?: string[]
}

declare module '@/data/records/preferences' {
  interface Preferences {
    notifications?: NotificationPreferences
  }
}

export const notifications = preferenceSection('notifications', {
  read: (stored): NotificationPreferences => (isRecord(stored) ? stored : {}),
})
