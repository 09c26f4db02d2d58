import type { SpesenSettings, SpesenTrip } from '@/data/billing'
import { preferenceSection } from '../../recordSection'

declare module '@/data/records/preferences' {
  interface Preferences {
    /** How trips follow from travel days; read it with `normalizeSpesenSettings`. */
    spesenAutomation?: Partial<SpesenSettings>
    /** The one trip that is going on, or waits to be booked. */
    spesenActiveTrip?: SpesenTrip | null
  }
}

export const spesenAutomation = preferenceSection('spesenAutomation')
export const spesenActiveTrip = preferenceSection('spesenActiveTrip', {
  refersTo: {
    openedFromEntryId: 'timeEntries',
    openedFromProjectId: 'timesheetProjects',
    lodgingExpenseId: 'expenses',
  },
})
