import { roundMoney } from '@common/money'
import { dayMs, dayNumber } from '@common/wallTime'
import { TAX_TREATMENTS } from '@/data/invoices'
import type { TaxTreatment } from '@/data/records/invoices'
import type { RentalTransaction, RentalTransactionItem } from '@/data/records/rentalTransactions'
import { stableId } from '@/shared/utils/stableId'

/** What a sub-rental's price follows from. */
export type SubrentalPricingInput = Pick<
  RentalTransaction,
  'items' | 'start_date' | 'end_date' | 'charged_days' | 'tax_rate' | 'tax_treatment'
>

/** The sums are not rounded: that happens where amounts are shown or printed. */
export interface SubrentalTotals {
  days: number
  /** All lines for one day, less their discounts. */
  dailySubtotal: number
  subtotal: number
  tax: number
  total: number
}

export type StoredTotals = Pick<RentalTransaction, 'daily_rate' | 'subtotal' | 'tax_amount' | 'total_amount'>

export interface PersistedTotalsBaseline extends StoredTotals {
  signature: string
}

/** Older records hold some numbers as texts. */
const numberIn = (value: unknown): number => {
  const number = Number.parseFloat(String(value ?? ''))
  return Number.isFinite(number) ? number : 0
}

/** A blanket, without a quantity, counts as one unit; 0 stays 0. */
export function unitsInSums({ quantity }: Pick<RentalTransactionItem, 'quantity'>): number {
  const units = Number.parseFloat(String(quantity ?? ''))
  return Number.isFinite(units) && units >= 0 ? units : 1
}

/** What a line costs for one day, less its discount. */
export function dailyAmountOf(line: RentalTransactionItem): number {
  const full = Math.max(0, numberIn(line.price)) * unitsInSums(line)
  return full - (full * Math.min(100, Math.max(0, numberIn(line.discount)))) / 100
}

/** Days and times as they are written, without the clock changes of a place. */
function timeOf(text: string | undefined): number {
  const written = text?.trim() ?? ''
  if (written.length <= 10) return dayNumber(written) * dayMs
  return Date.parse(/(z|[+-]\d{2}:?\d{2})$/i.test(written) ? written : `${written}Z`)
}

/**
 * How many days gear is charged for. Both days count, unless it is needed on single ones alone. A missing one makes it
 * one day, and an end before the start none.
 */
export function rentalDaysOf({
  start_date,
  end_date,
  charged_days: single,
}: Pick<RentalTransaction, 'start_date' | 'end_date' | 'charged_days'>): number {
  if (single && single.start === start_date && single.end === end_date) return single.count
  const length = timeOf(end_date) - timeOf(start_date)
  if (length < 0) return 0
  return Math.max(1, Math.ceil((Number.isNaN(length) ? 0 : length) / dayMs) + 1)
}

/** How tax is charged; undefined where an older record says nothing that invoices know. */
export const taxTreatmentOf = ({
  tax_treatment,
}: Pick<RentalTransaction, 'tax_treatment'>): TaxTreatment | undefined =>
  TAX_TREATMENTS.find((known) => known === tax_treatment)

/** The tax rate that is charged: as in invoices, only "standard" has one. */
export const chargedTaxRate = ({
  tax_rate,
  tax_treatment,
}: Pick<RentalTransaction, 'tax_rate' | 'tax_treatment'>): number =>
  (tax_treatment || 'standard') === 'standard' ? numberIn(tax_rate) : 0

export function calculateTotals(rental: SubrentalPricingInput): SubrentalTotals {
  const days = rentalDaysOf(rental)
  const dailySubtotal = (rental.items ?? []).reduce((sum, line) => sum + dailyAmountOf(line), 0)
  const subtotal = days * dailySubtotal
  const tax = (subtotal * chargedTaxRate(rental)) / 100
  return { days, dailySubtotal, subtotal, tax, total: subtotal + tax }
}

/** The totals of a price that was agreed without tax. */
export function agreedTotals(
  net: number,
  rental: Pick<RentalTransaction, 'tax_rate' | 'tax_treatment'>,
): Required<Omit<StoredTotals, 'daily_rate'>> {
  const subtotal = Math.max(0, roundMoney(net))
  const tax_amount = roundMoney((subtotal * chargedTaxRate(rental)) / 100)
  return { subtotal, tax_amount, total_amount: roundMoney(subtotal + tax_amount) }
}

