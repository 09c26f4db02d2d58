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
  /** What an edit changed, each value before and after. */
  changes?: readonly CashEntryChange[]
}

/** One line of a cash book. */
export interface CashBookEntry {
  id: string
  registerId: string
  companyId?: string | null
  /** Number of the entry, without gaps within a register, in the order of recording. */
  belegNr: number
  /** "YYYY-MM-DD", the day on which the cash moved. */
  entryDate: string
  direction: 'in' | 'out'
  type: CashEntryType
  description: string
  counterparty: string | null
  /** The amount is never below 0: `direction` says whether money came or went. */
  amountGross: number
  /** Only own income and expenses have net and VAT; an entry that reverses another one has them below 0. */
  netAmount: number | null
  vatAmount: number | null
  /** A percentage, such as 19. */
  vatRate: number | null
  categoryId: string | null
  /** A reflection shows what an expense or an invoice did to the till; taxes are counted there, not here. */
  sourceType: 'native' | 'expenseReflection' | 'invoiceReflection'
  /** The expense or invoice that a reflection shows. */
  sourceId: string | null
  /** Which payment of the invoice or expense a reflection shows, where there are several. */
  sourcePart?: string | null
  /**
   * Why a reflection has a day of its own: the locked entry that it stands for since its document was corrected, or what had
   * closed the day of its document.
   */
  correctsId?: string | null
  /**
   * The day of such a reflection once more: earlier versions of the application put it back on the day of its document, as
   * soon as they hear of it.
   */
  openDay?: string
  isReversal: boolean
  reversalOfId: string | null
  reversalReason: string | null
  /** From this time on the entry no longer changes. Older entries say so by `festgeschrieben` alone. */
  immutableSince: string | null
  festgeschrieben?: boolean
  /** What the entry said when it was locked. */
  lockedSnapshot: object | null
  /** A note for oneself, which the exported cash book leaves out. */
  userNotes: string | null
  attachmentBlobKey?: string | null
  attachmentMimeType?: string | null
  /** What happened to the entry. Events are only ever added. */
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
  bookkeeping: ['belegNr', 'createdAt', 'openDay', 'immutableSince', 'festgeschrieben', 'lockedSnapshot'],
  texts: { counterparty: 'line', userNotes: 'lines', reversalReason: 'line' },
  refersTo: {
    registerId: 'cashRegisters',
    companyId: 'companies',
    categoryId: 'expenseCategories',
    sourceId: null, // an expense or an invoice, as `sourceType` says
    reversalOfId: 'cashBookEntries',
    correctsId: 'cashBookEntries',
  },
})
