import { type InState, recordList } from '../recordKind'

/**
 * A receipt for a bank line. Its file lies beside those of expenses, under `blobKey`, and goes to the cloud with them.
 */
export interface BankTransactionAttachment {
  id: string
  userId: string
  txId: string
  fileName?: string
  mimeType: string
  blobKey: string
  /** Hash of the file: the same receipt, added again, is recognized by it. */
  sha256: string
  bytes?: number
  deletedAt: string | null
  createdAt?: string
  updatedAt?: string
}

declare module '@/types/appState' {
  interface AppState {
    bankTransactionAttachments: InState<typeof bankTransactionAttachments>
  }
}

export const bankTransactionAttachments = recordList<BankTransactionAttachment>(
  'bankTransactionAttachments',
  {
    isLong: true,
    keepsDeleted: true,
    refersTo: { txId: 'bankTransactions', userId: null },
  },
)
