import { dayNumber, instantAt, toDay, wallTimeOf } from '@common/wallTime'
import { callTimeOn, placeOfDay } from '@/data/call-sheets'
import { mapsAppLink, resolveStopLocation, type StopLocation } from '@/data/location'
import { getCalendarExclusions, isLiveProject, leavesOut, spansDay } from '@/data/projects'
import type { Project } from '@/types'
import { type CallOn, callTimeToDate } from './callTimes'

const lists = { prep: 'prepPeriods', shooting: 'shootingPeriods', return: 'returnDays' } as const
export type AgendaType = keyof typeof lists

/** One place where somebody has to be on a day. */
export interface AgendaStop {
  id: string
  kind: 'schedule'
  scheduleType: AgendaType
  projectId: string
  projectName: string
  /** The day by the calendar of the place, "YYYY-MM-DD": with its call still yesterday or already tomorrow here. */
  day: string
  /** The call as the sheet writes it. */
  timeText: string
  /** The time in milliseconds; without a time of day, the start of the day. */
  sortMs: number
  isAllDay: boolean
  isToday: boolean
  location: StopLocation | null
  mapsUrl: string | null
}

function stopsOf(project: Project, day: string, callOn: CallOn, isToday = true): AgendaStop[] {
  const startOfDay = instantAt(day, 0)?.getTime() ?? 0
  const callText = callOn(project, day)
  const stop = (id: string, scheduleType: AgendaType, location: StopLocation | null): AgendaStop => {
    const isShoot = scheduleType === 'shooting'
    const call = isShoot ? callTimeToDate(day, callText, location?.timezone) : null
    return {
      id: `sched:${project.id}:${id}${isToday ? '' : `:${day}`}`,
      kind: 'schedule',
      scheduleType,
      projectId: project.id,
      projectName: project.name ?? '',
      day,
      timeText: isShoot ? callText : '',
      sortMs: call?.getTime() ?? startOfDay,
      isAllDay: !call,
      isToday,
      location,
      mapsUrl: mapsAppLink(location),
    }
  }
  const isFree = leavesOut(getCalendarExclusions(project))(dayNumber(day))
  const planned = (Object.keys(lists) as AgendaType[]).flatMap((type) =>
    (isFree ? [] : (project.shootSchedule?.[lists[type]] ?? []))
      .filter((period) => spansDay(period, day))
      .map((period) =>
        stop(`${type}:${period.start.slice(0, 10)}`, type, resolveStopLocation(project, period)),
      ),
  )
  return planned.length || !callText
    ? planned
    : [stop(`callsheet:${day}`, 'shooting', placeOfDay(project, day))]
}

/** Where people have to be today, in all projects that live. */
export function buildTodayAgenda(
  projects: readonly Project[],
  now = new Date(),
  callOn: CallOn = callTimeOn,
): AgendaStop[] {
  const today = wallTimeOf(now).day
  return projects.filter(isLiveProject).flatMap((project) => stopsOf(project, today, callOn))
}

const daysAhead = 7

/** Where people have to be on the next day that has a call, within a week. */
export function buildNextAgenda(
  projects: readonly Project[],
  now = new Date(),
  callOn: CallOn = callTimeOn,
): AgendaStop[] {
  const today = dayNumber(wallTimeOf(now).day)
  const live = projects.filter(isLiveProject)
  for (let day = today + 1; day <= today + daysAhead; day++) {
    const stops = live.flatMap((project) => stopsOf(project, toDay(day), callOn, false))
    const calls = stops.filter(({ isAllDay }) => !isAllDay)
    if (calls.length) return calls
  }
  return []
}
