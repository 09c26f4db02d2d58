import type { Page } from '@playwright/test'

/** From the first event of an action until the list, or another place, has changed for the last time and was painted. */
export async function measureChange(page: Page, act: () => Promise<void>, place = 'main'): Promise<number> {
  await page.evaluate((selector) => {
    const state = { start: 0, end: 0 }
    Object.assign(window, { change: state })
    const begin = (event: Event) => {
      state.start ||= event.timeStamp
    }
    for (const type of ['keydown', 'click']) addEventListener(type, begin, { capture: true, once: true })
    const observer = new MutationObserver(() => {
      requestAnimationFrame(() => {
        const channel = new MessageChannel()
        channel.port1.onmessage = () => {
          state.end = performance.now()
        }
        channel.port2.postMessage(null)
      })
    })
    observer.observe(document.querySelector(selector) ?? document.body, {
      subtree: true,
      childList: true,
      characterData: true,
    })
    setTimeout(() => observer.disconnect(), 400)
  }, place)
  await act()
  await page.waitForTimeout(500)
  return page.evaluate(() => {
    const { start, end } = (window as unknown as { change: { start: number; end: number } }).change
    return Math.max(0, end - start)
  })
}
