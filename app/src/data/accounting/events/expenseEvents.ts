/*
 * Turns expenses into cost events, either on the days on which they are paid or on the day of the
 * receipt. For both, readCost splits an expense by VAT rate, decides whether its VAT can be
 * deducted and supplies toEvent, which builds the events. expensePayments brings bank links and
 * noted payments together, and portions spread each payment or discount over the rates. Portions
 * go on from call to call, so each expense needs its own, fed with its payments in order.
 */
import { roundMoney } from '@common/money'
import { inputTaxKeyOf, isOpenBill, lacksVatRate, partsOfExpense } from '@/data/billing'
import { isSmallOn, usualVatRateOf, type VatStatus } from '@/data/companies'
import { dayOf } from '@/data/invoices'
import type { ExpenseCategory } from '@/data/records/expenseCategories'
import type { Expense } from '@/data/records/expenses'
import { type Payment, readLinkedPayments, settle } from './payments'
import { createPortions, type RatePart } from './portions'
import { isWithin, type TaxBooks, type TaxEvent } from './taxEvent'

/** Bought to stay: its price counts over the years, by depreciation. */
export const isInvestment = ({ linkedOwnedGearId, linkedAssetId, autoSource }: Expense) =>
  autoSource !== 'afa' && !!(linkedOwnedGearId || linkedAssetId)

/**
 * Looks at the first two capitals only: FR passes and leads to 46+67 below, while CH leads to
 * 84+67.
 */
const isEuropean = (vatId = '') => /^(?!DE|CH|GB|NO|US)[A-Z]{2}/.test(vatId)

/** Where the VAT of an expense is declared; null where there is none to get back. */
export function ustvaKeyOf(expense: Expense, category: ExpenseCategory | undefined): string | null {
  const key = category?.ustvaKey
  // A category that already has a reverse charge key wins over what the e-invoice says.
  if (key?.includes('67')) return key
  if (expense.eInvoice?.reverseCharge) return isEuropean(expense.eInvoice.sellerVatId) ? '46+67' : '84+67'
  // Null means a category that has no key; without a category the key is undefined, and
  // inputTaxKeyOf decides. The order matters for null: things bought to stay get 66, depreciation
  // gets none.
  if (key === null && isInvestment(expense)) return '66'
  return key === null && expense.autoSource === 'afa' ? null : inputTaxKeyOf(category)
}

/**
 * VAT that nobody gives back is part of the price: 100 and 19 become 119 and 0.
 */
const untaxed = ({ rate, net, vat }: RatePart): RatePart => ({ rate, net: roundMoney(net + vat), vat: 0 })

interface Cost extends Pick<TaxEvent, 'category' | 'ustvaKey'> {
  parts: RatePart[]
  toEvent: (day: string, part: RatePart) => TaxEvent
}

function readCost(
  expense: Expense,
  books: VatStatus,
  categories: ReadonlyMap<string, ExpenseCategory>,
): Cost {
  const category = categories.get(expense.categoryId ?? '')
  const ustvaKey = ustvaKeyOf(expense, category)
  const isReverseCharge = !!ustvaKey?.includes('67')
  const owedRate = usualVatRateOf(books.country)
  // Small business status is asked for the day of the expense, since it can change over time.
  // Reverse charge VAT was never paid to the seller, so there is none to deduct from the price.
  const isDeductible = !isSmallOn(books, dayOf(expense.occurredAt)) && !!ustvaKey && !isReverseCharge
  // The rate for reverse charge comes after the part and replaces its own: 100 net at rate 0
  // become rate 19 with 19 owed, where 19 is the usual rate.
  const toEvent = (day: string, part: RatePart): TaxEvent => ({
    day,
    type: 'cost',
    ...part,
    category,
    ustvaKey,
    source: { kind: 'expense', id: expense.id },
    reference: expense.receiptNumber ?? '',
    ...(expense.dueDate && { due: dayOf(expense.dueDate) }),
    ...(isReverseCharge && {
      rate: owedRate,
      owedVat: roundMoney((part.net * owedRate) / 100),
    }),
    ...(isInvestment(expense) && { isInvestment: true }),
    ...(expense.autoSource === 'afa' && { isDepreciation: true }),
  })
  const parts = partsOfExpense(expense, books.country)
  return { parts: isDeductible ? parts : parts.map(untaxed), category, ustvaKey, toEvent }
}

