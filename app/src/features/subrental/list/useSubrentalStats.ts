import { useEffect, useMemo } from 'react'
import { loadRecords, useIfLoaded, useRecords } from '@/core/records'
import { getSubRentalSummary } from '@/data/analytics'
import { openAmountsOf } from '@/data/invoices'
import { invoices } from '@/data/records/invoices'
import { ownedGear } from '@/data/records/ownedGear'
import type { RentalTransaction } from '@/data/records/rentalTransactions'
import { computeFleetUtilization, sumOutstandingAmount } from '@/data/rental'
import { useToday } from '@/shared/hooks/ui/useToday'

export interface SubrentalStats {
  totalIncome: number
  activeRentals: number
  /** In percent, over the last 12 months. */
  fleetUtilization: number
  outstanding: number
}

/** The invoices in the books load after the page stands: there may be many. */
export function useSubrentalStats(rentals: readonly RentalTransaction[]): SubrentalStats {
  const today = useToday()
  const gear = useRecords(ownedGear)
  const books = useIfLoaded(invoices)
  useEffect(() => void loadRecords(invoices), [])
  const open = useMemo(() => openAmountsOf(books ?? []), [books])
  const outstanding = useMemo(() => sumOutstandingAmount(books ?? [], rentals, open), [books, rentals, open])
  return useMemo(() => {
    const { totalIncome, activeRentals } = getSubRentalSummary(rentals, new Date(`${today}T12:00`))
    return {
      totalIncome,
      activeRentals,
      outstanding,
      fleetUtilization: computeFleetUtilization(gear, rentals, today),
    }
  }, [rentals, gear, today, outstanding])
}
