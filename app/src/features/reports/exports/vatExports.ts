import type { TaxBooks } from '@/data/accounting'
import {
  buildUstvaCsv,
  buildUstvaFiling,
  buildUstvaSummary,
  buildZmFiling,
  buildZmSummary,
  periodName,
  type TaxPayer,
  type TaxPeriod,
} from '@/data/accounting/tax'
import type { Translate } from '@/i18n'
import { exportFile } from '@/shared/hooks/documents/exportFile'
import { toIsoDay } from '@/shared/utils/dates'
import { csvBlob } from '@/shared/utils/io/buildCsv'
import { saveXml } from './saveXml'

interface Inputs {
  books: TaxBooks
  profile: TaxPayer
}

export async function exportUstvaCsv(
  period: TaxPeriod,
  { books }: Pick<Inputs, 'books'>,
  { t }: { t: Translate },
) {
  const summary = buildUstvaSummary(period, books)
  if (!summary.applicable) return { ok: false as const, applicable: false as const, summary }
  const filename = `ustva-${periodName(period)}.csv`
  await exportFile(csvBlob(buildUstvaCsv(summary, { t })), filename)
  return { ok: true as const, applicable: true as const, filename, summary }
}

export async function exportUstvaXml(
  period: TaxPeriod,
  { books, profile }: Inputs,
  {
    testmode = false,
    isCorrection = false,
    erstellungsdatum = toIsoDay(),
  }: { testmode?: boolean; isCorrection?: boolean; erstellungsdatum?: string } = {},
) {
  const summary = buildUstvaSummary(period, books)
  if (!summary.applicable) return { ok: false as const, applicable: false as const, summary }
  const filing = buildUstvaFiling({ profile, summary, erstellungsdatum, testmode, isCorrection })
  const filename = await saveXml(filing, `ustva-${periodName(period)}`)
  return { ok: true as const, applicable: true as const, filename, summary, ...filing }
}

export async function exportZmXml(
  period: TaxPeriod,
  { books, profile }: Inputs,
  { testmode = false, meldeart }: { testmode?: boolean; meldeart?: '10' | '11' } = {},
) {
  const summary = buildZmSummary({ ...books, period })
  if (!summary.lines.length) return { ok: false as const, applicable: false as const, summary }
  const filing = buildZmFiling({ profile, zmSummary: summary, meldeart, testmode })
  const filename = await saveXml(filing, `zm-${periodName(period)}`)
  return { ok: true as const, applicable: true as const, filename, summary, ...filing }
}
