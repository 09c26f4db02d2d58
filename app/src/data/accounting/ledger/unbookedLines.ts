import { roundMoney } from '@common/money'
import { linksByLine, restOf } from '@/data/banking/matching/settlement'
import type { TaxBooks } from '../events'
import type { YearOfBooks } from './postings/projectPostings'

type Lines = Pick<TaxBooks, 'bankTransactions' | 'bankTransactionLinks'>

/** Bank lines of a year that settle no invoice and no receipt: nobody knows on which account they belong. */
export function unbookedLines(
  { bankTransactions = [], bankTransactionLinks = [] }: Lines,
  { start, end }: Pick<YearOfBooks, 'start' | 'end'>,
) {
  const links = linksByLine(bankTransactionLinks)
  const rests = bankTransactions
    .filter(({ status, bookingDate }) => status !== 'matched' && status !== 'ignored' && bookingDate >= start)
    .filter(({ currency, bookingDate }) => (currency || 'EUR') === 'EUR' && bookingDate <= end)
    .map((line) => restOf(line, links.get(line.id) ?? []))
    .filter((rest) => rest > 0)
  return { count: rests.length, sum: roundMoney(rests.reduce((sum, rest) => sum + rest, 0)) }
}
