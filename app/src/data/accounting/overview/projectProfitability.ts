import { groupBy } from '@common/groupBy'
import { roundMoney } from '@common/money'
import { allocateCentsLargestRemainder } from '@common/sales/allocateCents'
import type { VatStatus } from '@/data/companies'
import { amountIn, projectSharesOf } from '@/data/invoices'
import type { ExpenseCategory } from '@/data/records/expenseCategories'
import type { Expense } from '@/data/records/expenses'
import type { Invoice } from '@/data/records/invoices'
import { createCostReader } from './costOfProject'

export interface ProfitSources {
  invoices?: readonly Invoice[]
  expenses?: readonly Expense[]
  expenseCategories?: readonly ExpenseCategory[] | undefined
  /** What the customer of an invoice kept for paying early, in euros. */
  keptOf?: ((invoice: Invoice) => { net: number }) | undefined
  /** What the work of others has cost, by the id of the project. */
  timeCostsByProject?: Readonly<Record<string, number>>
  /** Days ("YYYY-MM-DD"), both included; without them all that there was. */
  dateRange?: { from: string; to: string } | undefined
  /** A small business gets no VAT back, so it is part of its costs. */
  isKleinunternehmer?: boolean | undefined
  vatChanges?: VatStatus['vatChanges']
  country?: VatStatus['country']
  /** The same by the company of each receipt, where these are of several. */
  vatStatusOf?: ((expense: Expense) => VatStatus) | undefined
  /** The money of all sums: euros, as in the books, or that of the budgets beside which they stand. */
  currency?: string | undefined
}

export interface ProfitFigures {
  revenueNet: number
  directCostNet: number
  laborCost: number
  totalCost: number
  margin: number
  /** The margin in percent of the revenue; null without any revenue. */
  marginPct: number | null
}

export interface ProfitRow extends ProfitFigures {
  projectId: string
  name: string
}

const notIssued: readonly unknown[] = [undefined, 'draft', 'pending', 'cancelled']
const amountOf = (value: unknown): number => Number(value) || 0

/** What a cancellation takes back was left out with its invoice. */
const isBilled = ({ deleted, isStorno, status }: Invoice) =>
  !deleted && !isStorno && !notIssued.includes(status)

/** What an invoice has brought a project, net. */
interface Sale {
  linkedProjectId: string
  net: number
}

function salesOf(invoice: Invoice, { keptOf, currency = 'EUR' }: ProfitSources): Sale[] {
  const net = amountIn(currency, amountOf(invoice.subtotal), invoice) - (keptOf?.(invoice).net ?? 0)
  const shares = projectSharesOf(invoice)
  const parts = allocateCentsLargestRemainder(shares.map(([, share]) => ({ key: '', value: net * share })))
  return shares.map(([linkedProjectId], index) => ({ linkedProjectId, net: parts[index] ?? 0 }))
}

function figuresOf(
  sales: readonly Sale[],
  expenses: readonly Expense[],
  labor: number,
  costOf: (expense: Expense) => number,
): ProfitFigures {
  const sumOf = (amounts: readonly number[]) => roundMoney(amounts.reduce((sum, one) => sum + one, 0))
  const revenueNet = sumOf(sales.map(({ net }) => net))
  const directCostNet = sumOf(expenses.map(costOf))
  const laborCost = roundMoney(labor)
  const totalCost = roundMoney(directCostNet + laborCost)
  const margin = roundMoney(revenueNet - totalCost)
  const marginPct = revenueNet > 0 ? (margin / revenueNet) * 100 : null
  return { revenueNet, directCostNet, laborCost, totalCost, margin, marginPct }
}

/** What projects brought and cost, by the days of invoices and receipts. The dashboard of a project asks here too. */
export function buildProjectProfitability(
  projects: readonly { id: string; name?: string }[],
  sources: ProfitSources,
) {
  const { invoices = [], expenses = [], timeCostsByProject = {}, dateRange } = sources
  const costOf = createCostReader(sources)
  const isInRange = (day = '') => !dateRange || (day >= dateRange.from && day <= dateRange.to)
  const billed = invoices
    .filter((invoice) => isBilled(invoice) && isInRange(invoice.invoiceDate))
    .flatMap((invoice) => salesOf(invoice, sources))
  const spent = expenses.filter(({ deleted, occurredAt }) => !deleted && isInRange(occurredAt))
  const known = new Set(projects.map(({ id }) => id))
  // The money of a project that was deleted since was earned and spent all the same.
  const projectOf = ({ linkedProjectId: id }: { linkedProjectId?: string | null }) =>
    id && known.has(id) ? id : ''
  const sales = groupBy(billed, projectOf)
  const costs = groupBy(spent, projectOf)
  const of = (id: string, labor = 0) => figuresOf(sales.get(id) ?? [], costs.get(id) ?? [], labor, costOf)
  const rows = projects.flatMap(({ id, name = '' }): ProfitRow[] => {
    const figures = of(id, amountOf(timeCostsByProject[id]))
    return figures.revenueNet || figures.totalCost ? [{ projectId: id, name, ...figures }] : []
  })
  const overhead = sales.has('') || costs.has('') ? of('') : null
  const labor = rows.reduce((sum, { laborCost }) => sum + laborCost, 0)
  const totals = figuresOf(billed, spent, labor, costOf)
  return { rows, overhead, totals }
}

const projectsOf = (invoices: readonly Invoice[]): string[] =>
  invoices.flatMap((invoice) => projectSharesOf(invoice).map(([projectId]) => projectId))

/** Projects that only another company of the same person has billed: the work on them costs that one. */
export function billedElsewhere(
  own: Pick<Required<ProfitSources>, 'invoices' | 'expenses'>,
  allInvoices: readonly Invoice[],
): ReadonlySet<string | null | undefined> {
  const known = new Set(['', ...projectsOf(own.invoices), ...own.expenses.map((one) => one.linkedProjectId)])
  return new Set(projectsOf(allInvoices).filter((projectId) => !known.has(projectId)))
}
