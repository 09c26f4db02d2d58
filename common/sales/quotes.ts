import { roundMoney } from '../money'
import { computeTotals, type GlobalDiscount, numberIn, type PricedLine } from './totals'

/** Customers choose one "alternative" of several, and whether they want what is "optional". */
export type QuoteLineKind = 'regular' | 'alternative' | 'optional' | 'subtotal' | 'freetext'

/** What a line of a quote has to say to be counted. */
export interface QuoteLine {
  id: string
  kind?: QuoteLineKind
  alternativeGroupId?: string
  description?: string
  unit?: string
  quantity?: number
  /** The price of one unit, without tax. */
  unitPrice?: number
  /** The rate of tax in percent. */
  taxRate?: number
  lineDiscount?: { type?: string; value?: number } | null
}

/** A line as the customer finds it when they choose. */
export interface OfferedLine extends QuoteLine {
  /** The choice with which this option comes, and never without it: somebody's meals with their work. */
  comesWithId?: string
}

/** What the customer chose. A missing part means that they have not decided, an empty one that they want nothing. */
export interface Selections {
  /** Ids of the chosen lines, by the id of their group. */
  alternatives?: Readonly<Record<string, string>> | null | undefined
  /** Ids of the optional lines that were ticked. */
  options?: readonly string[] | null | undefined
}

const groupOf = ({ alternativeGroupId = '' }: QuoteLine) => alternativeGroupId

const isChosen = (line: QuoteLine, { alternatives, options }: Selections): boolean =>
  line.kind === 'alternative'
    ? !!alternatives && Object.hasOwn(alternatives, groupOf(line)) && alternatives[groupOf(line)] === line.id
    : line.kind === 'optional' && !!options?.includes(line.id)

/** What comes with a line that the customer may choose. */
export const companionsOf = <Line extends OfferedLine>(lines: readonly Line[], { id }: QuoteLine): Line[] =>
  lines.filter(({ comesWithId }) => comesWithId === id)

/** The options that customers tick themselves: others come along with a choice. */
export const optionsToAdd = <Line extends OfferedLine>(lines: readonly Line[]): Line[] =>
  lines.filter(({ kind, comesWithId }) => kind === 'optional' && !comesWithId)

const comesAlong = (lines: readonly QuoteLine[], { comesWithId }: OfferedLine, choice: Selections): boolean =>
  lines.some((line) => line.id === comesWithId && isChosen(line, choice))

/** The same choice, with all that comes along, and nothing of what was left out. */
export function withCompanions<Choice extends Selections>(
  lines: readonly OfferedLine[],
  choice: Choice,
): Choice {
  const companions = lines.filter(({ comesWithId }) => comesWithId)
  if (!companions.length) return choice
  const others = choice.options?.filter((id) => companions.every((line) => line.id !== id)) ?? []
  const along = companions.filter((line) => comesAlong(lines, line, choice)).map(({ id }) => id)
  return { ...choice, options: [...others, ...along] }
}

/** Whether the customer has answered all that the quote asks. Nothing is ordered, delivered or billed before. */
export function isDecided(lines: readonly OfferedLine[], selections: Selections): boolean {
  const alternatives = lines.filter(({ kind }) => kind === 'alternative')
  const chosen = alternatives.filter((line) => isChosen(line, selections))
  return (
    chosen.length === new Set(alternatives.map(groupOf)).size &&
    (!!selections.options || !lines.some(({ kind }) => kind === 'optional')) &&
    lines.every(
      (line) => !line.comesWithId || isChosen(line, selections) === comesAlong(lines, line, selections),
    )
  )
}

/**
 * The lines that the customer gets: for totals, orders, deliveries, invoices, contracts and projects alike. What was
 * chosen is a regular line from here on, texts cost nothing, and subtotals go.
 */
export const applySelections = <Line extends QuoteLine>(
  lines: readonly Line[],
  selections: Selections,
): Line[] =>
  lines.flatMap((line) => {
    if (line.kind === 'regular') return line
    if (line.kind === 'freetext') return { ...line, quantity: 1, unitPrice: 0, lineDiscount: null }
    return isChosen(line, selections) ? { ...line, kind: 'regular' as const } : []
  })

/** The net of a line, not rounded, below 0 where a fixed discount exceeds the price. Papers take `computeTotals`. */
export function quoteLineNet(line: QuoteLine | null | undefined): number {
  const gross = numberIn(line?.quantity) * numberIn(line?.unitPrice)
  const discount = Math.max(0, numberIn(line?.lineDiscount?.value))
  const isPercent = line?.lineDiscount?.type === 'percent'
  return numberIn(isPercent ? gross * (1 - Math.min(100, discount) / 100) : gross - discount)
}

const units: Readonly<Record<string, string>> = { Tag: 'day', Pauschal: 'flat' }

/** Makes the line of an invoice or order confirmation from that of a quote. */
export function toInvoiceLine({ id, description, unit = '', lineDiscount, ...line }: QuoteLine, index = 0) {
  const discount = numberIn(lineDiscount?.value)
  const hasDiscount = discount > 0
  return {
    id,
    position: index + 1,
    description: description ?? '',
    unit: Object.hasOwn(units, unit) ? (units[unit] ?? unit) : unit,
    quantity: numberIn(line.quantity),
    unitPrice: numberIn(line.unitPrice),
    taxRate: numberIn(line.taxRate),
    lineDiscountType: hasDiscount
      ? lineDiscount?.type === 'percent'
        ? ('percent' as const)
        : ('absolute' as const)
      : null,
    lineDiscountValue: hasDiscount ? discount : null,
  } satisfies PricedLine & Record<string, unknown>
}

interface PricedQuote {
  lineItems?: readonly QuoteLine[]
  globalDiscount?: GlobalDiscount | null
  taxTreatment?: string
}

/** The totals of a quote: of its regular lines, or of the `lineItems` that `applySelections` answers. */
export function computeQuoteTotals(quote: PricedQuote, options: { lineItems?: readonly QuoteLine[] } = {}) {
  const lines = options.lineItems ?? (quote.lineItems ?? []).filter(({ kind }) => kind === 'regular')
  const { perRate, ...totals } = computeTotals({
    lineItems: lines.map(toInvoiceLine),
    globalDiscount: quote.globalDiscount,
    taxTreatment: quote.taxTreatment || 'standard',
  })
  return {
    ...totals,
    perRate: perRate.map(({ rate, basis, taxAmount }) => ({ rate, net: basis, vat: taxAmount })),
  }
}

/** What the customer pays in advance: a part of the total, with tax where the total has it. */
export interface QuoteDeposit {
  type: 'percent' | 'absolute'
  value: number
  /** The last day to pay it ("YYYY-MM-DD"). */
  dueDate?: string | null
}

/** The deposit as an amount: never more than the total. */
export function depositAmount(deposit: QuoteDeposit | null | undefined, total: number): number {
  const value = Math.max(0, numberIn(deposit?.value))
  const amount = deposit?.type === 'percent' ? (total * Math.min(100, value)) / 100 : value
  return roundMoney(Math.min(Math.max(0, total), amount))
}
