/*
 * Measures what it costs two people to work on one project: first the three-way merge alone in
 * this process, then edits, locks and traffic between two browser pages on the built application.
 * openTogether seeds a project, shares it and opens it for both, and timeEdits and weighEdits each
 * call it with a project of their own. Traffic is gathered by listeners that add to a plain
 * object, so a count starts when countTraffic is called. The measurements run one after another,
 * so that none slows the next.
 */
import { randomUUID } from 'node:crypto'
import type { Browser, Page } from '@playwright/test'
import { accept, arrive, invite } from '../e2e/support/people'
import { seedState } from '../e2e/support/seed'
import { generateThreeWayMerge } from '../src/data/merge'
import type { Project } from '../src/types'
import { largeState } from '../test/sampleState'
import { address, type Figure, median, withBuiltApp } from './support/serve'
import { longShoot } from './support/storagePage/longShoot'

/**
 * The figure "the slowest of 50" has this number written out in its name, so the two change
 * together.
 */
const edits = 50
const idleMs = 60_000

const withRows = (rows: number) => largeState(1, rows).projects?.[0] as Project

/**
 * hasText also matches part of a text, so a row such as "Item 1.10" passes the filter too. first()
 * settles on the topmost match, because focus() and waitFor() refuse a locator that finds several.
 */
const row = (page: Page) => page.getByRole('row').filter({ hasText: 'Item 1.1' }).first()

async function setQuantity(page: Page, quantity: number) {
  await row(page).focus()
  // press() takes the name of one key, so the quantity has to be a single digit. The delay is the
  // time between key down and key up.
  await page.keyboard.press(String(quantity), { delay: 70 }) // as a person, not as a hand scanner
  await page.keyboard.press('Enter')
}

/** Two people with their gear list open. Each time another id: a shared project belongs to whoever shared it first. */
async function openTogether(browser: Browser, project: Project) {
  const { page: mira } = await arrive(browser, address)
  const { page: ivo, email } = await arrive(browser, address)
  const id = randomUUID()
  await seedState(mira, { projects: [{ ...project, id }] })
  await mira.goto(`/project/${id}?tab=gear-list`)
  // The project came in through this page alone, so the invitation waits until the page reports it
  // as synced. The long limit leaves room for the large project of weighEdits.
  await mira.locator('.ui-sync').getByText('Synced').waitFor({ timeout: 120_000 })
  await invite(mira, email)
  await accept(ivo, `/project/${id}?tab=gear-list`)
  await row(ivo).waitFor()
  return [mira, ivo] as const
}

/** All that a page and the server tell each other. */
function countTraffic(page: Page) {
  // The caller gets the very object that the listeners write to. It can read the sums later or set
  // them back to 0, as weigh does.
  const traffic = { bytes: 0, writes: 0 }
  page.on('response', async (response) => {
    const request = response.request()
    const { 'content-length': sent = 0 } = await request.allHeaders()
    // body() rejects for some responses, such as redirects. The catch keeps that inside this
    // listener, whose promise nobody awaits.
    traffic.bytes += Number(sent) + (await response.body().catch(() => '')).length
    if (request.url().includes('update_project_snapshot')) traffic.writes += 1
  })
  page.on('websocket', (socket) => {
    const count = ({ payload }: { payload: string | Buffer }) => {
      traffic.bytes += payload.length
    }
    socket.on('framesent', count)
    socket.on('framereceived', count)
  })
  return traffic
}

