/*
 * Plans one reminder to leave for each project and day that has a call and a place within the next
 * 30 days. The days come from the shooting plan and the call sheets and are cut roughly by
 * calendar; then plan() decides by the exact moment of the call in the zone of its place. The
 * reminders are computed afresh from the arguments, and nothing is stored or shown here.
 */
import { dayNumber, toDay, wallTimeOf } from '@common/wallTime'
import { callTimeOn, datesOf, placeOfDay } from '@/data/call-sheets'
import { mapsLink, type StopLocation } from '@/data/location'
import { isLiveProject, listShootingDays } from '@/data/projects'
import type { Project } from '@/types'
import { type CallOn, callText, callTimeToDate } from './callTimes'
import { normalizeDrivingReminders } from './drivingReminders'

export const departurePrefix = 'departure:'
const minuteMs = 60_000
const dayMs = 24 * 60 * minuteMs
const horizonMs = 30 * dayMs

export interface DepartureReminder {
  projectId: string
  projectName: string
  /** The day of the shoot, "YYYY-MM-DD". */
  ymd: string
  notificationType: 'departure_reminder'
  callTimeText: string
  whenIso: string
  fireAt: Date
  locationLabel: string
  location: Omit<StopLocation, 'timezone'>
  mapsUrl: string | null
  tag: string
  route: string
}

/**
 * A day that is both planned and on a sheet counts once; twice would give two reminders with the
 * same tag.
 */
const daysOf = (project: Project): string[] => [
  ...new Set([...listShootingDays(project), ...(project.callSheets ?? []).flatMap(datesOf)]),
]

/** When to leave for each call of the next weeks, the earliest first. */
export function planDepartureReminders(
  projects: readonly Project[],
  settings: unknown,
  now = new Date(),
  callOn: CallOn = callTimeOn,
): DepartureReminder[] {
  const { departureEnabled, departureLeadMinutes } = normalizeDrivingReminders(settings)
  if (!departureEnabled) return []
  // Further west it may still be yesterday.
  const firstDay = toDay(dayNumber(wallTimeOf(now).day) - 1)
  // One day more than the horizon, because further east it may already be tomorrow. plan() cuts
  // exactly.
  const lastDay = toDay(dayNumber(wallTimeOf(now).day) + horizonMs / dayMs + 1)
  const plan = (project: Project, ymd: string): DepartureReminder[] => {
    const location = placeOfDay(project, ymd)
    const text = callOn(project, ymd)
    const call = callTimeToDate(ymd, text, location?.timezone)
    const ahead = call ? call.getTime() - now.getTime() : 0
    // What counts is the call, not the time to leave: with 60 minutes of lead and a call in 30,
    // the reminder stays, its fireAt 30 minutes ago.
    if (!call || !location || ahead <= 0 || ahead > horizonMs) return []
    const { name, address, coordinates } = location
    return [
      {
        projectId: project.id,
        projectName: project.name ?? '',
        ymd,
        notificationType: 'departure_reminder',
        callTimeText: callText(text),
        whenIso: call.toISOString(),
        fireAt: new Date(call.getTime() - departureLeadMinutes * minuteMs),
        locationLabel: (name || address).trim(),
        location: { name, address, coordinates },
        mapsUrl: mapsLink(location),
        tag: `${departurePrefix}${project.id}:${ymd}`,
        route: '/driving-mode',
      },
    ]
  }
  return projects
    .filter((project) => project.id && isLiveProject(project))
    .flatMap((project) =>
      daysOf(project)
        .filter((day) => day >= firstDay && day <= lastDay)
        .flatMap((day) => plan(project, day)),
    )
    .sort((a, b) => a.fireAt.getTime() - b.fireAt.getTime())
}
