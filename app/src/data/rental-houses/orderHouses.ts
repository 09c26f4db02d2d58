import type { UserRentalHouse } from '@/data/records/userRentalHouses'
import { partitionByFavourites } from '@/shared/utils/partitionByFavourites'
import type { Project } from '@/types'

/** Whoever prepares a job asks the houses of the last few again, not those of three years ago. */
const latestProjects = 5

/** The rental houses of the projects that somebody worked on last, those of the latest one first. */
function recentHouseIds(projects: readonly Project[]): string[] {
  const latest = projects
    .filter(({ deletedAt }) => !deletedAt)
    .toSorted((a, b) => (b.lastEdited ?? '').localeCompare(a.lastEdited ?? ''))
    .slice(0, latestProjects)
  return latest.flatMap(({ categories, temporaryGear }) =>
    [...categories, ...temporaryGear].flatMap(({ items }) =>
      items.flatMap(({ providerAssignments }) =>
        (providerAssignments ?? []).flatMap(({ type, rentalHouseIds }) =>
          type === 'rental' ? (rentalHouseIds ?? []) : [],
        ),
      ),
    ),
  )
}

/** Rental houses as people look for them: starred ones, then those of their latest projects, then all others. */
export function orderHouses<House extends Pick<UserRentalHouse, 'id' | 'name' | 'favorite'>>(
  houses: readonly House[],
  projects: readonly Project[],
): House[] {
  const named = houses.map((house) => ({ ...house, name: house.name ?? '' }))
  const { favourites, recents, others } = partitionByFavourites(named, {
    favouriteIds: houses.flatMap(({ id, favorite }) => (favorite ? id : [])),
    recentIds: recentHouseIds(projects),
  })
  const byId = new Map(houses.map((house) => [house.id, house]))
  return [...favourites, ...recents, ...others].flatMap(({ id }) => byId.get(id) ?? [])
}
