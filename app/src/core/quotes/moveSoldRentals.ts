import { isOrdered } from '@/data/quotes'
import type { Quote } from '@/data/records/customerQuotes'
import { rentalTransactions } from '@/data/records/rentalTransactions'
import { isBeforeHandover, isBooked, statusOnceQuoted } from '@/data/rental'
import { getRecord } from '../records'
import { updateSubrental } from '../rental'

/** A sub-rental is as far as the quote that was made from it: quoted once that is sent, booked once it is ordered. */
export function moveSoldRentals(quotes: readonly Quote[]): void {
  for (const quote of quotes) {
    for (const { kind, id } of quote.sourceRefs ?? []) {
      const rental = kind === 'subrental' ? getRecord(rentalTransactions, id) : undefined
      if (!rental || !isBeforeHandover(rental.status) || isBooked(rental.status)) continue
      const isSent = quote.status === 'sent'
      const status = isOrdered(quote) ? 'accepted' : isSent ? statusOnceQuoted(rental.status) : rental.status
      if (status !== rental.status) updateSubrental(id, { status })
    }
  }
}
