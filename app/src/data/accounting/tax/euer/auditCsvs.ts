import { disposalReasonName } from '@/data/billing'
import type { Translate } from '@/i18n'
import { germanAmount } from '@/shared/utils/germanAmount'
import { buildCsv } from '@/shared/utils/io/buildCsv'
import { disposalsOf, type TaxBooks, type TaxEvent } from '../../events'
import type { EuerRow, EuerSummary } from './buildEuerSummary'

/** Whom a receipt is from, or who got it. */
export function createPartyNames(books: TaxBooks): (source: TaxEvent['source']) => string {
  const customers = new Map(books.invoices.map(({ id, customerSnapshot }) => [id, customerSnapshot?.name]))
  const vendors = new Map(books.expenses.map(({ id, vendor, description }) => [id, vendor || description]))
  const cash = new Map(
    (books.cashBookEntries ?? []).map(({ id, counterparty, description }) => [
      id,
      counterparty || description,
    ]),
  )
  const assets = new Map((books.assets ?? []).map(({ id, name }) => [id, name]))
  const lists = { invoice: customers, expense: vendors, cash, disposal: assets }
  return ({ kind, id }) => lists[kind].get(id) ?? ''
}

const kinds = { invoice: 'Rechnung', expense: 'Ausgabe', cash: 'Kassenbuch', disposal: 'Anlagenabgang' }

/** What stands behind each figure of the form. Their sums are those of the form, to the cent. */
export function buildEuerAuditCsvs({ taxYear, rows }: EuerSummary, books: TaxBooks, t: Translate) {
  const nameOf = createPartyNames(books)
  const table = (
    wanted: readonly EuerRow[],
    sign: 1 | -1,
    isWanted = (_: EuerRow['entries'][number]) => true,
  ) =>
    buildCsv(
      ['Datum', 'Beleg', 'Name', 'Art', 'Zeile', 'Betrag'],
      wanted.flatMap(({ label, entries }) =>
        entries
          .filter(isWanted)
          .map(({ day, reference, source, amount }) => [
            day,
            reference,
            nameOf(source),
            kinds[source.kind],
            label,
            germanAmount(sign * amount),
          ]),
      ),
      { separator: ';' },
    )
  const income = rows.filter(({ section }) => section === 'income')
  return {
    einnahmen: table(income, 1),
    ausgaben: table(
      rows.filter(({ section }) => section === 'expense'),
      -1,
    ),
    storno: table(income, 1, ({ isCancelled }) => isCancelled === true),
    anlagenabgang: buildCsv(
      ['Datum', 'Anlagegut', 'Grund', 'Erlös netto', 'Restbuchwert', 'Gewinn oder Verlust'],
      disposalsOf(books)
        .filter(({ date }) => date.startsWith(`${taxYear}`))
        .map(({ date, name, reason, proceedsNet, restbuchwert, gainLoss }) => [
          date,
          name,
          disposalReasonName(t, reason),
          ...[proceedsNet, restbuchwert, gainLoss].map(germanAmount),
        ]),
      { separator: ';' },
    ),
  }
}
