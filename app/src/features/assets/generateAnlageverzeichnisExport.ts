/*
 * Sums up the assets of a year and hands them out as PDF or CSV. Both formats and the returned
 * value share one summary, so the caller sees the same figures as the paper. A CSV is built and
 * saved here, while a PDF goes through the function that the page passes in.
 */
import { type AssetBooks, assetRegisterToCsv, summarizeAssets } from '@/data/billing'
import type { Issuer } from '@/data/companies'
import { exportFile } from '@/shared/hooks/documents/exportFile'
import type { useDocumentExport } from '@/shared/hooks/documents/useDocumentExport'
import { reportError } from '@/shared/services/logger'
import { csvBlob } from '@/shared/utils/io/buildCsv'

interface RegisterSources extends AssetBooks {
  profile: Pick<Issuer, 'name' | 'steuernummer'>
}

export type ExportPdf = ReturnType<typeof useDocumentExport>['exportPdf']

interface ExportOptions {
  format?: 'pdf' | 'csv'
  /** The language of the paper: German unless given, for the tax office. */
  locale?: string
  /** PDFs need the export of the page, which shows their progress. */
  exportPdf?: ExportPdf | undefined
}

/** Hands out the register of a year. */
export async function generateAnlageverzeichnisExport(
  taxYear: number,
  { profile, ...books }: RegisterSources,
  { format = 'pdf', locale = 'de', exportPdf }: ExportOptions,
) {
  const name = `anlageverzeichnis-${taxYear}`
  try {
    const summary = summarizeAssets(books, taxYear)
    // Only the PDF names the owner; the CSV is made from the summary alone.
    const owner = { name: profile.name, taxNumber: profile.steuernummer }
    if (format === 'csv') await exportFile(csvBlob(assetRegisterToCsv(summary)), `${name}.csv`)
    else await exportPdf?.('assetRegister', { summary, owner }, name, { language: locale, isBranded: true })
    return { filename: `${name}.${format}`, summary }
  } catch (error) {
    const source = 'anlageverzeichnisExportService.generateAnlageverzeichnisExport'
    reportError({ message: 'Failed to export Anlageverzeichnis', error, source })
    // Thrown again after the report, so that the caller can react; otherwise the promise would
    // resolve to undefined like a success.
    throw error
  }
}
