import { record } from '@/shared/utils/shape'
import { preferenceSection } from '../../recordSection'

/** Which tours this person has taken, on all devices. */
export interface TourMemory {
  completed_walkthroughs?: string[]
  /** The step at which each tour was left. */
  tour_progress?: Readonly<Record<string, string>>
  /** Tours that were offered and answered, with yes or no. */
  answered?: string[]
}

declare module '@/data/records/preferences' {
  interface Preferences {
    tours?: TourMemory
  }
}

export const tours = preferenceSection('tours', { read: record })
