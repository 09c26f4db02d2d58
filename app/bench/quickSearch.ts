/*
 * Types queries letter by letter into the quick search and measures when its first and when all of
 * its results are shown. For each letter a listener is placed in the page, then the key is
 * pressed, then the two times are collected. Beside this an observer gathers long tasks of the
 * page over all rounds. The listener depends on the list saying which query it shows and whether
 * it is still busy.
 */
import type { Page } from '@playwright/test'
import { seedState } from '../e2e/support/seed'
import { largeState } from '../test/sampleState'
import { openWithManyDevices } from './library'
import { type Figure, median, withBuiltApp } from './support/serve'

const queries = ['item 7.1', 'smallhd', 'alxa']

/** From a press of a key until the page shows its first results, and until it shows all. */
async function timeLetter(page: Page, letter: string, text: string): Promise<[first: number, all: number]> {
  // A handle, so that the page listens before the key is pressed.
  const timing = await page.evaluateHandle((query) => {
    // The promise is handed out inside an object. Returned by itself it would be awaited at once,
    // and the key that fulfils it would never be pressed.
    const shown = new Promise<[number, number]>((resolve) => {
      // The event's own time is the start, on the same clock as performance.now(). Time that the
      // key spends waiting for a busy page is thereby included.
      const listen = ({ timeStamp }: KeyboardEvent) => {
        let first = 0
        const look = () => {
          const list = document.querySelector<HTMLElement>('.quick-switcher [role="listbox"]')
          // The list may still show the results of the letter before; its query tells them apart.
          const isThere = list?.dataset.query === query
          // Keeps the first moment, though the loop comes by again with each frame until the list
          // is no longer busy.
          if (isThere) first ||= performance.now() - timeStamp
          if (isThere && list.ariaBusy === 'false') resolve([first, performance.now() - timeStamp])
          else requestAnimationFrame(look)
        }
        requestAnimationFrame(look)
      }
      // Listens in the capturing phase, ahead of listeners deeper in the page, and for one key, so
      // that each letter has its own listener.
      window.addEventListener('keydown', listen, { capture: true, once: true })
    })
    return { shown }
  }, text.trim())
  await page.keyboard.type(letter)
  return timing.evaluate(({ shown }) => shown)
}

/** The quick search among 200 projects of 300 rows and 5,000 devices. */
export const run = (): Promise<Figure[]> =>
  withBuiltApp(async (browser) => {
    const page = await openWithManyDevices(browser)
    await seedState(page, largeState())
    await page.goto('/calendar')
    const field = page.getByRole('combobox', { name: 'Search' })
    // The catalogue and the dialogs are read when the page has nothing better to do.
    do {
      await page.waitForTimeout(2000)
      // The shortcut may come before the search is ready, so it is pressed again until the field
      // can be seen.
      await page.keyboard.press('Control+k')
      await page.waitForTimeout(1000)
    } while (!(await field.isVisible()))
    await page.waitForTimeout(1000)
    // The array stays in the page and the observer goes on filling it. Browsers report tasks as
    // long from 50 ms on, so shorter ones never appear here.
    const tasks = await page.evaluateHandle(() => {
      const durations: number[] = []
      new PerformanceObserver((list) => {
        for (const { duration } of list.getEntries()) durations.push(duration)
      }).observe({ type: 'longtask' })
      return durations
    })

    const first: number[] = []
    const all: number[] = []
    for (let round = 0; round < 3; round++) {
      for (const query of queries) {
        // Every query starts from an empty field, with a short rest so that clearing it doesn't
        // run into the first letter.
        await field.fill('')
        await page.waitForTimeout(200)
        for (const [index, letter] of [...query].entries()) {
          // The text so far is compared without spaces at its ends: after the fifth key of "item
          // 7.1" the page looks for "item".
          const times = await timeLetter(page, letter, query.slice(0, index + 1))
          first.push(times[0])
          all.push(times[1])
        }
      }
    }
    // The 0 stands in when no task was long; without it the maximum of nothing would be -Infinity.
    const longest = await tasks.evaluate((durations) => Math.max(0, ...durations))
    return [
      { name: 'first results after a key', value: median(first), unit: 'ms', target: 50 },
      { name: 'all results after a key', value: median(all), unit: 'ms', target: 150 },
      { name: 'the slowest of them', value: Math.max(...all), unit: 'ms' },
      { name: 'the longest task (0: none above 50 ms)', value: longest, unit: 'ms', target: 50 },
    ]
  })
