/*
 * Works out what projects cost, earn and have been paid, purely from the records passed in. Labour
 * comes from time entries joined to their timesheets; other costs and revenue come from
 * `buildProjectProfitability`, called once for a single project or once for each month. Invoice
 * payments are summed separately, from invoice totals and what was paid on them. The months of
 * `aggregateLabourByMonth` have what `spendUntilMonths` wants as labour once a project id is added
 * to each.
 */
import { groupBy } from '@common/groupBy'
import { roundMoney } from '@common/money'
import { invoicePayments, type TaxBooks } from '@/data/accounting/events'
import { buildProjectProfitability, type ProfitSources } from '@/data/accounting/overview'
import { mealsByDay } from '@/data/billing'
import { amountOf, sumOf } from '@/data/budget'
import { invoicesLinkedTo, openAmountOf, projectSharesOf } from '@/data/invoices'
import type { Agreement } from '@/data/records/customAgreements'
import type { Expense } from '@/data/records/expenses'
import type { Invoice } from '@/data/records/invoices'
import type { TimeEntry } from '@/data/records/timeEntries'
import type { TimesheetProject } from '@/data/records/timesheetProjects'
import { computeEntryEarnings, computeProjectEntries, isInOwnCurrency } from '@/data/time-tracking'

/** Hours and pay of the timesheets that belong to projects, all of them without ids. Meals that `costs` have count there. */
export function aggregateLabourByMonth(
  timesheetProjects: readonly TimesheetProject[] = [],
  timeEntries: readonly TimeEntry[] = [],
  projectIds: readonly string[] = [],
  customAgreements: readonly Agreement[] = [],
  costs: readonly Expense[] = [],
) {
  // Keyed by timesheet id, so that an entry finds its sheet and through it the project. An empty
  // `projectIds` narrows nothing: a caller with an empty choice gets the labour of all projects.
  const linked = new Map(
    timesheetProjects
      .filter(({ linkedProjectId, deleted }) => linkedProjectId && !deleted)
      .filter(({ linkedProjectId }) => !projectIds.length || projectIds.includes(linkedProjectId ?? ''))
      .map((sheet) => [sheet.id, sheet]),
  )
  const entries = computeProjectEntries(
    [...linked.values()],
    timeEntries.filter(({ timesheetProjectId }) => linked.has(timesheetProjectId)),
    customAgreements,
  )
  // Trips belong to projects but entries to timesheets, so entries are grouped by project first. A
  // trip without a project finds no days, since each sheet in `linked` has one.
  const days = groupBy(entries, (entry) => linked.get(entry.timesheetProjectId)?.linkedProjectId)
  // Meal amounts by entry id. Zeros are left out, so they can't overwrite an amount that an
  // earlier trip gave for the same entry.
  const meals = new Map(
    costs
      .filter(({ kind, deleted }) => kind === 'travel' && !deleted)
      .flatMap((trip) => mealsByDay(trip, days.get(trip.linkedProjectId) ?? []))
      .filter(({ amount }) => amount)
      .map(({ day, amount }) => [day.id, amount]),
  )
  // Pay in another currency counts as 0, because nothing here converts it, while its hours still
  // count. A day that earns 530 with 28 of meals on a trip leaves 502.
  const earningsOf = (entry: TimeEntry) => {
    const sheet = linked.get(entry.timesheetProjectId)
    return sheet && isInOwnCurrency(sheet)
      ? computeEntryEarnings(entry, sheet) - (meals.get(entry.id) ?? 0)
      : 0
  }
  // Net hours of 0 are kept; gross hours stand in only where net ones are null or undefined. The
  // total and each month are rounded separately, so the months may differ from the total by cents.
  const figuresOf = (some: readonly TimeEntry[]) => ({
    hours: roundMoney(sumOf(some.map(({ netHours, grossHours }) => netHours ?? grossHours))),
    earnings: roundMoney(sumOf(some.map(earningsOf))),
  })
  // Entries without a date count in the totals but in no month.
  const dated = entries.filter(({ date }) => date)
  const { hours, earnings } = figuresOf(entries)
  return {
    totalHours: hours,
    totalEarnings: earnings,
    byMonth: [...groupBy(dated, ({ date }) => date.slice(0, 7))]
      .map(([month, some]) => ({ month, ...figuresOf(some) }))
      .sort((a, b) => a.month.localeCompare(b.month)),
  }
}

/** What the books know of one project's costs and revenue, net. */
export function computeProjectActualSpend(
  project: { id?: string } | null | undefined,
  sources: ProfitSources,
) {
  // Without an id the books aren't asked at all, and the defaults below turn the missing row into
  // zeros.
  const id = project?.id
  const { invoices = [], expenses = [] } = sources
  const isOwn = ({ linkedProjectId }: { linkedProjectId?: string | null }) => linkedProjectId === id
  const [row] = id
    ? buildProjectProfitability([{ id }], {
        ...sources,
        invoices: invoicesLinkedTo(invoices, 'project', id),
        expenses: expenses.filter(isOwn),
      }).rows
    : []
  const {
    totalCost: actualSpend = 0,
    directCostNet = 0,
    laborCost = 0,
    revenueNet = 0,
    margin = 0,
  } = row ?? {}
  return { actualSpend, directCostNet, laborCost, revenueNet, margin }
}

/**
 * `last` must not lie before `first`, because the number of days between them is the divisor in
 * `plannedUntil`.
 */
