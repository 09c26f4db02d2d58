import { dayNumber, toDay } from '@common/wallTime'
import { textOrNull, withFields, withShapes } from '@/shared/utils/shape'
import { type InState, recordList } from '../recordKind'

/** Something in the calendar that belongs to no schedule: entered by hand, or taken over from another calendar. */
export interface CalendarEvent {
  id: string
  title: string
  /**
   * First and last day ("2026-03-29"), both included. With a time of day both are moments instead, in UTC
   * ("2026-03-29T18:30:00.000Z").
   */
  start: string
  end: string
  projectId?: string | null
  /** What kind of event it is; missing means just an event. */
  type?: string
  color?: string
  notes?: string
  location?: string
  /** Its UID in the calendar that it came from, and the name of that calendar. */
  externalId?: string
  externalProvider?: string
  isRecurring?: boolean
  /** The lines DTSTART, RRULE, RDATE and EXDATE of a series, as iCalendar writes them. */
  recurrenceRule?: string
  version?: number
  deleted?: boolean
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
  // What came from another calendar belongs to that one.
  goesWith: { by: ['projectId'], stays: ({ externalId }) => Boolean(externalId) },
  refersTo: { projectId: 'projects', externalId: null },
  read: (stored) => {
    const start = readTime(stored.start) || readTime(stored.end)
    return withFields(withShapes(stored, fields), { start, end: readTime(stored.end) || start })
  },
})
