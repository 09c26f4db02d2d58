import { matchPapers, type PaperMatch } from '@/data/accounting/import'
import { keepFirstPaper } from '@/data/invoices/services/firstPapers'
import { keepReceipt } from '@/data/receipts/services/receiptFiles'
import { expenses } from '@/data/records/expenses'
import { invoices } from '@/data/records/invoices'
import { reportWarn } from '@/shared/services/logger'
import { belongsToActive } from '../companies/scopeNow'
import { getLoaded, updateRecord } from '../records'
import { loadImportRecords } from './planImport'

/** Finds the documents to which PDFs belong, before any of them is kept. */
export async function findPaperMatches(files: readonly File[]) {
  await loadImportRecords()
  return matchPapers(files, {
    invoices: getLoaded(invoices).filter(belongsToActive),
    expenses: getLoaded(expenses).filter(belongsToActive),
  })
}

const isPdf = async (file: Blob) => (await file.slice(0, 5).text()) === '%PDF-'

async function attach({ file, ...match }: PaperMatch<File>): Promise<void> {
  if (!('target' in match)) return
  const { kind, id } = match.target
  if (!(await isPdf(file))) throw new Error('Not a PDF')
  const quietly = { isAutomatic: true }
  if (kind === 'invoice') {
    const pdf = new Blob([file], { type: 'application/pdf' })
    updateRecord(invoices, id, { pdfFileId: await keepFirstPaper(id, pdf) }, quietly)
  } else updateRecord(expenses, id, await keepReceipt(file, id), quietly)
}

/** Gives imported documents their PDFs. They reach the cloud as all papers do. Answers the names of those that failed. */
export async function attachPapers(
  matches: readonly PaperMatch<File>[],
  { signal, onProgress }: { signal?: AbortSignal; onProgress?: (done: number) => void } = {},
): Promise<string[]> {
  const failed: string[] = []
  for (const [place, match] of matches.entries()) {
    if (signal?.aborted) break
    await attach(match).catch((error: unknown) => {
      reportWarn({ message: 'The PDF of an imported document was not kept', error, source: 'attachPapers' })
      failed.push(match.file.name)
    })
    onProgress?.(place + 1)
  }
  return failed
}
