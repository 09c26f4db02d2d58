import { gzipSync } from 'node:zlib'
import type { Browser } from '@playwright/test'
import { address, type Figure, median, withBuiltApp } from './support/serve'

/** Opens the dashboard with an empty cache; answers the page and how many kB of code and texts that took. */
async function visitFirst(browser: Browser, locale: string) {
  const context = await browser.newContext({ locale })
  const page = await context.newPage()
  const files = new Map<string, number>()
  let isShown = false
  page.on('response', async (response) => {
    const { pathname } = new URL(response.url())
    if (isShown || !/^\/assets\/.*\.(js|json)$/.test(pathname)) return
    const body = await response.body().catch(() => null)
    if (body) files.set(pathname, gzipSync(body).length)
  })
  await page.goto(address)
  await page.getByRole('heading', { level: 1 }).waitFor()
  isShown = true
  await page.evaluate(() => navigator.serviceWorker.ready.then(() => undefined))
  return { context, page, kilobytes: [...files.values()].reduce((sum, size) => sum + size, 0) / 1000 }
}

/** What a first visit of the dashboard downloads, and how soon a repeat visit shows it. */
export const run = (): Promise<Figure[]> =>
  withBuiltApp(async (browser) => {
    const german = await visitFirst(browser, 'de-DE')
    await german.context.close()
    const { context, page, kilobytes } = await visitFirst(browser, 'en-US')

    const visit = async () => {
      const start = performance.now()
      await page.goto(address, { waitUntil: 'commit' })
      await page.getByRole('heading', { level: 1 }).waitFor()
      return performance.now() - start
    }
    const online: number[] = []
    for (let round = 0; round < 5; round++) online.push(await visit())
    await context.setOffline(true)
    const offline: number[] = []
    for (let round = 0; round < 5; round++) offline.push(await visit())
    const size = { unit: 'kB', target: 250 }
    return [
      { name: 'code and texts of the first visit, gzipped', value: kilobytes, ...size },
      { name: 'the same in German', value: german.kilobytes, ...size, target: 255 },
      { name: 'repeat visit shows the dashboard', value: median(online), unit: 'ms', target: 1000 },
      { name: 'the same offline', value: median(offline), unit: 'ms', target: 1000 },
    ]
  })
