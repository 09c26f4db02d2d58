import { roundMoney } from '@common/money'
import { lineNet } from '@common/sales/totals'
import { inputTaxOf } from '@/data/billing'
import { isSmallOn, type VatStatus } from '@/data/companies'
import type { PricedGear, ProviderPricing } from '@/data/projects'
import type { Expense } from '@/data/records/expenses'
import type { BilledPay, InvoiceLineItem } from '@/data/records/invoices'
import type { Product } from '@/data/records/products'
import type { Translate } from '@/i18n'
import { generateId } from '@/shared/utils/generateId'
import { periodForCustomer } from '@/shared/utils/paperDates'
import { isNumber } from '@/shared/utils/plain'

/** The language of a paper, in which its lines are written. */
export interface PaperWords {
  t: Translate
  locale: string
}

/** What a source bills, before it becomes a line of an invoice or a quote. */
export interface BillingLine {
  id?: string
  name?: string
  description?: string
  quantity?: number
  /** Net. */
  unitPrice?: number
  rentalDays?: number
  totalPrice?: number
  providerId?: string
  providerName?: string
  sourceRef?: InvoiceLineItem['sourceRef']
  unit?: string
  /** The tax rate in percent. */
  taxRate?: number
  /** The days that it pays. */
  timeEntryIds?: string[]
  timeEntryPay?: BilledPay[]
}

interface PricingOptions {
  excludeHiddenPrices?: boolean
  /** Whether items with hidden prices stand there without one. */
  includeTextOnlyForHidden?: boolean
}

function gearLine({ id, item, pricing, hasPrice }: PricedGear, isTextOnly: boolean): BillingLine {
  const { quantity, pricePerDay, rentalDays, finalPrice } = pricing
  const line = {
    id: generateId(),
    name: item.name,
    description: item.details ?? '',
    quantity: item.quantity || quantity || 1,
    unit: 'day',
    sourceRef: { kind: 'gear', id },
  }
  return isTextOnly && !hasPrice
    ? { ...line, unitPrice: 0, rentalDays: 0, totalPrice: 0 }
    : { ...line, unitPrice: pricePerDay || 0, rentalDays: rentalDays || 1, totalPrice: finalPrice || 0 }
}

/** The lines of a project's gear, by what its providers ask for it. */
export function lineItemsFromProviderPricing(
  providers: readonly ProviderPricing[] | null | undefined,
  { excludeHiddenPrices = false, includeTextOnlyForHidden = false }: PricingOptions = {},
): { lineItems: BillingLine[]; excludedCount: number; warnings: string[] } {
  if (!Array.isArray(providers) || !providers.length)
    return { lineItems: [], excludedCount: 0, warnings: ['No provider pricing data'] }
  let excludedCount = 0
  const lineItems = (providers as readonly ProviderPricing[]).flatMap(
    ({ providerId, assignment, lineItems: gear }) => {
      const providerName = assignment?._sourceLabel || assignment?.type || 'Unknown Provider'
      const shown = gear.filter(({ hasPrice }) => hasPrice || !excludeHiddenPrices)
      excludedCount += gear.length - shown.length
      return shown.map((line) => ({ ...gearLine(line, includeTextOnlyForHidden), providerId, providerName }))
    },
  )
  const warnings = excludedCount ? [`${excludedCount} item(s) excluded due to hidden pricing`] : []
  return { lineItems, excludedCount, warnings }
}

const orOne = (value: unknown): number => (isNumber(value) && value > 0 ? value : 1)

/** Cents would not do for a third of something. */
const priceDecimals = 6

const textOf = ({ name, description }: BillingLine): string => [name, description].filter(Boolean).join(' — ')

const fromSource = (
  { id, sourceRef, timeEntryIds, timeEntryPay }: BillingLine,
  index: number,
  fields: Partial<InvoiceLineItem>,
): InvoiceLineItem => ({
  id: id || generateId(),
  position: index + 1,
  kind: 'source',
  productId: null,
  sourceRef: sourceRef ?? null,
  manualOverride: false,
  lineDiscountType: 'percent',
  lineDiscountValue: 0,
  ...(timeEntryIds && { timeEntryIds }),
  ...(timeEntryPay && { timeEntryPay }),
  ...fields,
})

export function sourceLineToInvoiceLine(line: BillingLine, index: number): InvoiceLineItem {
  const quantity = orOne(line.quantity) * orOne(line.rentalDays)
  const { totalPrice, taxRate } = line
  const unitPrice =
    isNumber(totalPrice) && totalPrice > 0
      ? roundMoney(totalPrice / quantity, priceDecimals)
      : isNumber(line.unitPrice)
        ? line.unitPrice
        : 0
  return fromSource(line, index, {
    description: textOf(line),
    quantity,
    unitPrice,
    unit: line.unit ?? 'pcs',
    taxRate: isNumber(taxRate) && taxRate ? taxRate : 19,
    lineNet: quantity * unitPrice,
  })
}

interface RentedItem {
  name?: string
  label?: string
  description?: string
  quantity?: number | string
  unitPrice?: number
  pricePerDay?: number
  price?: number
  /** The discount in percent. */
  discount?: number
  unit?: string
  taxRate?: number
}

