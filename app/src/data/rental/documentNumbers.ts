/*
 * Gives out document numbers by year and finds those given twice. No counter is stored: the next
 * number comes from the rentals passed in, so devices that don't know each other's rentals can
 * arrive at the same one, which findDoubleNumbers then reports.
 */
import type { RentalTransaction } from '@/data/records/rentalTransactions'

type NumberField = 'quote_number' | 'invoice_number'
type Numbered = Pick<RentalTransaction, NumberField>

interface WantedNumber {
  /** All sub-rentals, also those that are deleted. */
  transactions: readonly Numbered[]
  field: NumberField
  /** "Q", "INV" */
  prefix: string
  year: number
}

/** "Q-2026-0004", after the highest of its year. */
export function nextLocalDocumentNumber({ transactions, field, prefix, year }: WantedNumber): string {
  const start = `${prefix}-${year}-`
  const counters = transactions.map((rental) => {
    const number = String(rental[field] ?? '').trim()
    // Another prefix, another year or a tail that isn't all digits counts as 0. With "Q-2026-0003"
    // and "Q-2025-0009", 2026 goes on with "Q-2026-0004".
    const counter = number.startsWith(start) ? number.slice(start.length) : ''
    return /^\d+$/.test(counter) ? Number(counter) : 0
  })
  const next = counters.reduce((most, counter) => Math.max(most, counter), 0) + 1
  return `${start}${String(next).padStart(4, '0')}`
}

export interface DoubleNumber {
  field: NumberField
  number: string
  first: RentalTransaction
  /** The sub-rental whose number was given later. */
  later: RentalTransaction
}

/** When two devices without a network have given the same number. */
export function findDoubleNumbers(rentals: readonly RentalTransaction[]): DoubleNumber[] {
  return (['quote_number', 'invoice_number'] as const).flatMap((field) => {
    const stamp = field === 'quote_number' ? 'quoted_at' : 'invoiced_at'
    // The id settles equal stamps, so the result doesn't depend on the order of the list. A rental
    // without a stamp sorts as the earliest.
    const order = (rental: RentalTransaction) => `${rental[stamp] ?? ''} ${rental.id}`
    const known = new Map<string, RentalTransaction>()
    return rentals
      .filter((rental) => rental[field]?.trim() && !rental.deleted)
      .sort((one, other) => (order(one) < order(other) ? -1 : 1))
      .flatMap((later): DoubleNumber[] => {
        const number = (later[field] ?? '').trim()
        const first = known.get(number)
        // The earliest holder stays in the map, so three rentals with one number give two entries,
        // both against the first.
        if (!first) known.set(number, later)
        return first ? [{ field, number, first, later }] : []
      })
  })
}
