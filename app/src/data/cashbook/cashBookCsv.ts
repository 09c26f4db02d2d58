/*
 * Writes the journal of one till as semicolon-separated text in German notation, and supplies the
 * text by which single entries are searched. Running balances are worked out over all entries
 * first and the period is cut out afterwards, so the first row of a period already contains what
 * came before it. The search half shares only the amount format with the journal, so an amount is
 * found the way it is printed.
 */
import { germanCashTypes } from '@common/accounting/germanCashTypes'
import type { CashBookEntry } from '@/data/records/cashBookEntries'
import type { CashRegister } from '@/data/records/cashRegisters'
import { formatDate } from '@/shared/utils/dates'
import { germanAmount } from '@/shared/utils/germanAmount'
import { buildCsv } from '@/shared/utils/io/buildCsv'
import { normalizeSearchText } from '@/shared/utils/searchUtils'
import { isCashEntryLocked } from './isCashEntryLocked'
import { cashLedger } from './ledger'

export interface CashPeriod {
  /** "YYYY-MM-DD"; missing or empty for an open end. */
  from?: string | undefined
  to?: string | undefined
}

/**
 * Days are compared as text, which works because "YYYY-MM-DD" sorts by date. Both ends belong to
 * the period.
 */
export const isInPeriod =
  ({ from, to }: CashPeriod) =>
  ({ entryDate }: Pick<CashBookEntry, 'entryDate'>): boolean =>
    (!from || entryDate >= from) && (!to || entryDate <= to)

const header = [
  'Beleg-Nr',
  'Datum',
  'Typ',
  'Beschreibung',
  'Gegenkonto',
  'Einnahme',
  'Ausgabe',
  'USt-Satz',
  'USt-Betrag',
  'Saldo',
  'Festgeschrieben',
]

export function buildKassenbuchCsv(
  register: Pick<CashRegister, 'id' | 'openingBalance'> | null | undefined,
  entries: readonly CashBookEntry[],
  period: CashPeriod = {},
): string {
  // Filtering before cashLedger would start the balance anew in each period. Without a register
  // only the header is written.
  const rows = register?.id ? cashLedger(register, entries).filter(isInPeriod(period)) : []
  return buildCsv(
    header,
    rows.map((row) => [
      row.belegNr ? `${row.belegNr}` : '',
      formatDate(row.entryDate),
      germanCashTypes[row.type] ?? row.type ?? '',
      row.description,
      row.counterparty ?? '',
      row.direction === 'in' ? germanAmount(row.amountGross) : '',
      row.direction === 'in' ? '' : germanAmount(row.amountGross),
      typeof row.vatRate === 'number' ? `${row.vatRate} %`.replace('.', ',') : '',
      typeof row.vatAmount === 'number' ? germanAmount(row.vatAmount) : '',
      germanAmount(row.runningBalance),
      isCashEntryLocked(row) ? 'J' : 'N',
    ]),
    { separator: ';' },
  )
}

/**
 * Keyed by the entry object: an edit makes a new object and so gets new text, and dropped entries
 * can be garbage collected.
 */
const texts = new WeakMap<CashBookEntry, string>()

/** All that is searched of an entry; kept, since each letter that somebody types asks for it. */
export function cashEntryText(entry: CashBookEntry): string {
  const known = texts.get(entry)
  // Compared with undefined so that an empty text counts as known, too.
  if (known !== undefined) return known
  const { belegNr, description, counterparty, amountGross, userNotes } = entry
  const text = normalizeSearchText(
    [belegNr, description, counterparty, germanAmount(amountGross), userNotes].filter(Boolean).join(' '),
  )
  texts.set(entry, text)
  return text
}
