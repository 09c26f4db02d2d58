import { roundMoney } from '@common/money'
import { useEffect, useMemo } from 'react'
import { loadRecords, useIfLoaded, useRecords } from '@/core/records'
import { openAmountsOf } from '@/data/invoices'
import { invoices } from '@/data/records/invoices'
import { ownedGear } from '@/data/records/ownedGear'
import type { RentalTransaction } from '@/data/records/rentalTransactions'
import { computeFleetUtilization, isAccepted, isOut, sumOutstandingAmount, totalOf } from '@/data/rental'
import { useToday } from '@/shared/hooks/ui/useToday'
import { useRentalsOnQuotes } from './useRentalsOnQuotes'

export interface SubrentalStats {
  /** What was agreed; an offer that nobody has accepted earns nothing yet. */
  totalIncome: number
  /** How many sub-rentals are out now, those that are late included. */
  activeRentals: number
  /** How much of the gear was out over the last 12 months, in percent. */
  fleetUtilization: number
  outstanding: number
}

/** The figures of sub-rentals, wherever they stand. The invoices in the books load after the page stands: there may be many. */
export function useSubrentalStats(rentals: readonly RentalTransaction[]): SubrentalStats {
  const today = useToday()
  const gear = useRecords(ownedGear)
  const books = useIfLoaded(invoices)
  useEffect(() => void loadRecords(invoices), [])
  const readOnQuotes = useRentalsOnQuotes()
  const open = useMemo(() => openAmountsOf(books ?? []), [books])
  const outstanding = useMemo(() => sumOutstandingAmount(books ?? [], rentals, open), [books, rentals, open])
  return useMemo(() => {
    const isIncome = ({ linked_project_id, status }: RentalTransaction) =>
      !linked_project_id && isAccepted(status)
    return {
      totalIncome: roundMoney(
        rentals
          .filter(isIncome)
          .reduce((sum, rental) => sum + (readOnQuotes(rental)?.sold?.total ?? totalOf(rental)), 0),
      ),
      activeRentals: rentals.filter(isOut).length,
      outstanding,
      fleetUtilization: computeFleetUtilization(gear, rentals, today),
    }
  }, [rentals, gear, today, outstanding, readOnQuotes])
}