export function subrentalItemToInvoiceLine(
  item: RentedItem,
  index: number,
  subrentalId: string,
  defaultTaxRate: number,
  rentalDays: number,
): InvoiceLineItem {
  const unitPrice = Math.max(0, item.unitPrice || item.pricePerDay || item.price || 0)
  const units = Number.parseFloat(String(item.quantity ?? ''))
  const quantity = (Number.isFinite(units) && units >= 0 ? units : 1) * orOne(rentalDays)
  const discount = Math.min(100, Math.max(0, item.discount ?? 0))
  return fromSource({ sourceRef: { kind: 'subrental', id: subrentalId } }, index, {
    description: item.name || item.label || item.description || '',
    quantity,
    unitPrice,
    unit: item.unit ?? 'pcs',
    taxRate: item.taxRate || defaultTaxRate,
    lineDiscountValue: discount,
    lineNet: quantity * unitPrice * (1 - discount / 100),
  })
}

/** Work, also with an amount below 0, as for meals that others paid. */
export function laborLineToInvoiceLine(
  line: BillingLine,
  index: number,
  defaultTaxRate: number,
  role = 'labor',
): InvoiceLineItem {
  const quantity = line.quantity || 1
  const { totalPrice, taxRate } = line
  const unitPrice =
    isNumber(totalPrice) && quantity > 0
      ? roundMoney(totalPrice / quantity, priceDecimals)
      : isNumber(line.unitPrice)
        ? line.unitPrice
        : 0
  return fromSource(line, index, {
    description: textOf(line),
    quantity,
    unitPrice,
    unit: line.unit ?? 'day',
    taxRate: isNumber(taxRate) ? taxRate : defaultTaxRate,
    lineNet: totalPrice || quantity * unitPrice,
    lineRole: role,
  })
}

const copied = (fields: Partial<InvoiceLineItem>): InvoiceLineItem => {
  const line: InvoiceLineItem = { id: generateId(), quantity: 1, manualOverride: false, ...fields }
  return { ...line, lineNet: lineNet(line) }
}

/** What a product says now. Later changes of it leave the line as it is. */
export function productToInvoiceLine(product: Product, language: 'de' | 'en' = 'de'): InvoiceLineItem {
  const { nameDe = '', nameEn = '', defaultDescription = '' } = product
  const name = language === 'en' ? nameEn || nameDe : nameDe || nameEn
  return copied({
    kind: 'product',
    productId: product.id,
    description: [name, defaultDescription].filter(Boolean).join('\n'),
    unit: product.defaultUnit ?? 'pcs',
    unitPrice: product.defaultUnitPrice ?? 0,
    taxRate: product.defaultTaxRate ?? 19,
  })
}

/** A receipt can be billed on in its own currency, and in euros. */
export const currencyOfExpense = ({ currencyOriginal = 'EUR' }: Expense, wanted: string): string =>
  currencyOriginal === wanted ? wanted : 'EUR'

/** What a line says of an expense. A trip that nobody has named, and that has no destination, still has its days. */
function wordsOf({ description, vendor, kind, travel }: Expense, paper?: PaperWords): string {
  const words = [description, vendor].filter(Boolean).join(', ')
  if (words || kind !== 'travel' || !paper) return words
  const { t, locale } = paper
  const days = periodForCustomer(travel?.startAt, travel?.endAt, locale)
  return [t('expenses.list.trip', 'Travel expenses'), days].filter(Boolean).join(', ')
}

/** What somebody paid for a customer, net: it is a part of the service, and taxed like it. */
export function expenseToInvoiceLine(
  expense: Expense,
  { currency = 'EUR', taxRate = 19, paper, vatStatus = {} }: ExpenseTerms = {},
): InvoiceLineItem {
  const { amountOriginal = 0, taxAmountOriginal = 0, currencyOriginal = 'EUR' } = expense
  const isOriginal = currency === currencyOriginal
  // Nobody knows what a receipt in another currency costs in euros before it has an exchange rate.
  const [euros, taxInEuros] = currencyOriginal === 'EUR' ? [amountOriginal, taxAmountOriginal] : [0, 0]
  const { amountEur = euros, taxAmountEur = taxInEuros } = expense
  const paid = isOriginal
    ? { amountEur: amountOriginal, taxAmountEur: taxAmountOriginal }
    : { amountEur, taxAmountEur }
  const gross = paid.amountEur
  // A small business gets no tax back, and nobody that of other countries: all of it was spent.
  const tax = isSmallOn(vatStatus, expense.occurredAt ?? '')
    ? 0
    : inputTaxOf({ ...expense, ...paid }, vatStatus.country)
  return copied({
    kind: 'expense',
    sourceRef: { kind: 'expense', id: expense.id },
    description: wordsOf(expense, paper),
    unit: 'flat',
    unitPrice: roundMoney(gross - tax),
    taxRate,
  })
}

interface ExpenseTerms {
  currency?: string
  taxRate?: number
  /** The seller's. */
  vatStatus?: VatStatus
  /** Without it, the line of a trip may have no words. */
  paper?: PaperWords
}
