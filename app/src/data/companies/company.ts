/*
 * Builds the first company of a user from the preferences kept for their one business. Settings
 * are collected from the top level and from the financials, patched onto an empty company, and
 * then overlaid with the fields named at the end. The result is only returned; storing it is up to
 * the caller.
 */
import type { Company } from '@/data/records/companies'
import type { Preferences } from '@/data/records/preferences'
import { patchCompany } from './companyPreferences'
import { defaultCompanyIdOf } from './membership'

/** The name of a business that nobody has named. */
export const unnamedCompany = 'My Company'

export interface NewCompany {
  uid: string
  preferences?: Preferences
  name?: string
  legalForm?: string | null
  /**
   * Becomes both createdAt and updatedAt, so the clock is not read here.
   */
  nowIso: string
}

/** Takes over all that the user has said of their one business so far. */
export function buildDefaultCompany({ uid, preferences = {}, name, legalForm, nowIso }: NewCompany): Company {
  const { financials = {}, companyName, impressum, branding, elster, invoiceTemplate } = preferences
  const { useCustomPdfLayouts, quoteSettings, invoiceEmailDefaults, datevConfig } = preferences
  const old = preferences as Record<string, unknown>
  // The top level goes before the financials. Only null and undefined are passed over, so an empty
  // string found first is kept.
  const setting = (field: string) => old[field] ?? (financials as Record<string, unknown>)[field] ?? null
  // A true in either place is enough, even if the other one says false.
  const isKleinunternehmer = [old, financials].some((place) => place.isKleinunternehmer === true)
  const { taxId: _, isKleinunternehmer: __, ...kept } = financials
  const empty: Company = { id: defaultCompanyIdOf(uid), ownerUid: uid, createdAt: nowIso, updatedAt: nowIso }
  const company = patchCompany(empty, {
    impressum,
    branding: branding ?? {},
    elster,
    ...(useCustomPdfLayouts && { useCustomPdfLayouts }),
    ...(quoteSettings && { quoteSettings }),
    ...(invoiceEmailDefaults && { invoiceEmailDefaults }),
    ...(datevConfig && { datevConfig }),
    financials: { ...kept, isKleinunternehmer },
  })
  const prefix = invoiceTemplate?.invoiceNumberPrefix
  // What follows the spread replaces what the patch made of it, taxIdentity as a whole. For the
  // name, an empty string counts as none and the next source is asked.
  return {
    ...company,
    name: name || companyName || (setting('companyName') as string | null) || unnamedCompany,
    legalForm: legalForm ?? null,
    taxationMethod: setting('taxationMethod') as Company['taxationMethod'],
    gewinnermittlungsart: setting('gewinnermittlungsart') as string | null,
    currency: (financials.currency ?? null) as string,
    taxIdentity: {
      steuernummer: setting('steuernummer') as string | null,
      ustIdNr: setting('ustIdNr') as string | null,
      finanzamt: financials.finanzamt ?? null,
    },
    numbering: prefix ? { invoice: { prefix } } : {},
  }
}
