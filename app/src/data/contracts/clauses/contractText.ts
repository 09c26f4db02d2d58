/*
 * Gathers what a page or print of a contract needs: the parties, a few key facts, the days and the
 * full clauses. Form values are paired here with the phrases of one language, while the clauses
 * come from their own builder with the same form and phrases. Gaps in names and facts carry the
 * same kind of marker as gaps in the clauses.
 */
import type { Contract } from '@/data/records/contracts'
import { periodForCustomer } from '@/shared/utils/paperDates'
import { type AgreedDay, agreedDaysOf } from '../agreedDays'
import { computeContractTotals, contractCurrency } from '../contractRules'
import { buildClauses } from './buildClauses'
import {
  addressLine,
  type Clause,
  type ClauseRun,
  missingFee,
  money,
  orMissing,
  producerName,
} from './clause'
import type { ClausePhrases } from './clausePhrases'

export interface PartyText {
  /** "between" or "and" */
  caption: string
  /**
   * A run and not a string, so that a missing name can be marked. The address has no marker and
   * may be empty.
   */
  name: ClauseRun
  address: string
  /** What the clauses call them: hereinafter “Producer”. */
  term: string
  /** What the party is called at their signature. */
  role: string
}

/** All that a contract says, in its own language. */
export interface ContractText {
  /** What the paper calls itself. */
  kind: string
  /**
   * The production as typed; when empty it stays empty here, while the subject clause marks the
   * gap.
   */
  title: string
  parties: readonly [producer: PartyText, contractor: PartyText]
  /** Position, period, rate and total. */
  facts: readonly { label: string; value: ClauseRun }[]
  /**
   * Scheduled days first, then journeys with the type "travel"; they are not sorted by date.
   */
  days: readonly AgreedDay[]
  clauses: readonly Clause[]
}

export function buildContractText(
  { formData, tariffId, language }: Pick<Contract, 'formData' | 'tariffId' | 'language'>,
  words: ClausePhrases,
): ContractText {
  const { producer, contractor, subject, duration, compensation } = formData
  const { startDate, endDate } = duration
  const isLumpSum = compensation.compensationType === 'lumpSum'
  // Only the amount of the chosen kind of pay counts: a day rate left in a lump sum contract is
  // not shown.
  const amount = (isLumpSum ? compensation.lumpSumTotal : compensation.dayRate) ?? 0
  // The key of the label within the facts of the phrases, so each kind of pay needs an entry
  // there.
  const amountLabel = isLumpSum
    ? compensation.lumpSumKind === 'daily'
      ? 'dailyLumpSum'
      : 'lumpSum'
    : 'dayRate'
  // A sum of 0 reads as not agreed and gives the line to fill in, in the currency of the contract.
  // This holds for the total too.
  const price = (sum: number): ClauseRun =>
    sum
      ? { text: `${money(sum, language)} ${contractCurrency(formData)}` }
      : missingFee(words.missing.fee, formData)
  return {
    kind: words.kind,
    title: subject.projectName,
    parties: [
      {
        caption: words.between,
        name: orMissing(producerName(producer), words.missing.producer),
        address: addressLine(producer),
        term: words.producerTerm,
        role: words.roles.producer,
      },
      {
        caption: words.and,
        name: orMissing(contractor.name, words.missing.contractor),
        address: addressLine(contractor),
        term: words.contractorTerm,
        role: words.roles.contractor,
      },
    ],
    facts: [
      { label: words.facts.position, value: orMissing(subject.position, words.missing.position) },
      {
        label: words.facts.period,
        value: orMissing(periodForCustomer(startDate, endDate, language), words.missing.startDate),
      },
      { label: words.facts[amountLabel], value: price(amount) },
      { label: words.facts.total, value: price(computeContractTotals(formData).grandTotal) },
    ],
    days: agreedDaysOf(duration),
    clauses: buildClauses(formData, tariffId, language, words),
  }
}
