import { record } from '@/shared/utils/shape'
import { preferenceSection } from '../../recordSection'

declare module '@/data/records/preferences' {
  interface Preferences {
    /** Ids of people who asked to be forgotten, with the day "YYYY-MM-DD" on which that was done. */
    erasedContacts?: Readonly<Record<string, string>>
  }
}

export const erasedContacts = preferenceSection('erasedContacts', {
  read: (stored) => record(stored) as Record<string, string>,
})
