/*
 * Exports the cash book of one till, as a CSV file or as a PDF sheet. Both ways share the file
 * name and the wrapper that reports a failure before passing it on. The PDF is made by a function
 * the caller brings along, while the CSV is built and handed to exportFile here.
 */
import { buildKassenbuchCsv, type CashPeriod } from '@/data/cashbook'
import type { CashBookEntry } from '@/data/records/cashBookEntries'
import type { CashCount } from '@/data/records/cashCounts'
import type { CashRegister } from '@/data/records/cashRegisters'
import { exportFile } from '@/shared/hooks/documents/exportFile'
import type { useDocumentExport } from '@/shared/hooks/documents/useDocumentExport'
import { reportError } from '@/shared/services/logger'
import { csvBlob } from '@/shared/utils/io/buildCsv'
import { slugify } from '@/shared/utils/slugify'

interface CashBookExport extends CashPeriod {
  register: CashRegister
  entries: readonly CashBookEntry[]
}

/**
 * Parts that are empty are dropped, so a missing from or to leaves no stray hyphen: with from
 * alone the name ends in that day.
 */
const baseName = ({ register, from, to }: CashBookExport) =>
  ['kassenbuch', slugify(register.name, 40), from, to].filter(Boolean).join('-')

/**
 * The await inside the try is needed: returning the bare promise would let a rejection pass by the
 * catch unreported. The error is thrown again, so callers must still handle it.
 */
async function logged<T>(what: string, name: string, work: () => Promise<T>): Promise<T> {
  try {
    return await work()
  } catch (error) {
    reportError({ message: `Failed to export ${what}`, error, source: `kassenbuchExportService.${name}` })
    throw error
  }
}

export const exportKassenbuchCsv = (book: CashBookExport): Promise<{ filename: string }> =>
  logged('Kassenbuch CSV', 'exportKassenbuchCsv', async () => {
    const filename = `${baseName(book)}.csv`
    // The book serves as the period too, since it carries from and to. Its entries are passed on
    // unfiltered, unlike in the PDF export.
    await exportFile(csvBlob(buildKassenbuchCsv(book.register, book.entries, book)), filename)
    return { filename }
  })

interface Kassenblatt extends CashBookExport {
  counts: readonly CashCount[]
  /** The tax office reads German. */
  locale?: string
  /** The export of the page, which shows its progress. */
  exportPdf: ReturnType<typeof useDocumentExport>['exportPdf']
}

export const exportKassenblattPdf = ({ exportPdf, counts, locale = 'de', ...book }: Kassenblatt) =>
  logged('Kassenblatt PDF', 'exportKassenblattPdf', async () => {
    const name = baseName(book)
    // Entries and counts may belong to several tills, so they are narrowed to this register before
    // they go into the sheet. They are not cut to the period here; from and to travel along in the
    // data.
    const { register, entries, from, to } = book
    const own = {
      entries: entries.filter(({ registerId }) => registerId === register.id),
      counts: counts.filter(({ registerId }) => registerId === register.id),
    }
    const data = { register, from, to, ...own }
    const isMade = await exportPdf('cashSheet', data, name, { language: locale, isBranded: true })
    // The filename is returned whatever came of the export, so a caller has to look at isMade
    // before it speaks of a finished file.
    return { filename: `${name}.pdf`, isMade }
  })
