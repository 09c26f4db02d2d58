import { rowsOf } from '@/shared/utils/shape'
import { preferenceSection } from '../../recordSection'

export interface PinnedSearch {
  id: string
  label: string
  query: string
  /** ISO 8601. */
  createdAt: string
}

declare module '@/data/records/preferences' {
  interface Preferences {
    /** Searches of the gear list that stand beside its search field. */
    pinnedGearSearches?: PinnedSearch[]
  }
}

export const pinnedGearSearches = preferenceSection('pinnedGearSearches', {
  read: rowsOf<PinnedSearch>,
})
