/*
 * Makes one of seven files from the journal of a fiscal year and hands it to the user. The hook
 * gathers the company's facts and returns a function that takes the kind of file. The three
 * statements go through the PDF export, the others are built as blobs and go to exportFile. A
 * failure on either way ends in the same report and toast.
 */
import { useIssuer, useResolvedAccountingProfile } from '@/core/companies'
import {
  buildBilanz,
  buildEBilanzReadyPackage,
  buildGlJournalCsv,
  buildGuV,
  buildSuSa,
  buildSuSaCsv,
} from '@/data/accounting/ledger'
import { buildDatevJournalBatch, datevFile, datevStamp } from '@/data/datev'
import { useTranslation } from '@/i18n'
import { exportFile } from '@/shared/hooks/documents/exportFile'
import { useDocumentExport } from '@/shared/hooks/documents/useDocumentExport'
import { reportError } from '@/shared/services/logger'
import { showToast } from '@/shared/services/showToast'
import { formatDateSpan } from '@/shared/utils/dates'
import { csvBlob } from '@/shared/utils/io/buildCsv'
import { nowIso } from '@/shared/utils/plain'
import type { Ledger } from './useLedger'

/**
 * The last branch of the export takes whatever the others leave, which is only 'eBilanz' now. A
 * new kind needs a branch of its own before it, or it would get that file.
 */
export type StatementFile = 'bilanz' | 'guv' | 'susa' | 'journalCsv' | 'susaCsv' | 'datev' | 'eBilanz'

/** Hands out the files of a year. Statements are German, as the tax office and advisers read them. */
export function useStatementExport({ model, yearName, transitionPart }: Ledger) {
  const { t } = useTranslation()
  const { name, legalForm, currency } = useIssuer()
  const datevConfig = useResolvedAccountingProfile()?.preferences.datevConfig ?? null
  const own = useDocumentExport()
  const { journal, chart, fiscalYear } = model
  // A slash would count as a folder in a file name, so a year named "2025/26" becomes "2025-26".
  const slug = yearName.replace('/', '-')
  // A caller can pass its own exportPdf, which then makes the three PDF statements; the other
  // files do not use it.
  return async (file: StatementFile, exportPdf = own.exportPdf) => {
    const facts = {
      profile: { companyName: name, currency },
      period: formatDateSpan(fiscalYear.start, fiscalYear.end),
    }
    // The language is fixed and does not follow the one of the app.
    const options = { language: 'de', isBranded: true }
    try {
      if (file === 'bilanz') {
        await exportPdf(
          'bilanz',
          { ...facts, statement: buildBilanz(journal, chart) },
          `bilanz-${slug}`,
          options,
        )
      } else if (file === 'guv') {
        await exportPdf(
          'guv',
          { ...facts, statement: buildGuV(journal, chart), transitionPart },
          `guv-${slug}`,
          options,
        )
      } else if (file === 'susa')
        await exportPdf('susa', { ...facts, statement: buildSuSa(journal, chart) }, `susa-${slug}`, options)
      else if (file === 'journalCsv')
        await exportFile(csvBlob(buildGlJournalCsv(journal)), `buchungsjournal-${slug}.csv`)
      else if (file === 'susaCsv')
        await exportFile(csvBlob(buildSuSaCsv(journal, chart)), `summen-und-salden-${slug}.csv`)
      else if (file === 'datev') {
        const { start: from, end: to } = fiscalYear
        // The year is the one in which the fiscal year ends. From 2025-07-01 to 2026-06-30 gives
        // year 2026 with both days, while 2026-01-01 to 2026-12-31 gives the year alone.
        const year = Number(to.slice(0, 4))
        const period = from === `${year}-01-01` && to === `${year}-12-31` ? { year } : { year, from, to }
        const batch = buildDatevJournalBatch({
          company: { name, datevConfig },
          entries: journal,
          period,
          nowStamp: datevStamp(new Date()),
        })
        // The name comes from datevFile along with the blob, so the slug plays no part here.
        const { blob, name: fileName } = datevFile(batch, period)
        await exportFile(blob, fileName)
      } else {
        const whole = buildEBilanzReadyPackage(journal, chart, {
          fiscalYear,
          profile: { name, legalForm },
          nowIso: nowIso(),
        })
        const blob = new Blob([JSON.stringify(whole, null, 2)], { type: 'application/json' })
        await exportFile(blob, `e-bilanz-${slug}.json`)
      }
    } catch (error) {
      // The error ends here and is not thrown again, so a caller that awaits the export cannot
      // tell from the promise that it failed.
      reportError({ message: 'A file of the books was not made', error, source: 'useStatementExport' })
      showToast({
        type: 'error',
        code: 'FILE_NOT_SAVED',
        message: t('ledger.export.failed', 'The file was not made. Try again.'),
      })
    }
  }
}
