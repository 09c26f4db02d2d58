import { roundMoney } from '@common/money'
import { isSameVendor } from '@/data/billing'
import type { VatStatus } from '@/data/companies'
import {
  asPaid,
  type ChargedRate,
  currencyOfExpense,
  deductionLines,
  downPaymentsLeftIn,
  expenseToInvoiceLine,
  leftOfDownPayment,
  lineItemsFromProviderPricing,
  openAmountOf,
  openChainOf,
  openLinesOfDay,
  type PaperWords,
  sourceLineToInvoiceLine,
} from '@/data/invoices'
import type { PricedGear, ProviderPricing } from '@/data/projects'
import { quoteIdOf } from '@/data/quotes'
import type { BillingDraft } from '@/data/records/billingDrafts'
import type { Expense } from '@/data/records/expenses'
import type { Invoice, InvoiceLineItem } from '@/data/records/invoices'
import type { TimesheetProject } from '@/data/records/timesheetProjects'
import { type ComputedEntry, currencyOf, type ExtraLine, type PayLine } from '@/data/time-tracking'
import { generateId } from '@/shared/utils/generateId'
import { type BilledThings, openDayOf, type Paper } from './billed'
import { keysOfRow, unitsOfRow } from './billedParts'
import type { GearFee } from './gearFees'

/** Something that can become a part of an invoice. */
export interface Offer {
  /** Key that lines use to name their source, such as "gear:<id>". */
  key: string
  name: string
  detail?: string
  /** "YYYY-MM-DD" */
  date?: string
  /** Net sum of what is left to bill; null where nobody named a price. */
  amount: number | null
  currency: string
  /** The paper that has it already: an invoice, or an accepted quote that is still to be billed. */
  billedOn?: Paper | undefined
  /** Which pay is left of a day that is billed in part. */
  left?: readonly (PayLine | ExtraLine)[]
  /** Which part of gear is left, such as 0.5. */
  share?: number
  /** Nobody knows whether it is to be billed: the days that a quote has sold may be a package, or have its work in them. */
  isDoubtful?: boolean
  /** A down payment of which something is still open. */
  isUnpaid?: boolean
}

