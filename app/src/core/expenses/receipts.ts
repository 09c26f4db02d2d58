import { actingUid } from '@/data/auth'
import { buildExpense, type ExpenseSeed } from '@/data/billing'
import type { PlacedPage } from '@/data/pdf-tools'
import {
  hashBlobSha256,
  keepReceipt,
  ReceiptError,
  type ReceiptFields,
} from '@/data/receipts/services/receiptFiles'
import { type Expense, expenses } from '@/data/records/expenses'
import { translate } from '@/i18n'
import { reportWarn } from '@/shared/services/logger'
import { showToast } from '@/shared/services/showToast'
import { toIsoDay } from '@/shared/utils/dates'
import { generateId } from '@/shared/utils/generateId'
import { getIssuer } from '../companies'
import { stampUnowned } from '../companies/scopeNow'
import { readSupplierInvoice } from '../e-invoices'
import { addRecord, getLoaded, getRecord, loadRecords } from '../records'
import { whenSaved } from '../state'
import { editExpense } from './editExpenses'
import { dropWholePhoto, keepOtherCut } from './wholePhotos'

export type ReceiptFailure = ReceiptError['reason'] | 'notKept'

/** What became of one file. */
export type TakenReceipt =
  | { name: string; expenseId: string }
  /** The same file, or the same e-invoice, is here already. The new one waits until somebody wants it twice. */
  | { name: string; duplicateOf: string; file: File }
  | { name: string; failure: ReceiptFailure }

interface TakeOptions {
  /** What the drafts begin with, such as a project. */
  seed?: ExpenseSeed
  signal?: AbortSignal
  /** Takes receipts although they are here already, since somebody wants them twice. */
  takesDoubles?: boolean
  /** Gets how many files are done. */
  onProgress?: (done: number) => void
}

export const failureOf = (error: unknown): ReceiptFailure => {
  if (error instanceof ReceiptError) return error.reason
  reportWarn({ message: 'A receipt was not kept', error, source: 'takeReceipts' })
  return 'notKept'
}

/** What a file says for programs; nothing where it is a picture or a plain PDF. */
const readEInvoice = async (file: File, takesDoubles: boolean) =>
  readSupplierInvoice('upload')(await file.arrayBuffer(), {
    mimeType: file.type,
    existingExpenses: takesDoubles ? [] : getLoaded(expenses),
  })

const findSameFile = async (file: File): Promise<Expense | undefined> => {
  const hash = await hashBlobSha256(file)
  return getLoaded(expenses).find(({ attachmentSha256, deleted }) => attachmentSha256 === hash && !deleted)
}

/** One file may hold several invoices: each is an expense of its own. */
async function takeOne(file: File, isAmongOthers: boolean, options: TakeOptions): Promise<TakenReceipt[]> {
  const { name } = file
  const { seed, takesDoubles = false } = options
  // A single receipt may be a copy: its page asks. Among many, doubles are left out at once.
  const same = isAmongOthers && !takesDoubles ? await findSameFile(file) : undefined
  if (same) return [{ name, duplicateOf: same.id, file }]
  const invoice =
    /\.(pdf|xml|xsig)$/i.test(name) || /pdf|xml/.test(file.type)
      ? await readEInvoice(file, takesDoubles)
      : undefined
  if (invoice?.status === 'duplicate')
    return [{ name, duplicateOf: (invoice as { duplicateOf?: string }).duplicateOf ?? '', file }]
  const taken: TakenReceipt[] = []
  for (const said of [invoice?.expenseInput ?? {}, ...(invoice?.others ?? [])]) {
    const id = generateId()
    // The file comes first: a page that dies now leaves a file without an expense, never an expense without its receipt.
    const kept = await keepReceipt(file, id)
    const owner = { currentUid: actingUid() }
    const built = buildExpense(
      {
        occurredAt: toIsoDay(new Date()),
        currencyOriginal: getIssuer().currency,
        ...seed,
        ...said,
        kind: 'receipt',
        ...kept,
      },
      owner,
    )
    const expense: Expense = { ...stampUnowned(built), id }
    addRecord(expenses, expense)
    taken.push({ name, expenseId: id })
  }
  return taken
}

