/*
 * Narrows the cash events of the books to the given span, without depreciation and disposals,
 * groups them into payments and returns their count and sum.
 */
import { groupBy } from '@common/groupBy'
import { roundMoney } from '@common/money'
import { isWithin, readCashEvents, type TaxBooks } from '../events'
import type { YearOfBooks } from './postings/projectPostings'

/** Payments and own cash entries of a year: the journal gets them from people alone. */
export function unbookedPayments(books: TaxBooks, { start, end }: Pick<YearOfBooks, 'start' | 'end'>) {
  const moved = readCashEvents(books).filter(
    (event) =>
      !event.isDepreciation && event.source.kind !== 'disposal' && isWithin({ from: start, to: end })(event),
  )
  const payments = groupBy(moved, ({ source, day }) => `${source.kind} ${source.id} ${day}`)
  // Parts of one payment are netted before the sign is dropped: 119 in and 119 out make 238.
  const sum = [...payments.values()].reduce(
    (total, events) => total + Math.abs(events.reduce((gross, { net, vat }) => gross + net + vat, 0)),
    0,
  )
  return { count: payments.size, sum: roundMoney(sum) }
}