export type OfferGroup = { id: string; isTicked: boolean; offers: readonly Offer[] } & (
  | { kind: 'provider'; pricing: ProviderPricing }
  | { kind: 'timesheet'; sheet: TimesheetProject }
  | { kind: 'expenses' | 'downPayments' }
  | { kind: 'lostItems'; lines: readonly LostItem[] }
  | { kind: 'gearFees'; fees: readonly GearFee[] }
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
  billed: BilledThings
  pricing: readonly ProviderPricing[]
  /** Timesheets, each with the days that it pays. */
  sheets: ReadonlyMap<TimesheetProject, readonly ComputedEntry[]>
  expenses: readonly Expense[]
  lostItems: readonly LostItem[]
  gearFees?: readonly GearFee[]
  /** What the customer is charged for the work of a day. */
  ratesOf?: (sheet: TimesheetProject) => (date: string) => ChargedRate
  /** Names of people whose work a quote has sold: what they charge for it is no more than its cost. */
  soldPeople?: readonly string[]
  /** A quote has sold work in typed lines, which name no timesheet. */
  hasTypedPeople?: boolean
  projectId: string | null
  today: string
  vatStatus?: VatStatus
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

/** The rows of a provider, each with what is left of it. Two rows of the same gear share what is billed of it. */
function gearOffers(
  pricing: ProviderPricing,
  projectId: string,
  { billed, usualCurrency }: Sources,
): Offer[] {
  const used = new Map<string, number>()
  return pricing.lineItems.map((gear) => {
    const offer = gearOffer(gear, usualCurrency)
    const keys = keysOfRow(projectId, gear)
    const there = unitsOfRow(gear)
    // An invoice of another project that doesn't say whose gear it bills knows the row alone.
    const billedOf = (key = '') => billed.get(key) ?? billed.get(offer.key)
    const taken = keys.map((key) => {
      const part = Math.min(there, Math.max(0, (billedOf(key)?.amount ?? 0) - (used.get(key) ?? 0)))
      used.set(key, (used.get(key) ?? 0) + part)
      return part
    })
    if (!taken.some(Boolean)) return offer
    const share = 1 - Math.min(...taken) / there
    if (!share) return { ...offer, billedOn: billedOf(keys[0])?.on[0] }
    const { amount } = offer
    return { ...offer, share, isDoubtful: true, amount: amount === null ? null : roundMoney(amount * share) }
  })
}

function dayOffer(
  entry: ComputedEntry,
  sheet: TimesheetProject,
  billed: BilledThings,
  rate: ChargedRate,
): Offer {
  const key = `timeEntry:${entry.id}`
  const known = billed.get(key)
  const day = openDayOf(entry, sheet, known)
  const { work, extras } = openLinesOfDay(entry, sheet, day, rate)
  const { closed = 0 } = known ?? {}
  const isAskedFor = ({ isUnpaid }: PayLine) => !closed || !isUnpaid
  const shown = day.open ? work : openLinesOfDay(entry, sheet, undefined, rate).work.filter(isAskedFor)
  const onTop = shown.reduce(
    (sum, { amount, pays }) => pays.reduce((rest, paid) => rest - paid.amount, sum + amount),
    0,
  )
  return {
    key,
    name: '',
    ...(entry.notes?.trim() && { detail: entry.notes.trim() }),
    date: entry.date,
    amount: roundMoney((day.open || day.worth - closed) + onTop),
    currency: currencyOf(sheet),
    ...(known && (day.open ? { left: [...work, ...extras] } : { billedOn: known.on[0] })),
  }
}

const expenseOffer = (
  expense: Expense,
  { currency, vatStatus = {}, soldPeople = [] }: Pick<Sources, 'currency' | 'vatStatus' | 'soldPeople'>,
): Offer => {
  const { id, vendor = '', description = '', occurredAt = '' } = expense
  const { lineNet = 0 } = expenseToInvoiceLine(expense, { currency, vatStatus })
  return {
    currency: currencyOfExpense(expense, currency),
    key: `expense:${id}`,
    name: vendor || description,
    detail: vendor && description,
    date: occurredAt,
    amount: lineNet || null,
    ...(soldPeople.some((name) => isSameVendor(vendor, name)) && { isDoubtful: true }),
  }
}

const paymentOffer = (downPayment: Invoice, invoices: readonly Invoice[]): Offer => ({
  key: `invoice:${downPayment.id}`,
  name: downPayment.invoiceNumber ?? '',
  date: downPayment.invoiceDate ?? '',
  amount: 0 - roundMoney(leftOfDownPayment(downPayment, invoices).reduce((sum, { net }) => sum + net, 0)),
  currency: downPayment.currency ?? 'EUR',
  isUnpaid: openAmountOf(downPayment, invoices) > 0,
})

/** Whether a customer has ordered the work of the project by a quote. */
export const isSold = (billed: BilledThings, projectId: string): boolean =>
  [...billed.values()].some(({ on }) =>
    on.some(
      (paper) =>
        (paper.kind === 'order' && paper.quote.projectId === projectId) ||
        (paper.kind === 'invoice' &&
          paper.invoice.linkedProjectId === projectId &&
          !!quoteIdOf(paper.invoice)),
    ),
  )

/** All that can be invoiced of a project or timesheet: what is left of it, and what other papers have already. */
export function listOffers(sources: Sources): OfferGroup[] {
  const { invoice, invoices, billed, pricing, sheets, expenses, lostItems, projectId, today } = sources
  const { usualCurrency, gearFees = [], ratesOf = () => () => asPaid, hasTypedPeople = false } = sources
  const marked = (offers: readonly Offer[]): Offer[] =>
    offers.map((offer) => ({ ...offer, billedOn: billed.get(offer.key)?.on[0] }))
  const chainId = invoice.chainId ?? openChainOf(invoices, projectId)
  const isQuoted = !!projectId && isSold(billed, projectId)
  const groups: OfferGroup[] = [
    {
      id: 'downPayments',
      kind: 'downPayments',
      isTicked: true,
      offers: invoice.isAbschlag
        ? []
        : marked(downPaymentsLeftIn(invoices, chainId).map((one) => paymentOffer(one, invoices))),
    },
    ...[...sheets].map(([sheet, entries]): OfferGroup => {
      const rateOn = ratesOf(sheet)
      const isOnPaper = entries.some(({ id }) => billed.has(`timeEntry:${id}`))
      const isDoubtful = hasTypedPeople && !isOnPaper && sheet.id !== invoice.linkedTimesheetId
      return {
        id: sheet.id,
        kind: 'timesheet',
        sheet,
        // What came on top of a quote belongs to its invoice.
        isTicked: sheet.id === invoice.linkedTimesheetId || !!quoteIdOf(invoice),
        offers: entries
          .filter(({ date }) => date <= today)
          .map((entry) => ({
            ...dayOffer(entry, sheet, billed, rateOn(entry.date)),
            ...(isDoubtful && { isDoubtful }),
          })),
      }
    }),
    ...pricing.map(
      (one): OfferGroup => ({
        id: one.providerId,
        kind: 'provider',
        pricing: one,
        // The gear of a job that was quoted stands on that invoice, in the words of the quote.
        isTicked: one.isOwn && !isQuoted,
        offers: gearOffers(one, projectId ?? '', sources),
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
      id: 'gearFees',
      kind: 'gearFees',
      fees: gearFees,
      isTicked: true,
      offers: marked(gearFees.map(({ key, name, amount, currency }) => ({ key, name, amount, currency }))),
    },
    {
      id: 'expenses',
      kind: 'expenses',
      isTicked: false,
      offers: marked(expenses.map((expense) => expenseOffer(expense, sources))),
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
  const open = proposed
    .flatMap(({ offers }) => offers.filter(isFitting))
    .filter(({ isDoubtful }) => !isDoubtful)
  return open.filter(({ currency }) => currency === open[0]?.currency)
}

/** Whether there is more to bill than a quote has sold: work, receipts, or own gear that joined what it rents out. */
export const hasMoreToBill = (groups: readonly OfferGroup[]): boolean =>
  groups.some(
    ({ kind, offers, ...group }) =>
      offers.some((offer) => canTake(offer) && !offer.isDoubtful) &&
      (kind !== 'provider' ||
        ('pricing' in group && group.pricing.isOwn && offers.some(({ billedOn }) => billedOn))),
  )

const idsIn = (keys: ReadonlySet<string>, kind: string): ReadonlySet<string> =>
  new Set([...keys].filter((key) => key.startsWith(`${kind}:`)).map((key) => key.slice(kind.length + 1)))

/** The lines of chosen gear, with what is left of it. */
export function gearLines(
  pricing: ProviderPricing,
  keys: ReadonlySet<string>,
  taxRate: number,
  offers: readonly Offer[] = [],
): InvoiceLineItem[] {
  const shares = new Map(offers.map(({ key, share = 1 }) => [key, share]))
  const ids = idsIn(keys, 'gear')
  const chosen = { ...pricing, lineItems: pricing.lineItems.filter(({ id }) => ids.has(id)) }
  // 0 % is a rate too, which a source line doesn't know.
  return lineItemsFromProviderPricing([chosen], { excludeHiddenPrices: true }).lineItems.map(
    (source, index) => {
      const line = { ...sourceLineToInvoiceLine(source, index), taxRate }
      const share = shares.get(`gear:${source.sourceRef?.id}`) ?? 1
      const { quantity = 0, lineNet = 0 } = line
      return share === 1
        ? line
        : { ...line, quantity: roundMoney(quantity * share, 6), lineNet: roundMoney(lineNet * share) }
    },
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
  paper: PaperWords,
): InvoiceLineItem[] => {
  const ids = idsIn(keys, 'invoice')
  return invoices.filter(({ id }) => ids.has(id)).flatMap((one) => deductionLines(one, invoices, paper))
}

export const dayIds = (keys: ReadonlySet<string>) => idsIn(keys, 'timeEntry')
