import { invoicesLinkedTo } from '@/data/invoices'
import type { Invoice } from '@/data/records/invoices'

/** The invoice that bills a sub-rental in the books. */
export const invoiceInBooks = (books: readonly Invoice[], rentalId: string): Invoice | undefined =>
  invoicesLinkedTo(
    books.filter(({ deleted, status }) => !deleted && status !== 'cancelled'),
    'subrental',
    rentalId,
  )[0]
