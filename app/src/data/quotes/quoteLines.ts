import { groupBy } from '@common/groupBy'
import { roundMoney } from '@common/money'
import {
  applySelections,
  companionsOf,
  computeQuoteTotals,
  type OfferedLine,
  type QuoteLineKind,
  quoteLineNet,
  type Selections,
  toInvoiceLine,
  withCompanions,
} from '@common/sales/quotes'
import { lineNet } from '@common/sales/totals'
import type { Quote, QuoteLineItem } from '@/data/records/customerQuotes'
import type { InvoiceLineItem } from '@/data/records/invoices'
import { gearCountOf } from './gearCount'
import { linesToChoose } from './perDiems'

/** The lines in their places; those without one come last. */
export function sortQuoteLines(lines: readonly QuoteLineItem[] | null | undefined): QuoteLineItem[] {
  const place = ({ ord }: QuoteLineItem) => (typeof ord === 'number' ? ord : Number.POSITIVE_INFINITY)
  const compare = (one: number | string, other: number | string) => {
    if (one === other) return 0
    if (one < other) return -1
    return 1
  }
  return Array.isArray(lines)
    ? lines.toSorted(
        (one, other) => compare(place(one), place(other)) || compare(one.id ?? '', other.id ?? ''),
      )
    : []
}

/** A line as the table of invoices and quotes shows it. */
export interface QuoteTableLine extends InvoiceLineItem {
  /** The kind of line; missing means that it counts. */
  part?: Exclude<QuoteLineKind, 'regular'>
  group?: string
  /** The units of own gear: the quantity is their product with the days. */
  units?: number
  days?: number
}

const shown = new WeakMap<QuoteLineItem, { service: number; line: QuoteTableLine }>()

/**
 * A line for the table, the same object for the same line: of hundreds, only those that changed are drawn again.
 * `service` are the days of the quote's service.
 */
export function toTableLine(line: QuoteLineItem, service = 0): QuoteTableLine {
  const known = shown.get(line)
  if (known?.service === service) return known.line
  const { kind = 'regular', alternativeGroupId: group = '', ord = 0 } = line
  const next: QuoteTableLine = {
    ...toInvoiceLine(line, ord - 1),
    // A person of the crew and their line change together, so the table has to know this source. Others stay in the
    // quote.
    sourceRef: line.sourceRef?.kind === 'crew' ? line.sourceRef : null,
    ...(kind !== 'regular' && { part: kind }),
    ...(kind === 'alternative' && { group }),
    ...gearCountOf(line, service),
  }
  shown.set(line, { service, line: next })
  return next
}

const units: Readonly<Record<string, string>> = { day: 'Tag', flat: 'Pauschal' }

const isGear = (kind: string): kind is 'ownedGear' | 'gearSet' => kind === 'ownedGear' || kind === 'gearSet'

/** The own gear that a line rents out: what was chosen for it, in units and days. */
function gearRefOf(line: QuoteTableLine, before: QuoteLineItem | undefined): QuoteLineItem['gearRef'] {
  const { sourceRef, quantity = 0, units = 1, days = quantity } = line
  // The table only names own gear where somebody has just chosen it, on phones for a line that is there already.
  const chosen = sourceRef && isGear(sourceRef.kind) && { kind: sourceRef.kind, id: sourceRef.id }
  const gearRef = chosen || before?.gearRef
  if (!gearRef || units * days !== quantity) return gearRef
  return { ...gearRef, baseQuantity: units, days, isCounted: true }
}

function fromTableLine(line: QuoteTableLine, before: QuoteLineItem | undefined): QuoteLineItem {
  const { id, position = 0, part, group, description = '', unit = '', quantity = 0, unitPrice = 0 } = line
  const { lineDiscountType: type, lineDiscountValue: value, taxRate = 0 } = line
  const { alternativeGroupId: _, ...kept } = before ?? { id }
  const { sourceRef } = line
  const gearRef = gearRefOf(line, before)
  return {
    ...kept,
    id,
    ord: position,
    kind: part ?? 'regular',
    description,
    quantity,
    // A price that nobody has named so far is no 0.
    ...((unitPrice || before?.unitPrice !== undefined || !before) && { unitPrice }),
    taxRate,
    ...(part === 'alternative' && { alternativeGroupId: group || id }),
    unit: units[unit] ?? unit,
    lineDiscount: type ? { type: type === 'percent' ? 'percent' : 'absolute', value: value ?? 0 } : null,
    ...(!before && sourceRef && !isGear(sourceRef.kind) && { sourceRef }),
    ...(gearRef && { gearRef }),
  }
}

