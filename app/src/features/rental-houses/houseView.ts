/*
 * Turns stored houses and shared catalogues into listed houses, and filters, sorts and groups
 * them. Both kinds need __country before they come here, since the country filter, the sorting and
 * the groups work on that name and not on the stored value. The functions change none of their
 * input, so the route can memoize their results.
 */
import { groupBy } from '@common/groupBy'
import type { UserRentalHouse } from '@/data/records/userRentalHouses'
import { isOwnHouse } from '@/data/rental-houses'
import type { SharedCatalogue } from '@/data/rental-houses/services/catalogues'
import type { ListGroup } from '@/shared/components/ListPage'
import { countryName, findCountryCode } from '@/shared/utils/countries'

/** A house with its country as the person at this device calls it. */
export interface ListedHouse extends UserRentalHouse {
  __country: string
  /** Set where a colleague shows their gear: such a house can only be read. */
  __shared?: SharedCatalogue
}

/**
 * A view without country or city doesn't restrict by them. Country is compared with __country, so
 * it has to be a name in the current language, not a code.
 */
export interface HouseView {
  part: 'all' | 'favorites' | 'own' | 'shared'
  country?: string
  city?: string
}

export type HouseOrder = 'name' | 'nameDown' | 'country' | 'added'

export const allHouses: HouseView = { part: 'all' }

/** The directory has codes; people write names. */
export const countryOf = ({ country = '' }: UserRentalHouse, locale: string): string =>
  countryName(country, locale) || countryName(findCountryCode(country, locale), locale) || country.trim()

/**
 * A shared house belongs to "all" and "shared" and to no other part, even if its data carried a
 * favorite mark. That is why it is handled before favorites and own houses are told apart.
 */
function isInPart(house: ListedHouse, part: HouseView['part']): boolean {
  if (part === 'all') return true
  if (part === 'shared' || house.__shared) return part === 'shared' && house.__shared !== undefined
  return part === 'favorites' ? house.favorite === true : isOwnHouse(house)
}

export const filterHouses = (
  houses: readonly ListedHouse[],
  { part, country, city }: HouseView,
): readonly ListedHouse[] =>
  houses.filter(
    (house) =>
      isInPart(house, part) &&
      (!country || house.__country === country) &&
      (!city || house.city?.trim() === city),
  )

/**
 * The id is set after the company's fields are spread, so the catalogue's id wins over one that
 * the company might bring along.
 */
export const toListed = (shared: SharedCatalogue, locale: string): ListedHouse => {
  const { id, name, ownerName, company } = shared
  const house = { ...company, id, name: name || ownerName }
  return { ...house, __country: countryOf(house, locale), __shared: shared }
}

/** Favorites first, whatever the order. */
export function groupHouses(
  houses: readonly ListedHouse[],
  order: HouseOrder,
  { locale, favorites, others, shared }: Record<'locale' | 'favorites' | 'others' | 'shared', string>,
): ListGroup<ListedHouse>[] {
  // Numeric comparison puts "Studio 2" before "Studio 10"; plain text order would do the opposite.
  const { compare } = new Intl.Collator(locale, { numeric: true })
  const byName = (a: ListedHouse, b: ListedHouse) =>
    compare(a.name, b.name) || compare(a.city ?? '', b.city ?? '')
  // Ties fall back to the name and then the city, which keeps houses with equal keys in a
  // predictable order. For "added", newer own houses come first, and those without created_at
  // follow the dated ones.
  const orders: Record<HouseOrder, typeof byName> = {
    name: byName,
    nameDown: (a, b) => byName(b, a),
    // Number(true) is 1, so a house without a country gives 1 - 0 = 1 against one that has it and
    // sorts behind it.
    country: (a, b) =>
      Number(!a.__country) - Number(!b.__country) || compare(a.__country, b.__country) || byName(a, b),
    // Houses of the directory were always there: they follow one's own.
    added: (a, b) =>
      Number(isOwnHouse(b)) - Number(isOwnHouse(a)) ||
      (isOwnHouse(a) && compare(b.created_at ?? '', a.created_at ?? '')) ||
      byName(a, b),
  }
  // toSorted returns a new array, which matters because the houses are read-only and shared with
  // the caller. Sorting once before the split gives favorites, the rest and shared houses the same
  // order.
  const sorted = houses.toSorted(orders[order])
  const starred = sorted.filter(({ favorite }) => favorite)
  const rest = sorted.filter(({ favorite, __shared }) => !favorite && !__shared)
  const groups =
    order === 'country'
      ? [...groupBy(rest, ({ __country }) => __country)].map(([country, entries]) => ({
          id: `country:${country}`,
          title: country || others,
          entries,
        }))
      : [{ id: 'others', title: starred.length ? others : undefined, entries: rest }]
  // Groups without entries are dropped here, so the list shows no bare titles. The rest goes
  // untitled when nothing is starred, except in the order by country.
  return [
    { id: 'favorites', title: favorites, entries: starred },
    ...groups,
    { id: 'shared', title: shared, entries: sorted.filter(({ __shared }) => __shared) },
  ].filter(({ entries }) => entries.length > 0)
}
