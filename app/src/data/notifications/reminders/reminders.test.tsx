import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { registerNotificationAddHandler } from '@/shared/services/notificationAddHandler'
import type { Project } from '@/types'
import { applyRemoteNotificationPrefs } from '../applyRemoteNotificationPrefs'
import {
  buildProjectReminders,
  fireDueReminders,
  planReminders,
  projectReminderPrefix,
  readReminders,
} from '.'

const zone = process.env.TZ
const shown: string[] = []
const listed: string[] = []
const list = async ({ message }: { message: string }) => {
  listed.push(message)
  return null
}
const project = (start: string, more = {}) =>
  ({
    id: 'p',
    name: 'Dune',
    shootSchedule: { prepPeriods: [], shootingPeriods: [{ start, end: '' }], returnDays: [] },
    reminderSettings: { enabled: true, ...more },
  }) as unknown as Project
const plan = (...projects: Project[]) =>
  planReminders(projectReminderPrefix, projects.flatMap(buildProjectReminders))
/** The lock that all windows share. */
let ringing: Promise<unknown>
const at = (time: string) => vi.advanceTimersByTimeAsync(new Date(time).getTime() - Date.now())

beforeEach(() => {
  vi.useFakeTimers({ now: new Date('2026-03-01T12:00') })
  localStorage.clear()
  ringing = Promise.resolve()
  // Each piece of work waits for the one before it, as with a real exclusive lock. Work that never
  // ends therefore blocks all later requests until `ringing` is replaced.
  const request = (_: string, work: () => Promise<unknown>) => (ringing = ringing.then(work))
  Object.defineProperty(navigator, 'locks', { configurable: true, value: { request } })
  // Emptied in place, because the fakes and the tests share these same arrays.
  shown.length = 0
  listed.length = 0
  class SystemNotification {
    static permission = 'granted'
    constructor(title: string, { body = '' }: NotificationOptions) {
      shown.push(`${title}: ${body}`)
    }
  }
  vi.stubGlobal('Notification', SystemNotification)
  registerNotificationAddHandler(list)
})
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
  Reflect.deleteProperty(navigator, 'locks')
  // Assigning `undefined` to an environment variable would store the text "undefined", so an unset
  // zone has to be deleted.
  if (zone === undefined) delete process.env.TZ
  else process.env.TZ = zone
})

it('rings once, at the new time, when the shoot was moved', async () => {
  plan(project('2026-03-10'))
  plan(project('2026-03-10')) // any other edit
  expect(readReminders()).toHaveLength(2)
  // The reminders move from 3 and 9 March to 5 and 11 March. Nothing may ring on the 3rd any more.
  plan(project('2026-03-12'))
  await at('2026-03-05T08:59')
  expect(shown).toEqual([])
  await at('2026-03-05T09:01')
  // Planning again after the first has rung must not bring it back.
  plan(project('2026-03-12'))
  await at('2026-03-11T10:00')
  await fireDueReminders()
  expect(shown).toEqual([
    'Dune - Shooting starts soon: Shooting for Dune starts in 7 days',
    'Dune - Shooting starts soon: Shooting for Dune starts in 1 day',
  ])
  expect(listed).toHaveLength(2)
})

it('tells what was missed while no page was open as it is by now, and nothing of what has begun', async () => {
  // At 18:00 on 9 March both reminders of `p` are due, but the one for 1 day before replaces the
  // one for 7. The shoot of `q` has begun, and `far` is not due before 13 April.
  plan(project('2026-03-10'), { ...project('2026-03-04'), id: 'q' }, { ...project('2026-04-20'), id: 'far' })
  vi.clearAllTimers() // closed
  vi.setSystemTime(new Date('2026-03-09T18:00'))
  // Two windows wake at the same time; the lock lets only one of them ring.
  await Promise.all([fireDueReminders(), fireDueReminders()])
  expect(shown).toEqual(['Dune - Shooting starts soon: Shooting for Dune starts in 1 day'])
  expect(readReminders().map(({ projectId }) => projectId)).toEqual(['far', 'far'])
})

