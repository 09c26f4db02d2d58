import { computeTotals } from '@common/sales/totals'
import {
  currencyOfExpense,
  deductionLines,
  downPaymentsIn,
  expenseToInvoiceLine,
  findBilledSources,
  lineItemsFromProviderPricing,
  openChainOf,
  sourceLineToInvoiceLine,
} from '@/data/invoices'
import type { PricedGear, ProviderPricing } from '@/data/projects'
import type { BillingDraft } from '@/data/records/billingDrafts'
import type { Expense } from '@/data/records/expenses'
import type { Invoice, InvoiceLineItem } from '@/data/records/invoices'
import type { TimeEntryVersion } from '@/data/records/timeEntryVersions'
import type { TimesheetProject } from '@/data/records/timesheetProjects'
import { type ComputedEntry, computeEntryEarnings, currencyOf } from '@/data/time-tracking'
import type { Translate } from '@/i18n'
import { generateId } from '@/shared/utils/generateId'
import { formatPrice } from '@/shared/utils/readAmount'

/** Something that can become a part of an invoice. */
export interface Offer {
  /** Key that lines use to name their source, such as "gear:<id>". */
  key: string
  name: string
  detail?: string
  /** "YYYY-MM-DD" */
  date?: string
  /** Net sum; null where nobody named a price. */
  amount: number | null
  currency: string
  /** The invoice that bills it already. */
  billedOn?: Invoice | undefined
  /** A down payment that nobody has paid. */
  isUnpaid?: boolean
}

export type OfferGroup = { id: string; isTicked: boolean; offers: readonly Offer[] } & (
  | { kind: 'provider'; pricing: ProviderPricing }
  | { kind: 'timesheet'; sheet: TimesheetProject }
  | { kind: 'expenses' | 'downPayments' }
  | { kind: 'lostItems'; lines: readonly LostItem[] }
)

type LostItem = NonNullable<BillingDraft['lineItems']>[number]

/** Lines that wait to be billed since something did not come back. */
export const lostItemsOf = (drafts: readonly BillingDraft[], projectId: string | null): LostItem[] =>
  drafts
    .filter((draft) => !!projectId && draft.projectId === projectId)
    .flatMap(({ lineItems = [] }) => lineItems.filter(({ linkedDamageReportId }) => linkedDamageReportId))

const lostOffer = (
  { id, name = '', description, quantity = 1, unitPrice, totalPrice }: LostItem,
  currency: string,
): Offer => ({
  currency,
  key: `lostItem:${id}`,
  name: `${quantity}× ${name}`,
  ...(description && { detail: description }),
  amount: totalPrice ?? (unitPrice === undefined ? null : unitPrice * quantity),
})

export function lostItemLines(
  lines: readonly LostItem[],
  keys: ReadonlySet<string>,
  taxRate: number,
): InvoiceLineItem[] {
  const ids = idsIn(keys, 'lostItem')
  return lines
    .filter(({ id }) => ids.has(id))
    .map(({ id, name, description, quantity = 1, unitPrice, totalPrice = 0 }) => ({
      id: generateId(),
      kind: 'source',
      sourceRef: { kind: 'lostItem', id },
      description: [name, description].filter(Boolean).join('\n'),
      quantity,
      unit: 'pcs',
      unitPrice: unitPrice ?? totalPrice / quantity,
      taxRate,
    }))
}

interface Sources {
  invoice: Invoice
  invoices: readonly Invoice[]
  versions?: readonly TimeEntryVersion[]
  pricing: readonly ProviderPricing[]
  /** Timesheets, each with the days that it pays. */
  sheets: ReadonlyMap<TimesheetProject, readonly ComputedEntry[]>
  expenses: readonly Expense[]
  lostItems: readonly LostItem[]
  projectId: string | null
  today: string
  isSmallBusiness?: boolean
  /** Currency of the invoice that gets these parts. */
  currency: string
  /** Currency in which the business names its prices, such as those of its gear. */
  usualCurrency: string
}

const gearOffer = ({ id, item, pricing, hasPrice }: PricedGear, currency: string): Offer => ({
  currency,
  key: `gear:${id}`,
  name: `${item.quantity || 1}× ${item.name}`,
  ...(item.details && { detail: item.details }),
  amount: hasPrice ? pricing.finalPrice : null,
})

const dayOffer = (entry: ComputedEntry, sheet: TimesheetProject): Offer => ({
  key: `timeEntry:${entry.id}`,
  name: '',
  ...(entry.notes?.trim() && { detail: entry.notes.trim() }),
  date: entry.date,
  amount: computeEntryEarnings(entry, sheet),
  currency: currencyOf(sheet),
})

const expenseOffer = (expense: Expense, currency: string, isSmallBusiness: boolean): Offer => {
  const { id, vendor = '', description = '', occurredAt = '' } = expense
  const { lineNet = 0 } = expenseToInvoiceLine(expense, { currency, isSmallBusiness })
  return {
    currency: currencyOfExpense(expense, currency),
    key: `expense:${id}`,
    name: vendor || description,
    detail: description,
    date: occurredAt,
    amount: lineNet || null,
  }
}