/** Makes a draft of each file at once, so that no receipt is ever lost; people fill in the rest. */
export async function takeReceipts(
  files: readonly File[],
  options: TakeOptions = {},
): Promise<TakenReceipt[]> {
  const { signal, onProgress } = options
  await loadRecords(expenses)
  const taken: TakenReceipt[] = []
  for (const [index, file] of files.entries()) {
    if (signal?.aborted) break
    taken.push(
      ...(await takeOne(file, files.length > 1, options).catch((error) => [
        { name: file.name, failure: failureOf(error) },
      ])),
    )
    onProgress?.(index + 1)
  }
  await whenSaved()
  return taken
}

const unread = { isRead: undefined, ocrText: undefined }

/** Gives a draft its receipt, in place of the one that it had. Answers what went wrong. */
export async function attachReceipt(expenseId: string, file: File): Promise<ReceiptFailure | null> {
  try {
    const kept = await keepReceipt(file, expenseId)
    await dropWholePhoto(expenseId)
    editExpense(expenseId, { ...kept, ...unread }) // The words of the new receipt are still to be read.
    return null
  } catch (error) {
    return failureOf(error)
  }
}

/** Gives the receipt of a draft other pages. Answers how to take that back. */
async function changePages(
  expenseId: string,
  receipt: Blob,
  change: (before: File, tools: typeof import('@/data/pdf-tools')) => Promise<File>,
): Promise<() => Promise<void>> {
  // The pages are kept in memory, since the PDF may take the place of the file.
  const before = new File([await receipt.arrayBuffer()], 'receipt', { type: receipt.type })
  const failure = await attachReceipt(expenseId, await change(before, await import('@/data/pdf-tools')))
  if (failure) throw new Error(`The pages were not changed: ${failure}`)
  const changed = getRecord(expenses, expenseId)?.attachmentSha256
  return async () => {
    const { status = 'draft', attachmentSha256 } = getRecord(expenses, expenseId) ?? {}
    // Another receipt, or later changes of its pages, would be lost.
    if (status === 'draft' && attachmentSha256 === changed) await attachReceipt(expenseId, before)
    else {
      showToast({
        message: translate(
          'expenses.receipt.kept',
          'This expense was changed since then. Its receipt stays as it is.',
        ),
      })
    }
  }
}

/** Puts scanned pages behind the receipt of a draft: both are one PDF from then on. Answers how to take them off again. */
export const addReceiptPages = (expenseId: string, receipt: Blob, pages: File) =>
  changePages(expenseId, receipt, (before, { appendPages }) => appendPages(before, pages, 'receipt'))

/** Moves, turns and takes out pages of a draft's receipt. Answers how to put them back. */
export const arrangeReceiptPages = (expenseId: string, receipt: Blob, pages: readonly PlacedPage[]) =>
  changePages(expenseId, receipt, async (before, { arrangePaper }) => {
    const arranged = await arrangePaper(before, pages, 'receipt')
    // The cloud and other devices know a new receipt by its size, and the same pages may take the same room in any order.
    let end = '\n'.repeat(1 + Math.floor(Math.random() * 500))
    if (arranged.size + end.length === before.size) end += '\n'
    return new File([arranged, end], arranged.name, { type: arranged.type })
  })

const noReceipt: { [Field in keyof ReceiptFields]: undefined } = {
  attachmentUrl: undefined,
  attachmentMimeType: undefined,
  attachmentBytes: undefined,
  attachmentSha256: undefined,
}

/** Shows the whole photo in place of the sheet that was cut out of it, and the other way round. */
export async function switchReceiptCut(expense: Expense, whole: Blob): Promise<void> {
  editExpense(expense.id, { ...(await keepOtherCut(expense, whole)), ...unread })
}

/** The file stays for as long as somebody can undo it. */
export const detachReceipt = (expenseId: string) => editExpense(expenseId, noReceipt)
