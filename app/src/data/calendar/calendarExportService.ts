import { dayNumber, toDay } from '@common/wallTime'

/** An event for the form of another calendar: whole days, both included, or two moments. */
export interface ExportedEvent {
  title: string
  start: string
  end: string
  location?: string | undefined
  notes?: string | undefined
}

const isWholeDay = (start: string) => !Number.isNaN(dayNumber(start))
/** The first day that is free again. */
const dayAfter = (day: string) => toDay(dayNumber(day) + 1)
const plainTime = (time: string) => time.replace(/[-:]|\.\d+/g, '')

/** Outlook shows a "+" for each blank that is written so. */
const queryOf = (fields: Record<string, string>) => `${new URLSearchParams(fields)}`.replaceAll('+', '%20')

/** Opens the form of Google Calendar with this event in it. */
export function generateGoogleCalendarUrl({ title, start, end, location = '', notes = '' }: ExportedEvent) {
  const until = isWholeDay(start) ? dayAfter(end) : end
  return `https://calendar.google.com/calendar/render?${queryOf({
    action: 'TEMPLATE',
    text: title,
    dates: `${plainTime(start)}/${plainTime(until)}`,
    location,
    details: notes,
  })}`
}

/** Opens the form of Outlook with this event in it. */
export function generateOutlookCalendarUrl({ title, start, end, location = '', notes = '' }: ExportedEvent) {
  const allday = isWholeDay(start)
  return `https://outlook.live.com/calendar/0/deeplink/compose?${queryOf({
    path: '/calendar/action/compose',
    rru: 'addevent',
    subject: title,
    startdt: start,
    enddt: allday ? dayAfter(end) : end,
    allday: String(allday),
    location,
    body: notes,
  })}`
}
