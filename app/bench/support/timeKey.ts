import type { Page } from '@playwright/test'
import { ownWork } from './ownWork'

/**
 * The page's own work from a press of a key to the painted frame in which each of these places shows another text or
 * value than before. What fits into one frame shows in the next one; a clock would add the wait for that frame, which is
 * half a frame on average.
 */
export async function timeKey(page: Page, key: string, places: string[]): Promise<number> {
  // A handle, so that the page listens before the key is pressed.
  const timing = await page.evaluateHandle((selectors) => {
    const read = () =>
      selectors.map((selector) => {
        const place = document.querySelector(selector)
        return place instanceof HTMLInputElement ? place.value : place?.textContent
      })
    const before = read()
    const shown = new Promise<void>((resolve) => {
      const look = () => {
        if (read().some((text, index) => text === before[index])) requestAnimationFrame(look)
        // By the next task the frame is painted.
        else setTimeout(resolve)
      }
      window.addEventListener('keydown', () => requestAnimationFrame(look), { capture: true, once: true })
    })
    return { shown }
  }, places)
  return ownWork(page, async () => {
    await page.keyboard.press(key)
    await timing.evaluate(({ shown }) => shown)
  })
}
