/*
 * Measures what a first visit has to download before its heading shows, in two languages, and how
 * fast later visits show the dashboard with and without a network. Response bodies are collected
 * while the page loads, and afterwards only those requested before the heading was noted are
 * counted. The English context stays open, as the repeat visits depend on what the first one left
 * in it.
 */
import { gzipSync } from 'node:zlib'
import type { Browser } from '@playwright/test'
import { noteHeading } from './support/noteHeading'
import { address, type Figure, median, withBuiltApp } from './support/serve'

const filesUntilShown = () => {
  // Without an entry of that name the limit is infinite, so every resource counts instead of none.
  const shown = performance.getEntriesByName('shown')[0]?.startTime ?? Number.POSITIVE_INFINITY
  return performance
    .getEntriesByType('resource')
    .filter(({ startTime }) => startTime < shown)
    .map(({ name }) => new URL(name).pathname)
}

/** Opens a page with an empty cache; answers it, and the code and texts that it took, with their kB. */
export async function visitFirst(browser: Browser, locale: string, path = '') {
  const context = await browser.newContext({ locale })
  const page = await context.newPage()
  await page.addInitScript(noteHeading)
  const bodies = new Map<string, Promise<Buffer>>()
  page.on('response', (response) => {
    const { pathname } = new URL(response.url())
    if (!/^\/assets\/.*\.(js|json)$/.test(pathname) || bodies.has(pathname)) return
    // The promise is stored at once, so a second response for the same path is ignored even while
    // the first is still being read. A body that can't be read counts as empty and doesn't fail
    // the whole visit.
    bodies.set(
      pathname,
      response.body().catch(() => Buffer.of()),
    )
  })
  await page.goto(address + path)
  await page.getByRole('heading', { level: 1 }).waitFor()
  const files = await page.evaluate(filesUntilShown)
  const taken = await Promise.all([...new Set(files)].map((file) => bodies.get(file) ?? Buffer.of()))
  // An empty body adds 0. Compressed, it would still add the bytes of the gzip header and trailer.
  const bytes = taken.reduce((sum, body) => sum + (body.length && gzipSync(body).length), 0)
  return { context, page, taken, kilobytes: bytes / 1000 }
}

/** What a first visit of the dashboard downloads, and how soon a repeat visit shows it. */
export const run = (): Promise<Figure[]> =>
  withBuiltApp(async (browser) => {
    const german = await visitFirst(browser, 'de-DE')
    await german.context.close()
    const { context, page, kilobytes } = await visitFirst(browser, 'en-US')
    // Offline visits need an active service worker. The registration is mapped to undefined
    // because it can't be passed out of the page.
    await page.evaluate(() => navigator.serviceWorker.ready.then(() => undefined))

    const visit = async () => {
      const start = performance.now()
      // Returns as soon as the navigation is committed, so the wait for the heading decides when
      // the time ends.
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
