import { dayNumber, toDay } from '@common/wallTime'
import { entriesOfProject, nextDayOf, typeLabel } from '@/data/calendar'
import { callSheetTab, callTimeOn } from '@/data/call-sheets'
import { isLiveProject, type ProviderNameContext } from '@/data/projects'
import { listPickups, toLocalTime } from '@/data/rental'
import type { Translate } from '@/i18n'
import { formatDateSpan } from '@/shared/utils/dates'
import type { Project } from '@/types'

export interface Upcoming {
  id: string
  project: Project
  /** Days from today on. */
  daysAhead: number
  /** "HH:MM", or "" for the whole day. */
  time: string
  text: string
  /** The tab of the project that tells more. */
  tab: string
}

const lookAhead = 7

/** What the coming week brings in all projects that live: their schedules, and gear that is picked up or brought back. */
export function listUpcoming(
  projects: readonly Project[],
  names: Omit<ProviderNameContext, 'project'>,
  now: string,
  t: Translate,
): Upcoming[] {
  const today = dayNumber(now)
  const upcoming = projects.filter(isLiveProject).flatMap((project): Upcoming[] => {
    const schedule = entriesOfProject(project).map((entry) => {
      const day = nextDayOf(entry, today)
      const isShot = entry.type === 'shooting' && day !== undefined
      return {
        id: entry.id,
        day,
        time: isShot ? callTimeOn(project, toDay(day)) : '',
        text: `${typeLabel(entry.type)}, ${formatDateSpan(toDay(entry.first), toDay(entry.last))}`,
        tab: isShot ? callSheetTab(project, toDay(day)) : 'calendar',
      }
    })
    const hasAppointments = Object.keys(project.providerPickupAppointments ?? {}).length > 0
    const gear = (hasAppointments ? listPickups(project, names) : []).flatMap(({ id, name, appointment }) =>
      [
        { leg: t('pickups.pickup', 'Pickup'), at: toLocalTime(appointment?.pickupAt) },
        { leg: t('pickups.return', 'Return'), at: toLocalTime(appointment?.returnAt) },
      ].map(({ leg, at }) => ({
        id: `${project.id}/${id}/${leg}`,
        day: dayNumber(at.slice(0, 10)),
        time: at.slice(11, 16),
        text: `${leg}, ${name}`,
        tab: 'rental',
      })),
    )
    return [...schedule, ...gear].flatMap(({ day = Number.NaN, ...line }) => {
      const daysAhead = day - today
      return daysAhead >= 0 && daysAhead <= lookAhead ? [{ ...line, project, daysAhead }] : []
    })
  })
  return upcoming.sort((a, b) => a.daysAhead - b.daysAhead || a.time.localeCompare(b.time))
}
