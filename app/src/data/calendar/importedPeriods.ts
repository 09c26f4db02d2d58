import { type ScheduleType, scheduleTypes } from '@common/calendar/eventTypes'
import { keyOf, periodsOf } from '@common/calendar/schedule'
import { dayMs, toDay } from '@common/wallTime'
import type { CalendarEvent } from '@/data/records/calendarEvents'
import { stableId } from '@/shared/utils/stableId'
import type { Project } from '@/types'
import { entryOfEvent, type OwnEntry } from './entries'
import { guessEvent, guessType } from './guessEvent'

type Imported = Pick<CalendarEvent, 'title' | 'start' | 'end' | 'isRecurring'> & { externalId?: string }

/** A day of another calendar that may belong to the schedule of a project. */
export interface PeriodToPlan {
  externalId: string
  title: string
  type: ScheduleType
  /** "YYYY-MM-DD" */
  start: string
  end: string
  /** The project that the title names; "" where it names none. */
  projectId: string
}

/** By this a period is known again when its file is read a second time. */
export const importedPeriodId = (externalId: string): string => stableId(`period of ${externalId}`)

/** A night that ends in the morning is the day on which it began: 18:00 to 4:00 is one shooting day. */
const lastDayOf = ({ start, end }: Imported, { first, last }: OwnEntry): number =>
  Date.parse(end) - Date.parse(start) < dayMs ? first : last

/** Events that are called as parts of a schedule, such as "Prep" or "Dreh Volta". */
export const findPeriods = (events: readonly Imported[], projects: readonly Project[]): PeriodToPlan[] =>
  events.flatMap((event) => {
    const { externalId, title, isRecurring } = event
    const type = guessType(title)
    const entry = type && externalId && !isRecurring ? entryOfEvent({ id: '', ...event }) : null
    if (!type || !externalId || !entry) return []
    const projectId = guessEvent(title, projects)?.projectId ?? ''
    return [
      { externalId, title, type, start: toDay(entry.first), end: toDay(lastDayOf(event, entry)), projectId },
    ]
  })

/** Where the periods are that were taken over before, by their ids. */
export const importedPeriods = (projects: readonly Project[]) =>
  new Map(
    projects.flatMap((project) =>
      scheduleTypes.flatMap((type) =>
        periodsOf(project, type).map((period, place) => {
          const key = keyOf(period, place)
          return [key, { projectId: project.id, type, key, start: period.start, end: period.end }] as const
        }),
      ),
    ),
  )

/** Whether its days are planned already: a second period over them would count as a second unit. */
export const isInSchedule = (
  { projectId, type, start, end }: PeriodToPlan,
  planned: ReturnType<typeof importedPeriods>,
): boolean =>
  [...planned.values()].some(
    (period) =>
      period.projectId === projectId &&
      period.type === type &&
      period.start <= start &&
      end <= (period.end || period.start),
  )
