import { parseAddress } from '@/data/contacts'
import { sortCategoriesByOrder } from '@/data/devices'
import { calculateGearSetPricing, countUnits, libraryIdOf } from '@/data/owned-gear'
import type { GearSet } from '@/data/records/gearSets'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import type { UserRentalHouse } from '@/data/records/userRentalHouses'
import { atOnce } from '@/shared/utils/inSlices'
import type { LibraryItem } from '@/types'
import type { CatalogueCompany, CatalogueCopies, CatalogueItem, CatalogueSet } from './catalogue'
import { listSets, mirrorOwnedGear, pricesOf, readCatalogueRows, readRegister } from './catalogueItems'
import { type EntryPart, findFreeStretches, type UnitsAway } from './freeDays'
import { addressChoiceOf, setsModeOf } from './selfHouse'

export interface CatalogueSources {
  house: UserRentalHouse
  ownedGear: readonly OwnedGearItem[]
  gearSets: readonly GearSet[]
  /** The user's own devices first. */
  deviceLibrary: readonly LibraryItem[]
  /** The money of its prices, which connections read. */
  currency?: string
  /** Given where the owner shows on which days gear is free. */
  unitsAway?: UnitsAway | undefined
}

function companyOf(house: UserRentalHouse): CatalogueCompany {
  const { contact_person, phone, email, website, address = '' } = house
  const reach = { contact_person, phone, email, website }
  const choice = addressChoiceOf(house)
  if (choice === 'none') return reach
  const read = house.city ? undefined : parseAddress(address)
  const place = { city: house.city || read?.city, country: house.country || read?.countryCode }
  return { ...reach, ...place, ...(choice === 'full' && { address }) }
}

const withoutBlanks = (company: CatalogueCompany): CatalogueCompany =>
  Object.fromEntries(Object.entries(company).filter(([, text]) => text))

function devicesOf(ownedGear: readonly OwnedGearItem[], deviceLibrary: readonly LibraryItem[]) {
  const wanted = new Set(ownedGear.map(libraryIdOf))
  const devices = new Map<string, LibraryItem>()
  for (const device of deviceLibrary) {
    if (wanted.has(device.id) && !devices.has(device.id)) devices.set(device.id, device)
  }
  return devices
}

/** The copies of one's gear that leave the device: no price, serial number or date is in those that strangers see. */
export function* catalogueSteps({
  house,
  ownedGear,
  gearSets,
  deviceLibrary,
  currency = 'EUR',
  unitsAway,
}: CatalogueSources): Generator<void, CatalogueCopies> {
  const { linked = false, hiddenItemIds = [] } = house.ownedGearLink ?? {}
  const register = readRegister(ownedGear, devicesOf(ownedGear, deviceLibrary), hiddenItemIds)
  const rows = house.gear_catalogue ?? []
  const items = linked ? yield* mirrorOwnedGear(register, ownedGear) : readCatalogueRows(rows)
  const mode = setsModeOf(house)
  // Whether strangers see sets says nothing of colleagues.
  const allSets = linked ? listSets(gearSets, register) : []
  const sets = mode === 'off' ? [] : allSets
  const inSets = new Set(sets.flatMap(({ subItems }) => subItems.map(({ id }) => id)))
  const isShownAlone = ({ id }: CatalogueItem) => mode !== 'instead_of_items' || !inSets.has(id)
  const all = [...sets, ...items.filter(isShownAlone)]
  const partsOf = (entry: CatalogueItem | CatalogueSet): EntryPart[] =>
    'subItems' in entry
      ? entry.subItems.flatMap(({ id, quantity }) => {
          const item = register.items.get(id)
          return item ? [{ id, units: countUnits(item), needed: quantity }] : []
        })
      : [{ id: entry.id, units: entry.quantity, needed: 1 }]
  const shown =
    linked && unitsAway
      ? all.map((entry) => ({
          ...entry,
          lessFree: findFreeStretches(entry.quantity, partsOf(entry), unitsAway),
        }))
      : all
  const prices = linked
    ? pricesOf(items.flatMap(({ id }) => register.items.get(id) ?? []))
    : Object.fromEntries(
        rows.flatMap(({ id, dailyPrice }) =>
          dailyPrice && dailyPrice > 0 ? [[id, { day: dailyPrice }]] : [],
        ),
      )
  // The sum of a set tells nothing of members that others don't see.
  const members = [...register.items.values()]
  for (const set of gearSets) {
    const price = allSets.some(({ id }) => id === `set:${set.id}`) && calculateGearSetPricing(set, members)
    if (price && price.day > 0) prices[`set:${set.id}`] = price
  }
  return {
    payload: {
      houseName: house.name,
      company: withoutBlanks(companyOf(house)),
      items: shown,
      categoryOrder: sortCategoriesByOrder(
        [...new Set([...shown, ...items].map(({ category }) => category))],
        house.catalogCategoryOrder,
      ),
    },
    crew: { items, sets: allSets, currency },
    prices,
  }
}

export const buildCatalogue = (sources: CatalogueSources): CatalogueCopies => atOnce(catalogueSteps(sources))
