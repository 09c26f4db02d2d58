import type { GearEvent } from '@common/calendar/entries'
import { type InState, recordList } from '../recordKind'

/** Something in the life of a piece of own gear, such as a repair. */
export interface OwnedGearTimelineEvent extends GearEvent {
  notes?: string
  cost?: number | null
  /** The planned work of the item that was done with it. */
  planned_work?: string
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
  refersTo: {
    invoice_id: 'invoices',
    owned_gear_id: 'ownedGear',
    project_id: 'projects',
    transaction_id: 'rentalTransactions',
  },
})
