import { roundMoney } from '@common/money'
import { accountOf } from '@/data/billing'
import type { Invoice } from '@/data/records/invoices'
import { accounts } from '../chart/accounts'
import { costsWhenPaid, costsWhenReceived } from './expenseEvents'
import { incomeWhenInvoiced, incomeWhenPaid } from './invoiceEvents'
import { cashEvents, disposalEvents } from './otherEvents'
import type { TaxBooks, TaxEvent } from './taxEvent'

export { dayOf } from '@/data/invoices'
export {
  expenseCosts,
  expensesWithoutVatRate,
  isCounted,
  isDraftIn,
  isInvestment,
  ustvaKeyOf,
} from './expenseEvents'
export { discountsKept, invoicePayments, ratePartsOf } from './invoiceEvents'
export { type MoneyMoved, readMoneyMoved } from './moneyMoved'
export { cashEvents, disposalsOf } from './otherEvents'
export type { Payment } from './payments'
export type { RatePart } from './portions'
export { isWithin, type TaxBooks, type TaxEvent } from './taxEvent'

/** Whether money went to the tax office as VAT, or came back from there. */
export const isVatPayment = ({ category }: Pick<TaxEvent, 'category'>): boolean =>
  !!category && accountOf(category) === accounts.vatPayments

/**
 * The last VAT of a year is due on 10 January: what the tax office gets or gives by then belongs to that year (§ 11 EStG).
 * What was due long before, and is only late, belongs to the day on which it is paid.
 */
export function taxYearOf(event: TaxEvent): number {
  const year = Number(event.day.slice(0, 4))
  const isInTime = event.day.slice(5) <= '01-10' && !(event.due && event.due < `${year - 1}-12-22`)
  return isVatPayment(event) && isInTime ? year - 1 : year
}

/** What the tax office gives back is income, and what it takes a cost, however somebody has entered it. */
function onItsSide(event: TaxEvent): TaxEvent {
  const gross = roundMoney(event.net + event.vat)
  if (gross >= 0 || !isVatPayment(event)) return event
  return { ...event, type: event.type === 'cost' ? 'income' : 'cost', net: 0 - gross, vat: 0 }
}

/** What counts when money moves: for EÜR and overview. */
export const readCashEvents = (books: TaxBooks): TaxEvent[] =>
  [...incomeWhenPaid(books), ...costsWhenPaid(books), ...cashEvents(books), ...disposalEvents(books)].map(
    onItsSide,
  )

/**
 * Sales of a company that owes VAT once it is paid. What customers in the EU are taxed for counts with its invoice all the
 * same (§ 18b UStG), as in the EC sales list: the tax office compares both.
 */
function salesWhenPaid(books: TaxBooks): TaxEvent[] {
  const isTaxedThere = ({ taxTreatment }: Invoice) => taxTreatment === 'reverse_charge'
  return [
    ...incomeWhenPaid(
      books,
      books.invoices.filter((invoice) => !isTaxedThere(invoice)),
    ),
    ...incomeWhenInvoiced(books, books.invoices.filter(isTaxedThere)),
  ]
}

/** What counts for the VAT return, by the way in which the company is taxed. */
export const readVatEvents = (books: TaxBooks): TaxEvent[] => [
  ...(books.taxation === 'ist' ? salesWhenPaid(books) : incomeWhenInvoiced(books)),
  ...costsWhenReceived(books),
  ...cashEvents(books),
  ...disposalEvents(books),
]