/** 300 rows: how soon an edit and a lock show on the other side. */
async function timeEdits(browser: Browser): Promise<Figure[]> {
  const [mira, ivo] = await openTogether(browser, withRows(300))
  const times: number[] = []
  for (let edit = 0; edit < edits; edit++) {
    // Runs from 2 to 9 and starts over: edit 0 gives 2, edit 7 gives 9, edit 8 gives 2 again. It
    // stays one key, and two edits in a row differ, so the wait below cannot be met by the
    // quantity of the round before.
    const quantity = (edit % 8) + 2
    await row(mira).focus()
    await mira.keyboard.press(String(quantity), { delay: 70 }) // as a person, not as a hand scanner
    // The clock starts after the digit, so the 70 ms of its key press are not part of the figure.
    const start = performance.now()
    await mira.keyboard.press('Enter')
    await row(ivo).getByText(`${quantity}×`).waitFor()
    times.push(performance.now() - start)
  }
  const locks: number[] = []
  for (let edit = 0; edit < 10; edit++) {
    const badge = row(ivo).getByTestId('locked-field-badge')
    const start = performance.now()
    await row(mira).press('Enter')
    await badge.waitFor()
    locks.push(performance.now() - start)
    await mira.keyboard.press('Escape')
    // A badge still standing would meet the next round's wait at once.
    await badge.waitFor({ state: 'detached' })
    await mira.waitForTimeout(100) // Sooner, the next key would count as a hand scanner's.
  }
  await mira.waitForTimeout(5000)
  // Counting starts only now, after five seconds for the last edits to settle, so it covers
  // nothing but the idle minute.
  const traffic = [countTraffic(mira), countTraffic(ivo)]
  await mira.waitForTimeout(idleMs)
  return [
    { name: 'a quantity shows on the other side', value: median(times), unit: 'ms', target: 1000 },
    { name: 'the slowest of 50', value: Math.max(...times), unit: 'ms', target: 2000 },
    { name: 'a field shows as locked', value: median(locks), unit: 'ms', target: 500 },
    {
      name: 'writes of two pages in a quiet minute',
      value: traffic.reduce((sum, { writes }) => sum + writes, 0),
      unit: '',
      target: 0,
    },
  ]
}

/** Near the end of a long shoot, with 40 call sheets and 2,000 takes. */
async function weighEdits(browser: Browser): Promise<Figure[]> {
  const { cameraLogs = [], callSheets } = longShoot()
  // The notes are what makes the takes heavy: "ok" becomes "ok. " forty times over, 160
  // characters.
  const project = {
    ...withRows(300),
    callSheets,
    cameraLogs: cameraLogs.map((take) => ({ ...take, notes: `${take.notes}. `.repeat(40) })),
  }
  const [mira, ivo] = await openTogether(browser, project)
  await mira.waitForTimeout(5000)
  const traffic = [countTraffic(mira), countTraffic(ivo)]
  const weigh = async (name: string, edit: () => Promise<unknown>): Promise<Figure> => {
    // The listeners stay on their pages through a navigation and keep adding, so each weighing
    // starts from zero.
    for (const one of traffic) one.bytes = 0
    await edit()
    await mira.waitForTimeout(3000)
    // The heavier of the two pages counts, not their sum: 150,000 and 90,000 bytes give 150 kB.
    return { name, value: Math.max(...traffic.map(({ bytes }) => bytes)) / 1000, unit: 'kB', target: 200 }
  }
  const figures = [
    { name: 'a project near the end of its shoot', value: JSON.stringify(project).length / 1e6, unit: 'MB' },
    await weigh('its next quantity, for each person', async () => {
      await setQuantity(mira, 9)
      await row(ivo).getByText('9×').waitFor()
    }),
  ]
  // A locator searches only when it is used, so it can be made before the page shows the button.
  const nextTake = mira.getByRole('button', { name: /^Log take/ })
  for (const page of [mira, ivo]) await page.goto(page.url().replace('gear-list', 'camera-logs'))
  await nextTake.waitFor()
  await mira.waitForTimeout(5000)
  figures.push(await weigh('its next take, for each person', () => nextTake.click()))
  return figures
}

/** Both sides have changed every tenth row or so. */
function timeMerge(rows: number, changed: number): number {
  const base = withRows(rows)
  // One side takes the even places of a category and the other the odd ones, so no item is changed
  // by both. With changed = 30 the condition is floor(place / 2) < 3: places 0, 2 and 4 for mine,
  // 1, 3 and 5 for theirs, in each category.
  const edited = (from: number, notes: string): Project => ({
    ...base,
    categories: base.categories.map((category, index) => ({
      ...category,
      items: category.items.map((item, place) =>
        place % 2 === from && Math.floor(place / 2) < changed / 10
          ? { ...item, notes: `${notes} ${index}` }
          : item,
      ),
    })),
  })
  const mine = edited(0, 'mine')
  const theirs = edited(1, 'theirs')
  const times = Array.from({ length: 40 }, () => {
    const start = performance.now()
    generateThreeWayMerge(base, mine, theirs)
    return performance.now() - start
  })
  return median(times)
}

/** Two people on one project. */
export const run = (): Promise<Figure[]> =>
  withBuiltApp(async (browser) => [
    { name: 'merging 300 rows', value: timeMerge(300, 30), unit: 'ms', target: 16 },
    { name: 'merging 2,000 rows with 100 edits each', value: timeMerge(2000, 100), unit: 'ms', target: 100 },
    ...(await timeEdits(browser)),
    ...(await weighEdits(browser)),
  ])
