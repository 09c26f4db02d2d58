import { useMemo } from 'react'
import { useRecords } from '@/core/records'
import { type RentalTransaction, rentalTransactions } from '@/data/records/rentalTransactions'
import { rentalsAhead } from '@/data/rental'
import { useToday } from '../ui/useToday'

/** The sub-rentals that keep own gear away from today on: screens that say what is free ask for these. */
export function useRentalsAhead(): readonly RentalTransaction[] {
  const rentals = useRecords(rentalTransactions)
  const today = useToday()
  return useMemo(() => rentalsAhead(rentals, today), [rentals, today])
}
