import { type InState, recordList } from '../recordKind'

/** A receipt for a bank line. Its file lies on the device under `blobKey` and, once sent, in the cloud. */
export interface BankTransactionAttachment {
  id: string
  userId: string
  txId: string
  fileName?: string
  mimeType: string
  blobKey: string
  /** By it the same file is found again. */
  sha256: string
  bytes?: number
  storagePath: string | null
  uploadStatus: 'pending' | 'synced' | 'error'
  lastError: string | null
  uploadAttempts: number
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
    bookkeeping: ['uploadStatus', 'lastError', 'uploadAttempts', 'storagePath'],
    refersTo: { txId: 'bankTransactions', userId: null },
  },
)
