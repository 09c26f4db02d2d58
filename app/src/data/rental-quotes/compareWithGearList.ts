import { assignmentsOf, comingItems, isOwnGear, isSplit, providerAssignmentKey } from '@/data/projects'
import type { ParsedRentalQuote } from '@/data/records/project-sections/parsedRentalQuote'
import type { GearItem, Project } from '@/types'
import { fittingHouses, type KnownHouse } from './fittingHouses'
import { generateComparisonReport, matchQuoteItemsToProject, type ProjectItem } from './quoteParser'

/** What a row wants of others than its owner, and whether this house may be asked for it. */
function rentedOf(item: GearItem, house: string | undefined): (ProjectItem & { isAsked: boolean }) | null {
  const all = assignmentsOf(item)
  const others = all.filter(({ type }) => !isOwnGear(type))
  if (all.length && !others.length) return null
  const ofHouse = others.filter((supplier) => providerAssignmentKey(supplier) === house)
  const isOpen = ({ type, rentalHouseIds }: (typeof all)[number]) =>
    type === 'rental' && !rentalHouseIds?.length
  const asked = ofHouse.length ? ofHouse : others
  const quantity = isSplit(item)
    ? asked.reduce((sum, supplier) => sum + (supplier.quantity ?? 0), 0)
    : item.quantity || 1
  return {
    id: item.id,
    name: item.name,
    quantity,
    isAsked: !all.length || !house || ofHouse.length > 0 || others.some(isOpen),
  }
}

/** Holds a rental house's offer against the gear list. What comes from others may be in it, but isn't missing there. */
export function compareWithGearList(
  project: Project,
  quote: ParsedRentalQuote,
  known?: readonly KnownHouse[],
) {
  const house = providerAssignmentKey(fittingHouses(project, quote, known)[0]?.assignment)
  // The rest comes from the crew.
  const temporary = project.temporaryGear.filter(({ isFromTimeTracking }) => !isFromTimeTracking)
  const rented = comingItems([...project.categories, ...temporary]).flatMap(
    (item) => rentedOf(item, house) ?? [],
  )
  const asked = rented.filter(({ isAsked }) => isAsked)
  // Two houses may supply things of one name: the rows of this one go first.
  const result = matchQuoteItemsToProject(quote.items, [
    ...asked,
    ...rented.filter((row) => !asked.includes(row)),
  ])
  const unmatchedProjectItems = asked.filter((row) => result.unmatchedProjectItems.includes(row))
  return generateComparisonReport(quote, { ...result, unmatchedProjectItems })
}
