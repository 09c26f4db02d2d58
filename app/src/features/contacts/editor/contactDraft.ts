import { emailsOf, isCompany, phonesOf, prefillContactAddress, rolesOf, withReach } from '@/data/contacts'
import type { Contact, ContactRate } from '@/data/records/contacts'
import { normalizeDietaryProfile } from '@/shared/utils/dietaryProfile'

/** A contact as the editor's fields hold it. */
export interface ContactDraft {
  isCompany: boolean
  name: string
  photoUrl: string | null
  phones: string[]
  emails: string[]
  roles: string[]
  department: string
  company: string
  rate: { amount: number | null; period: NonNullable<ContactRate['period']>; currency?: string }
  /** A rate that was written in words. */
  rateText: string
  street: string
  houseNumber: string
  zip: string
  city: string
  state: string
  countryCode: string
  /** The address was read out of older texts. */
  isAddressRead: boolean
  diets: string[]
  allergies: string[]
  foodNotes: string
  certifications: string[]
  vatId: string
  taxId: string
  /** Empty where nobody has said so: then it is a business that reads German. */
  customerType: '' | NonNullable<Contact['customerType']>
  customerLanguage: '' | NonNullable<Contact['customerLanguage']>
  customerNumber: string
  reference: string
  /** The customer's terms of payment; empty means those of the seller. */
  paymentTerms: string
  markup: number | null
  discount: number | null
  notes: string
}

function rateOf(rate: Contact['rate']): Pick<ContactDraft, 'rate' | 'rateText'> {
  if (typeof rate === 'string') return { rate: { amount: null, period: 'day' }, rateText: rate }
  const {
    amount = null,
    period = 'day',
    currency,
  } = typeof rate === 'number' ? { amount: rate } : ((rate ?? {}) as Partial<ContactRate>)
  return { rate: { amount, period, ...(currency && { currency }) }, rateText: '' }
}

export function draftOf(contact: Partial<Contact>, locale: string): ContactDraft {
  const address = prefillContactAddress(contact, locale)
  const food = normalizeDietaryProfile(contact.dietary)
  return {
    isCompany: isCompany(contact),
    name: contact.name ?? '',
    photoUrl: contact.photoUrl ?? null,
    phones: phonesOf(contact),
    emails: emailsOf(contact),
    roles: rolesOf(contact),
    department: contact.department ?? '',
    company: contact.company ?? '',
    ...rateOf(contact.rate),
    street: address.street,
    houseNumber: address.houseNumber,
    zip: address.zip,
    city: address.city,
    state: address.state,
    countryCode: address.countryCode,
    isAddressRead: address.prefilled,
    diets: food?.diets ?? [],
    allergies: food?.allergies ?? [],
    foodNotes: food?.notes ?? '',
    certifications: contact.certifications ?? [],
    vatId: contact.vat_id ?? '',
    taxId: contact.taxId ?? '',
    customerType: contact.customerType ?? '',
    customerLanguage: contact.customerLanguage ?? '',
    customerNumber: contact.customerNumber ?? '',
    reference: contact.defaultCustomerReference ?? '',
    paymentTerms: contact.defaultPaymentTermsPreset ?? '',
    markup: contact.defaultMarkupPercent ?? null,
    discount: contact.rental_discount_percent ?? null,
    notes: contact.notes ?? '',
  }
}

/** What the draft says of the contact; a company loses what only people have. */
export function fieldsOf(
  draft: ContactDraft,
  before: Partial<Contact>,
  countryName: string,
): Omit<Contact, 'id'> {
  const texts = {
    name: draft.name.trim(),
    ...withReach(
      draft.emails.map((email) => email.trim()),
      draft.phones.map((phone) => phone.trim()),
    ),
    photoUrl: draft.photoUrl,
    street: draft.street.trim(),
    houseNumber: draft.houseNumber.trim(),
    zip: draft.zip.trim(),
    city: draft.city.trim(),
    state: draft.state.trim(),
    countryCode: draft.countryCode,
    country: countryName,
    vat_id: draft.vatId.trim(),
    taxId: draft.taxId.trim(),
    customerType: draft.customerType || undefined,
    customerLanguage: draft.customerLanguage || undefined,
    customerNumber: draft.customerNumber.trim() || undefined,
    defaultCustomerReference: draft.reference.trim() || undefined,
    defaultPaymentTermsPreset: draft.paymentTerms || undefined,
    defaultMarkupPercent: draft.markup ?? undefined,
    rental_discount_percent: draft.discount === null ? undefined : Math.min(Math.max(draft.discount, 0), 100),
    notes: draft.notes.trim(),
  }
  if (draft.isCompany) {
    return {
      ...texts,
      type: before.type === 'production_company' ? before.type : 'company',
      roles: [],
      role: '',
      defaultRole: '',
      department: '',
      company: '',
      rate: undefined,
      certifications: [],
      dietary: undefined,
    }
  }
  const { amount, period, currency } = draft.rate
  const defaultRole = draft.roles.find((role) => role === before.defaultRole) ?? draft.roles[0] ?? ''
  return {
    ...texts,
    type: 'person',
    roles: draft.roles,
    role: defaultRole,
    defaultRole,
    department: draft.department,
    company: draft.company.trim(),
    rate: amount === null ? draft.rateText || undefined : { amount, period, ...(currency && { currency }) },
    certifications: draft.certifications,
    dietary:
      normalizeDietaryProfile({ diets: draft.diets, allergies: draft.allergies, notes: draft.foodNotes }) ??
      undefined,
  }
}
