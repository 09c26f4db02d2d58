import { groupBy } from '@common/groupBy'
import { dayNumber, toDay } from '@common/wallTime'
import { consentMirror } from '@/data/auth'
import { needBackendClient } from '@/data/backendClient'
import type { CalendarEvent } from '@/data/records/calendarEvents'
import { SYNC_EVENTS, SYNC_STATUS, syncEngine, syncEngineState } from '@/data/sync'
import { isPutOff } from '@/data/sync/outbox/classifySyncError'
import { reportError } from '@/shared/services/logger'
import { getSetting, setSetting } from '@/shared/services/settings'
import { messageOf, nowIso } from '@/shared/utils/plain'

/** The server's copy of own events. Devices agree through the records themselves, and take nothing from it. */
const table = 'calendar_events'
const queueKey = 'calendar_sync_queue'
const atOnce = 5
const mostTries = 3
/** How many events one request brings. */
const mostRows = 500

export type CalendarSyncResult =
  { success: true; version?: number } | { success: false; offline: true } | { success: false; error: string }

interface QueuedEvent {
  event: CalendarEvent
  retryCount: number
}

interface QueueResult {
  processed: number
  failed?: { id: string; error: string }[]
  remaining?: QueuedEvent[]
}

const offline = { success: false, offline: true } as const

/** Nothing leaves the device offline, without an account, or before its owner has agreed to that. */
const readyUid = (): string | null =>
  syncEngineState.isOnline && consentMirror.get().status === 'granted' ? syncEngineState.currentUserUid : null

export const canSendEvents = (): boolean => readyUid() !== null

const openTable = async () => (await needBackendClient()).from(table)

/** Answers what has gone wrong; null for nothing. */
async function write(
  work: () => PromiseLike<{ error: { message: string } | null; status?: number }>,
  message: string,
  source: string,
): Promise<Exclude<CalendarSyncResult, { success: true }> | null> {
  try {
    const { error, status } = await work()
    // The client library answers 0 where the server can't be reached.
    if (error && (status === 0 || isPutOff({ ...error, status }))) return offline
    if (error) throw new Error(error.message)
    return null
  } catch (error) {
    reportError({ message, error, source: `calendarSync.${source}` })
    return { success: false, error: messageOf(error) }
  }
}

/** A column that is left out keeps what stands there. */
function toRow(event: CalendarEvent, uid: string) {
  const row = {
    id: event.id,
    project_id: event.projectId,
    user_id: uid,
    title: event.title,
    start: event.start,
    end: event.end,
    type: event.type,
    color: event.color,
    notes: event.notes,
    location: event.location,
    external_id: event.externalId,
    external_provider: event.externalProvider,
    is_recurring: event.isRecurring,
    recurrence_rule: event.recurrenceRule,
    version: event.version ?? 1,
    deleted: Boolean(event.deleted), // one that came back is there again
    updated_at: nowIso(),
  }
  return Object.fromEntries(Object.entries(row).filter(([, value]) => (value ?? null) !== null))
}

type Row = ReturnType<typeof toRow>

const upsert = (rows: Row | readonly Row[]) =>
  write(
    async () => (await openTable()).upsert(rows as never, { onConflict: 'user_id,id' }),
    'Calendar sync failed',
    'syncCalendarEvent',
  )

const announce = (eventId: string) =>
  syncEngine.eventTarget.dispatchEvent(
    new CustomEvent(SYNC_EVENTS.CALENDAR_SYNCED, { detail: { eventId, operation: 'upsert' } }),
  )

export async function syncCalendarEvent(event: CalendarEvent): Promise<CalendarSyncResult> {
  const uid = readyUid()
  if (!uid) return offline
  const failure = await upsert(toRow(event, uid))
  if (failure) return failure
  announce(event.id)
  return { success: true, version: event.version ?? 1 }
}

/** Sends many events in few requests. Those that did not get there wait in the queue. */
export async function syncCalendarEvents(events: readonly CalendarEvent[]): Promise<void> {
  const unsent: CalendarEvent[] = []
  // A column that one row of a request has and another lacks would be emptied there.
  const alike = groupBy(events, (event) => Object.keys(toRow(event, '')).join())
  for (const group of alike.values()) {
    for (let start = 0; start < group.length; start += mostRows) {
      const part = group.slice(start, start + mostRows)
      const uid = readyUid()
      if (!uid || (await upsert(part.map((event) => toRow(event, uid))))) unsent.push(...part)
      else for (const { id } of part) announce(id)
    }
  }
  if (unsent.length) queueCalendarEvents(unsent)
}

export async function deleteCalendarEvent(id: string): Promise<CalendarSyncResult> {
  const uid = readyUid()
  if (!uid) return offline
  const failure = await write(
    async () =>
      (await openTable()).update({ deleted: true, updated_at: nowIso() }).eq('id', id).eq('user_id', uid),
    'Failed to delete calendar event',
    'deleteCalendarEvent',
  )
  return failure ?? { success: true }
}

