/*
 * Holds the closed lists of values for invoices and customers, and checks that throw an
 * InvoiceValidationError for anything else. The checks against a list come from one factory, which
 * binds the list, the field and the error code; country codes and the customer snapshot are
 * checked by functions of their own. A check that passes returns nothing, so callers learn of a
 * failure by catching the error and can tell cases apart by its code.
 */
import { isRecord } from '@/shared/utils/plain'

/** What keeps an invoice from being written or finalised. */
export class InvoiceValidationError extends Error {
  readonly code: string
  readonly field: string
  /** All that may stand there, where that is a closed list. */
  readonly allowed: readonly string[] | undefined
  constructor(message: string, code: string, field: string, allowed?: readonly string[]) {
    super(message)
    this.code = code
    this.field = field
    this.allowed = allowed
  }
}

export const CUSTOMER_LANGUAGES = ['de', 'en'] as const
export const CUSTOMER_TYPES = ['consumer', 'business'] as const
export const TAX_TREATMENTS = ['standard', 'reverse_charge', 'outside_eu', 'kleinunternehmer'] as const
export const LINE_UNITS = [
  'pcs',
  'flat',
  'hour',
  'percent',
  'day',
  'sqm',
  'm',
  'kg',
  't',
  'lfm',
  'cbm',
  'km',
  'liter',
] as const
export const LINE_KINDS = ['product', 'source', 'freeform', 'expense'] as const
export const CURRENCIES = [
  'EUR',
  'USD',
  'GBP',
  'CHF',
  'SEK',
  'DKK',
  'NOK',
  'PLN',
  'CZK',
  'AUD',
  'CAD',
] as const

/**
 * Derived from the list, so a unit added there widens this type and assertUnit together.
 */
export type LineUnit = (typeof LINE_UNITS)[number]

/** Checks one value, and throws for one that stands in no list: "customerType" is INVALID_CUSTOMER_TYPE. */
const assertIn = (allowed: readonly string[], field: string, code: string, label = field) => {
  return (value: unknown): void => {
    // The comparison is exact: "eur" is refused where "EUR" stands in the list, and so are null,
    // undefined and numbers.
    if (typeof value === 'string' && allowed.includes(value)) return
    const message = `${label} must be one of ${allowed.join(', ')} — got ${JSON.stringify(value)}`
    throw new InvoiceValidationError(message, code, field, allowed)
  }
}

export const assertCustomerLanguage = assertIn(
  CUSTOMER_LANGUAGES,
  'customerLanguage',
  'INVALID_CUSTOMER_LANGUAGE',
)
export const assertCustomerType = assertIn(CUSTOMER_TYPES, 'customerType', 'INVALID_CUSTOMER_TYPE')
export const assertTaxTreatment = assertIn(TAX_TREATMENTS, 'taxTreatment', 'INVALID_TAX_TREATMENT')
export const assertUnit = assertIn(LINE_UNITS, 'unit', 'INVALID_UNIT')
/**
 * The label changes the message alone; the error still names `kind` as its field.
 */
export const assertLineItemKind = assertIn(LINE_KINDS, 'kind', 'INVALID_LINE_ITEM_KIND', 'lineItem.kind')
export const assertCurrency = assertIn(CURRENCIES, 'currency', 'INVALID_CURRENCY', 'currency (V1 whitelist)')

/**
 * Tests the form, not whether the country exists: "XX" passes, "de" and "DEU" fail.
 */
export const isCountryCode = (value: unknown): boolean =>
  typeof value === 'string' && /^[A-Z]{2}$/.test(value)

export function assertCountryCode(value: unknown): void {
  if (isCountryCode(value)) return
  const message = `countryCode must match ISO 3166-1 alpha-2 (e.g. "DE") — got ${JSON.stringify(value)}`
  throw new InvoiceValidationError(message, 'INVALID_COUNTRY_CODE', 'countryCode')
}

/** What § 14 UStG wants to know of a customer. */
export const customerFields = ['name', 'street', 'postalCode', 'city', 'countryCode'] as const

/** Names the first thing that is missing. */
export function assertCustomerSnapshotComplete(snapshot: unknown): void {
  if (!isRecord(snapshot)) {
    throw new InvoiceValidationError(
      'customerSnapshot is required',
      'CUSTOMER_SNAPSHOT_MISSING',
      'customerSnapshot',
    )
  }
  // Stops at the first gap in the order of customerFields: without street and city, the error
  // names the street. A text of mere spaces counts as missing.
  for (const field of customerFields) {
    const value = snapshot[field]
    if (typeof value === 'string' && value.trim()) continue
    const message = `customer ${field} is required (§ 14 Abs. 4 Nr. 1 UStG)`
    const code = `CUSTOMER_${field.toUpperCase()}_REQUIRED`
    throw new InvoiceValidationError(message, code, `customerSnapshot.${field}`)
  }
  // Comes after the loop, so an empty code is reported as CUSTOMER_COUNTRYCODE_REQUIRED and a
  // filled one of the wrong form as INVALID_COUNTRY_CODE.
  assertCountryCode(snapshot.countryCode)
}
