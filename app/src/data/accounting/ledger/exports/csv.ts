/*
 * Writes journal entries as semicolon-separated text, either one row for each leg or one row for
 * each account with a row of sums below. Both functions build plain rows and leave the joining to
 * buildCsv, with amounts written by germanAmount. Journal rows are sorted by inBookOrder first, so
 * the order in which a device holds its entries does not show.
 */
import type { JournalEntry } from '@/data/records/journalEntries'
import { germanAmount } from '@/shared/utils/germanAmount'
import { buildCsv } from '@/shared/utils/io/buildCsv'
import { inBookOrder } from '../journal/inBookOrder'
import type { ChartEntry } from '../statements/balances'
import { buildSuSa } from '../statements/statements'

const separator = ';'

/** The journal with one row for each leg of an entry. */
export function buildGlJournalCsv(entries: readonly JournalEntry[]): string {
  const header = [
    'journalNr',
    'datum',
    'konto',
    'sollHaben',
    'betrag',
    'belegfeld1',
    'buchungstext',
    'quelle',
    'quelleRef',
    'festgeschrieben',
  ]
  // Number, day and text repeat on the rows of one entry: an invoice with three legs gives three
  // rows.
  const rows = inBookOrder(entries).flatMap(({ legs, source, ...entry }) =>
    legs.map(({ accountNumber, side, amount }) => [
      entry.journalNo ?? '',
      entry.date,
      accountNumber,
      side === 'soll' ? 'S' : 'H',
      germanAmount(amount),
      entry.belegfeld1 ?? '',
      entry.description,
      source.type,
      source.refId ?? '',
      entry.festgeschrieben ? 'ja' : 'nein',
    ]),
  )
  return buildCsv(header, rows, { separator })
}

export function buildSuSaCsv(entries: readonly JournalEntry[], chart: readonly ChartEntry[]): string {
  const { rows, totals } = buildSuSa(entries, chart)
  // Serves rows and totals alike, which keeps both under the same four headings.
  const sums = ({ soll, haben, sollSaldo, habenSaldo }: typeof totals) =>
    [soll, haben, sollSaldo, habenSaldo].map(germanAmount)
  return buildCsv(
    ['konto', 'bezeichnung', 'soll', 'haben', 'sollSaldo', 'habenSaldo'],
    [...rows.map((row) => [row.number, row.name, ...sums(row)]), ['', 'Summe', ...sums(totals)]],
    { separator },
  )
}
