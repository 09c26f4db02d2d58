import { actingUid } from '@/data/auth'
import { attachedTo } from '@/data/receipts/attachedTo'
import { hashBlobSha256, keepReceipt, readReceipt } from '@/data/receipts/services/receiptFiles'
import {
  type BankTransactionAttachment,
  bankTransactionAttachments,
} from '@/data/records/bankTransactionAttachments'
import { generateId } from '@/shared/utils/generateId'
import { nowIso } from '@/shared/utils/plain'
import { addRecord, getLoaded, inOneStep, updateRecord } from '../records'

/** Keeps a receipt for a bank line. False where it has this very file already. Throws a `ReceiptError`. */
export async function attachToLine(txId: string, file: File): Promise<boolean> {
  const sha256 = await hashBlobSha256(file)
  const isThere = getLoaded(bankTransactionAttachments).some(
    (other) => other.txId === txId && other.sha256 === sha256 && !other.deletedAt,
  )
  if (isThere) return false
  const id = generateId()
  const { attachmentUrl = '', attachmentMimeType, attachmentBytes } = await keepReceipt(file, id)
  addRecord(bankTransactionAttachments, {
    id,
    txId,
    sha256,
    userId: actingUid(),
    fileName: file.name,
    deletedAt: null,
    createdAt: nowIso(),
    mimeType: attachmentMimeType ?? file.type,
    bytes: attachmentBytes ?? file.size,
    blobKey: attachmentUrl.slice(attachmentUrl.lastIndexOf('/') + 1),
  })
  return true
}

/** The file stays for as long as somebody can undo it. */
export const detachFromLine = (id: string, description: string) =>
  inOneStep(() => void updateRecord(bankTransactionAttachments, id, { deletedAt: nowIso() }), { description })

export const readAttachment = (attachment: BankTransactionAttachment) => readReceipt(attachedTo(attachment))
