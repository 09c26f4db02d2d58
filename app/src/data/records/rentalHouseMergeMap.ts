import { withFields } from '@/shared/utils/shape'
import { type InState, recordList } from '../recordKind'

/** A rental house that went into another one. References to the first lead to the second. */
export interface RentalHouseMerge {
  /** Equals `from_house_id`: two devices that note the same merge make one record. */
  id: string
  from_house_id: string
  to_house_id: string
  merged_at?: string
  reason?: string
}

declare module '@/types/appState' {
  interface AppState {
    rentalHouseMergeMap: InState<typeof rentalHouseMergeMap>
  }
}

export const rentalHouseMergeMap = recordList<RentalHouseMerge>('rentalHouseMergeMap', {
  refersTo: { from_house_id: 'userRentalHouses', to_house_id: 'userRentalHouses' },
  read: (stored) => withFields(stored, { id: stored.id || stored.from_house_id }),
})
