import type { TaxTreatment } from '@/data/records/invoices'
import type { MailDefaults } from '@/data/records/preference-sections/invoiceEmailDefaults'
import type { Preferences } from '@/data/records/preferences'
import type { UserProfile } from '@/data/user/userProfile'
import { toIsoDay } from '@/shared/utils/dates'
import { placeLine } from '@/shared/utils/placeLine'
import { bankCodeNameOf } from './bankCode'
import { normalizeProfileFinancials } from './financials'
import { mailFilesIn, type StandingMailFile } from './mailFiles'
import { usualVatRateOf } from './vatRates'
import { isSmallOn, type VatStatus } from './vatStatus'

/** What the law wants to read of a business, apart from its tax numbers. */
export interface Impressum {
  contactPerson?: string
  street?: string
  postalCode?: string
  city?: string
  /** Two letters. */
  countryCode?: string
  email?: string
  phone?: string
  website?: string
  /** "Amtsgericht Hamburg" */
  registerCourt?: string
  /** "HRB 12345", "VR 678" */
  registerNumber?: string
  managers?: string
  privacyUrl?: string
}

/** Who writes a paper: all that it says of them, and what it begins with. Plain data, so that it can be frozen. */
export interface Issuer extends Required<Impressum> {
  /** The company's id; null for the default company. */
  companyId: string | null
  /** The name of the business, or of the person where it has none. */
  name: string
  legalForm: string | null
  steuernummer: string | null
  ustIdNr: string | null
  iban: string | null
  bic: string | null
  bankName: string | null
  accountNumber: string | null
  bankCode: string | null
  accountHolder: string
  /** On the day of the paper; without one, today. */
  isSmallBusiness: boolean
  /** The same for any other day, as the books ask for it. */
  vatStatus: VatStatus
  /** A data address, PNG or JPEG. */
  logo: string | null
  /** "#336699" */
  accentColor: string | null
  /** The language of papers for customers who have none of their own. */
  language: 'de' | 'en'
  /** What new papers begin with. The sign that somebody chose for the screen says nothing of them. */
  currency: string
  paymentTermsPreset: string
  taxTreatment: TaxTreatment
  /** The usual tax rate in percent. */
  taxRate: number
  showsGiroCode: boolean
  mail: MailDefaults
  /** What goes with the mail of every invoice. */
  mailFiles: readonly StandingMailFile[]
  /** What this business says of itself is not on this device yet, or waits for the person's encryption password. */
  isAway?: 'arriving' | 'locked' | null
}

const addressFields = ['street', 'postalCode', 'city', 'countryCode'] as const

/** Somebody who has said nothing of their business yet works under the name and address of their profile. */
function addressOf(impressum: Impressum, person: Partial<UserProfile> | null) {
  const isOwn = addressFields.some((field) => impressum[field]) || !person
  const { street = '', houseNumber = '', postalCode = '', city = '', countryCode = '' } = person ?? {}
  const address = isOwn
    ? impressum
    : { street: `${street} ${houseNumber}`.trim(), postalCode, city, countryCode }
  return {
    street: address.street ?? '',
    postalCode: address.postalCode ?? '',
    city: address.city ?? '',
    countryCode: address.countryCode || 'DE',
  }
}

const speakGerman = ['DE', 'AT', 'CH', 'LI']

interface Sources {
  companyId: string | null
  /** The preferences of the company, or of somebody who has one business alone. */
  preferences: Preferences
  person: Partial<UserProfile> | null
  /** The day of the work or of the receipt: whether there is VAT depends on it. */
  day?: string | undefined
}

/** The VAT of new lines: what somebody has set, else what is usual in the country of the business. */
export const usualTaxRateIn = ({ financials }: Preferences, country: string): number =>
  financials?.defaultTaxRate ?? usualVatRateOf(country)

