import { costsWhenPaid, costsWhenReceived } from './expenseEvents'
import { incomeWhenInvoiced, incomeWhenPaid } from './invoiceEvents'
import { cashEvents, disposalEvents } from './otherEvents'
import type { TaxBooks, TaxEvent } from './taxEvent'

export { expenseCosts, isInvestment, ustvaKeyOf } from './expenseEvents'
export { invoicePayments, ratePartsOf } from './invoiceEvents'
export { dayOf, type Payment } from './payments'
export { isWithin, type TaxBooks, type TaxEvent } from './taxEvent'

/** What counts when money moves: for EÜR and overview. */
export const readCashEvents = (books: TaxBooks): TaxEvent[] => [
  ...incomeWhenPaid(books),
  ...costsWhenPaid(books),
  ...cashEvents(books),
  ...disposalEvents(books),
]

/** What counts for the VAT return, by the way in which the company is taxed. */
export const readVatEvents = (books: TaxBooks): TaxEvent[] => [
  ...(books.taxation === 'ist' ? incomeWhenPaid(books) : incomeWhenInvoiced(books)),
  ...costsWhenReceived(books),
  ...cashEvents(books),
  ...disposalEvents(books),
]
