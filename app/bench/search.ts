import type { Page } from '@playwright/test'
import { seedState } from '../e2e/support/seed'
import { largeState } from '../test/sampleState'
import { openWithManyDevices } from './library'
import { type Figure, median, withBuiltApp } from './support/serve'

const queries = ['item 7.1', 'smallhd', 'alxa mini', 'objketiv', 'kaltes ufer']

/** From a press of a key until the page shows what it found. */
async function timeLetter(page: Page, letter: string, text: string): Promise<number> {
  // A handle, so that the page listens before the key is pressed.
  const timing = await page.evaluateHandle((query) => {
    const shown = new Promise<number>((resolve) => {
      const listen = ({ timeStamp }: KeyboardEvent) => {
        const look = () => {
          const results = document.querySelector<HTMLElement>('.search-page')
          if (results?.dataset.query === query) resolve(performance.now() - timeStamp)
          else requestAnimationFrame(look)
        }
        requestAnimationFrame(look)
      }
      window.addEventListener('keydown', listen, { capture: true, once: true })
    })
    return { shown }
  }, text.trim())
  await page.keyboard.type(letter)
  return timing.evaluate(({ shown }) => shown)
}

/** The search page among 20,000 rows of gear lists and 5,000 devices. */
export const run = (): Promise<Figure[]> =>
  withBuiltApp(async (browser) => {
    const page = await openWithManyDevices(browser)
    await seedState(page, largeState(67, 300))
    await page.goto('/search')
    const field = page.getByRole('searchbox')
    await field.fill('smallhd')
    await page.locator('.search-page[data-query="smallhd"]').waitFor()
    // The catalogue is read when the page has nothing better to do.
    await page.waitForTimeout(3000)
    const tasks = await page.evaluateHandle(() => {
      const durations: number[] = []
      new PerformanceObserver((list) => {
        for (const { duration } of list.getEntries()) durations.push(duration)
      }).observe({ type: 'longtask' })
      return durations
    })
    const times: number[] = []
    for (let round = 0; round < 3; round++)
      for (const query of queries) {
        await field.fill('')
        await page.waitForTimeout(400)
        for (const [index, letter] of [...query].entries())
          times.push(await timeLetter(page, letter, query.slice(0, index + 1)))
      }
    const longest = await tasks.evaluate((durations) => Math.max(0, ...durations))
    const slow = times.toSorted((a, b) => a - b)[Math.floor(times.length * 0.95)] ?? 0
    return [
      { name: 'results after a key', value: median(times), unit: 'ms', target: 50 },
      { name: 'the same for 95 of 100 keys', value: slow, unit: 'ms', target: 100 },
      { name: 'the longest task (0: none above 50 ms)', value: longest, unit: 'ms', target: 50 },
    ]
  })
