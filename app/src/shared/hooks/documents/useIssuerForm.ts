/*
 * Builds one flat form out of the issuer and the accounting profile, and sorts its edits back into
 * the nested profile when the draft saves. The lists of field names decide the way back: address
 * and notice fields go into the impressum, money fields into the financials, logo and accent
 * colour into the branding. A new form field therefore needs a place in one of these lists or in
 * the patch, or its edits are dropped.
 */
import { patchProfile, useCompanies, useIssuer, useResolvedAccountingProfile } from '@/core/companies'
import { inOneStep } from '@/core/records'
import {
  currencyAfterMove,
  type Issuer,
  normalizeProfileFinancials,
  type ProfilePatch,
  usualTaxRateIn,
  type VatChange,
} from '@/data/companies'
import { useTranslation } from '@/i18n'
import { useDraft } from '@/shared/hooks/forms/useDraft'

const addressFields = ['street', 'postalCode', 'city', 'countryCode'] as const
const noticeFields = [
  'contactPerson',
  'email',
  'phone',
  'website',
  'registerCourt',
  'registerNumber',
  'managers',
  'privacyUrl',
] as const
const moneyFields = [
  'steuernummer',
  'ustIdNr',
  'finanzamt',
  'isKleinunternehmer',
  'vatChanges',
  'iban',
  'bic',
  'bankName',
  'accountNumber',
  'bankCode',
  'accountHolder',
  'showEpcQrOnInvoices',
  'defaultPaymentTermsPreset',
  'defaultTaxRate',
  'documentLanguage',
  'currency',
] as const

/**
 * One shared list, so that a profile without changes gives the same object on each render.
 */
const noChanges: readonly VatChange[] = []

type NoticeField = (typeof addressFields)[number] | (typeof noticeFields)[number]

export interface IssuerForm extends Pick<Issuer, NoticeField> {
  companyName: string
  legalForm: string
  steuernummer: string
  ustIdNr: string
  finanzamt: string
  isKleinunternehmer: boolean
  vatChanges: readonly VatChange[]
  iban: string
  bic: string
  bankName: string
  accountNumber: string
  bankCode: string
  accountHolder: string
  showEpcQrOnInvoices: boolean
  defaultPaymentTermsPreset: string
  defaultTaxRate: number
  documentLanguage: 'de' | 'en'
  currency: string
  logo: string | null
  accentColor: string | null
}

/**
 * Picks by presence and not by value: a logo set to null or a text emptied to "" is still a change
 * and must reach the patch.
 */
const some = <T extends object>(values: T, names: readonly (keyof T)[]) =>
  Object.fromEntries(names.filter((name) => name in values).map((name) => [name, values[name]]))

/** Where each of the changed fields stands. An address is one thing: its parts are never kept apart. */
function patchOf(changes: Partial<IssuerForm>, whole: IssuerForm, before: ProfilePatch['preferences']) {
  const notice = some(changes, noticeFields)
  // If only the city changes, street, postal code and country code are taken from the whole form
  // and saved along with it.
  const hasAddress = addressFields.some((field) => field in changes)
  const address = hasAddress ? some(whole, addressFields) : {}
  const look = some(changes, ['logo', 'accentColor'])
  // The stored values come first, so that fields nobody touched survive and edited ones win. The
  // result is used only if a notice or address field changed; the branding below is merged in the
  // same way.
  const impressum = { ...before?.impressum, ...notice, ...address }
  return {
    preferences: {
      ...some(changes, ['companyName', 'legalForm']),
      ...(Object.keys({ ...notice, ...address }).length > 0 && { impressum }),
      ...(Object.keys(look).length > 0 && { branding: { ...before?.branding, ...look } }),
    },
    financials: some(changes, moneyFields),
  }
}

/**
 * What a business says of itself. It saves itself, into the books that were open when it was typed. `history` takes its
 * edits as steps to undo.
 */
export function useIssuerForm(history?: string) {
  const { t } = useTranslation()
  const { activeCompanyId } = useCompanies()
  const issuer = useIssuer()
  const profile = useResolvedAccountingProfile()
  const before = profile?.preferences
  // Tax numbers, bank details and payment terms are read from these normalized financials, while
  // address, language, currency and look come from the issuer.
  const money = normalizeProfileFinancials(before?.financials)
  const form: IssuerForm = {
    ...(some(issuer, [...addressFields, ...noticeFields]) as Pick<Issuer, NoticeField>),
    companyName: before?.companyName ?? '',
    legalForm: issuer.legalForm ?? '',
    steuernummer: money.steuernummer ?? '',
    ustIdNr: money.ustIdNr ?? '',
    finanzamt: money.finanzamt ?? '',
    isKleinunternehmer: issuer.vatStatus.isSmallBusiness ?? false,
    vatChanges: money.vatChanges ?? noChanges,
    iban: money.iban ?? '',
    bic: money.bic ?? '',
    bankName: money.bankName ?? '',
    accountNumber: money.accountNumber ?? '',
    bankCode: money.bankCode ?? '',
    accountHolder: money.accountHolder ?? '',
    showEpcQrOnInvoices: money.showEpcQrOnInvoices,
    defaultPaymentTermsPreset: money.defaultPaymentTermsPreset,
    defaultTaxRate: usualTaxRateIn(before ?? {}, issuer.countryCode),
    documentLanguage: issuer.language,
    currency: issuer.currency,
    logo: issuer.logo,
    accentColor: issuer.accentColor,
  }
  return useDraft(form, {
    name: null,
    savesItself: true,
    save: (changes, whole) => {
      // Compares the country the issuer has now with the one in the draft. Where the move brings
      // another currency, it joins the changes and is saved in the same patch, though nobody
      // edited that field.
      const currency = currencyAfterMove(whole.currency, issuer.countryCode, whole.countryCode)
      const all = { ...changes, ...(currency !== whole.currency && { currency }) }
      // The country and the currency that follows from it are one patch, so a single undo takes
      // back both where a history is given.
      inOneStep(
        () => patchProfile(patchOf(all, whole, before), activeCompanyId),
        history ? { history, description: t('accounting.issuer.title', 'Business details') } : {},
      )
    },
  })
}
