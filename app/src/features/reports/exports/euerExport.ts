import type { TaxBooks } from '@/data/accounting'
import {
  buildEuerAuditCsvs,
  buildEuerFiling,
  buildEuerSummary,
  type EuerSummary,
  type TaxPayer,
} from '@/data/accounting/tax'
import type { Issuer } from '@/data/companies'
import { makeDocument } from '@/data/pdf'
import type { Translate } from '@/i18n'
import { exportFile } from '@/shared/hooks/documents/exportFile'
import { reportError } from '@/shared/services/logger'
import { createArchive } from '@/shared/utils/io/createArchive'
import { saveXml } from './saveXml'

/** What the paper needs; the receipts behind it stay here. */
export const euerPaperOf = (
  { taxYear, rows, income, expenses, profit }: EuerSummary,
  { name, steuernummer }: Pick<Issuer, 'name' | 'steuernummer'>,
) => ({
  title: `${taxYear}`,
  owner: { name, taxNumber: steuernummer },
  euer: {
    income,
    expenses,
    profit,
    rows: rows.map(({ section, label, amount }) => ({ section, label, amount })),
  },
})

interface EuerOptions {
  t: Translate
  /** The language of the paper: German unless given, for the tax office. */
  locale?: string
  brandingAccentColor?: string | null
}

async function generateEuerExport(
  year: number,
  { books, profile }: { books: TaxBooks; profile: Pick<Issuer, 'name' | 'steuernummer'> },
  { t, locale = 'de', brandingAccentColor }: EuerOptions,
) {
  try {
    const summary = buildEuerSummary(year, books)
    const paper = makeDocument('taxReport', locale, euerPaperOf(summary, profile), {
      accentColor: brandingAccentColor ?? undefined,
    })
    const archive = createArchive()
    const folder = `EUER-${year}`
    for (const [name, text] of Object.entries(buildEuerAuditCsvs(summary, books, t)))
      archive.add(`${folder}/${name}-${year}.csv`, new TextEncoder().encode(`\uFEFF${text}`))
    const pdf = new Uint8Array(await (await paper).arrayBuffer())
    archive.add(`${folder}/anlage-euer-${year}.pdf`, pdf, { isPacked: true })
    const filename = `anlage-euer-${year}.zip`
    await exportFile(archive.finish(), filename)
    return { filename, summary }
  } catch (error) {
    const source = 'euerExportService.generateEuerExport'
    reportError({ message: 'Failed to export Anlage EÜR', error, source })
    throw error
  }
}

/** The form with the tables behind its figures. */
export const euerExportService = { generateEuerExport }

export async function exportEuerXml(
  year: number,
  { books, profile }: { books: TaxBooks; profile: TaxPayer },
  { testmode }: { testmode?: boolean } = {},
) {
  const summary = buildEuerSummary(year, books)
  const filing = buildEuerFiling({ profile, summary, testmode: testmode === true })
  const filename = await saveXml(filing, `euer-${year}`)
  return { ok: true as const, filename, summary, ...filing }
}
