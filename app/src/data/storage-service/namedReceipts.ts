import { allMailFiles } from '@/data/companies'
import { storageNames } from '@/shared/services/storageNames'
import { isRecord } from '@/shared/utils/plain'

/** Receipts of bank lines and cash entries lie beside those of expenses, under their key alone. */
export const receiptPath = (blobKey: string) =>
  `${storageNames.folders.receipts}/${blobKey.replaceAll('/', '')}`

const namedReceipts = { bankTransactionAttachments: 'blobKey', cashBookEntries: 'attachmentBlobKey' }

/** Files that go with the mails of invoices. */
const mailKeysOf = (state: unknown): string[] =>
  isRecord(state) ? allMailFiles(state).map(({ blobKey }) => blobKey) : []

export const receiptKeysOf = (state: unknown): Set<string> =>
  new Set([
    ...mailKeysOf(state),
    ...Object.entries(namedReceipts).flatMap(([kind, field]) => {
      const list = isRecord(state) ? state[kind] : null
      return (Array.isArray(list) ? list : []).flatMap((entry) => {
        const key = isRecord(entry) && !entry.deletedAt && entry[field]
        return typeof key === 'string' && key ? key : []
      })
    }),
  ])
