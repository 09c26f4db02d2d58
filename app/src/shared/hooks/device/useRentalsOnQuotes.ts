/*
 * Joins sub-rentals with the quotes and invoices that concern them. Invoices are grouped by rental
 * and by project, and the reader that is handed out looks up both groups for one rental. Until the
 * records are loaded it works with empty lists; once they arrive the reader becomes a new
 * function, and lists built with it are reckoned again.
 */
import { groupBy } from '@common/groupBy'
import { useCallback, useEffect, useMemo } from 'react'
import { readRentalOnQuotes } from '@/core/quotes'
import { loadRecords, useIfLoaded, useRecords } from '@/core/records'
import { asSold, type RentalOnQuotes } from '@/data/quotes'
import { customerQuotes } from '@/data/records/customerQuotes'
import { invoices } from '@/data/records/invoices'
import { type RentalTransaction, rentalTransactions } from '@/data/records/rentalTransactions'

export type ReadRentalOnQuotes = (rental: RentalTransaction) => RentalOnQuotes | null

/** Says what quotes tell of a sub-rental. They load after the page stands, as invoices do: there may be many. */
export function useRentalsOnQuotes(): ReadRentalOnQuotes {
  const quotes = useIfLoaded(customerQuotes)
  const books = useIfLoaded(invoices)
  useEffect(() => {
    void loadRecords(customerQuotes)
    void loadRecords(invoices)
  }, [])
  const byRental = useMemo(() => groupBy(books ?? [], ({ linkedSubrentalId }) => linkedSubrentalId), [books])
  const byProject = useMemo(() => groupBy(books ?? [], ({ linkedProjectId }) => linkedProjectId), [books])
  return useCallback(
    (rental) => {
      const { id, linked_project_id: projectId } = rental
      const ofProject = projectId ? byProject.get(projectId) : undefined
      // An invoice may be linked to the rental and to its project at once; the set keeps it from
      // being passed on twice.
      const written = new Set([...(byRental.get(id) ?? []), ...(ofProject ?? [])])
      return readRentalOnQuotes(rental, quotes ?? [], [...written])
    },
    [quotes, byRental, byProject],
  )
}

/** All sub-rentals, each at the price for which it was sold. */
export function useRentalsAsSold(): readonly RentalTransaction[] {
  const rentals = useRecords(rentalTransactions)
  const readOnQuotes = useRentalsOnQuotes()
  // Before the quotes are there, a rental may come without a sold price; the new reader then
  // replaces the whole list.
  return useMemo(
    () => rentals.map((rental) => asSold(rental, readOnQuotes(rental)?.sold)),
    [rentals, readOnQuotes],
  )
}
