import type { JournalEntry } from '@/data/records/journalEntries'
import { buildCsv } from '@/shared/utils/io/buildCsv'
import type { ChartEntry } from '../statements/balances'
import { buildSuSa } from '../statements/statements'

const money = (amount: number) => amount.toFixed(2).replace('.', ',')
const separator = ';'

/** One row for each leg. */
export function buildGlJournalCsv(entries: readonly JournalEntry[]): string {
  const header = [
    ...['journalNr', 'datum', 'konto', 'sollHaben', 'betrag', 'belegfeld1', 'buchungstext', 'quelle'],
    ...['quelleRef', 'festgeschrieben'],
  ]
  const rows = entries.flatMap(({ legs, source, ...entry }) =>
    legs.map(({ accountNumber, side, amount }) => [
      ...[entry.journalNo ?? '', entry.date, accountNumber, side === 'soll' ? 'S' : 'H', money(amount)],
      ...[entry.belegfeld1 ?? '', entry.description, source.type, source.refId ?? ''],
      entry.festgeschrieben ? 'ja' : 'nein',
    ]),
  )
  return buildCsv(header, rows, { separator })
}

export function buildSuSaCsv(entries: readonly JournalEntry[], chart: readonly ChartEntry[]): string {
  const { rows, totals } = buildSuSa(entries, chart)
  const sums = ({ soll, haben, sollSaldo, habenSaldo }: typeof totals) =>
    [soll, haben, sollSaldo, habenSaldo].map(money)
  return buildCsv(
    ['konto', 'bezeichnung', 'soll', 'haben', 'sollSaldo', 'habenSaldo'],
    [...rows.map((row) => [row.number, row.name, ...sums(row)]), ['', 'Summe', ...sums(totals)]],
    { separator },
  )
}
