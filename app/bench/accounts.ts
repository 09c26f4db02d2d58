import type { Browser, Page } from '@playwright/test'
import { address, type Figure, median, withBuiltApp } from './support/serve'

const rounds = 7
const session = {
  access_token: `h.${Buffer.from('{"aal":"aal1"}').toString('base64')}.s`,
  refresh_token: 'r',
  expires_at: 4_000_000_000,
  user: { id: 'u1', email: 'mira@example.org', user_metadata: { displayName: 'Mira Vehling' }, factors: [] },
}

const signIn = (page: Page) =>
  page.evaluate(
    (text) =>
      new Promise<void>((resolve) => {
        const opening = indexedDB.open('rigsheet-session')
        opening.onsuccess = () => {
          const change = opening.result.transaction('tokens', 'readwrite')
          change.objectStore('tokens').put(text, 'kelvora-session')
          change.oncomplete = () => resolve(opening.result.close())
        }
      }),
    JSON.stringify(session),
  )

interface Device {
  page: Page
  /** How the frame names whoever is signed in, or the way to sign in. */
  name: string
}

async function openDevice(browser: Browser, name: string): Promise<Device> {
  const page = await (await browser.newContext()).newPage()
  await page.goto(address)
  await page.evaluate(() => navigator.serviceWorker.ready.then(() => undefined))
  return { page, name }
}

async function visit({ page, name }: Device) {
  await page.goto('about:blank')
  await page.waitForTimeout(500) // What the last visit began is over by then.
  const start = performance.now()
  await page.goto(address, { waitUntil: 'commit' })
  await page.getByRole('heading', { level: 1 }).waitFor()
  const shown = performance.now() - start
  await page.getByRole('link', { name, exact: true }).waitFor()
  return { shown, named: performance.now() - start - shown }
}

/** In turns, so that other work on the machine delays both alike. */
async function compare(without: Device, signedIn: Device) {
  const later: number[] = []
  const named: number[] = []
  for (let round = 0; round < rounds; round++) {
    const plain = await visit(without)
    const own = await visit(signedIn)
    later.push(own.shown - plain.shown)
    named.push(own.named)
  }
  return { later: median(later), named: median(named) }
}

async function countRequests(browser: Browser): Promise<number> {
  const context = await browser.newContext({ serviceWorkers: 'block' })
  const page = await context.newPage()
  let count = 0
  page.on('request', (request) => {
    const { pathname } = new URL(request.url())
    if (pathname === '/api/line') return // What whoever runs the server tells everybody.
    if (/^\/(api|auth|rest|storage|functions|realtime)\/|createBackendClient|account/i.test(pathname)) count++
  })
  await page.goto(address)
  await page.waitForTimeout(4000) // also what idle time brings
  await context.close()
  return count
}

/** What an account costs: nothing for people without one, and hardly any time for the others. */
export const run = (): Promise<Figure[]> =>
  withBuiltApp(async (browser) => {
    const asked = await countRequests(browser)
    const without = await openDevice(browser, 'Sign In')
    const signedIn = await openDevice(browser, 'Mira Vehling')
    await signIn(signedIn.page)
    await compare(without, signedIn) // The first visits take longer, whoever comes.
    const online = await compare(without, signedIn)
    for (const { page } of [without, signedIn]) await page.context().setOffline(true)
    const offline = await compare(without, signedIn)
    const later = { unit: 'ms', target: 50 }
    return [
      { name: 'requests for accounts while signed out', value: asked, unit: '', target: 0 },
      { name: 'signed in, the dashboard shows later by', value: online.later, ...later },
      { name: 'the same offline', value: offline.later, ...later },
      { name: 'the name follows the dashboard after', value: online.named, unit: 'ms', target: 100 },
    ]
  })
