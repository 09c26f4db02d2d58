import { withFields } from '@/shared/utils/shape'
import { type InState, recordList } from '../recordKind'

/** A contact that went into another one. References to the first lead to the second. */
export interface ContactMerge {
  /** Equals `from_contact_id`: two devices that note the same merge make one record. */
  id: string
  from_contact_id: string
  to_contact_id: string
  merged_at?: string
}

declare module '@/types/appState' {
  interface AppState {
    contactMergeMap: InState<typeof contactMergeMap>
  }
}

export const contactMergeMap = recordList<ContactMerge>('contactMergeMap', {
  refersTo: { from_contact_id: 'contacts', to_contact_id: 'contacts' },
  read: (stored) => withFields(stored, { id: stored.id || stored.from_contact_id }),
})
