import { record } from '@/shared/utils/shape'
import { preferenceSection } from '../../recordSection'

/** How the user's own gear looks to those with whom it is shared. */
export interface OwnedGearShare {
  hiddenItemIds?: string[]
  /** "none", "city" or "full". */
  shareAddress?: string
  categoryOrder?: string[] | null
  /** "off", "with_items" or "instead_of_items". */
  setsMode?: string
  /** Whoever has the link may learn how many are free on some days. */
  freeDays?: boolean
}

declare module '@/data/records/preferences' {
  interface Preferences {
    ownedGearShare?: OwnedGearShare
  }
}

export const ownedGearShare = preferenceSection('ownedGearShare', {
  read: record,
  refersTo: { hiddenItemIds: 'ownedGear' },
})
