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
  syncCalendarEvent,
} from './calendarSync'

async function send(event: CalendarEvent) {
  if (!(await syncCalendarEvent(event)).success) queueCalendarEvent(event)
}

async function remove(event: CalendarEvent) {
  if (!(await deleteCalendarEvent(event.id)).success) queueCalendarEvent({ ...event, deleted: true })
}

/** Everything that the server's copy lacks, also what was given up before. */
async function sendMissing(events: readonly CalendarEvent[]) {
  const there = new Map((await fetchCloudCalendarEvents()).map((row) => [row.id, row]))
  for (const event of events) {
    const row = there.get(event.id)
    const isNewer = !row || Date.parse(event.updated_at ?? '') > Date.parse(row.updated_at)
    if (!isNewer || (event.deleted && !row)) continue
    forgetQueuedEvents(new Set([event.id]))
    await send(event)
  }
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
    for (const { before, after } of edits) {
      if (after) void send(after as CalendarEvent)
      else if (before) void remove(before as CalendarEvent)
    }
  })
  const { cleanup } = await startCalendarSyncListener()
  await sendMissing(events)
  return () => {
    stop()
    cleanup()
  }
}
