import { dayNumber, readTime, timeText, toDay } from '@common/wallTime'
import { getProjectAccess } from '@/core/collab'
import { getRecord } from '@/core/records'
import {
  type CalendarEntry,
  calendarColorOf,
  guessEvent,
  keyOf,
  periodsOf,
  type ScheduleType,
} from '@/data/calendar'
import { calendarEvents } from '@/data/records/calendarEvents'
import { projects } from '@/data/records/projects'
import type { Project } from '@/types'

/** An event while it is edited: a new one, or one that is there already. */
export interface EventDraft {
  /** What is changed; missing for a new event. */
  entry?: CalendarEntry
  name: string
  type: 'event' | ScheduleType
  projectId: string
  /** "YYYY-MM-DD" */
  start: string
  end: string
  /** "HH:MM", or "" for whole days. */
  startTime: string
  endTime: string
  location: string
  /** The id of the project's place for a period in the schedule; "" for the main one. */
  locationId: string
  notes: string
  /** Whether a person chose kind or project; until then both follow what they type. */
  isChosen: boolean
}

export const draftId = 'draft'

export const newDraft = (first: number, last = first, fields: Partial<EventDraft> = {}): EventDraft => ({
  name: '',
  type: 'event',
  projectId: '',
  start: toDay(first),
  end: toDay(last),
  startTime: '',
  endTime: '',
  location: '',
  locationId: '',
  notes: '',
  isChosen: false,
  ...fields,
})

/** Null for what can't be changed here, such as events of gear. */
export function draftOf(entry: CalendarEntry): EventDraft | null {
  const days = newDraft(entry.first, entry.last, { entry, name: entry.name, isChosen: true })
  if (entry.source === 'schedule') {
    const project = getRecord(projects, entry.recordId)
    const period =
      project && periodsOf(project, entry.type).find((each, place) => keyOf(each, place) === entry.key)
    return period
      ? { ...days, type: entry.type, projectId: entry.projectId, locationId: period.locationId ?? '' }
      : null
  }
  const event = entry.source === 'event' ? getRecord(calendarEvents, entry.recordId) : undefined
  if (!event || entry.source !== 'event') return null
  const time = (minutes: number | undefined) =>
    minutes === undefined ? '' : timeText(minutes, { clock: true })
  return {
    ...days,
    projectId: event.projectId ?? '',
    startTime: time(entry.startTime),
    endTime: time(entry.endTime),
    location: event.location ?? '',
    notes: event.notes ?? '',
  }
}

/**
 * Takes what is typed, such as "Prep Volta", as kind and project until somebody chooses them. The schedule of a project that
 * one may only read takes no days: there it is an event of one's own.
 */
export function withName(draft: EventDraft, name: string, known: readonly Project[]): EventDraft {
  if (draft.isChosen) return { ...draft, name }
  const guess = guessEvent(
    name,
    known.filter(({ id }) => getProjectAccess(id).canEdit),
  )
  return { ...draft, name, type: guess?.type ?? 'event', projectId: guess?.projectId ?? '' }
}

/** How the draft looks in the calendar before it is saved. */
export function entryOfDraft(draft: EventDraft, known: readonly Project[]): CalendarEntry | null {
  const first = dayNumber(draft.start)
  if (Number.isNaN(first)) return null
  const last = Math.max(first, dayNumber(draft.end) || first)
  const { entry } = draft
  const isAsBefore =
    entry?.source === 'schedule' &&
    entry.type === draft.type &&
    entry.projectId === draft.projectId &&
    entry.first === first &&
    entry.last === last
  // Only a period that moves loses its numbers and the days that it leaves out.
  if (isAsBefore) return entry
  const project = known.find(({ id }) => id === draft.projectId)
  const common = {
    id: draft.entry?.id ?? draftId,
    recordId: '',
    projectId: draft.projectId,
    first,
    last,
    color: project ? calendarColorOf(project) : 'var(--v2-border-strong)',
  }
  if (draft.type !== 'event')
    return { ...common, source: 'schedule', type: draft.type, key: '', name: project?.name ?? draft.name }
  const startTime = readTime(draft.startTime) ?? undefined
  const endTime =
    startTime === undefined ? undefined : (readTime(draft.endTime, { nextDay: true }) ?? startTime + 60)
  return { ...common, source: 'event', type: 'event', name: draft.name, startTime, endTime }
}