interface Planned {
  budget: number
  /** The first and the last planned day, counted since 1970. */
  first: number
  last: number
}

/** What was to be spent by the end of a day: each budget evenly over its planned days. */
export const plannedUntil = (plans: readonly Planned[], day: number): number =>
  roundMoney(
    sumOf(
      plans.map(({ budget, first, last }) => {
        // Both ends are planned days, hence the + 1. A budget of 300 for days 15 to 17 has a share
        // of 2/3 on day 16, so 200; the limits hold it at 0 before and at 300 after.
        const share = (day - first + 1) / (last - first + 1)
        return budget * Math.min(1, Math.max(0, share))
      }),
    ),
  )

/** What several projects have cost together until the end of each month. */
export function spendUntilMonths(
  projects: readonly { id: string }[],
  { invoices: _, expenses = [], ...costs }: ProfitSources,
  labour: readonly { projectId: string; month: string; earnings: number }[],
  months: readonly string[],
) {
  // Narrowed once, before the loop over months. Labour comes from the `labour` argument alone: the
  // empty `timeCostsByProject` below replaces the one in `costs`.
  const wanted = new Set(projects.map(({ id }) => id))
  const paid = labour.filter(({ projectId }) => wanted.has(projectId))
  // Each month would read the receipts of all years for totals that nobody asks for here.
  const sources = {
    ...costs,
    expenses: expenses.filter(({ linkedProjectId }) => wanted.has(linkedProjectId ?? '')),
    timeCostsByProject: {},
  }
  return months.map((month) => {
    // Each range starts at the beginning, as "0" sorts before a date like "2026-01-01", so `cost`
    // is cumulative. As text, no day of a month sorts after its "-31", not even in a short month.
    const dateRange = { from: '0', to: `${month}-31` }
    const { rows } = buildProjectProfitability(projects, { ...sources, dateRange })
    return {
      month,
      cost: roundMoney(sumOf(rows.map(({ directCostNet }) => directCostNet))),
      labor: roundMoney(sumOf(paid.filter((one) => one.month <= month).map(({ earnings }) => earnings))),
    }
  })
}

/**
 * Drafts and cancelled invoices aren't listed and so count nowhere. The element type `unknown`
 * lets `includes` take a status of any type.
 */
const countedStatuses: readonly unknown[] = ['finalized', 'sent', 'overdue', 'partially_paid', 'paid']

/** Stands for invoices that belong to no project. */
export const unlinkedInvoices = '__unlinked__'

/**
 * By its status an invoice adds either to `outstanding`, to `paid` or to the two portions of
 * `partiallyPaid`.
 */
export interface InvoicePayments {
  outstanding: number
  paid: number
  partiallyPaid: { paidPortion: number; unpaidPortion: number }
  invoiceCount: number
  /** "MIXED" where amounts in several currencies were added up. */
  currency: string
}

export function summarizeInvoicePaymentsByProject(
  given: readonly Invoice[],
  /** Without it nobody knows what customers kept for paying early. */
  bank: Pick<TaxBooks, 'bankTransactions' | 'bankTransactionLinks'> | null = null,
): ReadonlyMap<string, InvoicePayments> {
  const projects = new Map<string, InvoicePayments>()
  const invoices = given.filter(Boolean)
  // Gathered before the loop, because a note may stand after its invoice in the list.
  const creditNotes = invoices.filter(({ isCreditNote }) => isCreditNote)
  const paymentsOf = invoicePayments({ ...bank, invoices, expenses: [], expenseCategories: [] })
  for (const invoice of invoices) {
    if (!countedStatuses.includes(invoice.status) || invoice.isStorno || invoice.deleted) continue
    const currency = invoice.currency || 'EUR'
    const total = amountOf(invoice.total)
    const paid = Math.max(0, amountOf(invoice.paidAmount))
    // A credit note has made less of what its invoice leaves open.
    const open = Math.max(0, openAmountOf(invoice, creditNotes))
    // An invoice can be split between projects; it then raises `invoiceCount` in each of them, and
    // its parts are rounded one by one.
    for (const [projectId, share] of projectSharesOf(invoice)) {
      const key = projectId || unlinkedInvoices
      const partOf = (amount: number) => (share === 1 ? amount : roundMoney(amount * share))
      const sums: InvoicePayments = projects.get(key) ?? {
        outstanding: 0,
        paid: 0,
        partiallyPaid: { paidPortion: 0, unpaidPortion: 0 },
        invoiceCount: 0,
        currency,
      }
      // The first invoice sets the currency. Once it is "MIXED" it stays so, since no later
      // currency equals that.
      if (sums.currency !== currency) sums.currency = 'MIXED'
      sums.invoiceCount += 1
      // With a date of payment the payments themselves are added up, which can be less than the
      // total, such as 80 of 100 after a credit note of 20. Without a date the total is taken as
      // paid.
      if (invoice.status === 'paid')
        sums.paid += partOf(invoice.paidAt ? sumOf(paymentsOf(invoice).map(({ amount }) => amount)) : total)
      else if (invoice.status === 'partially_paid') {
        // The two portions need not add up to the total: 1200 paid of 1000 gives 1200 and 0.
        sums.partiallyPaid.paidPortion += partOf(paid)
        sums.partiallyPaid.unpaidPortion += partOf(open)
      } else sums.outstanding += partOf(open)
      projects.set(key, sums)
    }
  }
  return projects
}
