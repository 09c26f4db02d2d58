import type { GearSet } from '@/data/records/gearSets'
import type { OwnedGearItem } from '@/data/records/ownedGear'

interface Lent {
  _sharedFromUserId: string
  _sharedFromName: string
}

/** An item of a connection, as its owner shows it. It is never stored among own gear. */
export interface SharedGear extends OwnedGearItem, Lent {
  _source: 'shared_connected_crew'
  _sourceLabel: string
  _priceVisible: boolean
}

export interface SharedGearSet extends GearSet, Lent {
  _readOnly: true
}
