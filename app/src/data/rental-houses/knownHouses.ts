import type { UserRentalHouse } from '@/data/records/userRentalHouses'
import { findEqualHouses } from './equalHouses'
import { plainText } from './similarity'

const isElsewhere = (one: UserRentalHouse, other: UserRentalHouse) =>
  Boolean(one.city && other.city) && plainText(one.city) !== plainText(other.city)

/** Finds houses again by their names, also where their numbers have changed; a branch in another city is another. */
export function createKnownHouses(houses: readonly UserRentalHouse[]) {
  const known = [...houses]
  return {
    find: (house: UserRentalHouse) => {
      const nearby = known.filter((other) => !isElsewhere(house, other))
      return (
        nearby.find(({ name }) => plainText(name) === plainText(house.name)) ??
        nearby.find((other) => findEqualHouses([house, other], true).length > 0)
      )
    },
    add: (house: UserRentalHouse) => void known.push(house),
  }
}
