import { roundMoney } from '@common/money'
import { exemptionNote } from '@common/sales/exemptionNote'
import { computeTotals, discountedNets, lineNet } from '@common/sales/totals'
import type { InvoicePayload } from '@/data/records/invoicePapers'
import type { Invoice } from '@/data/records/invoices'

export interface TaxCategory {
  /** The code of EN 16931: S is taxed, Z at 0 %, all others are free for a reason. */
  code: 'S' | 'Z' | 'AE' | 'E' | 'G' | 'K'
  rate: number
}

/** Goods for a business elsewhere in the EU are exempt; for services that business owes the tax. */
const isDelivery = ({ intraCommunityKind, customerSnapshot }: Invoice, home: string) =>
  intraCommunityKind === 'goods' && (customerSnapshot?.countryCode || home) !== home

/**
 * The category that all lines of an invoice without tax have. Null where tax is charged. `home` is the seller's country.
 */
export function freeCategoryOf(invoice: Invoice, home = 'DE'): TaxCategory['code'] | null {
  if (invoice.taxTreatment === 'kleinunternehmer') return 'E'
  if (invoice.taxTreatment === 'outside_eu') return 'G'
  if (invoice.taxTreatment !== 'reverse_charge') return null
  return isDelivery(invoice, home) ? 'K' : 'AE'
}

export function categoryOf(invoice: Invoice, taxRate: number | undefined, home?: string): TaxCategory {
  const free = freeCategoryOf(invoice, home)
  if (free) return { code: free, rate: 0 }
  return taxRate ? { code: 'S', rate: taxRate } : { code: 'Z', rate: 0 }
}

interface TaxGroup extends TaxCategory {
  basis: number
  tax: number
  reason: string | null
}

/** What each rate adds; one group for everything where no tax is charged. */
export function taxGroupsOf(
  invoice: Invoice,
  { language = 'de', lawOf, seller }: Pick<InvoicePayload, 'language' | 'lawOf' | 'seller'> = {},
): TaxGroup[] {
  const { perRate, subtotal } = computeTotals(invoice)
  const home = seller?.countryCode
  const free = freeCategoryOf(invoice, home)
  const { taxTreatment, intraCommunityKind, customerSnapshot } = invoice
  const situation = { taxTreatment, intraCommunityKind, buyerCountry: customerSnapshot?.countryCode, lawOf }
  if (free)
    return [{ code: free, rate: 0, basis: subtotal, tax: 0, reason: exemptionNote(situation, language) }]
  return perRate.map(({ rate, basis, taxAmount }) => ({
    ...categoryOf(invoice, rate, home),
    basis,
    tax: taxAmount,
    reason: null,
  }))
}

interface Allowance extends TaxCategory {
  basis: number
  amount: number
  percent: number | null
}

/**
 * What the discount of the document takes off each line, so that every part has the rate of the net that it reduces.
 * Where a line is below 0 as well, those of one rate come as one: nobody gives a discount of less than nothing.
 */
export function splitGlobalDiscount(invoice: Invoice, seller?: InvoicePayload['seller']): Allowance[] {
  const { globalDiscount, lineItems = [] } = invoice
  if (!globalDiscount || !(globalDiscount.value > 0)) return []
  const left = discountedNets(invoice)
  const percent = globalDiscount.type === 'percent' ? Math.min(100, globalDiscount.value) : null
  const shares = lineItems.map((line, index): Allowance => {
    const basis = lineNet(line)
    return {
      ...categoryOf(invoice, line.taxRate, seller?.countryCode),
      basis,
      amount: roundMoney(basis - (left[index] ?? 0)),
      percent,
    }
  })
  const signs = new Set(shares.map(({ amount }) => Math.sign(amount)).filter(Boolean))
  if (signs.size < 2) return shares.filter(({ amount }) => amount !== 0)
  return taxGroupsOf(invoice, { ...(seller && { seller }) }).map(({ code, rate }) => {
    const members = shares.filter((share) => share.code === code && share.rate === rate)
    const sum = (field: 'basis' | 'amount') =>
      roundMoney(members.reduce((total, share) => total + share[field], 0))
    return { code, rate, basis: sum('basis'), amount: sum('amount'), percent }
  })
}
