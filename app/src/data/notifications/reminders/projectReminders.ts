import { dayNumber, instantAt, toDay, wallTimeOf } from '@common/wallTime'
import {
  normalizeReminderSettings,
  type ReminderEvent,
  reminderEvents,
} from '@/data/records/project-sections/reminderSettings'
import { translate, translatePlural } from '@/i18n'
import type { Project, SchedulePeriod, ShootSchedule } from '@/types'
import type { Reminder, StoredReminder } from './reminder'

export const projectReminderPrefix = 'project:'

const lists = { prep: 'prepPeriods', shooting: 'shootingPeriods', return: 'returnDays' } as const
/** The words for tags, which never change with the language. */
const marks = { prep: 'Prep', shooting: 'Shooting', return: 'Return' } as const
const nineOClock = 9 * 60

const eventName = (event: ReminderEvent): string =>
  ({
    prep: translate('reminders.events.prep', 'Prep'),
    shooting: translate('reminders.events.shooting', 'Shooting'),
    return: translate('reminders.events.return', 'Return'),
  })[event]

const startsIn = (event: ReminderEvent, project: string, days: number): string =>
  translatePlural(
    'reminders.startsIn',
    days,
    {
      one: '{event} for {project} starts in {count} day',
      other: '{event} for {project} starts in {count} days',
    },
    { event: eventName(event), project },
  )

/** The day and time at which a period begins; a day alone means nine o'clock here. */
function startOf({ start }: Partial<SchedulePeriod>): { day: string; time: number } | null {
  if (!start) return null
  if (!Number.isNaN(dayNumber(start))) return { day: start, time: nineOClock }
  const moment = new Date(start)
  return Number.isNaN(moment.getTime()) ? null : wallTimeOf(moment)
}

type RemindingProject = Pick<Project, 'id' | 'name' | 'shootSchedule' | 'reminderSettings'> &
  Partial<ShootSchedule>

/** All reminders that a project asks for, also those whose time has passed. */
export function buildProjectReminders(project: RemindingProject): Reminder[] {
  const settings = normalizeReminderSettings(project.reminderSettings)
  if (!settings.enabled) return []
  const { id: projectId, name, shootSchedule = project } = project
  const periods = reminderEvents
    .filter((event) => settings.eventTypes.includes(event))
    .flatMap((event) => (shootSchedule[lists[event]] ?? []).map((period) => ({ event, period })))
  return periods.flatMap(({ event, period }, periodIndex) => {
    const start = startOf(period)
    if (!start) return []
    return settings.daysBefore.flatMap((days): Reminder[] => {
      // Counted in calendar days: nine o'clock stays nine o'clock when the clocks change.
      const date = instantAt(toDay(dayNumber(start.day) - days), start.time)
      if (!date) return []
      return [
        {
          title: translate('reminders.startsSoon', '{project} - {event} starts soon', {
            project: name,
            event: eventName(event),
          }),
          body: startsIn(event, name, days),
          date,
          projectId,
          periodIndex,
          tag: `${projectReminderPrefix}${projectId}:${marks[event]}:${periodIndex}:${days}`,
          type: 'project_reminder',
          until: instantAt(start.day, 0) ?? undefined,
          startsOn: { day: start.day, event, projectName: name },
          isSilent: !settings.sound,
          isForPagesOnly: !settings.browserPush,
        },
      ]
    })
  })
}

const periodOf = ({ tag = '' }: StoredReminder) => tag.slice(0, tag.lastIndexOf(':'))

/**
 * What a reminder says at a moment, which may be days after its own. Null where that is nothing any more, or where a
 * later one of the same period says it too.
 */
export function wordingAt(
  reminder: StoredReminder,
  now: number,
  others: readonly StoredReminder[],
): StoredReminder | null {
  const { until, startsOn, date } = reminder
  if (until && Date.parse(until) <= now) return null
  if (!startsOn) return reminder
  if (others.some((other) => periodOf(other) === periodOf(reminder) && other.date > date)) return null
  const days = dayNumber(startsOn.day) - dayNumber(wallTimeOf(new Date(now)).day)
  return { ...reminder, body: startsIn(startsOn.event, startsOn.projectName, days) }
}
