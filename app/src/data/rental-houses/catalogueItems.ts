import { ownGearCategory } from '@/data/devices'
import {
  type ClaimedUnits,
  countClaimedUnits,
  countUnits,
  freeUnits,
  getOwnedGearRentalRates,
  isOutOfService,
  isOwnedGearDeleted,
  libraryIdOf,
  ownedGearTitle,
} from '@/data/owned-gear'
import type { GearSet } from '@/data/records/gearSets'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import type { CatalogueRow } from '@/data/records/userRentalHouses'
import { trimmedText } from '@/shared/utils/shape'
import type { LibraryItem } from '@/types'
import type { CatalogueItem, CataloguePrice, CatalogueSet } from './catalogue'

const wholeUnits = (quantity: unknown) => Math.max(1, Math.trunc(Number(quantity)) || 1)

/** The owner's gear as others may see it: what can be had, without what the owner hides. */
interface SharedRegister {
  hidden: ReadonlySet<string>
  items: ReadonlyMap<string, OwnedGearItem>
  claimed: ClaimedUnits
  nameOf: (item: OwnedGearItem) => string
  categoryOf: (item: OwnedGearItem) => string
}

export function readRegister(
  ownedGear: readonly OwnedGearItem[],
  devices: ReadonlyMap<string, LibraryItem>,
  hiddenItemIds: readonly string[],
): SharedRegister {
  const hidden = new Set(hiddenItemIds)
  const deviceOf = (item: OwnedGearItem) => devices.get(libraryIdOf(item) ?? '')
  const nameOf = (item: OwnedGearItem) =>
    trimmedText(item.personal_shareable_rental_label) || ownedGearTitle(item, deviceOf(item)).trim()
  return {
    hidden,
    items: new Map(
      ownedGear
        .filter(
          (item) => item.id && !hidden.has(item.id) && !isOwnedGearDeleted(item) && !isOutOfService(item),
        )
        .map((item) => [item.id, item]),
    ),
    claimed: countClaimedUnits(ownedGear),
    nameOf,
    // The category as the owner sees it, also where others read another name.
    categoryOf: (item) => {
      const device = deviceOf(item)
      return ownGearCategory(item.category_override, device, ownedGearTitle(item, device))
    },
  }
}

/**
 * One row for each item that has units of its own; parts stand with the item to which they belong. In steps, since the
 * category of a thousand names takes a while.
 */
export function* mirrorOwnedGear(
  { hidden, items, claimed, nameOf, categoryOf }: SharedRegister,
  ownedGear: readonly OwnedGearItem[],
): Generator<void, CatalogueItem[]> {
  const all = new Map(ownedGear.map((item) => [item.id, item]))
  const rows: CatalogueItem[] = []
  for (const item of items.values()) {
    yield
    const name = nameOf(item)
    const quantity = freeUnits(item, claimed)
    if (!name || !quantity) continue
    const components = (item.components ?? []).flatMap((part) => {
      if (hidden.has(part.owned_gear_id ?? '')) return []
      const linked = part.owned_gear_id ? all.get(part.owned_gear_id) : undefined
      const partName = (linked && nameOf(linked)) || trimmedText(part.name)
      return partName ? { name: partName, quantity: wholeUnits(part.quantity) } : []
    })
    rows.push({ id: item.id, name, category: categoryOf(item), quantity, note: '', components })
  }
  return rows
}

/** What the user has written down for a house whose gear is not their own. */
export const readCatalogueRows = (rows: readonly CatalogueRow[]): CatalogueItem[] =>
  rows.flatMap(({ id, name, category = '', quantity, note = '', components = [] }) =>
    id && trimmedText(name)
      ? { id, name: name.trim(), category, quantity: wholeUnits(quantity), note, components }
      : [],
  )

/** Sets as bundles, with those of their members that others may see. */
export const listSets = (
  sets: readonly GearSet[],
  { items, nameOf, categoryOf }: SharedRegister,
): CatalogueSet[] =>
  sets.flatMap((set) => {
    const name = trimmedText(set.name)
    if (!set.id || !name || set.deleted_at) return []
    const members = (set.items ?? []).flatMap(({ owned_gear_id, quantity }) => {
      const item = items.get(owned_gear_id)
      return item && nameOf(item) ? { item, quantity: wholeUnits(quantity) } : []
    })
    const lead = members.find(({ item }) => item.id === set.lead_owned_gear_id) ?? members[0]
    if (!lead) return []
    const bundles = members.map(({ item, quantity }) => Math.floor(countUnits(item) / quantity))
    return {
      id: `set:${set.id}`,
      name,
      category: categoryOf(lead.item),
      quantity: Math.max(1, Math.min(...bundles)),
      type: 'set',
      deviceLibraryItemId: null,
      subItems: members.map(({ item, quantity }) => ({
        id: item.id,
        name: nameOf(item),
        quantity,
        deviceLibraryItemId: libraryIdOf(item) ?? null,
      })),
    }
  })

/** Prices travel apart from the rest: only those see them who may. */
export function pricesOf(items: Iterable<OwnedGearItem>): Record<string, CataloguePrice> {
  const prices: Record<string, CataloguePrice> = {}
  for (const item of items) {
    const { day, week, month } = getOwnedGearRentalRates(item)
    if (day > 0) prices[item.id] = { day, week, month }
  }
  return prices
}
