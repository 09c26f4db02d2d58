import { isInUnion } from '@common/unionCountries'
import { type Issuer, isSmallOn, usualVatRateOf } from '@/data/companies'
import type { Invoice, TaxTreatment } from '@/data/records/invoices'

/** Where a VAT ID begins with other letters than the country has. */
const countryOfPrefix: Readonly<Record<string, string>> = { EL: 'GR', XI: 'GB' }

/** An invoice or a quote. */
type TaxedPaper = Pick<Invoice, 'taxTreatment' | 'customerSnapshot'>

/** Whether a paper goes to the country of its seller. An address without a country is one at home. */
export const isSoldAtHome = (
  { customerSnapshot }: Pick<TaxedPaper, 'customerSnapshot'>,
  home = 'DE',
): boolean => (customerSnapshot?.countryCode || home) === home

/**
 * Whether a paper says of its customer's country what can't be, such as "outside the EU" for Hamburg. Within one country the
 * buyer owes the tax for a few things alone, such as building work.
 */
function hasWrongTreatment({ taxTreatment, customerSnapshot }: TaxedPaper, home = 'DE'): boolean {
  const { countryCode, ustIdNr = '' } = customerSnapshot ?? {}
  const country = countryCode || home
  // Northern Ireland belongs to it for goods.
  const isInside = isInUnion(country) || ustIdNr.startsWith('XI')
  if (taxTreatment === 'reverse_charge') return !isInside || country === home
  return taxTreatment === 'outside_eu' && isInside
}

/**
 * How a business abroad is billed without the seller's VAT, when an invoice charges it. Null where that is right: for
 * private persons, and within the EU for whoever has no VAT ID. A seller from outside charges a business there no VAT in
 * any case.
 */
export function untaxedAbroad(
  { taxTreatment = 'standard', customerSnapshot }: TaxedPaper,
  home = 'DE',
): TaxTreatment | null {
  const { countryCode, ustIdNr = '', customerType = 'business' } = customerSnapshot ?? {}
  // An address without a country is one at home.
  const country = countryCode || home
  if (taxTreatment !== 'standard' || customerType !== 'business' || country === home) return null
  if (!isInUnion(country)) return 'outside_eu'
  const isTaxedOutside = !isInUnion(home) && usualVatRateOf(home) > 0
  return ustIdNr.trim() || isTaxedOutside ? 'reverse_charge' : null
}

/** Whether the customer's VAT ID belongs to another country of the EU than their address. */
export function hasForeignVatId({ customerSnapshot }: Invoice): boolean {
  const { countryCode = 'DE', ustIdNr = '' } = customerSnapshot ?? {}
  const prefix = ustIdNr.trim().slice(0, 2).toUpperCase()
  const country = Object.hasOwn(countryOfPrefix, prefix) ? countryOfPrefix[prefix] : prefix
  return (isInUnion(country ?? '') || prefix === 'XI') && country !== countryCode
}

export type TaxDoubt = 'smallBusinessWithTax' | 'noLongerSmall' | 'wrongTreatment' | 'taxedAbroad'

type Seller = Pick<Issuer, 'countryCode' | 'isSmallBusiness' | 'isAway'>

/** What a paper most likely says wrongly of its tax, as where it was copied from another year or another customer. */
export function taxDoubtsOf(paper: TaxedPaper, seller: Seller, taxAmount: number): TaxDoubt[] {
  const { taxTreatment = 'standard' } = paper
  const { isSmallBusiness, isAway, countryCode } = seller
  const doubts: Record<TaxDoubt, boolean> = {
    smallBusinessWithTax: isSmallBusiness && taxTreatment === 'standard',
    noLongerSmall: !isSmallBusiness && !isAway && taxTreatment === 'kleinunternehmer',
    wrongTreatment: hasWrongTreatment(paper, countryCode),
    taxedAbroad: !isSmallBusiness && taxAmount > 0 && !!untaxedAbroad(paper, countryCode),
  }
  return (Object.keys(doubts) as TaxDoubt[]).filter((doubt) => doubts[doubt])
}

/** How a paper is mostly taxed, by who sells and who buys. */
export const usualTreatment = (
  { customerSnapshot }: TaxedPaper,
  { isSmallBusiness, countryCode }: Pick<Issuer, 'isSmallBusiness' | 'countryCode'>,
): TaxTreatment =>
  isSmallBusiness ? 'kleinunternehmer' : (untaxedAbroad({ customerSnapshot }, countryCode) ?? 'standard')

/** Why an invoice of that day charges no tax, where another program has written it and doesn't say so. */
export const treatmentOfUntaxed = (
  paper: TaxedPaper,
  { countryCode, vatStatus }: Pick<Issuer, 'countryCode' | 'vatStatus'>,
  day: string,
): TaxTreatment => usualTreatment(paper, { countryCode, isSmallBusiness: isSmallOn(vatStatus, day) })

/**
 * A paper that charges tax. Lines from the time of a small business have no rate. A deposit from then keeps none: what is
 * taken off is what was paid.
 */
export const withTax = <Line extends { taxRate?: number; isDeduction?: boolean }>(
  { lineItems = [] }: { lineItems?: Line[] },
  { taxRate }: Pick<Issuer, 'taxRate'>,
): { taxTreatment: TaxTreatment; lineItems: Line[] } => ({
  taxTreatment: 'standard',
  lineItems: lineItems.map((line) => (line.taxRate || line.isDeduction ? line : { ...line, taxRate })),
})

/**
 * What somebody changes of a paper's tax. Its lines need rates with it from the time of a small business on, and where none has
 * one. Beside lines that do, somebody has chosen 0 % for what they pass on.
 */
export function withRates<Terms extends { taxTreatment?: TaxTreatment }>(
  paper: TaxedPaper & Parameters<typeof withTax>[0],
  terms: Terms,
  issuer: Pick<Issuer, 'taxRate'>,
): Terms {
  const { taxTreatment: before = 'standard', lineItems = [] } = paper
  const lacksRates = before === 'kleinunternehmer' || !lineItems.some(({ taxRate }) => taxRate)
  const isTaxedNow = terms.taxTreatment === 'standard' && before !== 'standard'
  return isTaxedNow && lacksRates ? { ...terms, ...withTax(paper, issuer) } : terms
}
