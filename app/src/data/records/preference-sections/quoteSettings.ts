import { record } from '@/shared/utils/shape'
import { preferenceSection } from '../../recordSection'

/** What new quotes begin with; read it by `quoteSettingsOf`. */
export interface StoredQuoteSettings {
  /** From the date of the quote to its last day. */
  validityDays?: number
  numberPrefix?: string
  /** In percent, on what others supply. */
  markupPercent?: number | null
  /** Private customers see them before they accept. */
  paymentMethods?: string[]
  /** The version of the terms that new quotes begin with. */
  termsId?: string | null
  /** Where nothing is delivered to, for private customers. */
  deliveryLimits?: string
  /** Of the person who writes the quotes. */
  myRate?: {
    dayRate?: number
    baseHours?: number
    overtimePercent?: number
    nightPercent?: number
    sundayPercent?: number
    holidayPercent?: number
  }
}

declare module '@/data/records/preferences' {
  interface Preferences {
    quoteSettings?: StoredQuoteSettings
  }
}

export const quoteSettings = preferenceSection('quoteSettings', { read: record, refersTo: { termsId: null } })
