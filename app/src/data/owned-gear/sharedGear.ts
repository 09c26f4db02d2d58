import type { OwnedGearItem } from '@/data/records/ownedGear'

/** An item of a connection, as its owner shows it. It is never stored among own gear. */
export interface SharedGear extends OwnedGearItem {
  _source: 'shared_connected_crew'
  _sharedFromUserId: string
  _sharedFromName: string
  _connectionId: string
  _priceVisible?: boolean
}
