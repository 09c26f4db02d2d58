import type { ElsterIdentity, Issuer } from '@/data/companies'
import { isRecord } from '@/shared/utils/plain'

/** The business as forms of the tax office name it. */
export interface TaxPayer {
  companyName?: string | null
  displayName?: string | null
  /** Street and number. */
  address?: string | null
  zipCode?: string | null
  plz?: string | null
  city?: string | null
  country?: string | null
  steuernummer?: string | null
  ustIdNr?: string | null
  elster?: Partial<ElsterIdentity>
}

export const taxPayerOf = (issuer: Issuer, elster: ElsterIdentity): TaxPayer => ({
  companyName: issuer.name,
  address: issuer.street,
  zipCode: issuer.postalCode,
  city: issuer.city,
  country: issuer.countryCode,
  steuernummer: elsterTaxNumber(issuer.steuernummer, elster.bundesfinanzamtsnummer),
  ustIdNr: issuer.ustIdNr,
  elster,
})

export const cleanTaxNumber = (text: string | null | undefined): string => (text ?? '').replace(/[\s/.]/g, '')

/**
 * Letters of a tax office have 10 or 11 digits, which begin with its number in its state. ELSTER wants 13: the office's
 * number in all of Germany, a 0, and the last 8 digits. Stays as it is where that number is missing.
 */
export function elsterTaxNumber(text: string | null | undefined, office: string | null | undefined): string {
  const digits = cleanTaxNumber(text)
  const isShort = /^\d{10,11}$/.test(digits) && /^\d{4}$/.test(office ?? '')
  return isShort ? `${office}0${digits.slice(-8)}` : digits
}

export interface ElsterAddress {
  strasse: string
  plz: string
  ort: string
}

const names: Readonly<Record<keyof ElsterAddress, readonly string[]>> = {
  strasse: ['strasse', 'street', 'streetAddress', 'addressLine1', 'line1'],
  plz: ['plz', 'zip', 'zipCode', 'postalCode', 'postcode'],
  ort: ['ort', 'city', 'town', 'stadt'],
}

/** Finds the parts of an address under whatever names they have. */
export function resolveElsterAddress(profile: unknown): ElsterAddress {
  const all = isRecord(profile) ? profile : {}
  const place = isRecord(all.address) ? all.address : all
  const given: Record<string, unknown> = {
    ...(typeof all.address === 'string' && { street: all.address }),
    ...place,
  }
  const read = (part: keyof ElsterAddress) =>
    names[part].map((name) => String(given[name] ?? '').trim()).find(Boolean) ?? ''
  return { strasse: read('strasse'), plz: read('plz'), ort: read('ort') }
}
