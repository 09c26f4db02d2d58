import { useMemo } from 'react'
import { useRecords } from '@/core/records'
import { rentalHouseMergeMap } from '@/data/records/rentalHouseMergeMap'
import { type UserRentalHouse, userRentalHouses } from '@/data/records/userRentalHouses'
import { houseDirectory, makeHouseResolver } from '@/data/rental-houses'

/** The user's houses, and those of the directory that are not among them yet. */
export function useRentalHouses(): readonly UserRentalHouse[] {
  const own = useRecords(userRentalHouses)
  const merges = useRecords(rentalHouseMergeMap)
  return useMemo(() => {
    const stored = new Set(own.map(({ id }) => id))
    const resolve = makeHouseResolver(merges, (id) => stored.has(id))
    return [...own, ...houseDirectory.filter(({ id }) => !stored.has(resolve(id)))]
  }, [own, merges])
}