const paymentOffer = (downPayment: Invoice): Offer => ({
  key: `invoice:${downPayment.id}`,
  name: downPayment.invoiceNumber ?? '',
  date: downPayment.invoiceDate ?? '',
  amount: 0 - computeTotals(downPayment).subtotal,
  currency: downPayment.currency ?? 'EUR',
  isUnpaid: downPayment.status !== 'paid',
})

/** All that can be invoiced of a project or timesheet. What an invoice holds already is marked. */
export function listOffers({
  invoice,
  invoices,
  versions,
  pricing,
  sheets,
  expenses,
  lostItems,
  projectId,
  today,
  isSmallBusiness = false,
  currency,
  usualCurrency,
}: Sources): OfferGroup[] {
  const billed = findBilledSources(invoices, versions)
  const marked = (offers: readonly Offer[]): Offer[] =>
    offers.map((offer) => ({ ...offer, billedOn: billed.get(offer.key) }))
  const chainId = invoice.chainId ?? openChainOf(invoices, projectId)
  // The gear of a job that was quoted stands on that invoice, in the words of the quote.
  const isQuoteBilled = [...billed].some(
    ([key, { linkedProjectId }]) => key.startsWith('quote:') && linkedProjectId === projectId,
  )
  const groups: OfferGroup[] = [
    {
      id: 'downPayments',
      kind: 'downPayments',
      isTicked: true,
      offers: invoice.isAbschlag ? [] : marked(downPaymentsIn(invoices, chainId).map(paymentOffer)),
    },
    ...[...sheets].map(
      ([sheet, entries]): OfferGroup => ({
        id: sheet.id,
        kind: 'timesheet',
        sheet,
        isTicked: sheet.id === invoice.linkedTimesheetId,
        offers: marked(entries.filter(({ date }) => date <= today).map((entry) => dayOffer(entry, sheet))),
      }),
    ),
    ...pricing.map(
      (one): OfferGroup => ({
        id: one.providerId,
        kind: 'provider',
        pricing: one,
        isTicked: one.isOwn && !isQuoteBilled,
        offers: marked(one.lineItems.map((gear) => gearOffer(gear, usualCurrency))),
      }),
    ),
    {
      id: 'lostItems',
      kind: 'lostItems',
      lines: lostItems,
      isTicked: true,
      offers: marked(lostItems.map((item) => lostOffer(item, usualCurrency))),
    },
    {
      id: 'expenses',
      kind: 'expenses',
      isTicked: false,
      offers: marked(expenses.map((expense) => expenseOffer(expense, currency, isSmallBusiness))),
    },
  ]
  return groups.filter(({ offers }) => offers.length > 0)
}

/** Whether an invoice in this currency can have the offer. An invoice without lines takes any currency: null. */
export const canTake = (
  { billedOn, amount, isUnpaid, currency }: Offer,
  wanted: string | null = null,
): boolean => !billedOn && !isUnpaid && amount !== null && (!wanted || currency === wanted)

/**
 * What is ticked at first, all in one currency. Where nobody named a project, an order that was paid in part gets that
 * taken off, and no gear of another job.
 */
export function proposedOffers(
  groups: readonly OfferGroup[],
  isNamed: boolean,
  wanted: string | null = null,
): Offer[] {
  const isFitting = (offer: Offer) => canTake(offer, wanted)
  const payments = groups.filter(({ kind, offers }) => kind === 'downPayments' && offers.some(isFitting))
  const proposed = !isNamed && payments.length ? payments : groups.filter(({ isTicked }) => isTicked)
  const open = proposed.flatMap(({ offers }) => offers.filter(isFitting))
  return open.filter(({ currency }) => currency === open[0]?.currency)
}

const idsIn = (keys: ReadonlySet<string>, kind: string): ReadonlySet<string> =>
  new Set([...keys].filter((key) => key.startsWith(`${kind}:`)).map((key) => key.slice(kind.length + 1)))

/** The lines of chosen gear. */
export function gearLines(
  pricing: ProviderPricing,
  keys: ReadonlySet<string>,
  taxRate: number,
): InvoiceLineItem[] {
  const ids = idsIn(keys, 'gear')
  const chosen = { ...pricing, lineItems: pricing.lineItems.filter(({ id }) => ids.has(id)) }
  // 0 % is a rate too, which a source line doesn't know.
  return lineItemsFromProviderPricing([chosen], { excludeHiddenPrices: true }).lineItems.map(
    (line, index) => ({ ...sourceLineToInvoiceLine(line, index), taxRate }),
  )
}

export const expenseLines = (
  expenses: readonly Expense[],
  keys: ReadonlySet<string>,
  terms: Parameters<typeof expenseToInvoiceLine>[1],
): InvoiceLineItem[] => {
  const ids = idsIn(keys, 'expense')
  return expenses.filter(({ id }) => ids.has(id)).map((expense) => expenseToInvoiceLine(expense, terms))
}

export const paymentLines = (
  invoices: readonly Invoice[],
  keys: ReadonlySet<string>,
  { t, locale }: { t: Translate; locale: string },
): InvoiceLineItem[] => {
  const ids = idsIn(keys, 'invoice')
  return invoices
    .filter(({ id }) => ids.has(id))
    .flatMap((one) => deductionLines(one, { t, money: (amount) => formatPrice(amount, locale) }))
}

export const dayIds = (keys: ReadonlySet<string>) => idsIn(keys, 'timeEntry')
