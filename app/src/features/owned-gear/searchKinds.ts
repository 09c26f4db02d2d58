/*
 * Describes two kinds of search result, pieces of gear and gear sets. For each kind, `entriesOf`
 * turns a stored record into one entry or none, the matcher names the fields to search with their
 * weights, and `toResult` shapes an entry into a result with a link. Both kinds lead to the same
 * page, where the `focus` parameter tells a piece of gear from a set.
 */
import { Boxes, Package } from 'lucide-react'
import { fieldMatcher, searchKind } from '@/core/search'
import { categoryLabel } from '@/data/devices'
import { isOwnedGearDeleted, libraryIdOf, ownedGearTitle, serialsOf } from '@/data/owned-gear'
import { type GearSet, gearSets } from '@/data/records/gearSets'
import { type OwnedGearItem, ownedGear } from '@/data/records/ownedGear'
import { FIELD_WEIGHTS } from '@/shared/utils/searchUtils'
import type { LibraryItem } from '@/types'

/**
 * An item joined with its library device. The two category names are already translated, and ''
 * where the device or its category is missing.
 */
interface OwnedDevice {
  item: OwnedGearItem
  device: LibraryItem | undefined
  category: string
  subcategory: string
}

/** Own gear is found by its device too, of which people read the name and never the id. */
const matchOwnedGear = fieldMatcher(({ item, device, category, subcategory }: OwnedDevice) => [
  { key: 'label', value: item.label || item.name, weight: FIELD_WEIGHTS['ownedGear.label'] },
  { key: 'device_name', value: device?.name ?? item.model, weight: FIELD_WEIGHTS['ownedGear.deviceName'] },
  {
    key: 'device_brand',
    value: device?.brand || item.manufacturer,
    weight: FIELD_WEIGHTS['ownedGear.deviceBrand'],
  },
  { key: 'device_category', value: category, weight: FIELD_WEIGHTS['ownedGear.deviceCategory'] },
  { key: 'device_subcategory', value: subcategory, weight: FIELD_WEIGHTS['ownedGear.deviceSubcategory'] },
  {
    key: 'serial_number',
    value: serialsOf(item).join(' ') || item.serial_number,
    weight: FIELD_WEIGHTS['ownedGear.serialNumber'],
  },
  { key: 'asset_tag', value: item.asset_tag, weight: FIELD_WEIGHTS['ownedGear.serialNumber'] },
  { key: 'notes', value: item.notes, weight: FIELD_WEIGHTS['ownedGear.notes'] },
])

/**
 * Sets borrow the weights of gear labels and notes, so a name weighs the same in either kind.
 */
const matchGearSet = fieldMatcher(({ name, description }: GearSet) => [
  { key: 'name', value: name, weight: FIELD_WEIGHTS['ownedGear.label'] },
  { key: 'notes', value: description, weight: FIELD_WEIGHTS['ownedGear.notes'] },
])

export const searchKinds = [
  searchKind<OwnedGearItem, OwnedDevice>({
    id: 'ownedGear',
    title: (t) => t('navigation.pages.ownedGear', 'Owned Gear'),
    icon: Package,
    order: 20,
    page: '/owned-gear',
    records: ownedGear,
    // An entry takes its brand, name and categories from the device, so the devices are a source
    // beside the item itself.
    readsAlso: ({ devices }) => [devices],
    // A deleted item gives no entry. An item without a known device still gives one, and is then
    // matched by its own model and manufacturer.
    entriesOf: (item, { t, deviceById }) => {
      if (isOwnedGearDeleted(item)) return []
      const device = deviceById(libraryIdOf(item))
      const nameOf = (category: string | undefined) => (category ? categoryLabel(t, category) : '')
      return [{ item, device, category: nameOf(device?.category), subcategory: nameOf(device?.subcategory) }]
    },
    match: matchOwnedGear,
    // Shows two serials at most: A1, A2 and A3 become "A1, A2". The category takes their place
    // only when there are none.
    toResult: ({ item, device, category }) => ({
      id: item.id,
      name: ownedGearTitle(item, device),
      to: `/owned-gear?focus=gear:${encodeURIComponent(item.id)}`,
      place: serialsOf(item).slice(0, 2).join(', ') || category,
      category,
      manufacturer: device?.brand || item.manufacturer,
    }),
  }),
  searchKind<GearSet>({
    id: 'gearSet',
    title: (t) => t('search.kind.gearSet', 'Gear sets'),
    icon: Boxes,
    order: 25,
    page: '/owned-gear',
    records: gearSets,
    entriesOf: (set) => (set.deleted_at ? [] : [set]),
    match: matchGearSet,
    // `itemCount` counts the members, not their units: one member with a quantity of 3 counts as
    // 1.
    toResult: ({ id, name = '', items }) => ({
      id,
      name,
      to: `/owned-gear?tab=sets&focus=set:${encodeURIComponent(id)}`,
      itemCount: items?.length ?? 0,
    }),
  }),
]
