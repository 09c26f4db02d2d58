import type { Page } from '@playwright/test'

/** From the press of a key until the page shows an element that it lacked before, in ms. */
export async function untilShown(page: Page, key: string, selector: string): Promise<number> {
  // A handle, so that the page listens before the key is pressed.
  const timing = await page.evaluateHandle((wanted) => {
    const shown = new Promise<number>((resolve) => {
      const listen = ({ timeStamp }: KeyboardEvent) => {
        const look = () => {
          if (document.querySelector(wanted)) resolve(performance.now() - timeStamp)
          else requestAnimationFrame(look)
        }
        requestAnimationFrame(look)
      }
      window.addEventListener('keydown', listen, { capture: true, once: true })
    })
    return { shown }
  }, selector)
  await page.keyboard.type(key)
  return timing.evaluate(({ shown }) => shown)
}
