import { type GearName, nameOfGear } from '@common/calendar/entries'
import {
  isGearEventType,
  isScheduleType,
  type ScheduleType,
  scheduleTypes,
} from '@common/calendar/eventTypes'
import { type CalendarExclusions, daysOf, keyOf, periodsOf } from '@common/calendar/schedule'
import { dayNumber, toDay } from '@common/wallTime'
import { getCalendarExclusions } from '@/data/projects'
import type { OwnedGearTimelineEvent } from '@/data/records/timelineEvents'
import { translate } from '@/i18n'
import type { Project, SchedulePeriod } from '@/types'
import { typeColors, typeLabel } from './eventTypes'
import { movePeriod } from './periods'

/** One day of a schedule, or one event of the gear's timeline. Derived whenever it is needed, never stored. */
export interface DerivedEvent {
  /** Equal input gives an equal id. */
  id: string
  projectId: string
  title: string
  /** "YYYY-MM-DD" */
  start: string
  end: string
  type: string
  color: string
  isMultiDay: boolean
  /** Which of the period's shown days a day of a schedule is, from 1. */
  dayIndex?: number
  totalDays?: number
  /** Fields of the gear's timeline: */
  ownedGearId?: string
  transactionId?: string
  notes?: string
  cost?: number
  revenue?: number
}

export const gearName = (item: GearName | undefined): string => nameOfGear(item, typeLabel)

export function timelineToCalendarEvents(
  entries: readonly OwnedGearTimelineEvent[] | null | undefined,
  ownedItems: readonly GearName[],
): DerivedEvent[] {
  if (!Array.isArray(entries)) return []
  const items = new Map(ownedItems.map((item) => [item.id, item]))
  return (entries as readonly OwnedGearTimelineEvent[]).flatMap((entry) => {
    const { event_type: type, start_date: startDate } = entry
    if (!isGearEventType(type) || !startDate) return []
    const start = startDate.slice(0, 10)
    const end = (entry.end_date || startDate).slice(0, 10)
    const ownedGearId = entry.owned_gear_id ?? ''
    return [
      {
        id: `timeline_${entry.id}`,
        projectId: entry.project_id || '',
        ownedGearId,
        transactionId: entry.transaction_id || '',
        title: `${gearName(items.get(ownedGearId))} — ${typeLabel(type)}`,
        start,
        end,
        type,
        color: typeColors[type],
        isMultiDay: start !== end,
        notes: entry.notes || '',
        cost: entry.cost ?? 0,
        revenue: entry.revenue ?? 0,
      },
    ]
  })
}

/** The events of a period, one for each day that is not left out. */
export function periodToCalendarEvents(
  period: Partial<SchedulePeriod>,
  type: ScheduleType,
  projectId: string,
  projectName: string,
  color?: string,
  exclusions?: CalendarExclusions,
): DerivedEvent[] {
  const days = daysOf(period, exclusions)
  const title = `${projectName} - ${typeLabel(type)}`
  const position = (index: number) => {
    if (days.length === 1) return ''
    if (index === 0) return ` (${translate('calendar.firstDay', 'Start')})`
    if (index === days.length - 1) return ` (${translate('calendar.lastDay', 'End')})`
    return ` (${translate('calendar.dayNumber', 'Day {number}', { number: index + 1 })})`
  }
  return days.map((number, index) => {
    const day = toDay(number)
    return {
      id: `${projectId}_${type}_${period.start || period.end}_${index}`,
      projectId,
      title: title + position(index),
      start: day,
      end: day,
      type,
      color: color || typeColors[type],
      isMultiDay: days.length > 1,
      dayIndex: index + 1,
      totalDays: days.length,
    }
  })
}

/** The events of each period, with what finds that period again. */
function eventsByPeriod(project: Project) {
  const exclusions = getCalendarExclusions(project)
  return scheduleTypes.flatMap((type) =>
    periodsOf(project, type).map((period, place) => ({
      type,
      key: keyOf(period, place),
      events: periodToCalendarEvents(
        period,
        type,
        project.id,
        project.name,
        project.calendarColor,
        type === 'travel' ? undefined : exclusions,
      ),
    })),
  )
}

export const projectToCalendarEvents = (project: Project | null | undefined): DerivedEvent[] =>
  project ? eventsByPeriod(project).flatMap(({ events }) => events) : []

/** Moves the period of an event by as many days as the event itself moves. Journeys stay. */
export function applyCalendarEventEdit(project: Project, eventId: string, edit: { start: string }): Project {
  if (!project || !eventId || !edit) return project
  for (const { type, key, events } of eventsByPeriod(project)) {
    const event = events.find(({ id }) => id === eventId)
    if (!event) continue
    const days = dayNumber(edit.start) - dayNumber(event.start)
    return isScheduleType(type) && type !== 'travel' && !Number.isNaN(days)
      ? movePeriod(project, type, key, days)
      : project
  }
  return project
}