export interface CalendarEventRow {
  id: string
  title: string | null
  start: string
  end: string
  project_id: string | null
  updated_at: string
  [column: string]: unknown
}

const allColumns =
  'id,user_id,project_id,title,start,end,type,color,notes,location,external_id,external_provider,is_recurring,recurrence_rule,version,updated_at,created_at,deleted'

/** The events that the server holds, the earliest first. */
export async function fetchCloudCalendarEvents({
  startDate,
  endDate,
  projectId,
  columns = allColumns,
}: {
  startDate?: string
  endDate?: string
  projectId?: string
  columns?: string
} = {}): Promise<CalendarEventRow[]> {
  const uid = syncEngineState.currentUserUid
  if (!uid) return []
  try {
    let query = (await openTable()).select(columns).eq('user_id', uid).eq('deleted', false)
    if (startDate) query = query.gte('end', startDate)
    // Events that begin in the course of the last day count, too.
    if (endDate) query = query.lt('start', toDay(dayNumber(endDate) + 1))
    if (projectId) query = query.eq('project_id', projectId)
    const { data, error } = await query.order('start', { ascending: true })
    if (error) throw new Error(error.message)
    return (data ?? []) as unknown as CalendarEventRow[]
  } catch (error) {
    reportError({
      message: 'Failed to fetch calendar events',
      error,
      source: 'calendarSync.fetchCloudCalendarEvents',
    })
    return []
  }
}

function readQueue(): QueuedEvent[] {
  const queue = getSetting<unknown>(queueKey, [])
  return Array.isArray(queue) ? queue : []
}

function writeQueue(queue: readonly QueuedEvent[]) {
  if (!setSetting(queueKey, queue)) {
    reportError({
      message: 'Failed to save calendar sync queue',
      source: 'calendarSync.processQueuedCalendarEvents',
    })
  }
}

/** What waits of events would follow their newer versions, and replace them. */
export function forgetQueuedEvents(ids: ReadonlySet<string>): void {
  const queue = readQueue()
  const others = queue.filter(({ event }) => !ids.has(event.id))
  if (others.length < queue.length) writeQueue(others)
}

/** Keeps events that could not be sent. Their newest versions count. */
export function queueCalendarEvents(events: readonly CalendarEvent[]): void {
  const newest = new Map(events.map((event) => [event.id, event]))
  writeQueue([
    ...readQueue().filter(({ event }) => !newest.has(event.id)),
    ...[...newest.values()].map((event) => ({ event, retryCount: 0 })),
  ])
}

export const queueCalendarEvent = (event: CalendarEvent): void => queueCalendarEvents([event])

let draining: Promise<QueueResult> | null = null

/** Sends what waits. Callers at the same time share one run. */
export function processQueuedCalendarEvents(): Promise<QueueResult> {
  draining ??= drain().finally(() => {
    draining = null
  })
  return draining
}

async function drain(): Promise<QueueResult> {
  const queue = readQueue()
  if (!queue.length) return { processed: 0 }
  let processed = 0
  const failed: { id: string; error: string }[] = []
  const remaining: QueuedEvent[] = []
  for (let start = 0; start < queue.length; start += atOnce) {
    await Promise.all(
      queue.slice(start, start + atOnce).map(async (entry) => {
        if (entry.retryCount >= mostTries)
          return failed.push({ id: entry.event.id, error: 'Max retries exceeded' })
        const answer = await syncCalendarEvent(entry.event)
        if (answer.success) return ++processed
        // Without a network nothing was tried: an event that was deleted on the way would stay in its feed.
        return remaining.push('offline' in answer ? entry : { ...entry, retryCount: entry.retryCount + 1 })
      }),
    )
  }
  // What was edited meanwhile stands there with its newer version.
  const known = new Set(queue.map((entry) => JSON.stringify(entry)))
  const isKnown = (entry: QueuedEvent) => known.has(JSON.stringify(entry))
  const now = readQueue()
  const added = now.filter((entry) => !isKnown(entry))
  const waiting = new Set(now.filter(isKnown).map(({ event }) => event.id))
  writeQueue([...remaining.filter(({ event }) => waiting.has(event.id)), ...added])
  return { processed, failed, remaining }
}

/** Sends what waits whenever there is a network again. */
export async function startCalendarSyncListener(): Promise<{ cleanup: () => void }> {
  const send = () => void processQueuedCalendarEvents()
  window.addEventListener('online', send)
  const stop = syncEngine.subscribe(SYNC_EVENTS.STATUS_CHANGED, ({ detail }) => {
    if (detail === SYNC_STATUS.SYNCED && readQueue().length) send()
  })
  if (syncEngineState.isOnline) await processQueuedCalendarEvents()
  return {
    cleanup() {
      window.removeEventListener('online', send)
      stop()
    },
  }
}
