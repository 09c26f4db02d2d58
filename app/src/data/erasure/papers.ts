import type { Contract } from '@/data/records/contracts'
import type { Quote } from '@/data/records/customerQuotes'
import type { DeliveryNote } from '@/data/records/deliveryNotes'
import type { Expense } from '@/data/records/expenses'
import type { CustomerSnapshot, Invoice } from '@/data/records/invoices'
import type { OrderConfirmation } from '@/data/records/orderConfirmations'
import type { RentalTransaction } from '@/data/records/rentalTransactions'
import { freeYearOf, isFreeToGo, keptYears } from '@/data/retention'
import { toIsoDay } from '@/shared/utils/dates'
import { listStatusOf } from '../quotes'
import { isRowOf } from './eraseFromProject'
import type { Person } from './person'

export type PaperKind =
  'invoice' | 'receipt' | 'quote' | 'orderConfirmation' | 'deliveryNote' | 'contract' | 'subRental'

/** A paper that names somebody. */
export interface NamedPaper {
  kind: PaperKind
  id: string
  number: string
  /**
   * "draft" goes with the person. "open" waits for an answer, and has to be settled first. "kept" stays as it is, and
   * "free" is so old that the law no longer asks for it.
   */
  state: 'draft' | 'open' | 'kept' | 'free'
  /** The year from which on the paper may go; unknown where it has no day. */
  freeYear?: number
}

export interface AllPapers {
  invoices: readonly Invoice[]
  expenses: readonly Expense[]
  customerQuotes: readonly Quote[]
  orderConfirmations: readonly OrderConfirmation[]
  deliveryNotes: readonly DeliveryNote[]
  contracts: readonly Contract[]
  rentalTransactions: readonly RentalTransaction[]
}

interface PaperFacts {
  isTheirs: boolean
  number: string | null | undefined
  state: 'draft' | 'open' | 'kept'
  /** The day of the paper: the first of these that is known. */
  days: readonly (string | null | undefined)[]
}

function find<T extends { id: string }>(
  kind: PaperKind,
  records: readonly T[],
  factsOf: (record: T) => PaperFacts,
): NamedPaper[] {
  const years = kind === 'invoice' || kind === 'receipt' ? keptYears[kind] : keptYears.agreement
  return records.flatMap((record) => {
    const { isTheirs, number, state, days } = factsOf(record)
    if (!isTheirs) return []
    const day = days.find(Boolean)
    const isFree = state === 'kept' && isFreeToGo(day, years)
    const freeYear = freeYearOf(day, years)
    return { kind, id: record.id, number: number || '', state: isFree ? 'free' : state, freeYear }
  })
}

const stateOf = ({ status = 'draft' }: { status?: string }) => (status === 'draft' ? 'draft' : 'kept')

const isAgreed = ({ signatureProducer, signatureContractor, analogFile, signedVersions }: Contract) =>
  Boolean(signatureProducer || signatureContractor || analogFile || signedVersions?.length)

/** All papers that name a person, by their contact or, where a paper knows none, by their name. */
export function papersOf(person: Person, all: AllPapers, today = toIsoDay()): NamedPaper[] {
  const isBuyer = ({ customerSnapshot }: { customerSnapshot?: CustomerSnapshot }) =>
    !!customerSnapshot && isRowOf(customerSnapshot, person)
  return [
    ...find('invoice', all.invoices, (invoice) => ({
      isTheirs: isBuyer(invoice),
      number: invoice.invoiceNumber,
      state: stateOf(invoice),
      days: [invoice.invoiceDate, invoice.createdAt],
    })),
    ...find('quote', all.customerQuotes, (quote) => ({
      isTheirs: isBuyer(quote),
      number: quote.quoteNumber,
      state: ['pending', 'sent'].includes(listStatusOf(quote, today)) ? 'open' : stateOf(quote),
      days: [quote.issueDate, quote.createdAt],
    })),
    ...find('orderConfirmation', all.orderConfirmations, (order) => ({
      isTheirs: isBuyer(order),
      number: order.orderConfirmationNumber,
      state: stateOf(order),
      days: [order.issueDate, order.createdAt],
    })),
    ...find('deliveryNote', all.deliveryNotes, (note) => ({
      isTheirs: isBuyer(note),
      number: note.deliveryNoteNumber,
      state: stateOf(note),
      days: [note.deliveredAt, note.createdAt],
    })),
    ...find('receipt', all.expenses, (expense) => ({
      isTheirs: isRowOf({ contactId: expense.vendorContactId, name: expense.vendor }, person),
      number: expense.receiptNumber,
      state: 'kept',
      days: [expense.occurredAt, expense.createdAt],
    })),
    ...find('contract', all.contracts, (contract) => ({
      isTheirs: [contract.formData.producer, contract.formData.contractor].some(({ name, email }) =>
        isRowOf({ name, email }, person),
      ),
      number: contract.formData.subject.projectName,
      state: isAgreed(contract) ? 'kept' : 'draft',
      days: [contract.formData.duration.endDate, contract.createdAt],
    })),
    ...find('subRental', all.rentalTransactions, (rental) => ({
      isTheirs: isRowOf(
        { contactId: rental.contact_id ?? undefined, name: rental.renter_name, email: rental.renter_email },
        person,
      ),
      number: rental.invoice_number || rental.quote_number || rental.name,
      state: stateOf(rental),
      days: [rental.end_date, rental.created_at],
    })),
  ]
}

const markStart = '[anonymisiert '

/** What stands in old papers in place of a name. */
export const erasedMark = (day = toIsoDay()): string => `${markStart}${day}]`

/** Whether a paper has forgotten its customer. */
export const isErased = (customer: CustomerSnapshot | undefined): boolean =>
  Boolean(customer?.name?.startsWith(markStart))

/** A customer whom the paper no longer names. Where and how they were taxed stays, and so does its language. */
export const erasedCustomer = (
  { countryCode, customerType, customerLanguage }: CustomerSnapshot = {},
  mark = erasedMark(),
): CustomerSnapshot => ({
  name: mark,
  ...(countryCode && { countryCode }),
  ...(customerType && { customerType }),
  ...(customerLanguage && { customerLanguage }),
})
