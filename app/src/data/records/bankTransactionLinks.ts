import { type InState, recordList } from '../recordKind'

/** Why a document fits a payment, one for each criterion. */
export interface MatchReason {
  criterion: string
  weight: number
  hit: boolean
  contribution: number
}

/** Says which document a payment settles. One payment may settle several, and one document have several payments. */
export interface BankTransactionLink {
  id: string
  transactionId: string
  entityType: 'invoice' | 'expense' | 'mahnung'
  /** Id of the invoice or expense. A reminder ("mahnung") has none of its own: here stands its invoice. */
  entityId: string
  /** Place of the reminder among those of its invoice; null for an invoice or expense. */
  mahnungIndex: number | null
  /** The document's part of the payment, never below 0: the bank line says whether money came or went. */
  allocatedAmount: number
  /** What the customer kept for paying early, written off beside the payment. */
  discountApplied: number
  discountKind: 'skonto' | null
  linkType: 'auto' | 'manual'
  userOverride: boolean
  matchScore: number | null
  matchReasons: readonly MatchReason[]
  linkedAt: string
}

declare module '@/types/appState' {
  interface AppState {
    bankTransactionLinks: InState<typeof bankTransactionLinks>
  }
}

export const bankTransactionLinks = recordList<BankTransactionLink>('bankTransactionLinks', {
  isLong: true,
  keepsDeleted: true,
  editedAt: 'linkedAt',
  bookkeeping: ['linkedAt', 'matchScore', 'matchReasons', 'linkType', 'userOverride'],
  refersTo: {
    transactionId: 'bankTransactions',
    entityId: null, // an invoice or an expense, as `entityType` says
  },
})
