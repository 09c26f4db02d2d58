import { expectAccessible } from './support/expectAccessible'
import { seedState } from './support/seed'
import { expect, test } from './support/test'
import { waitForServiceWorker } from './support/waitForServiceWorker'
import { wholeBrowser } from './support/wholeBrowser'

test.use({
  ...wholeBrowser,
  serviceWorkers: 'allow',
  permissions: ['notifications'],
  viewport: { width: 390, height: 844 },
})

test('a driver without a network sees what is next, and is told when to leave', async ({ page, context }) => {
  // The worker that rings goes by the real clock, for which all this is still to come.
  const day = new Date(Date.now() + 86_400_000).toLocaleDateString('sv')
  await page.clock.install({ time: new Date(`${day}T05:10:00`) })
  await seedState(page, {
    projects: [
      {
        id: 'ufer',
        name: 'Kaltes Ufer',
        location: 'Pier 3, Hamburg',
        categories: [],
        temporaryGear: [],
        crew: [],
        shootSchedule: {
          prepPeriods: [],
          shootingPeriods: [{ id: 's', start: day, end: day }],
          returnDays: [],
        },
        callSheets: [{ id: 'c', date: day, header: { callTime: '06:45' } }],
      },
    ],
    rentalTransactions: [
      { id: 'r', renter_name: 'Nuri Aydin', pickup_at: `${day}T18:30`, pickup_location: 'Depot' },
    ],
  } as never)
  await page.goto('/driving-mode')
  await waitForServiceWorker(page)
  await page.getByRole('switch', { name: 'Remind me when to leave' }).click()
  const copies = () =>
    page.evaluate(async () => (await (await caches.open('calendar-notifications-v1')).keys()).length)
  await page.clock.runFor(2000)
  await expect.poll(copies).toBe(1)
  await context.setOffline(true)
  await page.reload()
  const next = page.getByRole('region', { name: 'Next' })
  await expect(next).toContainText(/in 1 h 3\d min/) // The clock goes on meanwhile.
  await expect(next).toContainText('Kaltes Ufer')
  await expect(next.getByRole('link', { name: 'Open in Maps' })).toHaveAttribute('href', /Pier/)
  await expect(page.getByText('2 stops, in order')).toBeVisible()
  await expect(page.getByText('Today · 18:30')).toBeVisible()
  await expectAccessible(page)

  await page.clock.runFor(40 * 60_000)
  await expect(next).toContainText(/in 5\d min/)
  const shown = () =>
    page.evaluate(async () => {
      const worker = await navigator.serviceWorker.getRegistration('/calendar-sw-scope/')
      return (await worker?.getNotifications())?.map(({ title, body }) => `${title}. ${body}`)
    })
  // Only what was shown loses its copy. Asked while it appears, the browser would forget the notification.
  await expect.poll(copies).toBe(0)
  expect(await shown()).toEqual(['Time to leave: Kaltes Ufer. Call 06:45 at Pier 3, Hamburg'])
})
