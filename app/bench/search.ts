/*
 * Measures the search page letter by letter, and then the first suggestions for a new row of a
 * gear list. Both use one page with many devices and rows, and a selector that matches once the
 * wanted results are there. An observer in the page collects long tasks during the search. Its
 * findings are read before the suggestions are timed, because that part loads another address,
 * which ends everything kept in the page.
 */
import type { Page } from '@playwright/test'
import { seedState } from '../e2e/support/seed'
import { largeState } from '../test/sampleState'
import { openWithManyDevices } from './library'
import { type Figure, median, withBuiltApp } from './support/serve'
import { untilShown } from './support/untilShown'

const queries = ['item 7.1', 'smallhd', 'alxa mini', 'objketiv', 'kaltes ufer']

/** The first suggestions for a new row, found beside the page. */
async function timeSuggestions(page: Page): Promise<number> {
  // Each step prepares the next: the row needs the focus before the key "a" brings up the field
  // for adding, and the field has to be there before letters are typed. The rests let the page
  // become quiet.
  await page.goto('/project/kaltes-ufer?tab=gear-list')
  await page.locator('.gear-list [data-row-id]').first().focus()
  await page.waitForTimeout(3000)
  await page.keyboard.press('a')
  await page.locator('.gear-add input').first().waitFor()
  await page.waitForTimeout(1500)
  await page.keyboard.type('s') // One letter finds nothing yet.
  // With the letter before it this makes "sm". As no option is there yet, the first one to appear
  // belongs to this key.
  return untilShown(page, 'm', '[role="option"]')
}

/** The search page among 20,000 rows of gear lists and 5,000 devices. */
export const run = (): Promise<Figure[]> =>
  withBuiltApp(async (browser) => {
    const page = await openWithManyDevices(browser)
    // 67 times 300 makes 20,100, the 20,000 rows of the figure.
    await seedState(page, largeState(67, 300))
    await page.goto('/search')
    const field = page.getByRole('searchbox')
    // A first search that isn't measured; it makes sure that the page answers before the rounds
    // begin.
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
    for (let round = 0; round < 3; round++) {
      for (const query of queries) {
        await field.fill('')
        await page.waitForTimeout(400)
        for (const [index, letter] of [...query].entries()) {
          // Trimmed, because the page is asked for a query without a space at its end: "alxa " is
          // awaited as "alxa".
          const typed = query.slice(0, index + 1).trim()
          times.push(await untilShown(page, letter, `.search-page[data-query="${typed}"]`))
        }
      }
    }
    // Yields 0 if no long task was seen, where the maximum of an empty list would be -Infinity.
    const longest = await tasks.evaluate((durations) => Math.max(0, ...durations))
    // The five queries have 43 letters, so three rounds give 129 times, and index 122 of the
    // sorted ones is taken. The copy made by toSorted leaves the list itself in order.
    const slow = times.toSorted((a, b) => a - b)[Math.floor(times.length * 0.95)] ?? 0
    return [
      { name: 'results after a key', value: median(times), unit: 'ms', target: 50 },
      { name: 'the same for 95 of 100 keys', value: slow, unit: 'ms', target: 100 },
      { name: 'the longest task (0: none above 50 ms)', value: longest, unit: 'ms', target: 50 },
      {
        name: 'first suggestions for a new row',
        value: await timeSuggestions(page),
        unit: 'ms',
        target: 100,
      },
    ]
  })
