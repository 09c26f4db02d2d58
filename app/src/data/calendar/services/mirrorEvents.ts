import type { Changes } from '@/data/changes'
import { type CalendarEvent, calendarEvents } from '@/data/records/calendarEvents'
import {
  canSendEvents,
  deleteCalendarEvent,
  fetchCloudCalendarEvents,
  forgetQueuedEvents,
  queueCalendarEvent,
  queueCalendarEvents,
  startCalendarSyncListener,
  syncCalendarEvents,
} from './calendarSync'

async function remove(event: CalendarEvent) {
  if (!(await deleteCalendarEvent(event.id)).success) queueCalendarEvent({ ...event, deleted: true })
}

/** Everything that the server's copy lacks, also what was given up before. */
async function sendMissing(events: readonly CalendarEvent[]) {
  // Each start asks, also on a phone with years of events.
  const rows = await fetchCloudCalendarEvents({ columns: 'id,updated_at' })
  const there = new Map(rows.map((row) => [row.id, row]))
  const missing = events.filter((event) => {
    const row = there.get(event.id)
    return row ? Date.parse(event.updated_at ?? '') > Date.parse(row.updated_at) : !event.deleted
  })
  forgetQueuedEvents(new Set(missing.map(({ id }) => id)))
  await syncCalendarEvents(missing)
}

/** Keeps the server's copy of own events up to date. Answers how to stop. */
export async function mirrorEvents(
  events: readonly CalendarEvent[],
  subscribe: (listener: (changes: Changes) => void) => () => void,
): Promise<() => void> {
  const stop = subscribe((changes) => {
    const edits = changes.filter(({ key }) => key === calendarEvents.key)
    if (!edits.length) return
    // The whole queue is written each time, and an import brings thousands of events at once.
    if (!canSendEvents()) {
      queueCalendarEvents(
        edits.map(({ before, after }) => (after ?? { ...before, deleted: true }) as CalendarEvent),
      )
      return
    }
    forgetQueuedEvents(new Set(edits.map(({ id }) => id)))
    void syncCalendarEvents(edits.flatMap(({ after }) => (after ? [after as CalendarEvent] : [])))
    for (const { before, after } of edits) {
      if (!after && before) void remove(before as CalendarEvent)
    }
  })
  const { cleanup } = await startCalendarSyncListener()
  await sendMissing(events)
  return () => {
    stop()
    cleanup()
  }
}
