import { useMemo } from 'react'
import { useRecords } from '@/core/records'
import { ownedGear } from '@/data/records/ownedGear'
import { rentalTransactions } from '@/data/records/rentalTransactions'
import { findShortGear } from '@/data/rental'
import { useToday } from '@/shared/hooks/ui/useToday'

/** Gear that was lost or broken since somebody was to get it, by the rental. */
export function useShortGear() {
  const today = useToday()
  const rentals = useRecords(rentalTransactions)
  const gear = useRecords(ownedGear)
  return useMemo(() => findShortGear(rentals, gear, today), [rentals, gear, today])
}
