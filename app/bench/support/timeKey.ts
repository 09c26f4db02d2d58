import type { Page } from '@playwright/test'

/** From a press of a key to the painted frame in which each of these places shows another text than before. */
export async function timeKey(page: Page, key: string, places: string[]): Promise<number> {
  // A handle, so that the page listens before the key is pressed.
  const timing = await page.evaluateHandle((selectors) => {
    const read = () => selectors.map((selector) => document.querySelector(selector)?.textContent)
    const before = read()
    const shown = new Promise<number>((resolve) => {
      const listen = ({ timeStamp }: KeyboardEvent) => {
        const look = () => {
          if (read().some((text, index) => text === before[index])) requestAnimationFrame(look)
          // By the next task the frame is painted.
          else setTimeout(() => resolve(performance.now() - timeStamp))
        }
        requestAnimationFrame(look)
      }
      window.addEventListener('keydown', listen, { capture: true, once: true })
    })
    return { shown }
  }, places)
  await page.keyboard.press(key)
  return timing.evaluate(({ shown }) => shown)
}
