/*
 * Matches one bank payment against open documents and orders candidates for a search. For a
 * payment, documents are opened if need be, filtered by sign and day, scored, then sorted and
 * passed through `oncePerDocument`. The search works on a list it is given, where a match score
 * may be missing and text relevance comes first.
 */
import { dayNumber } from '@common/wallTime'
import type { BankTransaction } from '@/data/records/bankTransactions'
import { scoreField, tokenizeSearchQuery } from '@/shared/utils/searchUtils'
import {
  type MatchCandidate,
  type OpenDocuments,
  oncePerDocument,
  openAmount,
  openCandidates,
  type ScoredCandidate,
} from './candidates'
import { type MatchWeights, scored } from './scoreMatch'

/**
 * Inclusive, and applied only to candidates that have a `paidOn`: paid on the 1st, a booking on
 * the 11th still fits, one on the 12th does not.
 */
const daysAroundPayment = 10

/** Money that came settles invoices, money that went expenses; what is below 0, such as a credit note, the other way round. */
export const goesWith = (
  { amount, bookingDate }: Pick<BankTransaction, 'amount' | 'bookingDate'>,
  kind: 'invoice' | 'expense',
  candidate: MatchCandidate,
): boolean =>
  amount > 0 === (openAmount(candidate) > 0 === (kind === 'invoice')) &&
  (candidate.paidOn === undefined ||
    Math.abs(dayNumber(candidate.paidOn) - dayNumber(bookingDate)) <= daysAroundPayment)

export interface RankedCandidates {
  invoices: ScoredCandidate[]
  expenses: ScoredCandidate[]
  mahnungen: ScoredCandidate[]
}

const best = (candidates: readonly ScoredCandidate[]) =>
  oncePerDocument(candidates.toSorted((one, other) => other.matchScore - one.matchScore))

/** All open documents for one payment, the best first. */
export function rankCandidates(
  line: BankTransaction | null | undefined,
  documents: OpenDocuments | ReturnType<typeof openCandidates>,
  weights?: Partial<MatchWeights>,
): RankedCandidates {
  if (!line) return { invoices: [], expenses: [], mahnungen: [] }
  // Lists that are already open pass through as they are, told apart by their `mahnungen` key.
  const open = 'mahnungen' in documents ? documents : openCandidates(documents)
  const rank = (candidates: readonly MatchCandidate[], kind: 'invoice' | 'expense') =>
    best(
      candidates
        .filter((candidate) => goesWith(line, kind, candidate))
        .map((candidate) => scored(line, candidate, weights)),
    )
  // Reminders follow the sign rule of invoices. A payment of -50 keeps expenses with an open
  // amount above 0, but invoices and reminders only where it is not.
  return {
    invoices: rank(open.invoices, 'invoice'),
    expenses: rank(open.expenses, 'expense'),
    mahnungen: rank(open.mahnungen, 'invoice'),
  }
}

/** Sorts by day; those without a day stand last. */
const compareDays = (one: string | null, other: string | null) =>
  one && other ? one.localeCompare(other) : Number(!one) - Number(!other)

type Listed = Pick<MatchCandidate, 'number' | 'customerName' | 'dueDate'> & { matchScore?: number }

/** What somebody who searches among them sees. */
export function rankLinkCandidates<Candidate extends Listed>(
  candidates: readonly Candidate[],
  query: string,
): Candidate[] {
  const words = query.trim() ? tokenizeSearchQuery(query) : []
  // Scored once up front, since the sort asks repeatedly. The better field counts, not the sum.
  const relevance = new Map(
    candidates.map((candidate) => [
      candidate,
      words.length
        ? Math.max(
            scoreField(candidate.number, words, { fieldWeight: 1.2 }),
            scoreField(candidate.customerName, words, { fieldWeight: 1 }),
          )
        : 0,
    ]),
  )
  const of = (candidate: Candidate) => relevance.get(candidate) ?? 0
  // `filter` makes a new array, so sorting in place leaves the caller's list alone. Without words
  // nothing is dropped, and match score, then the earlier due date, decide.
  return candidates
    .filter((candidate) => !words.length || of(candidate) > 0)
    .sort(
      (one, other) =>
        of(other) - of(one) ||
        (other.matchScore ?? 0) - (one.matchScore ?? 0) ||
        compareDays(one.dueDate, other.dueDate),
    )
}
