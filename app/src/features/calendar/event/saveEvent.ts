import { dayNumber, instantAt, readTime, toDay } from '@common/wallTime'
import { getProjectAccess } from '@/core/collab'
import { findProject, updateProject } from '@/core/projects'
import { addRecord, getRecord, removeRecord, updateRecord } from '@/core/records'
import {
  addPeriod,
  applyCalendarEventEdit,
  type CalendarEntry,
  changePeriod,
  removePeriod,
  typeLabel,
} from '@/data/calendar'
import { withSheetsAtNewPlaces } from '@/data/call-sheets'
import { type CalendarEvent, calendarEvents } from '@/data/records/calendarEvents'
import { timelineEvents } from '@/data/records/timelineEvents'
import { translate } from '@/i18n'
import { generateId } from '@/shared/utils/generateId'
import { calendarStep } from './calendarStep'
import type { EventDraft } from './eventDraft'

/** Times of day become moments; whole days stay days. */
export function spanOf({ start, end, startTime, endTime }: EventDraft): Pick<CalendarEvent, 'start' | 'end'> {
  const last = end && end >= start ? end : start
  const from = readTime(startTime)
  const begin = from === null ? null : instantAt(start, from)
  if (from === null || !begin) return { start, end: last }
  const until = readTime(endTime) ?? Math.min(from + 60, 1439)
  // A night shift that is entered on one day ends on the next.
  const finish = instantAt(last, last === start && until < from ? until + 1440 : until) ?? begin
  return { start: begin.toISOString(), end: finish.toISOString() }
}

function write(draft: EventDraft): void {
  const { entry, type, projectId, name, location, notes, start } = draft
  const end = draft.end && draft.end >= start ? draft.end : start
  const period = { start, end, locationId: draft.locationId || undefined }
  const isSamePeriod = entry?.source === 'schedule' && entry.type === type && entry.projectId === projectId
  if (isSamePeriod) {
    updateProject(projectId, (project) =>
      withSheetsAtNewPlaces(project, changePeriod(project, entry.type, entry.key, period)),
    )
    return
  }
  const isRepeated = entry?.source === 'event' && entry.isRepeated
  const span = isRepeated ? {} : spanOf(draft)
  const fields = { title: name.trim(), projectId: projectId || null, location, notes }
  if (entry?.source === 'event' && type === 'event') {
    updateRecord(calendarEvents, entry.recordId, { ...fields, ...span })
    return
  }
  if (entry) erase(entry)
  if (type === 'event') addRecord(calendarEvents, { ...fields, ...spanOf(draft) })
  else updateProject(projectId, (project) => addPeriod(project, type, { ...period, id: generateId() }))
}

function erase(entry: CalendarEntry): void {
  if (entry.source === 'event') removeRecord(calendarEvents, entry.recordId)
  if (entry.source === 'schedule')
    updateProject(entry.recordId, (project) => removePeriod(project, entry.type, entry.key))
}

const nameOf = ({ name, type, projectId }: EventDraft) =>
  (type === 'event' ? name.trim() : findProject(projectId)?.name) ||
  translate('project.untitled', 'Untitled project')

export function saveEvent(draft: EventDraft): void {
  const name = nameOf(draft)
  const description = draft.entry
    ? translate('calendar.done.changed', '{name} changed', { name })
    : translate('calendar.done.added', '{name} added', { name })
  calendarStep(description, () => write(draft))
}

export function removeEvent(entry: CalendarEntry): void {
  // A period bears the name of its project, which stays.
  const name = entry.source === 'schedule' ? `${entry.name} (${typeLabel(entry.type)})` : entry.name
  calendarStep(translate('calendar.done.removed', '{name} removed', { name }), () => erase(entry))
}

/** Moves an entry, or only its end where `edge` says so. */
export function moveEntry(entry: CalendarEntry, days: number, edge?: 'end', minutes = 0): void {
  if (!days && !minutes) return
  calendarStep(translate('calendar.done.moved', '{name} moved', { name: entry.name }), () => {
    if (entry.source === 'schedule') {
      updateProject(entry.recordId, (project) => applyCalendarEventEdit(project, entry.id, { days, edge }))
    }
    if (entry.source === 'gear') {
      const move = (date: string) => toDay(dayNumber(date.slice(0, 10)) + days) + date.slice(10)
      updateRecord(timelineEvents, entry.recordId, ({ start_date, end_date, ...event }) => ({
        ...event,
        ...(start_date && { start_date: move(start_date) }),
        ...(end_date && { end_date: move(end_date) }),
      }))
    }
    const event = entry.source === 'event' ? getRecord(calendarEvents, entry.recordId) : undefined
    if (entry.source !== 'event' || !event) return
    const { startTime } = entry
    const move = (value: string, by: number) => {
      if (startTime === undefined) return toDay(dayNumber(value) + by)
      const moment = new Date(value)
      // Days are added by the clock, not by 24 hours: one of them may have 23.
      return new Date(
        moment.getFullYear(),
        moment.getMonth(),
        moment.getDate() + by,
        moment.getHours(),
        moment.getMinutes() + minutes,
      ).toISOString()
    }
    const start = edge ? event.start : move(event.start, days)
    const [, end = start] = [start, move(event.end, days)].sort()
    updateRecord(calendarEvents, event.id, { start, end })
  })
}

/** On the days of a sub-rental hang its price and papers, and a pickup was agreed with others. */
export function canMove(entry: CalendarEntry): boolean {
  if (entry.source === 'schedule') return getProjectAccess(entry.recordId).canEdit
  if (entry.source === 'gear') return entry.type === 'maintenance' || entry.type === 'repair'
  return !entry.isRepeated
}
