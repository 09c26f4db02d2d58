import { gzipSync } from 'node:zlib'
import { address, type Figure, median, withBuiltApp } from './support/serve'

/** What a first visit of the dashboard downloads, and how soon a repeat visit shows it. */
export const run = (): Promise<Figure[]> =>
  withBuiltApp(async (browser) => {
    const context = await browser.newContext({ locale: 'en-US' })
    const page = await context.newPage()
    const scripts = new Map<string, number>()
    let heading = 0
    page.on('response', async (response) => {
      if (heading || !/\.js$/.test(new URL(response.url()).pathname)) return
      const body = await response.body().catch(() => null)
      if (body && !response.url().endsWith('/sw.js')) scripts.set(response.url(), gzipSync(body).length)
    })
    await page.goto(address)
    await page.getByRole('heading', { level: 1 }).waitFor()
    heading = performance.now()
    await page.evaluate(() => navigator.serviceWorker.ready.then(() => undefined))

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
    const kilobytes = [...scripts.values()].reduce((sum, size) => sum + size, 0) / 1000
    return [
      { name: 'JavaScript of the first visit, gzipped', value: kilobytes, unit: 'kB', target: 300 },
      { name: 'repeat visit shows the dashboard', value: median(online), unit: 'ms', target: 1000 },
      { name: 'the same offline', value: median(offline), unit: 'ms', target: 1000 },
    ]
  })
