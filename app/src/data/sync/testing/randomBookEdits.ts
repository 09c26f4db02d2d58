import { computeTotals, lineNet } from '@common/sales/totals'
import {
  linksByDocument,
  paidByBank,
  restOf,
  shareOut,
  standingLinks,
  withBankCosts,
  withBankPayments,
} from '@/data/banking'
import { computeEurAmounts, splitGrossByTaxRate } from '@/data/billing'
import { type Change, type Memory, takeDown } from '@/data/changes'
import type { BankTransactionLink } from '@/data/records/bankTransactionLinks'
import type { BankTransaction } from '@/data/records/bankTransactions'
import type { Company } from '@/data/records/companies'
import type { Expense } from '@/data/records/expenses'
import type { Invoice, InvoiceLineItem } from '@/data/records/invoices'
import type { RentalTransaction, RentalTransactionItem } from '@/data/records/rentalTransactions'
import { calculateTotals, priceMark, totalOf } from '@/data/rental'
import { isEqual } from '@/shared/utils/difference'
import type { EditOptions } from './randomEdits'

const listOf = <T>({ longLists }: Memory, key: string) =>
  takeDown(longLists[key] ?? []) as unknown as readonly T[]

const booksIn = (memory: Memory) => ({
  invoices: listOf<Invoice>(memory, 'invoices'),
  expenses: listOf<Expense>(memory, 'expenses'),
  payments: listOf<BankTransaction>(memory, 'bankTransactions'),
  links: listOf<BankTransactionLink>(memory, 'bankTransactionLinks'),
  rentals: memory.state.rentalTransactions as readonly RentalTransaction[],
  companies: memory.state.companies as readonly Company[],
})

const asChange = <T extends { id: string }>(key: string, before: T | undefined, after?: T): Change => ({
  key,
  id: (after ?? before)?.id ?? '',
  before,
  after,
})

const sumsOf = (invoice: Invoice) => {
  const { subtotal, taxAmount, total } = computeTotals(invoice)
  return { subtotal, taxAmount, total }
}

const taxOf = ({ amountOriginal, taxRate }: Expense) => splitGrossByTaxRate(amountOriginal, taxRate)

/** One edit of somebody's books, with the sums that its screen would write. */
export function randomBookEdit({ memory, roll, token, editedAt }: EditOptions): Change[] {
  const books = booksIn(memory)
  const pick = <T>(list: readonly T[]): T | undefined => list[roll(list.length || 1)]
  const invoice = pick(books.invoices)
  const expense = pick(books.expenses)
  const rental = pick(books.rentals)
  const company = pick(books.companies)
  const price = () => 10 * (1 + roll(50))

  const newLine = (): InvoiceLineItem => {
    const line = { id: token(), description: token(), quantity: 1 + roll(3), unitPrice: price(), taxRate: 19 }
    return { ...line, lineNet: lineNet(line) }
  }
  const withLines = (edit: (lines: InvoiceLineItem[]) => InvoiceLineItem[]): Change[] => {
    if (invoice?.status !== 'draft') return []
    const lineItems = edit(invoice.lineItems ?? []).map((line, index) => ({
      ...line,
      position: index + 1,
      lineNet: lineNet(line),
    }))
    const next = { ...invoice, lineItems, updatedAt: editedAt }
    return [asChange('invoices', invoice, { ...next, ...sumsOf(next) })]
  }
  const withAmounts = (fields: Partial<Expense>): Change[] => {
    if (expense?.status !== 'draft') return []
    const next = { ...expense, ...fields, updatedAt: editedAt }
    const split = { ...next, ...taxOf(next) }
    return [asChange('expenses', expense, { ...split, ...computeEurAmounts(split) })]
  }
  const priced = (next: RentalTransaction): RentalTransaction => {
    const { subtotal, tax, total } = calculateTotals(next)
    const sums = { ...next, subtotal, tax_amount: tax, total_amount: total, updated_at: editedAt }
    return { ...sums, priced_as: priceMark(sums) }
  }
  const withItems = (edit: (items: RentalTransactionItem[]) => RentalTransactionItem[]): Change[] =>
    rental
      ? [asChange('rentalTransactions', rental, priced({ ...rental, items: edit(rental.items ?? []) }))]
      : []
  const newItem = (): RentalTransactionItem =>
    ({ id: token(), name: token(), price: price(), quantity: 1 + roll(3) }) as RentalTransactionItem

  function link(): Change[] {
    const payment = pick(books.payments)
    const document = roll(3) ? pick(books.invoices.filter(({ status }) => status !== 'draft')) : expense
    if (!payment || !document) return []
    const ofPayment = books.links.filter(({ transactionId }) => transactionId === payment.id)
    const allocatedAmount = restOf(payment, ofPayment)
    const id = `${payment.id} ${document.id}`
    if (!allocatedAmount || ofPayment.some((known) => known.id === id)) return []
    const isExpense = document === expense
    const made = {
      id,
      transactionId: payment.id,
      entityType: isExpense ? 'expense' : 'invoice',
      entityId: document.id,
      allocatedAmount,
      discountApplied: 0,
      linkedAt: editedAt,
    }
    return [asChange('bankTransactionLinks', undefined, made as BankTransactionLink)]
  }

  const edits: [weight: number, edit: () => Change[]][] = [
    [
      2,
      () => {
        const draft: Invoice = { id: token(), status: 'draft', lineItems: [newLine()], updatedAt: editedAt }
        return [asChange('invoices', undefined, { ...draft, ...sumsOf(draft) })]
      },
    ],
    [8, () => withLines((lines) => lines.toSpliced(roll(lines.length + 1), 0, newLine()))],
    [3, () => withLines((lines) => lines.toSpliced(roll(lines.length + 1), 1))],
    [
      8,
      () => {
        const place = roll(invoice?.lineItems?.length || 1)
        const edited = roll(2) ? { unitPrice: price() } : { quantity: 1 + roll(9) }
        return withLines((lines) => lines.map((line, at) => (at === place ? { ...line, ...edited } : line)))
      },
    ],
    [
      3,
      () =>
        invoice?.status === 'draft'
          ? [asChange('invoices', invoice, { ...invoice, status: 'finalized', updatedAt: editedAt })]
          : [],
    ],
    [
      2,
      () => {
        const seed = { amountOriginal: price(), taxRate: 19, currencyOriginal: 'EUR', vendor: token() }
        const draft: Expense = { id: token(), status: 'draft', ...seed, updatedAt: editedAt }
        return [asChange('expenses', undefined, { ...draft, ...taxOf(draft), ...computeEurAmounts(draft) })]
      },
    ],
    [6, () => withAmounts({ amountOriginal: price() })],
    [4, () => withAmounts({ taxRate: roll(2) ? 7 : 19 })],
    [
      2,
      () =>
        expense?.status === 'draft'
          ? [asChange('expenses', expense, { ...expense, status: 'final', updatedAt: editedAt })]
          : [],
    ],
    [
      3,
      () => {
        const amount = (roll(3) ? 1 : -1) * price() * 2
        const line = { id: token(), amount, currency: 'EUR', bookingDate: '2026-07-01', status: 'unmatched' }
        return [asChange('bankTransactions', undefined, line as BankTransaction)]
      },
    ],
    [8, link],
    [
      2,
      () => {
        const known = pick(books.links)
        return known ? [asChange('bankTransactionLinks', known)] : []
      },
    ],
    [
      2,
      () => {
        const days = { start_date: '2026-07-01', end_date: '2026-07-04', tax_rate: 19 }
        const made = { id: token(), status: 'draft', ...days, items: [newItem()] }
        return [asChange('rentalTransactions', undefined, priced(made as unknown as RentalTransaction))]
      },
    ],
    [6, () => withItems((items) => items.toSpliced(roll(items.length + 1), 0, newItem()))],
    [3, () => withItems((items) => items.map((item) => (roll(2) ? { ...item, price: price() } : item)))],
    [1, () => [asChange('companies', undefined, { id: token(), name: token(), updatedAt: editedAt })]],
    [
      4,
      () => {
        if (!company) return []
        const fields = roll(2) ? { name: token() } : { impressum: { ...company.impressum, city: token() } }
        return [asChange('companies', company, { ...company, ...fields, updatedAt: editedAt })]
      },
    ],
  ]
  const deck = edits.flatMap(([weight, edit]) => Array<() => Change[]>(weight).fill(edit))
  return pick(deck)?.() ?? []
}

