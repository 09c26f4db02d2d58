import { text } from '@/shared/utils/shape'
import { preferenceSection } from '../../recordSection'

declare module '@/data/records/preferences' {
  interface Preferences {
    /** The last numbers that sub-rentals got. Kept apart, since a deleted one would free its number. */
    lastRentalQuote?: string
    lastRentalInvoice?: string
  }
}

export const lastRentalQuote = preferenceSection('lastRentalQuote', { read: text })
export const lastRentalInvoice = preferenceSection('lastRentalInvoice', { read: text })
