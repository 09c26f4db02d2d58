import { hashBlobSha256, keepReceipt } from '@/data/receipts/services/receiptFiles'
import type { Expense } from '@/data/records/expenses'
import { detectAndWarpPaper, type ScannerShot } from '@/data/scanner'
import { convertToJpeg } from '@/shared/services/imageProcessor'
import { reportWarn } from '@/shared/services/logger'
import { deletePrivateFile, readStoredFile, writePrivateFile } from '@/shared/services/privateFiles'
import { storageNames } from '@/shared/services/storageNames'

/** Large enough for a receipt that fills only a part of the photo. */
const longEdge = 3200
const pathOf = (expenseId: string) => `${storageNames.folders.scans}/${expenseId}.jpg`

/** Keeps the photo beside the sheet that was cut out of it, until the draft is finished: a shadow may hide an edge. */
export async function keepWholePhoto(expenseId: string, photo: ScannerShot['photo']): Promise<void> {
  try {
    await writePrivateFile(pathOf(expenseId), await convertToJpeg(photo, longEdge))
  } catch (error) {
    reportWarn({ message: 'Only the receipt itself is kept', error, source: 'keepWholePhoto' })
  }
}

/** The photo as it was taken; null once it is gone. */
export const readWholePhoto = (expenseId: string): Promise<Blob | null> =>
  readStoredFile(pathOf(expenseId)).catch(() => null) // A browser without private files has no such photo.

export const dropWholePhoto = (expenseId: string): Promise<void> =>
  deletePrivateFile(pathOf(expenseId)).catch(() => {}) // A photo that can't be deleted does no harm.

export const isWholePhoto = async ({ attachmentSha256 }: Expense, whole: Blob): Promise<boolean> =>
  attachmentSha256 === (await hashBlobSha256(whole))

/** Keeps the receipt as the whole photo shows it, or only the sheet again. */
export const keepOtherCut = async (expense: Expense, whole: Blob) =>
  keepReceipt((await isWholePhoto(expense, whole)) ? await detectAndWarpPaper(whole) : whole, expense.id)