/** Two sub-rentals with the same signature have the same price. */
export function subrentalPricingSignature(rental: SubrentalPricingInput): string {
  const lines = (rental.items ?? []).map((line) =>
    [numberIn(line.price), unitsInSums(line), numberIn(line.discount)].join(':'),
  )
  const { start_date = '', end_date = '', tax_rate, tax_treatment } = rental
  return [lines.join('|'), start_date, end_date, numberIn(tax_rate), tax_treatment || 'standard'].join('::')
}

/** The lines of a record of any age: early ones were a single item at `daily_rate`. */
export const linesOf = ({
  id,
  items = [],
  daily_rate = 0,
  owned_gear_id,
  ownedGearItemId,
}: RentalTransaction): readonly RentalTransactionItem[] => {
  const single = owned_gear_id || ownedGearItemId
  return items.length || !single ? items : [{ id, gear_id: single, price: daily_rate, quantity: 1 }]
}

/** An agreed price stays until somebody changes what it was agreed for. */
export function resolvePersistedTotals(
  edited: SubrentalPricingInput,
  baseline: PersistedTotalsBaseline | null,
): Required<StoredTotals> {
  const { dailySubtotal, subtotal, tax, total } = calculateTotals(edited)
  const live = { daily_rate: dailySubtotal, subtotal, tax_amount: tax, total_amount: total }
  if (baseline?.total_amount == null || baseline.signature !== subrentalPricingSignature(edited)) return live
  return {
    daily_rate: baseline.daily_rate ?? live.daily_rate,
    subtotal: baseline.subtotal ?? live.subtotal,
    tax_amount: baseline.tax_amount ?? live.tax_amount,
    total_amount: baseline.total_amount,
  }
}

const marks = new WeakMap<object, string>()

/** A mark of lines and totals that belong together. */
export function priceMark(rental: RentalTransaction): string {
  let mark = marks.get(rental)
  if (!mark) {
    const { subtotal, tax_amount, total_amount } = rental
    mark = stableId([subtotal, tax_amount, total_amount, subrentalPricingSignature(rental)].join())
    marks.set(rental, mark)
  }
  return mark
}

/**
 * Whether an earlier version of the application, which knows no free days, has priced the rental since: then it charges
 * them. What was invoiced so stands, and so does a price that somebody agreed on here.
 */
function chargesFreeDays(rental: RentalTransaction): boolean {
  const { charged_days: charge, priced_as, invoice_number } = rental
  if (!charge || !priced_as || charge.priced_as === priced_as || invoice_number) return false
  const { subtotal, total } = calculateTotals({ ...rental, charged_days: null })
  return (
    rental.subtotal === subtotal &&
    rental.total_amount === total &&
    calculateTotals(rental).subtotal !== subtotal
  )
}

/**
 * Whether the stored totals hold. Where two devices have changed lines at once, their totals are those of neither; older
 * records have no mark, and are right.
 */
export const hasTotals = (rental: RentalTransaction): boolean =>
  rental.total_amount != null &&
  (!rental.priced_as || rental.priced_as === priceMark(rental)) &&
  !chargesFreeDays(rental)

/** The total with tax, as lists show it: what was never priced is priced live. */
export const totalOf = (rental: RentalTransaction): number =>
  hasTotals(rental)
    ? (rental.total_amount ?? 0)
    : calculateTotals({ ...rental, items: [...linesOf(rental)] }).total

/** The same without tax. */
export function netOf(rental: RentalTransaction): number {
  const { subtotal, tax_amount, total_amount } = rental
  const isPriced = total_amount == null ? subtotal != null : hasTotals(rental)
  if (!isPriced) return calculateTotals({ ...rental, items: [...linesOf(rental)] }).subtotal
  return subtotal == null ? numberIn(total_amount) - numberIn(tax_amount) : numberIn(subtotal)
}

/** Whether somebody has agreed on another price than lines and days come to. */
export const hasAgreedPrice = (rental: RentalTransaction): boolean =>
  hasTotals(rental) &&
  roundMoney(netOf(rental)) !==
    roundMoney(calculateTotals({ ...rental, items: [...linesOf(rental)] }).subtotal)

/**
 * What a sub-rental becomes where it is taxed in another way: its price without tax stays, also an agreed one. Those from
 * the time of a small business have no rate.
 */
export function taxedAs(
  rental: RentalTransaction,
  tax_treatment: TaxTreatment,
  usualRate: number,
): Partial<RentalTransaction> {
  const tax = { tax_treatment, tax_rate: numberIn(rental.tax_rate) || usualRate }
  return { ...tax, ...agreedTotals(netOf(rental), tax) }
}
