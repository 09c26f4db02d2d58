import type { BankTransactionAttachment } from '@/data/records/bankTransactionAttachments'
import type { Expense } from '@/data/records/expenses'
import { receiptReference } from './receiptPaths'

/** Receipts of bank lines and cash entries lie among those of expenses, and go to the cloud with them. */
export function attachedTo({
  blobKey,
  bytes,
  mimeType,
}: Pick<BankTransactionAttachment, 'blobKey' | 'mimeType'> & { bytes?: number | undefined }): Pick<
  Expense,
  'attachmentUrl' | 'attachmentMimeType' | 'attachmentBytes'
> {
  const [id = '', ending = ''] = blobKey.split('.')
  return {
    attachmentUrl: receiptReference(id, ending),
    attachmentMimeType: mimeType,
    ...(bytes !== undefined && { attachmentBytes: bytes }),
  }
}
