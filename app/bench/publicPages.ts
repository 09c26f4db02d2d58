/*
 * Compares how soon the landing page and the application's own first page show a heading on a slow
 * phone. Each visit gets a fresh browser context, with network and processor slowed before the
 * page is opened. A script inside the page marks the moment, and the medians of both pages become
 * a percentage and a time.
 */
import type { Browser } from '@playwright/test'
import { address, type Figure, median, withBuiltApp } from './support/serve'

const rounds = 5

/** Opens a page for the first time on a slow phone, and answers when its heading was painted. */
async function timeHeading(browser: Browser, path: string): Promise<number> {
  // A new context has an empty cache and no stored data, which makes each visit a first one.
  const context = await browser.newContext({ viewport: { width: 390, height: 844 }, isMobile: true })
  const page = await context.newPage()
  const devTools = await context.newCDPSession(page)
  await devTools.send('Network.enable')
  // 1.6 megabits per second, as the protocol wants bytes: 200,000 of them. The latency below is in
  // milliseconds.
  const bytesPerSecond = 1.6e6 / 8
  await devTools.send('Network.emulateNetworkConditions', {
    offline: false,
    latency: 150,
    downloadThroughput: bytesPerSecond,
    uploadThroughput: bytesPerSecond,
  })
  await devTools.send('Emulation.setCPUThrottlingRate', { rate: 4 })
  // Runs before the page's own scripts. It looks again with each frame until a heading has a
  // height; one that is present but not displayed has none and doesn't count.
  await page.addInitScript(() => {
    const look = () => {
      if (document.querySelector('h1')?.getBoundingClientRect().height) performance.mark('shown')
      else requestAnimationFrame(look)
    }
    look()
  })
  // Returns once the answer begins to arrive instead of waiting for everything to load; the mark
  // decides when the visit is over.
  await page.goto(address + path, { waitUntil: 'commit' })
  await page.waitForFunction(() => performance.getEntriesByName('shown').length > 0)
  // The start time of a mark counts from the start of the navigation, so the delays of the slowed
  // network are included.
  const shown = await page.evaluate(() => performance.getEntriesByName('shown')[0]?.startTime ?? 0)
  await context.close()
  return shown
}

/** What a stranger on a slow phone waits for, beside the application's own first page. */
export const run = (): Promise<Figure[]> =>
  withBuiltApp(async (browser) => {
    const times: Record<string, number[]> = { '/landing': [], '/': [] }
    for (let round = 0; round < rounds; round++) {
      // The pages take turns within a round, so a machine that gets slower or faster affects both
      // alike.
      for (const [path, found] of Object.entries(times)) found.push(await timeHeading(browser, path))
    }
    // Values come in the order in which the paths were written above, so the landing page has to
    // stay first. Medians of 600 and 2,400 ms would give 25 %.
    const [landing = 0, application = 0] = Object.values(times).map(median)
    return [
      {
        name: 'heading of the landing page on a slow phone, of the time that the application needs',
        value: (100 * landing) / application,
        unit: '%',
        target: 33,
      },
      { name: 'the same in time', value: landing, unit: 'ms' },
    ]
  })
