import type { OwnedGearItem } from '@/data/records/ownedGear'
import type { Draft } from '@/shared/hooks/forms/useDraft'

/** What each part of the editor gets: the item as it is typed, and how to change it. */
export interface GearFormPart extends Pick<Draft<Partial<OwnedGearItem>>, 'set' | 'field'> {
  item: OwnedGearItem
}
