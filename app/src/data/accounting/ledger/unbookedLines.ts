import { roundMoney } from '@common/money'
import { dayNumber } from '@common/wallTime'
import { linksByLine, restOf } from '@/data/banking/matching/settlement'
import type { BankTransaction } from '@/data/records/bankTransactions'
import type { JournalEntry } from '@/data/records/journalEntries'
import type { TaxBooks } from '../events'
import type { YearOfBooks } from './postings/projectPostings'

type Lines = Pick<TaxBooks, 'bankTransactions' | 'bankTransactionLinks'>

export interface UnbookedLine {
  line: BankTransaction
  /** What of it belongs to no document. */
  rest: number
}

/** A transfer may reach the till, or the journal, some days before the bank or after it. */
const longestDelay = 10

/** Moves of the bank that need no document: entries by hand, and what the till says of money from or to the bank. */
const ownMoves = (journal: readonly JournalEntry[]) => {
  const reversed = new Set(journal.flatMap(({ stornoOf }) => stornoOf ?? []))
  return journal
    .filter(({ id, stornoOf }) => !stornoOf && !reversed.has(id))
    .filter(
      ({ source: { type, refId } }) =>
        type === 'manual' || (type === 'payment' && refId?.startsWith('cash:')),
    )
    .flatMap(({ date, legs }) =>
      legs
        .filter(({ accountNumber }) => accountNumber.startsWith('18'))
        .map(({ side, amount }) => ({ day: dayNumber(date), amount: side === 'soll' ? amount : 0 - amount })),
    )
}

/** The bank lines for which an entry by hand stands: they wait for no document as long as it does. */
export const linesBookedBy = (
  { date, legs }: JournalEntry,
  lines: readonly BankTransaction[],
): BankTransaction[] =>
  legs
    .filter(({ accountNumber }) => accountNumber.startsWith('18'))
    .flatMap(({ side, amount }) => {
      const moved = side === 'soll' ? amount : 0 - amount
      const delay = ({ bookingDate }: BankTransaction) => Math.abs(dayNumber(bookingDate) - dayNumber(date))
      return lines
        .filter((line) => line.status === 'ignored' && line.amount === moved && delay(line) <= longestDelay)
        .sort((one, other) => delay(one) - delay(other))
        .slice(0, 1)
    })

/**
 * Bank lines of a year that settle no invoice and no receipt, and that nobody has booked otherwise: their account is
 * unknown.
 */
export function unbookedLines(
  { bankTransactions = [], bankTransactionLinks = [] }: Lines,
  { start, end }: Pick<YearOfBooks, 'start' | 'end'>,
  journal: readonly JournalEntry[] = [],
) {
  const links = linksByLine(bankTransactionLinks)
  const moves = ownMoves(journal)
  const isBooked = ({ line: { amount, bookingDate }, rest }: UnbookedLine) => {
    const day = dayNumber(bookingDate)
    const place = moves.findIndex(
      (move) => move.amount === Math.sign(amount) * rest && Math.abs(move.day - day) <= longestDelay,
    )
    if (place >= 0) moves.splice(place, 1)
    return place >= 0
  }
  const lines = bankTransactions
    .filter(({ status, bookingDate }) => status !== 'matched' && status !== 'ignored' && bookingDate >= start)
    .filter(({ currency, bookingDate }) => (currency || 'EUR') === 'EUR' && bookingDate <= end)
    .map((line): UnbookedLine => ({ line, rest: restOf(line, links.get(line.id) ?? []) }))
    .filter((unbooked) => unbooked.rest > 0 && !isBooked(unbooked))
  return { lines, count: lines.length, sum: roundMoney(lines.reduce((sum, { rest }) => sum + rest, 0)) }
}