it('rings at once for a call that is near, and again only if the call moves', async () => {
  const leave = async (call: string, leadMinutes: number) => {
    const until = new Date(call)
    const date = new Date(until.getTime() - leadMinutes * 60_000)
    planReminders('departure:', [{ title: call, body: '', date, until, tag: 'departure:p', isUrgent: true }])
    await fireDueReminders()
  }
  // It is 12:00. A lead of 60 minutes puts the first reminder at 11:40, already past, yet it rings
  // as urgent. The longer lead changes `date` but not `until`, by which heard reminders are known,
  // so it stays quiet. A call at 12:30 is news; one at 11:59 is over.
  await leave('2026-03-01T12:40', 60)
  await leave('2026-03-01T12:40', 60)
  await leave('2026-03-01T12:40', 120)
  await leave('2026-03-01T12:30', 60)
  await leave('2026-03-01T11:59', 60)
  expect(shown).toEqual(['2026-03-01T12:40: ', '2026-03-01T12:30: '])
})

/** The worker has those of as many days before. */
function leaveCopies(...daysBefore: number[]) {
  plan(project('2026-03-10'))
  vi.clearAllTimers()
  // Marks the stored reminders as copied without a worker. The fake cache below holds only the
  // copies asked for, so a marked reminder without one looks as if it was rung or could not be
  // stored.
  localStorage.setItem(
    'kvr:reminders',
    JSON.stringify(readReminders().map((entry) => ({ ...entry, hasCopy: true }))),
  )
  const copies = new Set(
    daysBefore.map((days) => `/reminder-${encodeURIComponent(`project:p:Shooting:0:${days}`)}`),
  )
  vi.stubGlobal('caches', {
    has: async () => true,
    open: async () => ({
      match: async (key: string) => (copies.has(key) ? new Response() : undefined),
      delete: async (key: string) => copies.delete(key),
      put: async () => {},
    }),
  })
  return copies
}

it('rings once what a page that closed just then had not shown yet', async () => {
  const copies = leaveCopies(1, 7)
  vi.setSystemTime(new Date('2026-03-04T18:00'))
  // This handler never settles, so the first attempt hangs while listing, before it has shown
  // anything.
  registerNotificationAddHandler(() => new Promise(() => {}))
  void fireDueReminders()
  await vi.advanceTimersByTimeAsync(10)
  // A closed page gives up its lock, which a fresh promise imitates. Without this the next two
  // calls would wait forever.
  ringing = Promise.resolve()
  registerNotificationAddHandler(list)
  await Promise.all([fireDueReminders(), fireDueReminders()])
  // Only the copy for 1 day before is left, as that reminder is not due yet.
  expect([shown.length, listed.length, copies.size]).toEqual([1, 1, 1])
})

it('does not ring again what the worker has rung, but lists it', async () => {
  const copies = leaveCopies(7)
  vi.setSystemTime(new Date('2026-03-04T18:00'))
  await fireDueReminders()
  expect([shown.length, copies.size]).toEqual([1, 0])
  // The reminder for 1 day before was due at 09:00 and has no copy. More than the worker's head
  // start of a minute has passed, so it counts as rung and is only listed.
  vi.setSystemTime(new Date('2026-03-09T18:00'))
  await fireDueReminders()
  expect([shown.length, listed.length]).toEqual([1, 2])
})

it('rings on time what the worker could not store, as on a full disk', async () => {
  leaveCopies()
  // Thirty seconds after nine the worker's turn, at 09:01, has not come. A missing copy cannot
  // mean that it has rung, so the page rings.
  vi.setSystemTime(new Date('2026-03-03T09:00:30'))
  await fireDueReminders()
  expect([shown.length, listed.length]).toEqual([1, 1])
})

