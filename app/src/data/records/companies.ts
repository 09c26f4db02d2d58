import { type InState, recordList } from '../recordKind'

/** A business of the user. Without any, what they write belongs to them alone. */
export interface Company {
  id: string
  ownerUid?: string
  name?: string
  legalName?: string | null
  displayName?: string | null
  impressum?: string | null
  /** Three letters. */
  currency?: string
  legalForm?: string | null
  vatStatus?: 'kleinunternehmer' | 'regelbesteuerung' | null
  taxationMethod?: 'soll' | 'ist' | null
  gewinnermittlungsart?: string | null
  taxIdentity?: { steuernummer?: string | null; ustIdNr?: string | null; finanzamt?: string | null }
  branding?: object
  /** By kind of document. */
  numbering?: Readonly<Record<string, { prefix?: string }>>
  paymentDefaults?: object
  dunningDefaults?: object
  datevConfig?: object
  layoutConfig?: object
  elsterIdentity?: object
  emailDefaults?: object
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

export const companies = recordList<Company>('companies', { keepsDeleted: true })
