import { translate } from '@/i18n'
import { reportWarn } from '@/shared/services/logger'
import type { StoredReminder } from './reminder'
import { reminderId } from './reminderList'

const script = '/calendar-sw.js'
/** No page lies there: the worker only rings. */
const scope = '/calendar-sw-scope/'
const copies = 'calendar-notifications-v1'
/** Whoever has a page open hears the page, which comes first. */
const headStartMs = 60_000
const hourMs = 60 * 60_000

let starting: Promise<ServiceWorkerRegistration | null> | undefined

async function start(): Promise<ServiceWorkerRegistration | null> {
  const workers = navigator.serviceWorker
  if (!workers) return null
  try {
    const registration = await workers.register(script, { scope })
    const worker = registration.active ?? registration.waiting ?? registration.installing
    if (worker && worker.state !== 'activated') {
      await new Promise<void>((resolve) =>
        worker.addEventListener('statechange', () => {
          if (worker.state === 'activated' || worker.state === 'redundant') resolve()
        }),
      )
    }
    return registration.active ? registration : null
  } catch (error) {
    starting = undefined
    reportWarn({ message: 'Reminders ring only while a page is open', error, source: 'reminderWorker' })
    return null
  }
}

/** The worker that rings while no page is open, and answers clicks; null where the browser has none. */
export const startReminderWorker = (): Promise<ServiceWorkerRegistration | null> => (starting ??= start())

/** Answers whether there is a worker to hear it. */
export async function tell(type: string, payload?: object): Promise<boolean> {
  const registration = await startReminderWorker()
  registration?.active?.postMessage({ type, payload })
  return Boolean(registration?.active)
}

/** Answers whether the worker took one. */
export const leaveCopy = (reminder: StoredReminder): Promise<boolean> => {
  const { title, body, date, until, projectId, type } = reminder
  const timestamp = Date.parse(date) + headStartMs
  const end = until && { until: Date.parse(until) }
  return tell('SCHEDULE_REMINDER', {
    id: reminderId(reminder),
    title,
    missedTitle: translate('reminders.missed', 'Missed: {title}', { title }),
    body,
    timestamp,
    projectId,
    type,
    ...end,
  })
}

export const removeCopy = (reminder: StoredReminder): Promise<boolean> =>
  tell('CANCEL_REMINDER', { reminderId: reminderId(reminder) })

/** Rings what only the worker knows of, such as reminders of a page whose own list was emptied. */
export async function ringForgottenCopies(): Promise<void> {
  if (await hasCopies()) await tell('CHECK_MISSED_REMINDERS')
}

const hasCopies = async () => typeof caches !== 'undefined' && (await caches.has(copies).catch(() => false))

export async function keysOfCopies(prefix: string): Promise<string[]> {
  if (!(await hasCopies())) return []
  const keys = await (await caches.open(copies)).keys()
  return keys.map(({ url }) => new URL(url).pathname).filter((path) => path.startsWith(prefix))
}

const copyOf = (reminder: StoredReminder) => `/reminder-${encodeURIComponent(reminderId(reminder))}`

/** What the worker has rung it no longer keeps. Before its turn a copy is missing only where it could not be stored. */
export const hasWorkerRung = async (reminder: StoredReminder): Promise<boolean> =>
  !!reminder.hasCopy &&
  Date.now() >= Date.parse(reminder.date) + headStartMs &&
  (await hasCopies()) &&
  !(await (await caches.open(copies)).match(copyOf(reminder)))

const rungMemoryMs = 10 * 60_000

/** The server's message about a reminder comes within two minutes of it. `sw.ts` then keeps it from being heard twice. */
async function noteRung(reminder: StoredReminder): Promise<void> {
  const store = await caches.open('rung-reminders')
  const known: Record<string, number> = await (await store.match('/rung'))?.json().catch(() => ({}))
  const recent = Object.entries(known ?? {}).filter(([, at]) => Date.now() - at < rungMemoryMs)
  const rung = { ...Object.fromEntries(recent), [reminderId(reminder)]: Date.now() }
  await store.put('/rung', new Response(JSON.stringify(rung)))
}

/** A page has rung it: the worker need not. */
export async function dropCopy(reminder: StoredReminder): Promise<void> {
  if (!(await hasCopies())) return
  await (await caches.open(copies)).delete(copyOf(reminder))
  await noteRung(reminder)
}

/** When the network is back, and now and then where the application is installed, the worker looks by itself. */
export async function askForWakeUps(): Promise<void> {
  const registration = (await startReminderWorker()) as
    | (ServiceWorkerRegistration & {
        sync?: { register: (tag: string) => Promise<void> }
        periodicSync?: { register: (tag: string, options: { minInterval: number }) => Promise<void> }
      })
    | null
  // Each browser decides by itself whether it allows this.
  await Promise.allSettled([
    registration?.sync?.register('calendar-reminders-sync'),
    registration?.periodicSync?.register('calendar-check', { minInterval: hourMs }),
    registration?.periodicSync?.register('maintenance-daily', { minInterval: 24 * hourMs }),
  ])
}
