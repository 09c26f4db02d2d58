import { useCallback, useEffect } from 'react'
import { readRentalOnQuotes } from '@/core/quotes'
import { loadRecords, useIfLoaded } from '@/core/records'
import type { RentalOnQuotes } from '@/data/quotes'
import { customerQuotes } from '@/data/records/customerQuotes'
import type { RentalTransaction } from '@/data/records/rentalTransactions'

export type ReadRentalOnQuotes = (rental: RentalTransaction) => RentalOnQuotes | null

/** Says what quotes tell of a sub-rental. They load after the page stands: there may be many. */
export function useRentalsOnQuotes(): ReadRentalOnQuotes {
  const quotes = useIfLoaded(customerQuotes)
  useEffect(() => void loadRecords(customerQuotes), [])
  return useCallback((rental) => readRentalOnQuotes(rental, quotes ?? []), [quotes])
}