/** Applies to the stored lines what somebody did in the table. Lines that nobody touched stay the same objects. */
export function editQuoteLines(
  lines: readonly QuoteLineItem[] | undefined,
  edit: (lines: readonly QuoteTableLine[]) => readonly QuoteTableLine[],
  service = 0,
): QuoteLineItem[] {
  const sorted = sortQuoteLines(lines)
  const byId = new Map(sorted.map((line) => [line.id, line]))
  return edit(sorted.map((line) => toTableLine(line, service))).map((line) => {
    const before = byId.get(line.id)
    return before && toTableLine(before, service) === line ? before : fromTableLine(line, before)
  })
}

/** What each subtotal says: all counted lines above it. */
export function subtotalsOf(lines: readonly QuoteLineItem[]): ReadonlyMap<string, number> {
  let sum = 0
  const sums = new Map<string, number>()
  for (const line of lines) {
    if (line.kind === 'subtotal') sums.set(line.id, sum)
    else if (!line.kind || line.kind === 'regular') sum = roundMoney(sum + lineNet(toInvoiceLine(line)))
  }
  return sums
}

/** The dearest of each choice, and all that can be added. */
function dearestSelections(lines: readonly OfferedLine[]): Selections {
  const netOf = (line: OfferedLine) =>
    [line, ...companionsOf(lines, line)].reduce((sum, one) => sum + quoteLineNet(one), 0)
  const best = new Map<string, OfferedLine>()
  for (const line of lines.filter(({ kind }) => kind === 'alternative')) {
    const group = line.alternativeGroupId ?? ''
    const known = best.get(group)
    if (!known || netOf(line) > netOf(known)) best.set(group, line)
  }
  return withCompanions(lines, {
    alternatives: Object.fromEntries([...best].map(([group, { id }]) => [group, id])),
    options: lines.filter(({ kind }) => kind === 'optional').map(({ id }) => id),
  })
}

/** What a quote can come to at most, with all that the customer may choose. */
export function mostOf(quote: Pick<Quote, 'lineItems' | 'globalDiscount' | 'taxTreatment'>): number {
  const lines = linesToChoose(quote.lineItems)
  return computeQuoteTotals(quote, { lineItems: applySelections(lines, dearestSelections(lines)) }).total
}

/** What the customer chose, as the record keeps it. */
export const selectionsOf = ({
  acceptedAlternativeSelections: alternatives,
  acceptedOptionalSelections: options,
}: Quote): Selections => ({ alternatives, options })

/** What the customer has ordered; before that, all that counts anyway. */
export const orderedLines = (quote: Quote): QuoteLineItem[] =>
  quote.acceptedAt
    ? applySelections(quote.lineItems ?? [], selectionsOf(quote))
    : (quote.lineItems ?? []).filter(({ kind = 'regular' }) => kind === 'regular')

const worths = new WeakMap<Quote, number>()

/** What the quote is worth, by what was chosen. It is reckoned once, as lists are sorted by it. */
export function worthOf(quote: Quote): number {
  if (!quote.acceptedAt) return quote.total ?? 0
  const worth = worths.get(quote) ?? computeQuoteTotals(quote, { lineItems: orderedLines(quote) }).total
  worths.set(quote, worth)
  return worth
}

/** What quotes are worth together, the euros first: nobody knows yet at what rate the others will be paid. */
export function worthByCurrency(quotes: readonly Quote[]): { currency: string; worth: number }[] {
  const groups = groupBy(quotes, ({ currency }) => currency || 'EUR')
  return [...groups]
    .map(([currency, entries]) => ({
      currency,
      worth: roundMoney(entries.reduce((sum, quote) => sum + worthOf(quote), 0)),
    }))
    .sort((one, other) => Number(other.currency === 'EUR') - Number(one.currency === 'EUR'))
}
