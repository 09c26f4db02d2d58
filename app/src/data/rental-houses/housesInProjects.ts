import { mapList } from '@/shared/utils/shape'
import type { Category, GearItem, Project, ProviderAssignment } from '@/types'

const listsOf = ({ categories = [], temporaryGear = [] }: Project): readonly Category[] => [
  ...categories,
  ...temporaryGear,
]

const isFrom = (houseId: string) => (assignment: ProviderAssignment) =>
  assignment?.type === 'rental' && Boolean(assignment.rentalHouseIds?.includes(houseId))

/** Under it, a house has the days by which its gear for a project came late. */
export const lateKeyOf = (projectId: string): string => `project:${projectId}`

/** Projects in which a row of the gear list comes from this house. */
export const projectsOfHouse = (projects: readonly Project[], houseId: string): Project[] =>
  projects.filter((project) =>
    listsOf(project).some(({ items }) =>
      items.some(({ providerAssignments }) => providerAssignments?.some(isFrom(houseId))),
    ),
  )

/** Changes the rows of all gear lists of a project; without a change it stays the same object. */
export function changeRows(project: Project, change: (item: GearItem) => GearItem): Project {
  const changed = (lists: Category[]) =>
    mapList(lists, (category) => {
      const items = mapList(category.items, change)
      return items === category.items ? category : { ...category, items }
    })
  const categories = project.categories && changed(project.categories)
  const temporaryGear = project.temporaryGear && changed(project.temporaryGear)
  return categories === project.categories && temporaryGear === project.temporaryGear
    ? project
    : { ...project, categories, temporaryGear }
}

/** A house that took over another one's share of a row stands there once, with the units of both. */
export function joinShares(item: GearItem): GearItem {
  const { providerAssignments = [] } = item
  const all = Math.max(1, Number(item.quantity) || 1)
  const shares: ProviderAssignment[] = []
  for (const share of providerAssignments) {
    const house = share?.type === 'rental' && share.rentalHouseIds?.[0]
    const place = shares.findIndex((other) => house && isFrom(house)(other))
    const there = shares[place]
    if (there)
      shares[place] = { ...there, quantity: Math.min(all, (there.quantity ?? all) + (share.quantity ?? all)) }
    else shares.push(share)
  }
  return shares.length === providerAssignments.length ? item : { ...item, providerAssignments: shares }
}

/** The rows of a house that goes keep its name, which nothing else says from then on. */
export const keepNameOfHouse = (projects: readonly Project[], houseId: string, name: string) =>
  projects.map((project) =>
    changeRows(project, (item) =>
      item.providerAssignments?.some(isFrom(houseId))
        ? {
            ...item,
            providerAssignments: item.providerAssignments.map((assignment) =>
              isFrom(houseId)(assignment) ? { ...assignment, _sourceLabel: name } : assignment,
            ),
          }
        : item,
    ),
  )