/** What a device adds up once others have linked payments. */
export function settleBooks(memory: Memory): Change[] {
  const { invoices, expenses, payments, links } = booksIn(memory)
  const byId = new Map(payments.map((payment) => [payment.id, payment]))
  const lineOf = (id: string) => byId.get(id)
  const ofDocuments = linksByDocument(shareOut(links, lineOf, standingLinks(links, expenses)))
  const paidOf = (kind: 'invoice' | 'expense', document: Invoice | Expense) =>
    paidByBank(kind, ofDocuments.get(`${kind} ${document.id}`) ?? [], lineOf, document)
  const settled = [
    ...invoices.flatMap((invoice) => {
      const paid = invoice.status !== 'draft' && paidOf('invoice', invoice)
      return paid ? asChange('invoices', invoice, withBankPayments(invoice, paid, [])) : []
    }),
    ...expenses.flatMap((expense) => {
      const paid = paidOf('expense', expense)
      return paid ? asChange('expenses', expense, withBankCosts(expense, paid)) : []
    }),
  ]
  return settled.filter(({ before, after }) => before !== after)
}

/** Sums that are not those of their own lines, and payments that gave more than they had. */
export function findWrongSums(memory: Memory): string[] {
  const { invoices, expenses, payments, links, rentals } = booksIn(memory)
  const byId = new Map(payments.map((payment) => [payment.id, payment]))
  const given = new Map<string, number>()
  for (const { transactionId, allocatedAmount } of shareOut(links, (id) => byId.get(id)))
    given.set(transactionId, (given.get(transactionId) ?? 0) + allocatedAmount)
  const isNear = (one = 0, other = 0) => Math.abs(one - other) < 0.005
  return [
    ...invoices
      .filter((invoice) => !isEqual(sumsOf(invoice), sumsIn(invoice)))
      .map(({ id }) => `invoice ${id}`),
    ...expenses
      .filter((expense) => !isNear(expense.taxAmountOriginal, taxOf(expense).taxAmountOriginal))
      .map(({ id }) => `expense ${id}`),
    ...rentals
      .filter((rental) => !isNear(totalOf(rental), calculateTotals(rental).total))
      .map(({ id }) => `rental ${id}`),
    ...payments
      .filter(({ id, amount }) => (given.get(id) ?? 0) > Math.abs(amount) + 0.005)
      .map(({ id }) => `payment ${id}`),
    ...settleBooks(memory).map(({ key, id }) => `what was paid of ${key} ${id}`),
  ]
}

const sumsIn = ({ subtotal, taxAmount, total }: Invoice) => ({ subtotal, taxAmount, total })
