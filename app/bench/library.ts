import type { Browser, Page } from '@playwright/test'
import { seedState } from '../e2e/support/seed'
import { sampleState } from '../test/sampleState'
import { measureChange } from './support/measureChange'
import { address, type Figure, median, withBuiltApp } from './support/serve'

const copies = 3 // about 5,000 devices
const queries = ['smallhd cine 7', 'tilta']
const rounds = 5

/** The device library with 5,000 devices: searching, filtering, scrolling. */
export const run = (): Promise<Figure[]> =>
  withBuiltApp(async (browser) => {
    const page = await openWithManyDevices(browser)
    await page.goto('/device-library')
    await page.getByRole('row', { name: 'ALEXA 35' }).first().waitFor()
    await page.waitForTimeout(1000)

    const search = page.getByRole('searchbox')
    // By what stands in the field: each text in every round.
    const keystrokes = new Map<string, number[]>()
    for (let round = 0; round < rounds; round++) {
      for (const query of queries) {
        await search.fill('')
        await page.waitForTimeout(300)
        for (const [index, letter] of [...query].entries()) {
          const text = query.slice(0, index + 1)
          const time = await measureChange(page, () => page.keyboard.type(letter))
          keystrokes.set(text, [...(keystrokes.get(text) ?? []), time])
        }
      }
    }
    const slowest = Math.max(...[...keystrokes.values()].map(median))
    // A typing error is looked for among all words.
    await search.fill('smalhd cin')
    const mistyped = await measureChange(page, () => page.keyboard.type('e'))
    await search.fill('')

    const category = page.getByRole('navigation', { name: 'Categories' }).getByRole('button')
    const filters: number[] = []
    for (const name of ['Lenses', 'All devices', 'Monitors', 'All devices'])
      filters.push(await measureChange(page, () => category.filter({ hasText: name }).first().click()))
    const frames = await scroll(page)
    const slowFrame = frames.toSorted((a, b) => a - b)[Math.floor(frames.length * 0.95)] ?? 0
    const openings = await openPicker(page)
    return [
      {
        name: 'a keystroke shows its result',
        value: median([...keystrokes.values()].flat()),
        unit: 'ms',
        target: 50,
      },
      { name: 'the slowest of them', value: slowest, unit: 'ms', target: 50 },
      { name: 'a mistyped word shows its result', value: mistyped, unit: 'ms', target: 100 },
      { name: 'another category is shown', value: median(filters), unit: 'ms', target: 100 },
      { name: 'work for one frame while scrolling', value: median(frames), unit: 'ms' },
      { name: 'the same for 95 of 100 frames', value: slowFrame, unit: 'ms', target: 16 },
      { name: 'the dialog for picking opens', value: median(openings), unit: 'ms', target: 100 },
    ]
  })

/** From the press on a gear list until the first devices are there. */
async function openPicker(page: Page): Promise<number[]> {
  await seedState(page, sampleState(1))
  await page.goto('/project/kaltes-ufer?tab=gear-list')
  const button = page.getByRole('button', { name: 'Add multiple' }).first()
  await button.waitFor()
  await page.waitForTimeout(2000) // the catalogue is read when the page has nothing better to do
  const times: number[] = []
  for (let round = 0; round < 6; round++) {
    const time = await button.evaluate(async (element: HTMLElement) => {
      const start = performance.now()
      element.click()
      while (!document.querySelector('.ui-picker .row')) await new Promise(requestAnimationFrame)
      return performance.now() - start
    })
    // The first press also fetches the dialog's code.
    if (round > 0) times.push(time)
    await page.keyboard.press('Escape')
    await page.waitForTimeout(300)
  }
  return times
}

type Table = Record<string, unknown>
const isTable = (value: unknown): value is Table =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

/** The same devices several times, under other names and ids. */
function multiply(table: Table): Table {
  const result: Table = {}
  for (const [key, value] of Object.entries(table)) {
    if (!isTable(value) || typeof value.id !== 'string') {
      result[key] = isTable(value) ? multiply(value) : value
      continue
    }
    for (let copy = 0; copy < copies; copy++) {
      const name = copy ? `${key} Mk ${copy + 1}` : key
      result[name] = { ...value, name, id: `${value.id}-${copy}` }
    }
  }
  return result
}

/** A page whose catalogue has about 5,000 devices. */
export async function openWithManyDevices(browser: Browser): Promise<Page> {
  // Otherwise the service worker would answer with the catalogue as it is.
  const context = await browser.newContext({ baseURL: address, locale: 'en-US', serviceWorkers: 'block' })
  const page = await context.newPage()
  await page.route('**/data/device-catalog.json', async (route) => {
    const catalog = await (await route.fetch()).json()
    await route.fulfill({ json: multiply(catalog) })
  })
  return page
}

/** How long the page works for each frame of a quick scroll through the whole list. */
const scroll = (page: Page): Promise<number[]> =>
  page.evaluate(async () => {
    const times: number[] = []
    for (let frame = 0; frame < 120; frame++) {
      await new Promise<void>((resolve) => {
        requestAnimationFrame(() => {
          const start = performance.now()
          scrollBy(0, 240)
          const channel = new MessageChannel()
          channel.port1.onmessage = () => {
            times.push(performance.now() - start)
            resolve()
          }
          channel.port2.postMessage(null)
        })
      })
    }
    return times
  })
