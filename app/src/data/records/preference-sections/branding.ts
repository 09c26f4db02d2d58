import { record } from '@/shared/utils/shape'
import { preferenceSection } from '../../recordSection'

/** How papers look to whoever gets them. */
export interface Branding {
  /** "#336699"; without it papers have the house colours. */
  accentColor?: string
  /** A picture as a data address, PNG or JPEG. */
  logo?: string | null
}

declare module '@/data/records/preferences' {
  interface Preferences {
    branding?: Branding
  }
}

export const branding = preferenceSection('branding', { read: record })
