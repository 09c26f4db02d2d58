export {} // makes `self` its own

declare const self: ServiceWorkerGlobalScope

/**
 * Rings while no page is open, and leads clicks to the right one. It lives apart from the worker that keeps the pages on
 * the device: its scope is an address that nobody opens.
 */
const version = '1.1.0'
const storeName = 'calendar-notifications-v1'
/** The longest wait that browsers know: beyond it they would ring at once. The next check finds later reminders. */
const longestTimerMs = 2 ** 31 - 1
const dayMs = 86_400_000

interface StoredReminder {
  id: string
  title: string
  /** The title for a reminder that rang late, in the person's language. */
  missedTitle?: string
  body?: string
  /** The time at which the reminder rings, in milliseconds. */
  timestamp: number
  /** The time from which on the reminder has nothing to say any more. */
  until?: number
  projectId?: string
  gearId?: string
  type?: string
  scheduledAt: number
}

interface StoredMaintenance {
  id: string
  gearId: string
  gearLabel: string
  maintenanceType: string
  dueDate: string
  notes?: string
  type: 'maintenance'
  scheduledAt: number
}

interface NotificationFacts {
  projectId?: string
  gearId?: string
  type?: string
}

type Look = NotificationOptions & { actions?: { action: string; title: string }[] }

const keyOf = (kind: 'reminder' | 'maintenance', id: string) => `/${kind}-${encodeURIComponent(id)}`
const openStore = () => caches.open(storeName)

async function keep(key: string, entry: object): Promise<void> {
  const headers = { 'content-type': 'application/json' }
  await (await openStore()).put(key, new Response(JSON.stringify(entry), { headers }))
}

async function read<T>(key: string): Promise<T | null> {
  const stored = await (await openStore()).match(key)
  return stored ? ((await stored.json()) as T) : null
}

async function listAll<T>(kind: 'reminder' | 'maintenance'): Promise<{ key: string; entry: T }[]> {
  const entries: { key: string; entry: T }[] = []
  for (const request of await (await openStore()).keys()) {
    const key = new URL(request.url).pathname
    const entry = key.startsWith(`/${kind}-`) ? await read<T>(key) : null
    if (entry) entries.push({ key, entry })
  }
  return entries
}

const remove = async (key: string) => (await openStore()).delete(key)

/** A page may ring the same at this moment. An entry goes only after it was shown, so that none gets lost. */
const alone = async <T>(ring: () => Promise<T>): Promise<T> =>
  self.navigator?.locks ? await self.navigator.locks.request('reminders', ring) : ring()

const show = (title: string, options: Look) =>
  self.registration.showNotification(title, {
    icon: '/icons/icon-192x192.png',
    badge: '/icons/icon-72x72.png',
    requireInteraction: true,
    ...options,
  })

function arm(at: number, ring: () => Promise<void>): void {
  const delay = at - Date.now()
  if (delay > 0 && delay <= longestTimerMs) setTimeout(() => void ring(), delay)
}

async function scheduleReminder(payload: Omit<StoredReminder, 'scheduledAt'>): Promise<void> {
  const { id, title, body, timestamp, projectId, gearId, type } = payload
  const key = keyOf('reminder', id)
  await keep(key, { ...payload, scheduledAt: Date.now() })
  arm(timestamp, () =>
    alone(async () => {
      // The reminder may have been rung, moved or cancelled since.
      if ((await read<StoredReminder>(key))?.timestamp !== timestamp) return
      await show(title, { body, tag: `reminder-${id}`, data: { projectId, gearId, type, reminderId: id } })
      await remove(key)
    }),
  )
}

const checkMissedReminders = () => alone(ringMissed)

async function ringMissed(): Promise<StoredReminder[]> {
  const shown: StoredReminder[] = []
  for (const { key, entry } of await listAll<StoredReminder>('reminder')) {
    if (entry.timestamp > Date.now()) continue
    const { id, title, missedTitle = `Missed: ${title}`, body, until, projectId, gearId, type } = entry
    if (!until || until > Date.now()) {
      await show(missedTitle, { body, tag: `missed-${id}`, data: { projectId, gearId, type, missed: true } })
      shown.push(entry)
    }
    await remove(key)
  }
  return shown
}

const withNotes = (text: string, notes?: string) => (notes ? `${text}: ${notes}` : text)

async function scheduleMaintenance(
  payload: Omit<StoredMaintenance, 'id' | 'type' | 'scheduledAt'>,
): Promise<void> {
  const { gearId, gearLabel, maintenanceType, dueDate, notes } = payload
  const id = `maintenance-${gearId}`
  const key = keyOf('maintenance', gearId)
  await keep(key, { ...payload, id, type: 'maintenance', scheduledAt: Date.now() })
  arm(Date.parse(dueDate), async () => {
    if ((await read<StoredMaintenance>(key))?.dueDate !== dueDate) return
    await show(`Maintenance Due: ${gearLabel}`, {
      body: withNotes(`${maintenanceType} maintenance is due today`, notes),
      tag: id,
      data: { gearId, type: 'maintenance', maintenanceType },
    })
  })
}

