import { groupBy } from '@common/groupBy'
import { roundMoney } from '@common/money'
import { useEffect, useMemo } from 'react'
import { loadRecords, useIfLoaded, useRecords } from '@/core/records'
import { openAmountsOf } from '@/data/invoices'
import { invoices } from '@/data/records/invoices'
import { ownedGear } from '@/data/records/ownedGear'
import type { RentalTransaction } from '@/data/records/rentalTransactions'
import { computeFleetUtilization, isAccepted, isOut, netOf, sumOutstandingAmount } from '@/data/rental'
import { useToday } from '@/shared/hooks/ui/useToday'
import { formatCurrency, getUserCurrency } from '@/shared/utils/currency'
import { useRentalsOnQuotes } from './useRentalsOnQuotes'

interface Earned {
  /** What was agreed, without tax; an offer that nobody has accepted earns nothing yet. */
  totalIncome: number
  outstanding: number
}

/** Amounts are in the user's currency. */
export interface SubrentalStats extends Earned {
  /** How many sub-rentals are out now, those that are late included. */
  activeRentals: number
  /** How much of the gear was out over the last 12 months, in percent. */
  fleetUtilization: number
  /** The same for each other currency by itself: nobody knows at what rate it was changed. */
  foreign: readonly (Earned & { currency: string })[]
}

/** "714.00 CHF", as it stands behind the sum in the user's own currency; undefined without any. */
export const foreignText = (
  { foreign }: Pick<SubrentalStats, 'foreign'>,
  field: keyof Earned,
): string | undefined =>
  foreign
    .filter((sums) => sums[field] > 0)
    .map((sums) => formatCurrency(sums[field], sums.currency))
    .join(' · ') || undefined

/** The figures of sub-rentals, wherever they stand. The invoices in the books load after the page stands: there may be many. */
export function useSubrentalStats(rentals: readonly RentalTransaction[]): SubrentalStats {
  const today = useToday()
  const gear = useRecords(ownedGear)
  const books = useIfLoaded(invoices)
  useEffect(() => void loadRecords(invoices), [])
  const readOnQuotes = useRentalsOnQuotes()
  const open = useMemo(() => openAmountsOf(books ?? []), [books])
  const sums = useMemo(() => {
    const isIncome = ({ linked_project_id, status }: RentalTransaction) =>
      !linked_project_id && isAccepted(status)
    const priced = rentals.map((rental) => {
      const sold = readOnQuotes(rental)?.sold
      return {
        rental,
        currency: sold?.currency || rental.currency || 'EUR',
        income: isIncome(rental) ? (sold?.subtotal ?? netOf(rental)) : 0,
      }
    })
    const byCurrency = groupBy(priced, ({ currency }) => currency)
    return [...byCurrency].map(([currency, entries]) => ({
      currency,
      totalIncome: roundMoney(entries.reduce((sum, { income }) => sum + income, 0)),
      outstanding: sumOutstandingAmount(
        books ?? [],
        entries.map(({ rental }) => rental),
        open,
      ),
    }))
  }, [books, rentals, open, readOnQuotes])
  return useMemo(() => {
    const own = getUserCurrency()
    const { totalIncome = 0, outstanding = 0 } = sums.find(({ currency }) => currency === own) ?? {}
    return {
      totalIncome,
      outstanding,
      foreign: sums.filter(({ currency }) => currency !== own),
      activeRentals: rentals.filter(isOut).length,
      fleetUtilization: computeFleetUtilization(gear, rentals, today),
    }
  }, [rentals, gear, today, sums])
}
