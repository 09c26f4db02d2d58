import { monthNumber } from '@common/wallTime'
import { isLiveProject, summaryOf } from '@/data/projects'
import { toIsoDay } from '@/shared/utils/dates'
import type { Project } from '@/types'
import { ownedItemsIn } from './gearProjectIndex'

const shownMonths = 6

/**
 * In how many projects each owned item was used, by the month in which these began to shoot: the last six, the oldest
 * first. Items that were in none are missing.
 */
export function countMonthlyGearUse(
  projects: readonly Project[],
  today = toIsoDay(),
): ReadonlyMap<string, readonly number[]> {
  const first = monthNumber(today) - shownMonths + 1
  const counts = new Map<string, number[]>()
  for (const project of projects.filter(isLiveProject)) {
    const start = summaryOf(project).shootingDays[0]
    const month = start ? monthNumber(start) - first : Number.NaN
    if (!(month >= 0 && month < shownMonths)) continue
    for (const id of ownedItemsIn(project)) {
      const months = counts.get(id) ?? new Array<number>(shownMonths).fill(0)
      months[month] = (months[month] ?? 0) + 1
      counts.set(id, months)
    }
  }
  return counts
}
