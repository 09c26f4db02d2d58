import { isCashEntryLocked } from '../cashbook/isCashEntryLocked'
import type { CashEntryChange } from '../cashbook/withTrail'
import { type InState, recordList } from '../recordKind'
import { guardCashBookEntries } from './guards/finalizedInvoiceGuard'

export const cashEntryTypes = ['income', 'expense', 'deposit', 'withdrawal', 'transfer'] as const
export type CashEntryType = (typeof cashEntryTypes)[number]

interface CashEntryEvent {
  id: string
  at: string
  byUid?: string | null
  action: string
  detail?: string | null
  /** Of an edit. */
  changes?: readonly CashEntryChange[]
}

/** One line of a cash book. */
export interface CashBookEntry {
  id: string
  registerId: string
  companyId?: string | null
  /** Without gaps within a register, in the order of recording. */
  belegNr: number
  /** "YYYY-MM-DD", the day on which the cash moved. */
  entryDate: string
  direction: 'in' | 'out'
  type: CashEntryType
  description: string
  counterparty: string | null
  /** Never below 0: the direction gives the sign. */
  amountGross: number
  /** Of own income and expenses alone; below 0 on a reversal. */
  netAmount: number | null
  vatAmount: number | null
  /** In percent. */
  vatRate: number | null
  categoryId: string | null
  /** A reflection shows what an expense or an invoice did to the till; for taxes only that one counts. */
  sourceType: 'native' | 'expenseReflection' | 'invoiceReflection'
  /** The expense or invoice of a reflection. */
  sourceId: string | null
  /** Which of its payments, where there are several. */
  sourcePart?: string | null
  isReversal: boolean
  reversalOfId: string | null
  reversalReason: string | null
  /** From then on it no longer changes. Older entries say so by `festgeschrieben` alone. */
  immutableSince: string | null
  festgeschrieben?: boolean
  /** What it said when it was locked. */
  lockedSnapshot: object | null
  /** Never exported. */
  userNotes: string | null
  attachmentBlobKey?: string | null
  attachmentMimeType?: string | null
  /** Only ever grows. */
  statusEvents: readonly CashEntryEvent[]
  createdAt: string
  updatedAt: string
}

export { isCashEntryLocked }

declare module '@/types/appState' {
  interface AppState {
    cashBookEntries: InState<typeof cashBookEntries>
  }
}

const openWhenLocked = ['userNotes', 'attachmentBlobKey', 'attachmentMimeType', 'updatedAt']

export const cashBookEntries = recordList<CashBookEntry>('cashBookEntries', {
  isLong: true,
  keepsDeleted: true,
  guard: {
    concerns: 'removals',
    restore: (records, read, reason) => guardCashBookEntries(records, reason, read),
  },
  isLocked: (entry, field) => isCashEntryLocked(entry) && !openWhenLocked.includes(field),
  // Two devices that write into one till give the same number twice; `renumberDoubled` settles that.
  bookkeeping: ['belegNr', 'createdAt', 'immutableSince', 'festgeschrieben', 'lockedSnapshot'],
  texts: { counterparty: 'line', userNotes: 'lines', reversalReason: 'line' },
  refersTo: {
    registerId: 'cashRegisters',
    companyId: 'companies',
    categoryId: 'expenseCategories',
    sourceId: null, // an expense or an invoice, as `sourceType` says
    reversalOfId: 'cashBookEntries',
  },
})
