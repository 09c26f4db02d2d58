import { useMemo } from 'react'
import { useRecords } from '@/core/records'
import { rentalHouseMergeMap } from '@/data/records/rentalHouseMergeMap'
import { type UserRentalHouse, userRentalHouses } from '@/data/records/userRentalHouses'
import { houseDirectory, makeHouseResolver } from '@/data/rental-houses'

type Merges = Parameters<typeof makeHouseResolver>[0]

/** Own houses, and behind them those of the directory that nobody has made their own. */
export function withDirectory(own: readonly UserRentalHouse[], merges: Merges): readonly UserRentalHouse[] {
  const stored = new Set(own.map(({ id }) => id))
  const resolve = makeHouseResolver(merges, (id) => stored.has(id))
  return [...own, ...houseDirectory.filter(({ id }) => !stored.has(resolve(id)))]
}

/** The user's houses, and those of the directory that are not among them yet. */
export function useRentalHouses(): readonly UserRentalHouse[] {
  const own = useRecords(userRentalHouses)
  const merges = useRecords(rentalHouseMergeMap)
  return useMemo(() => withDirectory(own, merges), [own, merges])
}
