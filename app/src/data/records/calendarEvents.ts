import type { OwnEvent } from '@common/calendar/entries'
import { dayNumber, toDay } from '@common/wallTime'
import { joinPeriod } from '@/data/projects/schedule/keepPeriodsWhole'
import { textOrNull, withFields, withShapes } from '@/shared/utils/shape'
import { type InState, recordList } from '../recordKind'

/** An event that somebody entered, or took over from another calendar. */
export interface CalendarEvent extends OwnEvent {
  /** What kind of event it is; missing means just an event. */
  type?: string
  color?: string
  /** Name of the calendar from which the event came. */
  externalProvider?: string
  isRecurring?: boolean
  version?: number
  updated_at?: string
}

declare module '@/types/appState' {
  interface AppState {
    calendarEvents: InState<typeof calendarEvents>
  }
}

const fields = {
  title: 'text',
  type: 'text',
  color: 'text',
  notes: 'text',
  location: 'text',
  externalId: 'text',
  externalProvider: 'text',
  recurrenceRule: 'text',
} as const

/** A day, or a moment in UTC; "" for anything else. */
function readTime(value: unknown): string {
  const text = textOrNull(value)
  if (!text) return ''
  const day = dayNumber(text)
  if (!Number.isNaN(day)) return toDay(day)
  const moment = new Date(text)
  return Number.isNaN(moment.getTime()) ? '' : moment.toISOString()
}

export const calendarEvents = recordList<CalendarEvent>('calendarEvents', {
  editedAt: 'updated_at',
  historyOf: ({ projectId }) => projectId ?? '',
  // An event from another calendar belongs to that one, and outlives the project.
  goesWith: { by: ['projectId'], stays: ({ externalId }) => Boolean(externalId) },
  refersTo: { projectId: 'projects', externalId: null },
  // Where one side has moved the event and the other made it longer.
  keepApart: (mine, theirs, common) => {
    const times = common && joinPeriod(common, mine, theirs)
    return times ? [withFields(mine, times), withFields(theirs, times)] : [mine, theirs]
  },
  read: (stored) => {
    const start = readTime(stored.start) || readTime(stored.end)
    return withFields(withShapes(stored, fields), { start, end: readTime(stored.end) || start })
  },
})
