import type { Company } from '@/data/records/companies'
import type { Preferences } from '@/data/records/preferences'
import { isRecord } from '@/shared/utils/plain'
import { patchElsterIdentity } from './elsterIdentity'
import type { ProfileFinancials } from './financials'

/** Where a company keeps what the preferences of a single business have under other names. */
const places: Readonly<Record<string, keyof Company>> = {
  companyName: 'name',
  legalForm: 'legalForm',
  gewinnermittlungsart: 'gewinnermittlungsart',
  taxationMethod: 'taxationMethod',
  currency: 'currency',
  impressum: 'impressum',
  branding: 'branding',
  invoiceEmailDefaults: 'emailDefaults',
  datevConfig: 'datevConfig',
}
const shared = ['legalForm', 'gewinnermittlungsart', 'taxationMethod', 'currency']
const taxNumbers = ['steuernummer', 'ustIdNr', 'finanzamt']
const isDunning = (name: string) => /^(dunning|basiszins|verzug|mahnungen)/.test(name)

/** A company as the preferences of somebody who has this one alone. */
export function preferencesOfCompany(company: Company): Preferences {
  const { vatStatus, numbering = {}, elsterIdentity, preferencesOverflow } = company
  const isKleinunternehmer = vatStatus === 'kleinunternehmer'
  const { prefix, ...invoiceTemplate } = numbering.invoice ?? {}
  const named = Object.entries(places).map(([name, field]) => [name, company[field]])
  const inBoth = shared.map((name) => [name, company[name as keyof Company]])
  return {
    ...preferencesOverflow,
    ...Object.fromEntries(named),
    isKleinunternehmer,
    elster: elsterIdentity ?? {},
    invoiceTemplate: { ...invoiceTemplate, ...(prefix !== undefined && { invoiceNumberPrefix: prefix }) },
    financials: {
      ...company.paymentDefaults,
      ...company.dunningDefaults,
      ...company.taxIdentity,
      ...Object.fromEntries(inBoth),
      isKleinunternehmer,
    },
  } as Preferences
}

/** What a profile screen changes: members of the profile, of its preferences and of its financials. */
export interface ProfilePatch {
  preferences?: Partial<Preferences>
  financials?: Partial<ProfileFinancials>
  elster?: object
  [other: string]: unknown
}

/** The members that stand at the top of the preferences, wherever the patch has them. */
function topOf({ preferences, financials: _, elster: __, ...others }: ProfilePatch): Record<string, unknown> {
  return { ...others, ...preferences }
}

export function patchCompany(company: Company, patch: ProfilePatch): Company {
  const next: Record<string, unknown> = { ...company }
  const put = (field: keyof Company, name: string, value: unknown) => {
    next[field] = { ...(next[field] as object), [name]: value }
  }
  const { financials, elster, invoiceTemplate, ...top } = topOf(patch)
  for (const [name, value] of Object.entries(top)) {
    const place = places[name]
    if (place) next[place] = value
    else if (name === 'isKleinunternehmer') next.vatStatus = value ? 'kleinunternehmer' : 'regelbesteuerung'
    else put('preferencesOverflow', name, value)
  }
  if (isRecord(invoiceTemplate)) {
    const { invoiceNumberPrefix: prefix, ...rest } = invoiceTemplate
    put('numbering', 'invoice', { ...company.numbering?.invoice, ...rest, prefix })
  }
  for (const [name, value] of Object.entries({ ...(financials as object), ...patch.financials })) {
    if (shared.includes(name)) next[name] = value
    else if (name === 'isKleinunternehmer') next.vatStatus = value ? 'kleinunternehmer' : 'regelbesteuerung'
    else if (taxNumbers.includes(name)) put('taxIdentity', name, value)
    else put(isDunning(name) ? 'dunningDefaults' : 'paymentDefaults', name, value)
  }
  const { elsterIdentity } = company
  const changes = [elster, patch.elster].filter(isRecord)
  if (changes.length)
    next.elsterIdentity = patchElsterIdentity({ elsterIdentity }, Object.assign({}, ...changes))
  return next as unknown as Company
}

/** Older versions wrote these here or there: where both are, they must not differ. */
const twins = ['isKleinunternehmer', 'legalForm', 'gewinnermittlungsart', 'taxationMethod']
const alike = <T extends object>(target: T, source: object): T => {
  const names = twins.filter((name) => name in target && name in source)
  return names.length
    ? { ...target, ...Object.fromEntries(names.map((name) => [name, Reflect.get(source, name)])) }
    : target
}

/** Changes the profile of somebody who keeps no companies, but has one business. */
export function patchPreferences(preferences: Preferences, patch: ProfilePatch): Preferences {
  const { financials = {}, elster } = patch
  const top = topOf(patch)
  const next = alike({ ...preferences, ...top }, financials)
  const money = { ...alike(next.financials ?? {}, top), ...financials }
  return {
    ...next,
    ...(Object.keys(money).length > 0 && { financials: money }),
    ...(elster && { elster: patchElsterIdentity({ elsterIdentity: next.elster }, elster) }),
  }
}
