import type { DatevConfig, Impressum, ProfileFinancials, StoredElsterIdentity } from '@/data/companies'
import { record, text } from '@/shared/utils/shape'
import { preferenceSection } from '../../recordSection'

// The user's one business. Whoever keeps several has the same things in each of their `companies`: read them by
// `core/companies`, which knows where they stand.
declare module '@/data/records/preferences' {
  interface Preferences {
    companyName?: string
    legalForm?: string | null
    impressum?: Impressum
    financials?: Partial<ProfileFinancials>
    elster?: StoredElsterIdentity
    datevConfig?: DatevConfig
    invoiceTemplate?: { invoiceNumberPrefix?: string }
  }
}

export const companyName = preferenceSection('companyName', { read: text })
export const legalForm = preferenceSection('legalForm', { read: text })
export const impressum = preferenceSection('impressum', { read: record })
export const financials = preferenceSection('financials', { read: record })
export const elster = preferenceSection('elster', { read: record })
export const datevConfig = preferenceSection('datevConfig', { read: record })
export const invoiceTemplate = preferenceSection('invoiceTemplate', { read: record })
