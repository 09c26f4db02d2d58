import type { TaxTreatment } from '@/data/records/invoices'
import { isRecord } from '@/shared/utils/plain'
import type { VatChange } from './vatStatus'

interface StageFee {
  stageIndex: number
  daysAfterDue: number
  defaultMahngebuehr: number
}

/** What a business says of money, wherever it writes a paper. */
export interface ProfileFinancials {
  steuernummer: string | null
  ustIdNr: string | null
  finanzamt?: string | null
  iban?: string | null
  bic?: string | null
  bankName?: string | null
  /** Where people pay without an IBAN, with `bankCode`: a sort code, a routing number. */
  accountNumber?: string | null
  bankCode?: string | null
  /** The holder of the account, where that is another one than the business. */
  accountHolder?: string | null
  isKleinunternehmer: boolean
  /** How that was before: see `isSmallOn`. */
  vatChanges?: readonly VatChange[] | null
  defaultPaymentTermsPreset: string
  defaultTaxRate: number
  defaultTaxTreatment: TaxTreatment
  /** The language of papers for customers who have none. */
  documentLanguage?: 'de' | 'en'
  showEpcQrOnInvoices: boolean
  defaultEmailAttachments: readonly unknown[]
  currency: string
  basiszinssatzCurrent: number | null
  basiszinssatzAsOf: string | null
  basiszinssatzHistory: readonly { rate: number; effectiveFrom: string }[]
  dunningStageNames: readonly string[]
  dunningStageOptional: readonly boolean[]
  dunningStageFees: readonly StageFee[]
  verzugspauschaleEnabledForB2B: boolean
  mahnungenTemplates: readonly unknown[]
  legalForm?: string | null
  gewinnermittlungsart?: string | null
  taxationMethod?: 'soll' | 'ist' | null
  /** Early versions had one field for both numbers. */
  taxId?: string | null
}

const fee = (stageIndex: number, daysAfterDue: number, defaultMahngebuehr: number): StageFee => ({
  stageIndex,
  daysAfterDue,
  defaultMahngebuehr,
})

const defaults = () => ({
  isKleinunternehmer: false,
  defaultPaymentTermsPreset: 'net14',
  defaultTaxRate: 19,
  defaultTaxTreatment: 'standard' as const,
  showEpcQrOnInvoices: true,
  currency: 'EUR',
  basiszinssatzCurrent: null,
  basiszinssatzAsOf: null,
  verzugspauschaleEnabledForB2B: true,
})

const lists = () => ({
  defaultEmailAttachments: [],
  basiszinssatzHistory: [],
  dunningStageNames: ['Zahlungserinnerung', '1. Mahnung', '2. Mahnung', '3. Mahnung'],
  // The first letter is a courtesy, which may be left out.
  dunningStageOptional: [true, false, false, false],
  dunningStageFees: [fee(0, 7, 0), fee(1, 14, 2.5), fee(2, 28, 5), fee(3, 42, 10)],
  mahnungenTemplates: [],
})

/** "DE123456789" is a VAT id, "143/123/45678" a tax number. */
function splitTaxId(taxId: unknown): Pick<ProfileFinancials, 'steuernummer' | 'ustIdNr'> {
  const text = typeof taxId === 'string' ? taxId.trim() : ''
  const isVatId = /^[A-Z]{2}\s*[\dA-Z]/i.test(text)
  return { steuernummer: (!isVatId && text) || null, ustIdNr: (isVatId && text) || null }
}

/** Fills in what nobody has set. 0 and false are answers; all else that is stored stays. */
export function normalizeProfileFinancials(stored: unknown): ProfileFinancials {
  const given: Partial<ProfileFinancials> = isRecord(stored) ? stored : {}
  const { steuernummer, ustIdNr, taxId } = given
  const numbers = steuernummer || ustIdNr ? { steuernummer, ustIdNr } : splitTaxId(taxId)
  const set = Object.entries(given).filter(([, value]) => value !== null && value !== undefined)
  const wanted: Record<string, unknown> = lists()
  const whole = set.filter(([name, value]) => !(name in wanted) || Array.isArray(value))
  return {
    ...given,
    ...defaults(),
    ...(wanted as ReturnType<typeof lists>),
    ...Object.fromEntries(whole),
    steuernummer: numbers.steuernummer || null,
    ustIdNr: numbers.ustIdNr || null,
  }
}

/** A GmbH or UG: it has share capital, and has to draw up a balance sheet from its first day on. */
export const isCorporation = (legalForm: unknown): boolean =>
  typeof legalForm === 'string' && ['gmbh', 'ug'].includes(legalForm.toLowerCase())

/** Everybody but corporations may choose. */
export const resolveGewinnermittlungsart = (legalForm: unknown, stored: unknown): string =>
  isCorporation(legalForm) ? 'bilanz' : (typeof stored === 'string' && stored) || 'euer'