/** Drafts are in no books. */
export const isCounted = ({ status = 'draft', deleted, amountEur }: Expense) =>
  status !== 'draft' && !deleted && !!amountEur

/** Whether an expense of some days waits for somebody to finish it. What projects cost has it already. */
export const isDraftIn = (
  { status = 'draft', deleted, occurredAt, amountOriginal }: Expense,
  range?: { from: string; to: string },
): boolean =>
  status === 'draft' &&
  !deleted &&
  !!amountOriginal &&
  (!range || isWithin(range)({ day: dayOf(occurredAt) }))

/** Whoever pays a receipt on the spot notes no payment: its day is the day of payment. A bill waits for one. */
export const expensePayments = (expense: Expense, linked: readonly Payment[]): Payment[] =>
  settle({
    owed: expense.amountEur ?? 0,
    linked,
    manual: (expense.manualPayments ?? []).map(
      ({ date, amount, registerId, isShownByBank, discount = 0 }) => ({
        day: dayOf(date),
        amount: isShownByBank ? 0 : amount,
        discount,
        isCash: !!registerId,
      }),
    ),
    restOn: isOpenBill(expense) ? null : dayOf(expense.occurredAt),
    isRestCash: expense.paymentMethod === 'cash',
  })

/** Expenses whose input VAT is in no return, since nobody has said how much there is. */
export function expensesWithoutVatRate(
  { expenses, expenseCategories, ...status }: TaxBooks,
  { from, to }: { from: string; to: string },
): Expense[] {
  const categories = categoriesOf({ expenseCategories })
  return expenses.filter((expense) => {
    const day = dayOf(expense.occurredAt)
    // Both ends of the range belong to it. Days compare as text, which works because they are
    // written year first.
    if (!isCounted(expense) || !lacksVatRate(expense) || day < from || day > to) return false
    if (isSmallOn(status, day)) return false
    const ustvaKey = ustvaKeyOf(expense, categories.get(expense.categoryId ?? ''))
    // Reverse charge is left out, as its VAT is reckoned from the usual rate and not read from the
    // receipt.
    return !!ustvaKey && !ustvaKey.includes('67')
  })
}

const categoriesOf = ({ expenseCategories }: Pick<TaxBooks, 'expenseCategories'>) =>
  new Map(expenseCategories.map((category) => [category.id, category]))

export function* costsWhenPaid(books: TaxBooks): Generator<TaxEvent> {
  const linked = readLinkedPayments(books)
  const categories = categoriesOf(books)
  for (const expense of books.expenses) {
    if (!isCounted(expense)) continue
    const { parts, toEvent } = readCost(expense, books, categories)
    // Made once per expense, outside the loop over payments, so that each payment takes up where
    // the last one ended.
    const portions = createPortions(parts)
    for (const { day, amount } of expensePayments(expense, linked('expense', expense))) {
      for (const part of portions.next(amount)) yield toEvent(day, part)
    }
  }
}

/** What an expense costs on its own day, by VAT rate. */
export function expenseCosts(books: Pick<TaxBooks, 'expenseCategories'> & VatStatus) {
  const categories = categoriesOf(books)
  return (expense: Expense): TaxEvent[] => {
    // Nothing is filtered here: drafts and deleted expenses get events too, so a caller that
    // doesn't want them has to ask isCounted first.
    const { parts, toEvent } = readCost(expense, books, categories)
    return parts.map((part) => toEvent(dayOf(expense.occurredAt), part))
  }
}

/** Input VAT is due back with the receipt, whenever it is paid. */
export function* costsWhenReceived(books: TaxBooks): Generator<TaxEvent> {
  const categories = categoriesOf(books)
  const linked = readLinkedPayments(books)
  for (const expense of books.expenses) {
    if (!isCounted(expense)) continue
    const { parts, toEvent } = readCost(expense, books, categories)
    // The whole receipt counts at once, so from the payments below only discounts matter.
    for (const part of parts) yield toEvent(dayOf(expense.occurredAt), part)
    const portions = createPortions(parts)
    for (const { day, discount } of expensePayments(expense, linked('expense', expense))) {
      if (discount) {
        // A discount lowers the cost and its input VAT on the day of payment: 2.38 kept of 119
        // give -2 and -0.38. Subtracting from 0 keeps a VAT of 0 from becoming -0.
        for (const { rate, net, vat } of portions.next(discount))
          yield toEvent(day, { rate, net: 0 - net, vat: 0 - vat })
      }
    }
  }
}
