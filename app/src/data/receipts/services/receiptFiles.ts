import { paperTypeOf } from '@common/fileType'
import { toHex } from '@common/toHex'
import type { Expense } from '@/data/records/expenses'
import { shrinkPaper } from '@/shared/services/imageProcessor'
import { reportWarn } from '@/shared/services/logger'
import { readStoredFile, writePrivateFile } from '@/shared/services/privateFiles'
import { receiptPathOf, receiptReference } from '../receiptPaths'
import { findCloudReceipt } from './cloudReceipts'

/** What an expense says of its receipt. */
export type ReceiptFields = Required<
  Pick<Expense, 'attachmentUrl' | 'attachmentMimeType' | 'attachmentBytes' | 'attachmentSha256'>
>

/** Says which rule a file breaks. */
export class ReceiptError extends Error {
  readonly reason: 'tooLarge' | 'type' | 'empty'

  constructor(reason: ReceiptError['reason']) {
    super(`Not a receipt: ${reason}`)
    this.reason = reason
  }
}

const largestBytes = 25 * 1024 * 1024
/** A photo becomes smaller before it is kept. */
const largestPhoto = 100 * 1024 * 1024

const endings: Readonly<Record<string, string>> = {
  'application/pdf': 'pdf',
  'image/jpeg': 'jpg',
  'image/png': 'png',
  'image/webp': 'webp',
  'image/heic': 'heic',
  'image/gif': 'gif',
  'application/xml': 'xml',
}

/** The type by a file's content: names and types are what somebody wrote. Null for what is no receipt. */
async function typeOf(file: Blob): Promise<string | null> {
  const type = paperTypeOf(new Uint8Array(await file.slice(0, 1024).arrayBuffer()))
  return type && Object.hasOwn(endings, type) ? type : null
}

/** The hash by which the same file is found again, also after its picture became smaller. */
export const hashBlobSha256 = async (file: Blob): Promise<string> =>
  toHex(new Uint8Array(await crypto.subtle.digest('SHA-256', await file.arrayBuffer())))

async function asKept(file: Blob, type: string): Promise<Blob> {
  const kept = new Blob([file], { type })
  if (!type.startsWith('image/')) return kept
  return shrinkPaper(kept).catch((error: unknown) => {
    reportWarn({ message: 'The photo of a receipt is kept as it came', error, source: 'keepReceipt' })
    return kept
  })
}

/** Keeps a receipt on this device, in place of the one that the expense had. Throws a `ReceiptError` on anything else. */
export async function keepReceipt(file: Blob, expenseId: string): Promise<ReceiptFields> {
  if (!file.size) throw new ReceiptError('empty')
  if (file.size > largestPhoto) throw new ReceiptError('tooLarge')
  const type = await typeOf(file)
  if (!type) throw new ReceiptError('type')
  const kept = await asKept(file, type)
  if (kept.size > largestBytes) throw new ReceiptError('tooLarge')
  const attachmentUrl = receiptReference(expenseId, endings[kept.type] ?? 'jpg')
  await writePrivateFile(receiptPathOf(attachmentUrl) as string, kept)
  return {
    attachmentUrl,
    attachmentMimeType: kept.type,
    attachmentBytes: kept.size,
    attachmentSha256: await hashBlobSha256(file),
  }
}

export type Attached = Pick<Expense, 'attachmentUrl' | 'attachmentBytes' | 'attachmentMimeType'>

/** Whether a file is the receipt that the expense means now, and not the one before it. */
export const isWhole = (file: Blob | null, { attachmentBytes }: Attached): file is Blob =>
  file !== null && (attachmentBytes === undefined || file.size === attachmentBytes)

/** Reads what is on this device. Another device may have replaced the receipt since: then it is not the one. */
export async function readStoredReceipt(expense: Attached): Promise<Blob | null> {
  const path = receiptPathOf(expense.attachmentUrl)
  const stored = path && (await readStoredFile(path))
  return stored && isWhole(stored, expense) ? stored : null
}

const asItIs = async (file: Blob): Promise<Blob> =>
  new Blob([file], { type: (await typeOf(file)) ?? 'application/octet-stream' })

/** The receipt of an expense, from the cloud where this device lacks it. It opens as what its content is. */
export async function readReceipt(expense: Attached): Promise<Blob | null> {
  const path = receiptPathOf(expense.attachmentUrl)
  if (!path) return null
  let file = await readStoredReceipt(expense)
  if (!file) {
    const found = await findCloudReceipt(path).catch(() => null) // without a network it stays away
    if (found && isWhole(found, expense)) await writePrivateFile(path, found)
    file = found ?? (await readStoredFile(path))
  }
  return file && asItIs(file)
}

/** What somebody else has handed in. It stays theirs: this device keeps no copy. */
export async function readHandedInReceipt(uid: string, expense: Attached): Promise<Blob | null> {
  const path = receiptPathOf(expense.attachmentUrl)
  const file = path && (await findCloudReceipt(path, uid))
  return file ? asItIs(file) : null
}
