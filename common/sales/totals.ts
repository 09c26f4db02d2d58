import { groupBy } from '../groupBy'
import { roundMoney } from '../money'
import { allocateCentsLargestRemainder } from './allocateCents'

/** A line of an invoice, a quote or any other paper with prices. Amounts are net. */
export interface PricedLine {
  quantity?: number
  unitPrice?: number
  /** The rate of tax in percent. */
  taxRate?: number
  lineDiscountType?: 'percent' | 'absolute' | null
  lineDiscountValue?: number | null
  /**
   * Money that was paid before: the discount of the document leaves it alone. Older invoices don't say so, and keep the
   * sums with which they were issued.
   */
  isDeduction?: boolean
}

/** A discount on the whole document. */
export interface GlobalDiscount {
  type: 'percent' | 'absolute'
  value: number
}

export interface RateTotals {
  /** The rate in percent. */
  rate: number
  preDiscountBasis: number
  /** The net amount of the lines with this rate, less their share of the discount. */
  basis: number
  taxAmount: number
}

export interface Totals {
  perRate: RateTotals[]
  subtotal: number
  taxAmount: number
  total: number
}

export interface Priced {
  lineItems?: readonly PricedLine[]
  globalDiscount?: GlobalDiscount | null | undefined
  /** Tax is charged with "standard" alone. */
  taxTreatment?: string | undefined
  /** A paper that is no draft any more keeps its net sum. */
  status?: string | undefined
  subtotal?: number | undefined
}

/** The number in a field; 0 where older data holds a text, or nothing. */
export const numberIn = (value: unknown): number =>
  typeof value === 'number' && Number.isFinite(value) ? value : 0

const asPercent = (value: unknown) => Math.min(100, Math.max(0, numberIn(value)))

const sumOf = (amounts: readonly number[]) => roundMoney(amounts.reduce((sum, amount) => sum + amount, 0))

/** What a fixed discount leaves. On a reversal everything is below 0, and the discount brings it nearer to that. */
const lessDiscount = (amount: number, discount: number): number =>
  amount < 0 ? Math.min(0, amount + Math.abs(discount)) : Math.max(0, amount - discount)

/** The amount of a line as it stands in a table. */
export function lineTotal(
  line: PricedLine | null | undefined,
  display: 'netto' | 'brutto' = 'netto',
): number {
  if (!line) return 0
  const full = numberIn(line.quantity) * numberIn(line.unitPrice)
  const discount = line.lineDiscountValue
  const net =
    line.lineDiscountType === 'percent'
      ? full * (1 - asPercent(discount) / 100)
      : line.lineDiscountType === 'absolute'
        ? lessDiscount(full, numberIn(discount))
        : full
  return numberIn(display === 'brutto' ? net * (1 + numberIn(line.taxRate) / 100) : net)
}

/** The net of a line in whole cents, as it enters all sums. */
export const lineNet = (line: PricedLine): number => roundMoney(lineTotal(line))

/** What the discount of the document takes off each of these amounts: in all never more than their sum. */
function sharesOf(discount: GlobalDiscount | null | undefined, amounts: readonly number[]): number[] {
  if (discount?.type === 'percent')
    return amounts.map((amount) => roundMoney((amount * asPercent(discount.value)) / 100))
  const net = sumOf(amounts)
  const whole = net - lessDiscount(net, Math.max(0, numberIn(discount?.value)))
  return allocateCentsLargestRemainder(
    amounts.map((amount) => ({ key: '', value: net ? (whole * amount) / net : 0 })),
  )
}

const netOf = (lines: readonly PricedLine[]): number => sumOf(lines.map(lineNet))

/** The lines from which the discount of the document is taken. */
const workIn = (lines: readonly PricedLine[]) => lines.filter(({ isDeduction }) => !isDeduction)

/**
 * The lines of a document, marked as its discount was taken when it was issued. Earlier versions of the application take it
 * off what was paid before as well, whatever the mark says, and the sum that a customer has read stays.
 */
export function linesAsIssued<Line extends PricedLine>(
  document: Omit<Priced, 'lineItems'> & { lineItems?: readonly Line[] | undefined },
): readonly Line[] {
  const { lineItems = [], globalDiscount, status = 'draft', subtotal } = document
  const isClosed = status !== 'draft' && subtotal !== undefined
  if (!isClosed || !globalDiscount || workIn(lineItems).length === lineItems.length) return lineItems
  const netOfAll = (lines: readonly Line[]) => computeTotals({ lineItems: lines, globalDiscount }).subtotal
  const unmarked = lineItems.map((line) => ({ ...line, isDeduction: false }))
  return netOfAll(lineItems) !== subtotal && netOfAll(unmarked) === subtotal ? unmarked : lineItems
}

/**
 * Every figure of a document: of its screen, record, paper, exports and e-invoice. Lines are rounded and then added up
 * for each rate, and tax is rounded once for each rate. Negated lines give the negated result.
 */
export function computeTotals(document: Priced): Totals {
  const { globalDiscount, taxTreatment = 'standard' } = document
  const lineItems = linesAsIssued(document)
  const rates = [...groupBy(lineItems, ({ taxRate }) => numberIn(taxRate))]
  const shares = sharesOf(
    globalDiscount,
    rates.map(([, lines]) => netOf(workIn(lines))),
  )
  const perRate = rates.map(([rate, lines], index) => {
    const preDiscountBasis = netOf(lines)
    const basis = roundMoney(preDiscountBasis - (shares[index] ?? 0))
    const taxAmount = taxTreatment === 'standard' ? roundMoney((basis * rate) / 100) : 0
    return { rate, preDiscountBasis, basis, taxAmount }
  })
  const subtotal = sumOf(perRate.map(({ basis }) => basis))
  const taxAmount = sumOf(perRate.map((group) => group.taxAmount))
  return { perRate, subtotal, taxAmount, total: sumOf([subtotal, taxAmount]) }
}

/** The net of each line less its share of the document's discount. Those of one rate add up to its basis. */
export function discountedNets(document: Priced): number[] {
  const { globalDiscount } = document
  const lineItems = linesAsIssued(document)
  const { perRate } = computeTotals({ lineItems, globalDiscount })
  const groups = new Map(
    perRate.map(({ rate, preDiscountBasis, basis }) => {
      const work = netOf(workIn(lineItems.filter(({ taxRate }) => numberIn(taxRate) === rate)))
      return [rate, { work, left: roundMoney(work - preDiscountBasis + basis) }]
    }),
  )
  return allocateCentsLargestRemainder(
    lineItems.map((line) => {
      const key = numberIn(line.taxRate)
      const { work = 0, left = 0 } = groups.get(key) ?? {}
      return { key, value: work && !line.isDeduction ? (lineNet(line) * left) / work : lineNet(line) }
    }),
  )
}