export function issuerOf({ companyId, preferences, person, day = toIsoDay() }: Sources): Issuer {
  const { impressum = {}, branding = {}, companyName, legalForm } = preferences
  const money = normalizeProfileFinancials(preferences.financials)
  const own = companyId ? null : person
  const name = companyName || own?.company || person?.displayName || ''
  const address = addressOf(impressum, own)
  const hasBankCode = !!bankCodeNameOf(address.countryCode)
  const vatStatus = {
    isSmallBusiness: money.isKleinunternehmer || Reflect.get(preferences, 'isKleinunternehmer') === true,
    vatChanges: money.vatChanges ?? undefined,
    country: address.countryCode === 'DE' ? undefined : address.countryCode,
  }
  const isSmallBusiness = isSmallOn(vatStatus, day)
  const taxTreatment = isSmallBusiness ? 'kleinunternehmer' : money.defaultTaxTreatment
  return {
    ...address,
    contactPerson: impressum.contactPerson ?? person?.displayName ?? '',
    email: impressum.email ?? own?.email ?? '',
    phone: impressum.phone ?? own?.phoneNumber ?? '',
    website: impressum.website ?? '',
    registerCourt: impressum.registerCourt ?? '',
    registerNumber: impressum.registerNumber ?? '',
    managers: impressum.managers ?? '',
    privacyUrl: impressum.privacyUrl ?? '',
    companyId,
    name,
    legalForm: money.legalForm || legalForm || null,
    steuernummer: money.steuernummer,
    ustIdNr: money.ustIdNr,
    iban: money.iban || null,
    bic: money.bic || null,
    bankName: money.bankName || null,
    // After a move to a country without them nobody sees their fields any longer.
    accountNumber: (hasBankCode && money.accountNumber) || null,
    bankCode: (hasBankCode && money.bankCode) || null,
    accountHolder: money.accountHolder || name,
    isSmallBusiness,
    vatStatus,
    logo: branding.logo || null,
    accentColor: branding.accentColor || null,
    language: money.documentLanguage ?? (speakGerman.includes(address.countryCode) ? 'de' : 'en'),
    currency: money.currency,
    paymentTermsPreset: money.defaultPaymentTermsPreset,
    taxTreatment,
    taxRate: isSmallBusiness ? 0 : usualTaxRateIn(preferences, address.countryCode),
    showsGiroCode: money.showEpcQrOnInvoices,
    mail: preferences.invoiceEmailDefaults ?? {},
    mailFiles: mailFilesIn(money.defaultEmailAttachments),
  }
}

export type MissingOfIssuer = 'arriving' | 'locked' | 'name' | 'address' | 'taxNumber'

/** Whether papers have to name a tax number: in Germany always, elsewhere where they charge tax. */
export const needsTaxNumber = ({ countryCode, taxRate }: Pick<Issuer, 'countryCode' | 'taxRate'>): boolean =>
  countryCode === 'DE' || taxRate > 0

/** What an invoice needs of its issuer (§ 14 UStG) and nobody has written yet. */
export function missingOfIssuer(issuer: Issuer): MissingOfIssuer[] {
  const { name, street, postalCode, city, steuernummer, ustIdNr, isAway } = issuer
  if (isAway) return [isAway]
  const isThere = {
    name,
    address: street && postalCode && city,
    taxNumber: steuernummer || ustIdNr || !needsTaxNumber(issuer),
  }
  return (Object.keys(isThere) as (keyof typeof isThere)[]).filter((part) => !isThere[part])
}

const words = {
  managers: { de: 'Geschäftsführung', en: 'Management' },
  taxNumber: { de: 'Steuernummer', en: 'Tax number' },
  vatId: { de: 'USt-IdNr.', en: 'VAT ID' },
}

/** The legal notice of a paper in one line; empty while name or address are missing. */
export function renderImpressumText(issuer: Issuer, language: 'de' | 'en'): string {
  const missing = missingOfIssuer(issuer)
  if (missing.some((part) => part !== 'taxNumber')) return ''
  const named = (name: keyof typeof words, value: string | null) =>
    value && `${words[name][language]} ${value}`
  return [
    issuer.name,
    `${issuer.street}, ${placeLine(issuer)}`,
    [issuer.registerCourt, issuer.registerNumber].filter(Boolean).join(' '),
    named('managers', issuer.managers),
    named('vatId', issuer.ustIdNr),
    named('taxNumber', issuer.steuernummer),
  ]
    .filter(Boolean)
    .join(' · ')
}
