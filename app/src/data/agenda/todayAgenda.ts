import { dayNumber, instantAt, toDay, wallTimeOf } from '@common/wallTime'
import { callTimeOn, placeOfDay } from '@/data/call-sheets'
import { mapsAppLink, resolveStopLocation, type StopLocation } from '@/data/location'
import { getCalendarExclusions, isLiveProject, leavesOut, spansDay } from '@/data/projects'
import type { Project } from '@/types'
import { type CallOn, callText, callTimeToDate, isInNightAfter } from './callTimes'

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

/** What a day of a project asks for. Whoever is called after its midnight comes on the next day. */
function stopsOf(project: Project, day: string, callOn: CallOn, today: string): AgendaStop[] {
  const startOfDay = instantAt(day, 0)?.getTime() ?? 0
  const text = callOn(project, day)
  const stop = (id: string, scheduleType: AgendaType, location: StopLocation | null): AgendaStop => {
    const isShoot = scheduleType === 'shooting'
    const call = isShoot ? callTimeToDate(day, text, location?.timezone) : null
    const dayOfStop = isShoot && isInNightAfter(text) ? toDay(dayNumber(day) + 1) : day
    return {
      id: `sched:${project.id}:${id}${day === today ? '' : `:${day}`}`,
      kind: 'schedule',
      scheduleType,
      projectId: project.id,
      projectName: project.name ?? '',
      day: dayOfStop,
      timeText: isShoot ? callText(text) : '',
      sortMs: call?.getTime() ?? startOfDay,
      isAllDay: !call,
      isToday: dayOfStop === today,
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
  return planned.length || !text ? planned : [stop(`callsheet:${day}`, 'shooting', placeOfDay(project, day))]
}

/** Where people have to be today and in the night that follows, in all projects that live. */
export function buildTodayAgenda(
  projects: readonly Project[],
  now = new Date(),
  callOn: CallOn = callTimeOn,
): AgendaStop[] {
  const today = wallTimeOf(now).day
  const yesterday = toDay(dayNumber(today) - 1)
  return projects
    .filter(isLiveProject)
    .flatMap((project) => [
      ...stopsOf(project, yesterday, callOn, today).filter((stop) => stop.isToday),
      ...stopsOf(project, today, callOn, today),
    ])
}

const daysAhead = 7

/** Where people have to be on the next day that has a call, within a week. */
export function buildNextAgenda(
  projects: readonly Project[],
  now = new Date(),
  callOn: CallOn = callTimeOn,
): AgendaStop[] {
  const today = wallTimeOf(now).day
  const live = projects.filter(isLiveProject)
  for (let ahead = 1; ahead <= daysAhead; ahead++) {
    const day = toDay(dayNumber(today) + ahead)
    const stops = live.flatMap((project) => stopsOf(project, day, callOn, today))
    const calls = stops.filter(({ isAllDay }) => !isAllDay)
    if (calls.length) return calls
  }
  return []
}
