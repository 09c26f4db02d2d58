/*
 * Measures how soon a long history opens from a link inside the application, and how soon its
 * search answers. The history is visited once untimed; then the page above it is loaded, and five
 * rounds go in through the link and back again. The last round stays on the history, where the
 * letters are then typed.
 */
import { seedState } from '../e2e/support/seed'
import { manyCopiedCards } from '../test/copiedCards'
import { sampleState } from '../test/sampleState'
import { measureChange } from './support/measureChange'
import { address, type Figure, median, withBuiltApp } from './support/serve'

/** The history of 200 shooting days with 2,000 cards. */
export const run = (): Promise<Figure[]> =>
  withBuiltApp(async (browser) => {
    const context = await browser.newContext({ baseURL: address, locale: 'en-US', serviceWorkers: 'block' })
    const page = await context.newPage()
    await seedState(page, { ...sampleState(5), ...manyCopiedCards(200, 10) })
    await page.goto('/data-management/history')
    await page.getByRole('row').first().waitFor()
    await page.goto('/data-management')
    const history = page.getByRole('link', { name: 'History' })
    const openings: number[] = []
    for (let round = 0; round < 5; round++) {
      await history.waitFor()
      // Lets the page come to rest after loading or going back, so that this work does not fall
      // into the opening.
      await page.waitForTimeout(500)
      openings.push(
        await page.evaluate(async () => {
          // Click and clock both run in the page, and the grid is looked for once per frame, so
          // the figure is exact to about one frame.
          const start = performance.now()
          document.querySelector<HTMLElement>('main a[href="/data-management/history"]')?.click()
          while (!document.querySelector('[role="grid"] [role="row"]'))
            await new Promise(requestAnimationFrame)
          return performance.now() - start
        }),
      )
      // Not after the fifth round: the search box used next is on the history.
      if (round < 4) await page.goBack()
    }
    await page.getByRole('searchbox').click()
    const keys: number[] = []
    for (const letter of 'A0199') keys.push(await measureChange(page, () => page.keyboard.type(letter)))
    return [
      { name: 'the history opens', value: median(openings), unit: 'ms', target: 200 },
      { name: 'a keystroke shows its result', value: median(keys), unit: 'ms', target: 50 },
    ]
  })
