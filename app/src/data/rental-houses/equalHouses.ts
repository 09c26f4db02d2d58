import { groupBy } from '@common/groupBy'
import type { UserRentalHouse } from '@/data/records/userRentalHouses'
import { isEqual } from '@/shared/utils/difference'
import { holdsValue } from '@/shared/utils/shape'
import { plainText, plainWebsite, rentalHouseSimilarity } from './similarity'

/** Fields that say nothing of which house it is. */
const ofTheRecord = [
  'id',
  'name',
  'favorite',
  'is_global',
  'isUserCreated',
  'late_days',
  'created_at',
  'updated_at',
]

const factsOf = (house: UserRentalHouse) =>
  Object.entries(house).filter(([field, value]) => !ofTheRecord.includes(field) && holdsValue(value))

const isSameValue = (field: string, one: unknown, other: unknown) =>
  typeof one === 'string'
    ? (field === 'website' ? plainWebsite : plainText)(one) ===
      (field === 'website' ? plainWebsite : plainText)(other)
    : isEqual(one, other)

/** One name, and nothing else that disagrees: branches in two cities are two houses. */
function isSameHouse(one: UserRentalHouse, other: UserRentalHouse): boolean {
  return (
    plainText(one.name) === plainText(other.name) &&
    factsOf(one).every(([field, value]) => {
      const theirs = other[field as keyof UserRentalHouse]
      return !holdsValue(theirs) || isSameValue(field, value, theirs)
    })
  )
}

/** Who stays comes first: more is known of it, or it is older; the id decides what is left, so all devices agree. */
export const byRank = (a: UserRentalHouse, b: UserRentalHouse): number =>
  factsOf(b).length - factsOf(a).length ||
  (Date.parse(a.created_at ?? '') || Number.POSITIVE_INFINITY) -
    (Date.parse(b.created_at ?? '') || Number.POSITIVE_INFINITY) ||
  (a.id < b.id ? -1 : 1)

const surelyAlike = 0.85

/**
 * Houses that are one. A house "Kranich" without a city fits the branch in Köln and the one in Berlin: only those that
 * fit the very same others are taken for one.
 */
export function findEqualHouses(
  houses: readonly UserRentalHouse[],
  includeFuzzy: boolean,
): UserRentalHouse[][] {
  const fits = (one: UserRentalHouse, other: UserRentalHouse) =>
    one === other ||
    isSameHouse(one, other) ||
    (includeFuzzy && rentalHouseSimilarity(one, other) >= surelyAlike)
  const candidates = includeFuzzy ? [houses] : groupBy(houses, ({ name }) => plainText(name)).values()
  return [...candidates].flatMap((group) =>
    [
      ...groupBy(group, (house) =>
        group
          .filter((other) => fits(house, other))
          .map(({ id }) => id)
          .join(),
      ).values(),
    ].filter((equal) => equal.length > 1),
  )
}

/** The house that stays, with what only the others knew. */
export function mergeHouses([stays, ...others]: readonly UserRentalHouse[]): UserRentalHouse | undefined {
  if (!stays) return undefined
  const known = Object.assign({}, ...others.toReversed().map((house) => Object.fromEntries(factsOf(house))))
  const all = [stays, ...others]
  return {
    ...known,
    ...Object.fromEntries(Object.entries(stays).filter(([field, value]) => value || !(field in known))),
    ...(all.some(({ favorite }) => favorite) && { favorite: true }),
    ...(all.some(({ late_days }) => late_days) && {
      late_days: Object.assign({}, ...all.toReversed().map(({ late_days }) => late_days)),
    }),
    // Whoever wrote down one of them may go on editing it.
    ...(all.some((house) => isOwnHouse(house)) && { isUserCreated: true, is_global: false }),
  } as UserRentalHouse
}

/** Written down by the user, and not taken from the directory. */
export const isOwnHouse = ({ isUserCreated, is_global }: UserRentalHouse): boolean =>
  isUserCreated === true || !is_global
