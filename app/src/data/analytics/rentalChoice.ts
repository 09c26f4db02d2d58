import { comingItems, resolveProviderDisplayName } from '@/data/projects'
import type { Category, GearItem, Project } from '@/types'
import { countedProjects, type HousesWithTerms, referenceDate } from './projectRental'

/** Which rental costs count; what is empty narrows nothing. */
export interface RentalChoice {
  /** "2026": a rental counts where it began. */
  year?: string
  /** The name of a rental house. */
  house?: string
  /** A category of the gear list. */
  category?: string
}

const housesOf = ({ providerAssignments = [] }: GearItem, project: Project, rentalHouses: HousesWithTerms) =>
  providerAssignments
    .filter(({ type }) => type === 'rental')
    .map((assignment) => ({
      assignment,
      house: resolveProviderDisplayName(assignment, { project, rentalHouses, t: () => '' }),
    }))

/** The projects with those rentals alone, so that all figures are made as for the whole. */
export function chooseRentals(
  projects: readonly Project[],
  { year, house, category }: RentalChoice,
  rentalHouses: HousesWithTerms,
): readonly Project[] {
  const dated = year ? projects.filter((project) => referenceDate(project).startsWith(year)) : projects
  if (!house && !category) return dated
  return dated.map((project) => {
    const choose = (lists: readonly Category[]) =>
      lists
        .filter(({ name }) => !category || name === category)
        .map((group) => ({
          ...group,
          items: house
            ? group.items.map((item) => ({
                ...item,
                providerAssignments: housesOf(item, project, rentalHouses).flatMap((rented) =>
                  rented.house === house ? rented.assignment : [],
                ),
              }))
            : group.items,
        }))
    return {
      ...project,
      categories: choose(project.categories),
      temporaryGear: choose(project.temporaryGear ?? []),
    }
  })
}

/** Among what one can choose: only what has ever been rented. */
export function rentalChoicesOf(projects: readonly Project[], rentalHouses: HousesWithTerms) {
  const years = new Set<string>()
  const houses = new Set<string>()
  const categories = new Set<string>()
  for (const project of countedProjects(projects)) {
    for (const group of [...project.categories, ...(project.temporaryGear ?? [])]) {
      for (const item of comingItems([group])) {
        for (const { house } of housesOf(item, project, rentalHouses)) {
          if (house) houses.add(house)
          categories.add(group.name)
          if (referenceDate(project)) years.add(referenceDate(project).slice(0, 4))
        }
      }
    }
  }
  const sorted = (names: ReadonlySet<string>) => [...names].sort((one, other) => one.localeCompare(other))
  return { years: sorted(years).reverse(), houses: sorted(houses), categories: sorted(categories) }
}