async function checkMaintenance(): Promise<StoredMaintenance[]> {
  const shown: StoredMaintenance[] = []
  for (const { entry } of await listAll<StoredMaintenance>('maintenance')) {
    const { gearId, gearLabel, maintenanceType, dueDate, notes } = entry
    const ahead = Date.parse(dueDate) - Date.now()
    if (!(ahead > 0 && ahead <= dayMs)) continue
    await show(`Maintenance Soon: ${gearLabel}`, {
      body: withNotes(`${maintenanceType} maintenance is due in less than 24 hours`, notes),
      tag: `upcoming-maintenance-${gearId}`,
      data: { gearId, type: 'maintenance', maintenanceType, upcoming: true },
    })
    shown.push(entry)
  }
  return shown
}

const permission = () => (typeof Notification === 'undefined' ? 'default' : Notification.permission)

// biome-ignore lint/suspicious/noExplicitAny: each message brings its own payload, from this origin alone
const messages: Record<string, (payload: any, port?: MessagePort) => unknown> = {
  SCHEDULE_REMINDER: scheduleReminder,
  CANCEL_REMINDER: ({ reminderId }) => remove(keyOf('reminder', reminderId)),
  CHECK_MISSED_REMINDERS: checkMissedReminders,
  GET_NOTIFICATION_STATUS: (_, port) =>
    port?.postMessage({ supported: 'showNotification' in self.registration, permission: permission() }),
  SCHEDULE_MAINTENANCE_REMINDER: scheduleMaintenance,
  CANCEL_MAINTENANCE_REMINDER: ({ gearId }) => remove(keyOf('maintenance', gearId)),
}

const isOwnPage = (address = '') =>
  address === self.location.origin || address.startsWith(`${self.location.origin}/`)

/** Messages are handled one after the other: who cancels a reminder at once must not be overtaken by its writing. */
let latest: Promise<unknown> = Promise.resolve()

self.addEventListener('message', (event) => {
  if (!isOwnPage((event.source as WindowClient | null)?.url)) return
  const { type, payload } = event.data ?? {}
  if (!Object.hasOwn(messages, type)) {
    console.info('The calendar worker knows no such message:', type)
    return
  }
  const work = latest.then(() => messages[type]?.(payload, event.ports[0]))
  latest = work.catch(() => {}) // The browser reports the failure, and the next message is handled all the same.
  event.waitUntil(work)
})

const checks: Record<string, () => Promise<unknown>> = {
  'calendar-reminders-sync': checkMissedReminders,
  'calendar-check': checkMissedReminders,
  'maintenance-check': checkMaintenance,
  'maintenance-daily': checkMaintenance,
}
for (const name of ['sync', 'periodicsync']) {
  self.addEventListener(name, (event) => {
    const { tag, waitUntil } = event as ExtendableEvent & { tag: string }
    if (Object.hasOwn(checks, tag)) waitUntil.call(event, checks[tag]?.() ?? Promise.resolve())
  })
}

self.addEventListener('push', (event) => {
  if (!event.data) return
  const { title, body = '', icon, tag, requireInteraction, actions, data = {} } = event.data.json()
  event.waitUntil(
    show(title || 'Rigsheet Editor', {
      body,
      ...(icon && { icon }),
      tag: tag || 'calendar-notification',
      requireInteraction: requireInteraction !== false,
      actions: actions ?? [
        { action: 'open', title: 'View' },
        { action: 'dismiss', title: 'Dismiss' },
      ],
      data,
    }),
  )
})

const drivingTypes = ['departure_reminder', 'pickup_reminder', 'return_reminder']

/** Built from ids alone: an address in a notification may come from anywhere. */
function pathFor({ projectId, gearId, type = '' }: NotificationFacts, isNewWindow: boolean): string {
  if (drivingTypes.includes(type)) return '/driving-mode'
  const [project, gear] = [projectId, gearId].map((id) => id && encodeURIComponent(id))
  if (project) return isNewWindow ? `/project/${project}` : `/project/${project}?tab=calendar`
  if (gear) return isNewWindow ? '/owned-gear' : `/owned-gear?gear=${gear}`
  return '/'
}

async function open(facts: NotificationFacts): Promise<void> {
  const windows = await self.clients.matchAll({ type: 'window', includeUncontrolled: true })
  const page = windows.find(({ url, focus }) => url && focus)
  if (!page) {
    await self.clients.openWindow(pathFor(facts, true))
    return
  }
  // The browser lets a worker lead only its own pages away. This one goes there itself, and keeps what was typed.
  page.postMessage({ type: 'OPEN_PATH', path: pathFor(facts, false) })
  await page.focus()
}

self.addEventListener('notificationclick', (event) => {
  event.notification.close()
  if (event.action !== 'dismiss') event.waitUntil(open(event.notification.data ?? {}))
})

self.addEventListener('install', (event) => event.waitUntil(self.skipWaiting()))
self.addEventListener('activate', (event) =>
  event.waitUntil(
    (async () => {
      for (const name of await caches.keys()) {
        if (name.startsWith('calendar-') && name !== storeName) await caches.delete(name)
      }
      await self.clients.claim()
    })(),
  ),
)
console.info(`Calendar worker ${version}`)
