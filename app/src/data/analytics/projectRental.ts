import { dayNumber, toDay } from '@common/wallTime'
import { amountOf, sumOf } from '@/data/budget'
import {
  bookedDays,
  comingItems,
  daysFromTo,
  isLiveProject,
  projectRentalDays,
  rentalPeriodOf,
  summaryOf,
} from '@/data/projects'
import type { UserRentalHouse } from '@/data/records/userRentalHouses'
import { calculateWeekendRentalCost } from '@/data/rental'
import { sameDayOf, weekOf } from '@/shared/utils/calendarDays'
import type { Category, Project, ProviderAssignment } from '@/types'

type Dated = Pick<Project, 'rental_start_date' | 'rental_end_date' | 'shootSchedule'>

/** The days of the rental period, else those from the first shooting day to the last. */
export function countProjectRentalDays(project: Dated): number {
  const { start, end } = rentalPeriodOf(project)
  return daysFromTo(start, end)
}

type Terms = NonNullable<UserRentalHouse['custom_pricing_rules']>

/**
 * How many days a house is paid for by its terms, and what it takes off, in percent. A whole weekend counts as many
 * days as agreed, one of its days alone is a day like any other, and the monthly discount begins with a whole month.
 */
export function chargeByTerms(
  project: Dated,
  { weekend_rate_multiplier: weekend, monthly_discount_percent: discount }: Terms = {},
): { days: number; discount: number } {
  const period = rentalPeriodOf(project)
  const rentalDays = daysFromTo(period.start, period.end)
  // Gear is rented for a day where the project has no dates.
  if (!rentalDays) return { days: 1, discount: 0 }
  const first = dayNumber(period.start)
  const last = dayNumber(period.end)
  // A weekend is whole where its Sunday comes after the first day.
  const weekends = (weekOf(last + 1) - weekOf(first + 1)) / 7
  const { total: days } = calculateWeekendRentalCost({
    baseRateDay: 1,
    rentalDays,
    weekendDays: 2 * weekends,
    weekendMultiplier: weekend ? weekend / 2 : 1,
  })
  return { days, discount: last + 1 >= sameDayOf(first, 1) ? (discount ?? 0) : 0 }
}

type Charge = ReturnType<typeof chargeByTerms>

/** Gear that comes for some days is paid for these. The terms of a house count the days of the shoot. */
function chargeOfList(list: Category, usual: Charge): Charge {
  const days = bookedDays(list).length
  return days ? { days, discount: 0 } : usual
}

/**
 * How a row is paid for. The sum that a house has offered is for all days of the project, which it counts in its own way: its
 * terms are in it. They count again once somebody has typed another rate, or the days are others.
 */
export function chargeOfRow(
  project: Dated,
  { list, assignment }: { list: Category; assignment: ProviderAssignment },
  usual: Charge,
): Charge {
  const { customRate, agreedRate, agreedDays: days } = assignment
  const isOffered =
    customRate === agreedRate && days === (bookedDays(list).length || projectRentalDays(project))
  return isOffered && days ? { days, discount: 0 } : chargeOfList(list, usual)
}

/** What a day rate comes to over the whole rental. */
export const costByTerms = (rate: unknown, { days, discount }: Charge): number =>
  amountOf(rate) * days * (1 - discount / 100)

export type HousesWithTerms = readonly Pick<UserRentalHouse, 'id' | 'name' | 'custom_pricing_rules'>[]

interface RentalCost {
  /** The name of the category or card on which the row stands. */
  category: string
  assignment: ProviderAssignment
  cost: number
}

const noHouses: HousesWithTerms = []
const known = new WeakMap<Project, { houses: HousesWithTerms; costs: readonly RentalCost[] }>()

/** What each rented row costs at its agreed rate, by the terms of its house. */
export function rentalCostsIn(project: Project, houses = noHouses): readonly RentalCost[] {
  const kept = known.get(project)
  if (kept?.houses === houses) return kept.costs
  const charges = new Map(
    houses.map(({ id, custom_pricing_rules }) => [id, chargeByTerms(project, custom_pricing_rules)]),
  )
  const usual = chargeByTerms(project)
  const costs = [...project.categories, ...(project.temporaryGear ?? [])].flatMap((list) =>
    comingItems([list])
      .flatMap(({ providerAssignments = [] }) => providerAssignments.filter(({ type }) => type === 'rental'))
      .map((assignment) => {
        const charge = charges.get(assignment.rentalHouseIds?.[0] ?? '') ?? usual
        return {
          category: list.name,
          assignment,
          cost: costByTerms(assignment.customRate, chargeOfRow(project, { list, assignment }, charge)),
        }
      }),
  )
  known.set(project, { houses, costs })
  return costs
}

/** What all rented gear of the project costs. */
export const rentalSpendOf = (project: Project, houses?: HousesWithTerms): number =>
  sumOf(rentalCostsIn(project, houses).map(({ cost }) => cost))

/** The day to which the project's costs belong; empty while nothing is planned. */
export function referenceDate(project: Project): string {
  if (project.rental_start_date) return project.rental_start_date
  const { firstDay } = summaryOf(project)
  return firstDay ? toDay(firstDay) : ''
}

export const countedProjects = (projects: readonly Project[]): Project[] => projects.filter(isLiveProject)