it('keeps what the system refused to show, with its copy, and tries again', async () => {
  const copies = leaveCopies(7)
  vi.setSystemTime(new Date('2026-03-03T09:00:30'))
  vi.spyOn(console, 'warn').mockReturnValueOnce()
  const { Notification: working } = globalThis
  class Refused {
    static permission = 'granted'
    constructor() {
      throw new TypeError('Illegal constructor')
    }
  }
  vi.stubGlobal('Notification', Refused)
  await fireDueReminders()
  // A refused reminder stays in the list and keeps its copy, so the worker could still ring it.
  // Both go only once showing succeeds.
  expect([shown.length, readReminders().length, copies.size]).toEqual([0, 2, 1])
  vi.stubGlobal('Notification', working)
  await fireDueReminders()
  expect([shown.length, readReminders().length, copies.size]).toEqual([1, 1, 0])
})

it('lets a phone ring nothing that is muted, also where that came later', async () => {
  const rings = new Set<number>()
  type Named = { notifications: { id: number }[] }
  const LocalNotifications = {
    schedule: async ({ notifications }: Named) => notifications.forEach(({ id }) => void rings.add(id)),
    cancel: async ({ notifications }: Named) => notifications.forEach(({ id }) => void rings.delete(id)),
  }
  vi.stubGlobal('kvrPhoneShell', { isNativePlatform: () => true, Plugins: { LocalNotifications } })
  const countAfter = async (muted: string[]) => {
    applyRemoteNotificationPrefs({ muted })
    plan(project('2026-03-10'))
    await vi.advanceTimersByTimeAsync(10)
    return rings.size
  }
  // The array awaits its entries from left to right, so muting takes back the two that were
  // scheduled and unmuting schedules them again.
  expect([await countAfter([]), await countAfter(['projects']), await countAfter([])]).toEqual([2, 0, 2])
})

it('takes back what a project no longer asks for', async () => {
  plan(project('2026-03-10'))
  vi.clearAllTimers()
  vi.setSystemTime(new Date('2026-03-09T18:00'))
  // A disabled project builds no reminders, and planning that empty list under the same prefix
  // removes the stored ones.
  plan(project('2026-03-10', { enabled: false }))
  await fireDueReminders()
  expect([shown, readReminders()]).toEqual([[], []])
})

describe.each(['Europe/Berlin', 'America/Los_Angeles', 'Pacific/Auckland'])('in %s', (device) => {
  it('reminds at nine by the clocks here, also over a clock change', () => {
    process.env.TZ = device
    // The day before each start matters: clocks change on 8 March and 1 November in Los Angeles,
    // 29 March in Berlin and 5 April in Auckland. The last start crosses a year.
    const days = ['2026-03-09', '2026-03-30', '2026-04-06', '2026-11-02', '2027-01-01']
    for (const start of days) {
      const reminders = buildProjectReminders(project(start, { daysBefore: [1, 7] }))
      expect(reminders.map(({ date }) => date.getHours() + date.getMinutes())).toEqual([9, 9])
      const [one, seven] = reminders.map(
        ({ date }) => new Date(date.getFullYear(), date.getMonth(), date.getDate()),
      )
      const first = new Date(`${start}T00:00`)
      // Rounded because a day with a clock change has 23 or 25 hours: 23 / 24 is about 0.96 and
      // still counts as 1.
      expect([first, seven].map((date) => Math.round((Number(date) - Number(one)) / 86_400_000))).toEqual([
        1, -6,
      ])
    }
  })
})

it('numbers the periods across those that remind', () => {
  const prep = { start: '2026-03-02', end: '' }
  const { shootSchedule, ...rest } = project('2026-03-10', {
    daysBefore: [2],
    eventTypes: ['shooting', 'prep'],
  })
  const schedule = { ...shootSchedule, prepPeriods: [prep, prep] } as Project['shootSchedule']
  const tags = buildProjectReminders({ ...rest, shootSchedule: schedule }).map(({ tag }) => tag)
  // The order of `eventTypes` does not matter: prep comes first and takes 0 and 1, so the only
  // shooting period gets 2.
  expect(tags).toEqual(['project:p:Prep:0:2', 'project:p:Prep:1:2', 'project:p:Shooting:2:2'])
})
