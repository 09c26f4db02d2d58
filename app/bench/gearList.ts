import type { Page } from '@playwright/test'
import { seedState } from '../e2e/support/seed'
import { largeState } from '../test/sampleState'
import { address, type Figure, median, withBuiltApp } from './support/serve'
import { timeKey } from './support/timeKey'

const rows = 2000
const query = 'item 7.19'

/** Scrolls through the whole list, eight screens a second, and answers how long each frame took. */
const scrollThrough = (page: Page): Promise<number[]> =>
  page.evaluate(async () => {
    const nextFrame = () => new Promise<number>((resolve) => requestAnimationFrame(resolve))
    const frames: number[] = []
    const steps = (document.documentElement.scrollHeight - window.innerHeight) / 120
    let before = await nextFrame()
    for (let step = 0; step < steps; step++) {
      window.scrollBy(0, 120)
      const now = await nextFrame()
      frames.push(now - before)
      before = now
    }
    return frames
  })

/** From a press of a key until the rows answer this search, painted. */
async function timeSearch(page: Page, key: string, query: string): Promise<number> {
  // A handle, so that the page listens before the key is pressed.
  const timing = await page.evaluateHandle((query) => {
    const shown = new Promise<number>((resolve) => {
      const listen = ({ timeStamp }: KeyboardEvent) => {
        const look = () => {
          if (document.querySelector<HTMLElement>('[data-query]')?.dataset.query !== query)
            requestAnimationFrame(look)
          // By the next task the frame is painted.
          else setTimeout(() => resolve(performance.now() - timeStamp))
        }
        requestAnimationFrame(look)
      }
      window.addEventListener('keydown', listen, { capture: true, once: true })
    })
    return { shown }
  }, query)
  await page.keyboard.press(key)
  return timing.evaluate(({ shown }) => shown)
}

/** The gear list of a series: scrolling, a typed quantity, the search. */
export const run = (): Promise<Figure[]> =>
  withBuiltApp(async (browser) => {
    const page = await browser.newPage({ viewport: { width: 1440, height: 900 }, baseURL: address })
    await seedState(page, largeState(1, rows))
    await page.goto('/project/kaltes-ufer?tab=gear-list')
    await page.locator('.gear-row').first().waitFor()
    await page.waitForTimeout(1500)

    const dropped: number[] = []
    for (let round = 0; round < 3; round++) {
      const frames = await scrollThrough(page)
      dropped.push(frames.filter((time) => time > 25).length)
      await page.evaluate(() => window.scrollTo(0, 0))
    }

    const quantities: number[] = []
    await page.locator('[data-row-id]').first().focus()
    for (const quantity of [7, 8, 9, 6, 5, 4, 3]) {
      await page.keyboard.press('Enter')
      await page.waitForTimeout(200) // what opens the field is not the work of the digit
      quantities.push(await timeKey(page, String(quantity), ['input.qty']))
      await page.keyboard.press('Enter')
      await page.waitForTimeout(200)
    }

    // By what stands in the field: each text in every round.
    const keystrokes = new Map<string, number[]>()
    const search = page.locator('.gear-search input')
    for (let round = 0; round < 5; round++) {
      await search.fill('')
      await page.waitForTimeout(300)
      for (const [index, letter] of [...query].entries()) {
        const text = query.slice(0, index + 1)
        const key = letter === ' ' ? 'Space' : letter
        const time = await timeSearch(page, key, text.trim())
        keystrokes.set(text, [...(keystrokes.get(text) ?? []), time])
        await page.waitForTimeout(200)
      }
    }
    const times = [...keystrokes.values()].map(median)
    return [
      {
        name: `dropped frames, scrolling ${rows} rows`,
        value: median(dropped),
        unit: 'frames',
        target: 0,
      },
      { name: 'edited quantity shown', value: median(quantities), unit: 'ms', target: 17 },
      { name: 'a key of the search shows its result', value: median(times), unit: 'ms', target: 50 },
      { name: 'the slowest of them', value: Math.max(...times), unit: 'ms', target: 50 },
    ]
  })
