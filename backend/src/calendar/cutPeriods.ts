import type { CalendarProject } from '../../../common/calendar/entries'
import { type Period, spanOf } from '../../../common/calendar/schedule'
import { dayMs } from '../../../common/wallTime'
import { limits } from '../limits'

const today = () => Math.floor(Date.now() / dayMs)

/** Each day of a period is counted, and each year has its holidays: what is far away, or too much, is left out. */
export function cutPeriods<Project extends Pick<CalendarProject, 'shootSchedule' | 'travelDays'>>(
  projects: readonly Project[],
): Project[] {
  const far = limits.feedYears * 366
  const near = projects
    .flatMap(({ shootSchedule, travelDays = [] }) =>
      [...Object.values(shootSchedule ?? {}), travelDays].flat(),
    )
    .flatMap((period) => {
      const span = spanOf(period)
      return span && Math.abs(span.first - today()) < far ? [{ period, ...span }] : []
    })
    .sort((one, other) => other.first - one.first)
  let days = 0
  const kept = new Set<Period>()
  for (const { period, first, last } of near) {
    days += last - first + 1
    if (days > limits.feedDays) break
    kept.add(period)
  }
  const cut = (periods: Period[] = []) => periods.filter((period) => kept.has(period))
  return projects.map((project) => ({
    ...project,
    travelDays: cut(project.travelDays),
    shootSchedule: {
      prepPeriods: cut(project.shootSchedule?.prepPeriods),
      shootingPeriods: cut(project.shootSchedule?.shootingPeriods),
      returnDays: cut(project.shootSchedule?.returnDays),
    },
  }))
}
