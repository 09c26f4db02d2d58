import type { Changes } from '@/data/changes'
import { attachedTo } from '@/data/receipts/attachedTo'
import { receiptNameOf, receiptPathOf } from '@/data/receipts/receiptPaths'
import { keepReceipt, readReceipt } from '@/data/receipts/services/receiptFiles'
import { type CashBookEntry, cashBookEntries } from '@/data/records/cashBookEntries'
import { generateId } from '@/shared/utils/generateId'
import { inOneStep, updateRecord } from '../records'

/** Keeps the receipt of an entry that stands for no document, also of a locked one. Throws a `ReceiptError`. */
export async function attachToEntry(id: string, file: File): Promise<true> {
  // Another receipt is another file: the cloud never has to ask which one it holds.
  const kept = await keepReceipt(file, generateId())
  updateRecord(cashBookEntries, id, {
    attachmentBlobKey: receiptNameOf(receiptPathOf(kept.attachmentUrl) ?? ''),
    attachmentMimeType: kept.attachmentMimeType,
  })
  return true
}

/** The file stays for as long as somebody can undo it. */
export const detachFromEntry = (id: string, description: string): Changes =>
  inOneStep(
    () => void updateRecord(cashBookEntries, id, { attachmentBlobKey: null, attachmentMimeType: null }),
    { description },
  )

export const readEntryReceipt = ({ attachmentBlobKey, attachmentMimeType }: CashBookEntry) =>
  readReceipt(attachedTo({ blobKey: attachmentBlobKey ?? '', mimeType: attachmentMimeType ?? '' }))
