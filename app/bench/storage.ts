/*
 * Measures storage from two sides: the storage service alone on a bench page, then the start of
 * the whole built application. The bench page is driven by calls written as strings, and their
 * answers carry a duration and a pause from which the figures are drawn. The calls build on each
 * other: the project data has to be filled in before it can be loaded, edited and backed up.
 */
import { seedState } from '../e2e/support/seed'
import { largeState } from '../test/sampleState'
import { withBenchPage } from './support/benchPage'
import { noteHeading } from './support/noteHeading'
import { address as appAddress, type Figure, median, withBuiltApp } from './support/serve'
import type { Measured } from './support/storagePage/page'

const edits = 15
const loads = 5

/** Saving, loading and backing up 200 projects with 300 rows each. */
export async function run(): Promise<Figure[]> {
  return [...(await measureService()), await measureStart()]
}

/** Until the application shows its first page with all of it in memory. */
const measureStart = (): Promise<Figure> =>
  withBuiltApp(async (browser) => {
    // All visits share this one context, so what the first one stored is there for the later ones.
    const context = await browser.newContext({ baseURL: appAddress, locale: 'en-US' })
    const page = await context.newPage()
    await seedState(page, largeState())
    // An init script runs again on every navigation, before the page's own scripts, so each visit
    // gets a fresh "shown" entry.
    await page.addInitScript(noteHeading)
    const visit = async () => {
      // Somebody opens the application. To put away the page of the round before would count as part of it.
      await page.goto('about:blank')
      await page.waitForTimeout(500)
      await page.goto('/')
      await page.getByRole('heading', { level: 1 }).waitFor()
      return page.evaluate(() => {
        const [mark] = performance.getEntriesByName('shown')
        if (!mark) throw new Error('The heading was not noticed')
        // startTime counts from the start of the navigation within the page, so it does not matter
        // how late waitFor() noticed the heading.
        return mark.startTime
      })
    }
    await visit()
    // The first visit writes the older layout anew, and fetches the offline copy.
    await page.evaluate(() => navigator.serviceWorker.ready.then(() => undefined))
    await page.waitForTimeout(3000)
    const times: number[] = []
    for (let round = 0; round < loads; round++) times.push(await visit())
    return { name: 'the dashboard stands', value: median(times), unit: 'ms', target: 1000 }
  })

const measureService = (): Promise<Figure[]> =>
  withBenchPage('storagePage', async (page, address) => {
    const measure = (call: string) => page.evaluate<Measured>(call)
    await measure('load()')
    const filled = await measure('fill(200, 300)')
    const loading: number[] = []
    for (let round = 0; round < loads; round++) {
      // A new navigation empties the page's memory, so load() has to fetch everything from storage
      // again.
      await page.goto(address)
      loading.push((await measure('load()')).duration)
    }
    // Projects count from 0, so 199 is the last of the 200 that were filled in.
    if (!(await page.evaluate('rowName(199)'))) throw new Error('Not every project was kept')
    const saved: Measured[] = []
    for (let index = 0; index < edits; index++) saved.push(await measure(`edit(${index}, 'Renamed')`))
    // Comes after the plain edits, so that their figures are taken without the long shoot.
    await measure('startLongShoot()')
    const logged: Measured[] = []
    for (let index = 0; index < edits; index++) logged.push(await measure(`logTake('new ${index}')`))
    const zipped = await measure('exportZip()')
    return [
      {
        name: 'one edit blocks the page',
        value: median(saved.map(({ pause }) => pause)),
        unit: 'ms',
        target: 10,
      },
      {
        name: 'a new take blocks the page, beside 40 call sheets and 2,000 takes',
        value: median(logged.map(({ pause }) => pause)),
        unit: 'ms',
        target: 10,
      },
      { name: 'one edit is written', value: median(saved.map(({ duration }) => duration)), unit: 'ms' },
      { name: 'everything is loaded', value: median(loading), unit: 'ms', target: 700 },
      { name: 'everything written at once blocks the page', value: filled.pause, unit: 'ms', target: 50 },
      { name: 'a full backup as a ZIP blocks the page', value: zipped.pause, unit: 'ms', target: 50 },
      { name: 'a full backup as a ZIP', value: zipped.duration, unit: 'ms' },
    ]
  })
