/*
 * Measures a shot list of 1,000 shots under three kinds of use in one page. Scrolling comes first
 * and counts late frames inside the page. Then a focused row is moved by keys and letters are
 * typed, both timed through measureChange. The order matters, as the key presses go to whatever
 * the previous step left focused.
 */
import type { Page } from '@playwright/test'
import { seedState } from '../e2e/support/seed'
import { manyShots } from '../test/samplePreproduction'
import { measureChange } from './support/measureChange'
import { address, type Figure, median, withBuiltApp } from './support/serve'

const count = 1000

/** Eight screens a second, through all shots; answers how many frames came late. */
const scrollThrough = (page: Page): Promise<number> =>
  page.evaluate(async () => {
    const nextFrame = () => new Promise<number>((resolve) => requestAnimationFrame(resolve))
    // One step of 120 pixels per frame, worked out once at the start. A page 90,900 pixels high in
    // a window of 900 needs 750 steps.
    const steps = (document.documentElement.scrollHeight - window.innerHeight) / 120
    let late = 0
    let before = await nextFrame()
    for (let step = 0; step < steps; step++) {
      window.scrollBy(0, 120)
      const now = await nextFrame()
      // At 60 frames a second the gap is about 17 ms, and one missed frame makes it about 33. A
      // longer stall still counts once.
      if (now - before > 25) late += 1
      before = now
    }
    // Back to the top, so the next round covers the same way.
    window.scrollTo(0, 0)
    return late
  })

/** The shots of a feature film: scrolling, moving and typing. */
export const run = (): Promise<Figure[]> =>
  withBuiltApp(async (browser) => {
    const page = await browser.newPage({ viewport: { width: 1440, height: 900 }, baseURL: address })
    await seedState(page, manyShots(count))
    await page.goto('/project/kaltes-ufer?tab=preproduction&view=shotlist')
    await page.locator('.shot-row').first().waitFor()
    await page.waitForTimeout(1500)

    const late: number[] = []
    for (let round = 0; round < 3; round++) late.push(await scrollThrough(page))

    const moves: number[] = []
    // Alt with an arrow acts on the focused row, so the focus is set once, outside the timing.
    await page.locator('[data-row-id="many-shot-3"]').focus()
    for (const key of ['ArrowDown', 'ArrowDown', 'ArrowUp', 'ArrowDown', 'ArrowUp'])
      moves.push(await measureChange(page, () => page.keyboard.press(`Alt+${key}`)))

    const letters: number[] = []
    // Enter is pressed untimed, so only the letters themselves are in the figure.
    await page.keyboard.press('Enter')
    for (const letter of 'boats') letters.push(await measureChange(page, () => page.keyboard.press(letter)))
    return [
      { name: `late frames while ${count} shots scroll by`, value: median(late), unit: 'frames', target: 3 },
      { name: 'a shot moved and its scene numbered anew', value: median(moves), unit: 'ms', target: 50 },
      { name: 'a letter typed into a shot', value: median(letters), unit: 'ms', target: 50 },
    ]
  })
