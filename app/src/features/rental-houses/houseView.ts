import { groupBy } from '@common/groupBy'
import type { UserRentalHouse } from '@/data/records/userRentalHouses'
import { isOwnHouse } from '@/data/rental-houses'
import type { ListGroup } from '@/shared/components/ListPage'
import { countryName, findCountryCode } from '@/shared/utils/countries'

/** A house with its country as the person at this device calls it. */
export interface ListedHouse extends UserRentalHouse {
  __country: string
}

export interface HouseView {
  part: 'all' | 'favorites' | 'own'
  country?: string
  city?: string
}

export const houseOrders = ['name', 'nameDown', 'country', 'added'] as const
export type HouseOrder = (typeof houseOrders)[number]

export const allHouses: HouseView = { part: 'all' }

/** The directory has codes; people write names. */
export const countryOf = ({ country = '' }: UserRentalHouse, locale: string): string =>
  countryName(country, locale) || countryName(findCountryCode(country, locale), locale) || country.trim()

const isInPart = (house: ListedHouse, part: HouseView['part']) =>
  part === 'all' || (part === 'favorites' ? house.favorite === true : isOwnHouse(house))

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

/** Favorites first, whatever the order. */
export function groupHouses(
  houses: readonly ListedHouse[],
  order: HouseOrder,
  { locale, favorites, others }: { locale: string; favorites: string; others: string },
): ListGroup<ListedHouse>[] {
  const { compare } = new Intl.Collator(locale, { numeric: true })
  const byName = (a: ListedHouse, b: ListedHouse) =>
    compare(a.name, b.name) || compare(a.city ?? '', b.city ?? '')
  const orders: Record<HouseOrder, typeof byName> = {
    name: byName,
    nameDown: (a, b) => byName(b, a),
    country: (a, b) =>
      Number(!a.__country) - Number(!b.__country) || compare(a.__country, b.__country) || byName(a, b),
    // Those of the directory were always there.
    added: (a, b) =>
      Number(isOwnHouse(b)) - Number(isOwnHouse(a)) ||
      (isOwnHouse(a) && compare(b.created_at ?? '', a.created_at ?? '')) ||
      byName(a, b),
  }
  const sorted = houses.toSorted(orders[order])
  const starred = sorted.filter(({ favorite }) => favorite)
  const rest = sorted.filter(({ favorite }) => !favorite)
  const groups =
    order === 'country'
      ? [...groupBy(rest, ({ __country }) => __country)].map(([country, entries]) => ({
          id: `country:${country}`,
          title: country || others,
          entries,
        }))
      : [{ id: 'others', title: starred.length ? others : undefined, entries: rest }]
  return [{ id: 'favorites', title: favorites, entries: starred }, ...groups].filter(
    ({ entries }) => entries.length > 0,
  )
}
