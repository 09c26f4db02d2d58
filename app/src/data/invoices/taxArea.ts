import type { Invoice, TaxTreatment } from '@/data/records/invoices'

/** The member states of the European Union. */
const union = new Set(
  'AT BE BG CY CZ DE DK EE ES FI FR GR HR HU IE IT LT LU LV MT NL PL PT RO SE SI SK'.split(' '),
)
/** Where a VAT ID begins with other letters than the country has. */
const countryOfPrefix: Readonly<Record<string, string>> = { EL: 'GR', XI: 'GB' }

/** Whether an invoice says of its customer's country what can't be, such as "outside the EU" for Hamburg. */
export function hasWrongTreatment({ taxTreatment, customerSnapshot }: Invoice): boolean {
  const { countryCode = 'DE', ustIdNr = '' } = customerSnapshot ?? {}
  // Northern Ireland belongs to it for goods.
  const isInside = union.has(countryCode) || ustIdNr.startsWith('XI')
  return (taxTreatment === 'outside_eu' && isInside) || (taxTreatment === 'reverse_charge' && !isInside)
}

/**
 * How a business abroad is billed without the seller's VAT, when an invoice charges it. Null where that is right: for
 * private persons, and within the EU for whoever has no VAT ID.
 */
export function untaxedAbroad(
  { taxTreatment = 'standard', customerSnapshot }: Pick<Invoice, 'taxTreatment' | 'customerSnapshot'>,
  home = 'DE',
): TaxTreatment | null {
  const { countryCode = home, ustIdNr = '', customerType = 'business' } = customerSnapshot ?? {}
  if (taxTreatment !== 'standard' || customerType !== 'business' || countryCode === home) return null
  if (!union.has(countryCode)) return 'outside_eu'
  return ustIdNr.trim() ? 'reverse_charge' : null
}

/** Whether the customer's VAT ID belongs to another country of the EU than their address. */
export function hasForeignVatId({ customerSnapshot }: Invoice): boolean {
  const { countryCode = 'DE', ustIdNr = '' } = customerSnapshot ?? {}
  const prefix = ustIdNr.trim().slice(0, 2).toUpperCase()
  const country = Object.hasOwn(countryOfPrefix, prefix) ? countryOfPrefix[prefix] : prefix
  return (union.has(country ?? '') || prefix === 'XI') && country !== countryCode
}
