import { type InState, recordList } from '../recordKind'

/** What happened, or will happen, to a piece of owned gear. */
export interface OwnedGearTimelineEvent {
  id: string
  owned_gear_id?: string | null
  project_id?: string | null
  /** The sub-rental that it belongs to. */
  transaction_id?: string | null
  event_type: string
  /** Calendar days "YYYY-MM-DD", or times. */
  start_date?: string
  end_date?: string | null
  notes?: string
  cost?: number | null
  revenue?: number | null
  updatedAt?: string
}

declare module '@/types/appState' {
  interface AppState {
    timelineEvents: InState<typeof timelineEvents>
  }
}

export const timelineEvents = recordList<OwnedGearTimelineEvent>('timelineEvents', {
  goesWith: null, // the life of a piece of gear, with what it cost and earned
  refersTo: { owned_gear_id: 'ownedGear', project_id: 'projects', transaction_id: 'rentalTransactions' },
})
