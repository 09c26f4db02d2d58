import { record } from '@/shared/utils/shape'
import { preferenceSection } from '../../recordSection'

/** What new quotes begin with; read it by `quoteSettingsOf`. */
export interface StoredQuoteSettings {
  /** Days from the date of a quote to the last one on which it can be accepted. */
  validityDays?: number
  numberPrefix?: string
  /** Percentage on what others supply. */
  markupPercent?: number | null
  /** Ways to pay, which private customers see before they accept. */
  paymentMethods?: string[]
  /** The version of the terms that new quotes begin with. */
  termsId?: string | null
  /** Where nothing is delivered to, which private customers have to be told. */
  deliveryLimits?: string
  /** What the person who writes the quotes asks for a day. */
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
