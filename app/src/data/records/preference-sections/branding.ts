import { record } from '@/shared/utils/shape'
import { preferenceSection } from '../../recordSection'

/** How papers look to whoever gets them. */
export interface Branding {
  /** "#336699"; without it papers have the house colours. */
  accentColor?: string
}

declare module '@/data/records/preferences' {
  interface Preferences {
    branding?: Branding
  }
}

export const branding = preferenceSection('branding', { read: record })
