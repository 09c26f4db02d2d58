import type { DatevConfig, Impressum, ProfileFinancials, StoredElsterIdentity } from '@/data/companies'
import { type InState, recordList } from '../recordKind'
import type { Branding } from './preference-sections/branding'

/** A business of the user. Without any, what they write belongs to them alone. */
export interface Company {
  id: string
  ownerUid?: string
  name?: string
  legalName?: string | null
  displayName?: string | null
  impressum?: Impressum | null
  /** Three letters. */
  currency?: string
  legalForm?: string | null
  vatStatus?: 'kleinunternehmer' | 'regelbesteuerung' | null
  taxationMethod?: 'soll' | 'ist' | null
  gewinnermittlungsart?: string | null
  taxIdentity?: { steuernummer?: string | null; ustIdNr?: string | null; finanzamt?: string | null }
  branding?: Branding
  /** What numbers begin with, by kind of document, such as "invoice". */
  numbering?: Readonly<Record<string, { prefix?: string }>>
  paymentDefaults?: Partial<ProfileFinancials>
  dunningDefaults?: Partial<ProfileFinancials>
  datevConfig?: DatevConfig
  layoutConfig?: object
  elsterIdentity?: StoredElsterIdentity
  emailDefaults?: object
  /** What else this business prefers, under the names that `Preferences` has for it. */
  preferencesOverflow?: object
  archivedAt?: string | null
  createdAt?: string | null
  updatedAt?: string | null
}

declare module '@/types/appState' {
  interface AppState {
    companies: InState<typeof companies>
  }
}

export const companies = recordList<Company>('companies', {
  keepsDeleted: true,
  // `preferencesOverflow` has whatever an older version kept in the preferences.
  sensitiveFields: [
    'impressum',
    'taxIdentity',
    'paymentDefaults',
    'datevConfig',
    'elsterIdentity',
    'preferencesOverflow',
  ],
  texts: { legalName: 'line', displayName: 'line' },
  // `preferencesOverflow` holds these ids.
  refersTo: {
    hiddenItemIds: 'ownedGear',
    agreementId: 'customAgreements',
    companyId: 'companies',
    templateId: null,
    messageId: null,
    pdfFileId: null,
    termsId: null,
  },
})
