import { parseGermanOrIsoDate } from '@/shared/utils/dates'
import { isRecord } from '@/shared/utils/plain'
import { mapRecords, record } from '@/shared/utils/shape'
import type { AppState, Project } from '@/types'
import type { RentalTransaction } from '../records/rentalTransactions'
import type { Migration } from './index'

const listOf = (value: unknown): Record<string, unknown>[] =>
  Array.isArray(value) ? value.filter(isRecord) : []

function daysOf({ rental_start_date, rental_end_date, shootSchedule }: Partial<Project>) {
  const periods = listOf(record(shootSchedule).shootingPeriods)
  const days = [rental_start_date, rental_end_date, ...periods.flatMap(({ start, end }) => [start, end])]
    .flatMap((day) => parseGermanOrIsoDate(day) ?? [])
    .sort()
  return { first: days[0], last: days.at(-1) }
}

const gearOf = (project: Partial<Project>): Set<unknown> =>
  new Set(
    [...listOf(project.categories), ...listOf((project as { gear_list?: unknown }).gear_list)]
      .flatMap(({ items }) => listOf(items))
      .flatMap(({ providerAssignments }) => listOf(providerAssignments))
      .flatMap(({ ownedGearItemId }) => ownedGearItemId || []),
  )

/**
 * Sub-rentals from before they could belong to a project get the one that used their gear on the same days. Later ones
 * say null where they have none: what is lent to strangers stays income.
 */
export const linkOlderSubrentals = (state: AppState): Partial<AppState> => {
  const isOlder = (rental: Partial<RentalTransaction>) => rental.linked_project_id === undefined
  if (!listOf(state.rentalTransactions).some(isOlder)) return {}
  const candidates = listOf(state.projects)
    .filter(({ archived, deletedAt }) => !archived && !deletedAt)
    .map((project) => ({ id: String(project.id), gear: gearOf(project), ...daysOf(project) }))
  return {
    rentalTransactions: mapRecords<RentalTransaction>(state.rentalTransactions, (rental) => {
      if (!isOlder(rental)) return rental
      const start = parseGermanOrIsoDate(rental.start_date)
      const end = parseGermanOrIsoDate(rental.end_date) ?? start
      const project = candidates.find(
        ({ gear, first, last }) =>
          start &&
          end &&
          first &&
          last &&
          first <= end &&
          last >= start &&
          listOf(rental.items).some(({ gear_id }) => gear.has(gear_id)),
      )
      return { ...rental, linked_project_id: project?.id ?? null }
    }),
  }
}

export default { version: 254, migrate: linkOlderSubrentals } satisfies Migration
