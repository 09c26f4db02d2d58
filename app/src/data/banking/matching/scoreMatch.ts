import type { MatchReason } from '@/data/records/bankTransactionLinks'
import type { BankTransaction } from '@/data/records/bankTransactions'
import { asPaidIn, isPaidEarly, type MatchCandidate, openAmount, type ScoredCandidate } from './candidates'
import {
  dateCloseness,
  fuzzyAmount,
  isSameAmount,
  isSameIban,
  nameInText,
  nameSimilarity,
  numberInText,
} from './criteria'

/** Fractions that add up to 1. */
export interface MatchWeights {
  amountExact: number
  referenceMatch: number
  counterpartyMatch: number
  dateWindow: number
  ibanMatch: number
}

export const defaultMatchWeights: MatchWeights = {
  amountExact: 0.4,
  referenceMatch: 0.25,
  counterpartyMatch: 0.2,
  dateWindow: 0.1,
  ibanMatch: 0.05,
}

/** The score from which on a document is offered. A part payment with number and name reaches it. */
export const suggestionFloor = 0.45
export const autoLinkThreshold = 0.8

/** That sum is no chance, though the invoice may be due only weeks later. */
const early = 0.8

export type MatchedFields = Pick<
  BankTransaction,
  'amount' | 'currency' | 'purposeText' | 'counterparty' | 'counterpartyIban' | 'bookingDate'
>

/** Where the number of a document may stand. Many banks have one text for all of a payment. */
export const referenceIn = ({
  purposeText,
  counterparty,
}: Pick<MatchedFields, 'purposeText' | 'counterparty'>) => purposeText || counterparty

/** How well a document fits a payment, from 0 to 1, and why. */
export function scoreMatch(
  line: MatchedFields,
  candidate: MatchCandidate,
  weights: Partial<MatchWeights> = defaultMatchWeights,
): { score: number; reasons: MatchReason[] } {
  const { lacksRate } = candidate
  const numberFit = numberInText(referenceIn(line), candidate.number)
  if (lacksRate ? !numberFit : line.currency !== candidate.currency)
    return { score: 0, reasons: [{ criterion: 'currency-mismatch', weight: 0, hit: false, contribution: 0 }] }
  const open = lacksRate ? 0 : openAmount(candidate)
  const values: [keyof MatchWeights, number][] = [
    ['amountExact', isSameAmount(line.amount, open) ? 1 : 0],
    ['referenceMatch', numberFit],
    [
      'counterpartyMatch',
      line.counterparty
        ? nameSimilarity(line.counterparty, candidate.customerName)
        : nameInText(line.purposeText, candidate.customerName),
    ],
    ['dateWindow', dateCloseness(line.bookingDate, candidate.dueDate)],
    ['ibanMatch', isSameIban(line.counterpartyIban, candidate.customerIban) ? 1 : 0],
  ]
  const reasons = values.map(([criterion, value]): MatchReason => {
    const weight = weights[criterion] ?? 0
    return { criterion, weight, hit: value > 0, contribution: value * weight }
  })
  const near = isPaidEarly(line, candidate) ? early : fuzzyAmount(line.amount, open, candidate.isConverted)
  const weight = weights.amountExact ?? 0
  if (near) reasons.push({ criterion: 'amountFuzzy', weight, hit: true, contribution: near * weight })
  const sum = reasons.reduce((total, { contribution }) => total + contribution, 0)
  // Sums of decimals miss 0.8 by a hair.
  return { score: Math.min(1, Number(sum.toFixed(6))), reasons }
}

export const scored = (
  line: MatchedFields,
  document: MatchCandidate,
  weights?: Partial<MatchWeights>,
): ScoredCandidate => {
  const candidate = asPaidIn(line, document)
  const { score, reasons } = scoreMatch(line, candidate, weights)
  return { ...candidate, matchScore: score, matchReasons: reasons }
}
