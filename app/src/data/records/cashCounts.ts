import { type InState, recordList } from '../recordKind'

/** What somebody counted in a till. It never changes: whoever counts again writes another one. */
export interface CashCount {
  id: string
  uid: string
  registerId: string
  /** "YYYY-MM-DD" */
  countDate: string
  /** Pieces by value in euros, such as "0.5". */
  denominations: Readonly<Record<string, number>>
  countedTotal: number
  /** What the till should hold on that day, by its book. */
  computedTotal: number
  /** Counted sum less the computed one. */
  difference: number
  /** The entry that booked the difference. */
  correctionEntryId: string | null
  note: string | null
  createdAt: string
}

declare module '@/types/appState' {
  interface AppState {
    cashCounts: InState<typeof cashCounts>
  }
}

export const cashCounts = recordList<CashCount>('cashCounts', {
  keepsDeleted: true,
  isLocked: ({ correctionEntryId }, field) => field !== 'correctionEntryId' || !!correctionEntryId,
  refersTo: { registerId: 'cashRegisters', correctionEntryId: 'cashBookEntries' },
})
