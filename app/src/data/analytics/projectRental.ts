import { dayNumber, toDay } from '@common/wallTime'
import { sumOf } from '@/data/budget'
import { comingItems, daysFromTo, isLiveProject, summaryOf } from '@/data/projects'
import type { Project, ProviderAssignment } from '@/types'

type Dated = Pick<Project, 'rental_start_date' | 'rental_end_date' | 'shootSchedule'>

const periodLength = ({ rental_start_date, rental_end_date }: Dated): number =>
  daysFromTo(rental_start_date, rental_end_date)

/** The days of the rental period, else those from the first shooting day to the last. */
export function countProjectRentalDays(project: Dated): number {
  const periods = project.shootSchedule?.shootingPeriods ?? []
  const days = periods.flatMap(({ start, end }) => [dayNumber(start), dayNumber(end || start)])
  const known = days.filter((day) => !Number.isNaN(day))
  return periodLength(project) || (known.length ? Math.max(...known) - Math.min(...known) + 1 : 0)
}

/** How many days a rental house is paid for: one, until the project has a rental period. */
export const chargedDays = (project: Dated): number => Math.max(1, periodLength(project))

export const rentalsIn = (project: Project): ProviderAssignment[] =>
  comingItems(project.categories).flatMap(({ providerAssignments = [] }) =>
    providerAssignments.filter(({ type }) => type === 'rental'),
  )

const spends = new WeakMap<Project, number>()

/** What the project's rented gear costs at the agreed rates. */
export function rentalSpendOf(project: Project): number {
  let spend = spends.get(project)
  if (spend === undefined) {
    spend = sumOf(rentalsIn(project).map(({ customRate }) => customRate)) * chargedDays(project)
    spends.set(project, spend)
  }
  return spend
}

/** The day to which the project's costs belong; empty while nothing is planned. */
export function referenceDate(project: Project): string {
  if (project.rental_start_date) return project.rental_start_date
  const { firstDay } = summaryOf(project)
  return firstDay ? toDay(firstDay) : ''
}

export const countedProjects = (projects: readonly Project[]): Project[] => projects.filter(isLiveProject)
