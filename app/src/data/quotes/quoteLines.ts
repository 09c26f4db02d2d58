import { roundMoney } from '@common/money'
import {
  applySelections,
  computeQuoteTotals,
  type QuoteLineKind,
  quoteLineNet,
  type Selections,
  toInvoiceLine,
} from '@common/sales/quotes'
import { lineNet } from '@common/sales/totals'
import type { Quote, QuoteLineItem } from '@/data/records/customerQuotes'
import type { InvoiceLineItem } from '@/data/records/invoices'

/** In their places; those without one come last. */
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
  /** Missing means that it counts. */
  part?: Exclude<QuoteLineKind, 'regular'>
  group?: string
}

const shown = new WeakMap<QuoteLineItem, QuoteTableLine>()

/** The same object for the same line: of hundreds, only those that changed are drawn again. */
export function toTableLine(line: QuoteLineItem): QuoteTableLine {
  const known = shown.get(line)
  if (known) return known
  const { kind = 'regular', alternativeGroupId: group = '', ord = 0 } = line
  const next: QuoteTableLine = {
    ...toInvoiceLine(line, ord - 1),
    // Only crew and its positions change together.
    sourceRef: line.sourceRef?.kind === 'crew' ? line.sourceRef : null,
    ...(kind !== 'regular' && { part: kind }),
    ...(kind === 'alternative' && { group }),
  }
  shown.set(line, next)
  return next
}

const units: Readonly<Record<string, string>> = { day: 'Tag', flat: 'Pauschal' }

/** What an own item goes out with follows from the quantity that somebody typed, where that comes out even. */
function gearRefOf({ gearRef }: QuoteLineItem, quantity: number): QuoteLineItem['gearRef'] {
  const units = quantity / (gearRef?.days || 1)
  return gearRef && Number.isInteger(units) && units > 0 ? { ...gearRef, baseQuantity: units } : gearRef
}

const isGear = (kind: string): kind is 'ownedGear' | 'gearSet' => kind === 'ownedGear' || kind === 'gearSet'

/** A new line from the own gear goes out with it. */
function newRefs({ sourceRef, quantity = 1 }: QuoteTableLine): Pick<QuoteLineItem, 'gearRef' | 'sourceRef'> {
  if (!sourceRef) return {}
  const { kind, id } = sourceRef
  return isGear(kind) ? { gearRef: { kind, id, baseQuantity: 1, days: quantity } } : { sourceRef }
}

function fromTableLine(line: QuoteTableLine, before: QuoteLineItem | undefined): QuoteLineItem {
  const { id, position = 0, part, group, description = '', unit = '', quantity = 0, unitPrice = 0 } = line
  const { lineDiscountType: type, lineDiscountValue: value, taxRate = 0 } = line
  const { alternativeGroupId: _, ...kept } = before ?? { id }
  const gearRef = before?.quantity === quantity ? before.gearRef : before && gearRefOf(before, quantity)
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
    ...(!before && newRefs(line)),
    ...(gearRef && { gearRef }),
  }
}

/** Applies to the stored lines what somebody did in the table. Lines that nobody touched stay the same objects. */
export function editQuoteLines(
  lines: readonly QuoteLineItem[] | undefined,
  edit: (lines: readonly QuoteTableLine[]) => readonly QuoteTableLine[],
): QuoteLineItem[] {
  const sorted = sortQuoteLines(lines)
  const byId = new Map(sorted.map((line) => [line.id, line]))
  return edit(sorted.map(toTableLine)).map((line) => {
    const before = byId.get(line.id)
    return before && toTableLine(before) === line ? before : fromTableLine(line, before)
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
function dearestSelections(lines: readonly QuoteLineItem[]): Selections {
  const best = new Map<string, QuoteLineItem>()
  for (const line of lines.filter(({ kind }) => kind === 'alternative')) {
    const group = line.alternativeGroupId ?? ''
    const known = best.get(group)
    if (!known || quoteLineNet(line) > quoteLineNet(known)) best.set(group, line)
  }
  return {
    alternatives: Object.fromEntries([...best].map(([group, { id }]) => [group, id])),
    options: lines.filter(({ kind }) => kind === 'optional').map(({ id }) => id),
  }
}

/** What it can come to at most, with all that the customer may choose. */
export function mostOf(quote: Pick<Quote, 'lineItems' | 'globalDiscount' | 'taxTreatment'>): number {
  const lines = quote.lineItems ?? []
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
