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
