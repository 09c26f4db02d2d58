import type { Browser, Page } from '@playwright/test'
import { createAccount } from '../e2e/support/account'
import { arrive } from '../e2e/support/people'
import { seedState } from '../e2e/support/seed'
import { largeState, sampleState } from '../test/sampleState'
import { address, type Figure, median, withBuiltApp } from './support/serve'
import { watchPauses } from './support/watchPauses'

const edits = 9
const hourMs = 3_600_000
const stepMs = 5000

/** Visits the dashboard until all is synced; answers how long that takes and the longest pause of the page. */
async function measureSync(page: Page): Promise<{ seconds: number; pause: number }> {
  await page.goto('/', { waitUntil: 'commit' })
  await page.getByRole('heading', { level: 1 }).waitFor()
  const start = performance.now()
  await page.evaluate(`globalThis.pauses = (${watchPauses})()`)
  await page.locator('.ui-sync', { hasText: 'Synced' }).waitFor({ timeout: 120_000 })
  const seconds = (performance.now() - start) / 1000
  return { seconds, pause: await page.evaluate<number>('pauses.stop()') }
}

const quantityOf = (page: Page) => page.getByRole('row').filter({ hasText: 'Item 1.1' }).first()

/** From a key on one device to the picture on the other, and what it uploads. */
async function measureEdits(from: Page, to: Page): Promise<{ seconds: number; kilobytes: number }> {
  for (const page of [from, to]) {
    await page.goto('/project/kaltes-ufer?tab=gear-list')
    await quantityOf(page).waitFor()
  }
  let bytes = 0
  from.on('requestfinished', async (request) => {
    if (!request.url().includes('apply_sync_batch')) return
    bytes += Number((await request.allHeaders())['content-length'])
  })
  const times: number[] = []
  for (let edit = 0; edit < edits; edit++) {
    await from.waitForTimeout(5500) // the same record travels every 5 s at most
    await quantityOf(from).focus()
    await from.keyboard.press(String((edit % 8) + 2), { delay: 70 }) // as a person, not as a hand scanner
    const start = performance.now()
    await from.keyboard.press('Enter')
    await quantityOf(to)
      .getByText(`${(edit % 8) + 2}×`)
      .waitFor()
    times.push((performance.now() - start) / 1000)
  }
  return { seconds: median(times), kilobytes: bytes / edits / 1000 }
}

/** Turns the clock of a page on by an hour; answers for how long the page computes meanwhile. */
async function passHour(page: Page): Promise<number> {
  const devtools = await page.context().newCDPSession(page)
  await devtools.send('Performance.enable')
  const worked = async () => {
    const { metrics } = await devtools.send('Performance.getMetrics')
    const time = metrics.find(({ name }) => name === 'ThreadTime')
    if (!time) throw new Error('The browser no longer tells its ThreadTime')
    return time.value
  }
  const before = await worked()
  for (let passed = 0; passed < hourMs; passed += stepMs) {
    await page.clock.runFor(stepMs)
    await page.waitForTimeout(50) // for answers
  }
  return (await worked()) - before
}

/**
 * What a synced page does in an hour in which nobody touches it, beyond an empty page: turning the clock takes time in
 * both. It has few records, or it would still be busy with the first backups of all projects.
 */
async function measureRest(browser: Browser): Promise<{ requests: number; seconds: number }> {
  const empty = await browser.newPage()
  await empty.clock.install()
  await empty.goto('about:blank')
  const clock = await passHour(empty)
  await empty.close()

  const { page } = await arrive(browser, address)
  await page.clock.install()
  await seedState(page, sampleState(1))
  await measureSync(page)
  await page.waitForTimeout(5000)
  let requests = 0
  page.on('request', (request) => {
    // The application itself is on the device; only here nothing may serve it from there.
    if (!request.url().includes('/assets/')) requests += 1
  })
  const seconds = (await passHour(page)) - clock
  await page.context().close()
  return { requests, seconds }
}

/** The records of one person on two devices: 200 projects with 300 rows each. */
export const run = (): Promise<Figure[]> =>
  withBuiltApp(async (browser) => {
    const account = createAccount(address)
    const { page: laptop } = await arrive(browser, address, account)
    await seedState(laptop, largeState())
    const upload = await measureSync(laptop)
    const { page: phone } = await arrive(browser, address, account)
    const download = await measureSync(phone)
    const found = await phone
      .getByRole('main')
      .getByRole('link', { name: /Kaltes Ufer/ })
      .count()
    if (!found) throw new Error('The new device lacks a project')
    const edit = await measureEdits(laptop, phone)
    await laptop.context().close()
    await phone.context().close()
    const rest = await measureRest(browser)
    return [
      { name: 'everything is uploaded', value: upload.seconds, unit: 's', target: 10 },
      { name: 'meanwhile the page pauses', value: upload.pause, unit: 'ms', target: 50 },
      { name: 'a new device has everything', value: download.seconds, unit: 's', target: 10 },
      { name: 'meanwhile it pauses', value: download.pause, unit: 'ms', target: 50 },
      { name: 'an edit stands on the other device', value: edit.seconds, unit: 's', target: 1 },
      { name: 'an edit uploads', value: edit.kilobytes, unit: 'kB', target: 3 },
      { name: 'requests of an idle hour', value: rest.requests, unit: '', target: 10 },
      { name: 'computing of an idle hour', value: rest.seconds, unit: 's', target: 1 },
    ]
  })
