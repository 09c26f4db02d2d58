/*
 * Follows a calendar reminder from the switch in a project to the notification that the system
 * shows. The page keeps a copy of what is due in a cache, which the test reads to see when it
 * would ring. After the shoot is moved and the page closed, new pages with a shifted clock check
 * that the old time stays silent and the new one rings once. A simulated click on the notification
 * must then open the project's calendar.
 */
import { expectAccessible } from './support/expectAccessible'
import { seedState } from './support/seed'
import { expect, type Page, test } from './support/test'
import { wholeBrowser } from './support/wholeBrowser'

test.use({ ...wholeBrowser, serviceWorkers: 'allow', permissions: ['notifications'] })

/** Nine in the morning, some days from now: the worker goes by the real clock. */
function nineIn(days: number): Date {
  // setDate carries over month ends: ten days after 25 January is 4 February.
  const date = new Date()
  date.setDate(date.getDate() + days)
  date.setHours(9, 0, 0, 0)
  return date
}
/**
 * Uses local parts, because toISOString would give the UTC date, which can be a day off.
 */
const dayOf = (date: Date) =>
  `${date.getFullYear()}-${String(date.getMonth() + 1).padStart(2, '0')}-${String(date.getDate()).padStart(2, '0')}`

/** What the system shows. */
const shown = (page: Page) =>
  page.evaluate(async () => {
    const registration = await navigator.serviceWorker.getRegistration('/calendar-sw-scope/')
    return ((await registration?.getNotifications()) ?? []).map(({ title, body }) => `${title}: ${body}`)
  })

test('a reminder that was moved rings once, at the new time, also after the page was closed', async ({
  context,
  page,
}) => {
  const start = dayOf(nineIn(10))
  const shoot = { prepPeriods: [], shootingPeriods: [{ id: 's', start, end: start }], returnDays: [] }
  await seedState(page, {
    projects: [
      { id: 'dune', name: 'Dune', categories: [], temporaryGear: [], crew: [], shootSchedule: shoot },
    ],
  } as never)
  await page.goto('/project/dune?tab=calendar')
  await page.getByRole('switch', { name: 'Remind me of this project' }).click()
  // Leaves the reminder one day before as the single one, so the lists below hold one time.
  await page.getByRole('checkbox', { name: '7 days before' }).uncheck()
  await expectAccessible(page)
  const copies = (from = page) =>
    from.evaluate(async () => {
      const cache = await caches.open('calendar-notifications-v1')
      const entries = await Promise.all((await cache.matchAll()).map((entry) => entry.json()))
      return entries.map(({ timestamp }) => timestamp)
    })
  // One minute past nine. With the shoot on day 10, the reminder falls on day 9.
  const soon = (days: number) => nineIn(days).getTime() + 60_000
  await expect.poll(() => copies()).toEqual([soon(9)])

  await page.locator('.cal-period').focus()
  await page.keyboard.press('Shift+ArrowRight')
  // The shoot is now on day 11. One entry means that the new time has replaced the old one.
  await expect.poll(() => copies()).toEqual([soon(10)])
  await page.close()

  const open = async (time: Date) => {
    const next = await context.newPage()
    // The clock must be set before the page loads, so that its scripts start with the shifted
    // time. Running it for five seconds then fires their timers.
    await next.clock.install({ time })
    await next.goto('/')
    await next.clock.runFor(5000)
    return next
  }
  // Ten o'clock on day 9 is past the old time, so a leftover of it would show up here.
  const early = await open(new Date(nineIn(9).getTime() + 3_600_000))
  expect(await shown(early)).toEqual([])
  await early.close()
  const late = await open(new Date(nineIn(10).getTime() + 3_600_000))
  const message = 'Dune - Shooting starts soon: Shooting for Dune starts in 1 day'
  // Only what was shown loses its copy. Asked while it appears, the browser would forget the notification.
  await expect.poll(() => copies(late)).toEqual([])
  expect(await shown(late)).toEqual([message])
  await late.getByRole('button', { name: 'Notifications, 1 unread' }).click()
  await expect(late.getByRole('dialog').getByText('Shooting for Dune starts in 1 day')).toBeVisible()
  await late.keyboard.press('Escape')

  // A click on what the system shows leads the open page to the project's calendar.
  const worker = context.serviceWorkers().find((one) => one.url().endsWith('/calendar-sw.js'))
  // A test can't click what the system draws, so the event is raised inside the worker, with the
  // real notification.
  await worker?.evaluate(`registration.getNotifications().then(([notification]) =>
    dispatchEvent(new NotificationEvent('notificationclick', { notification })))`)
  await expect(late).toHaveURL(/\/project\/dune\?tab=calendar/)
})
