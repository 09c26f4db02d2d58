import type { Page } from '@playwright/test'

/** The time between two frames while the list passes by, and the longest of them. */
export const longestFrame = (page: Page): Promise<number> =>
  page.evaluate(async () => {
    let [longest, last] = [0, performance.now()]
    for (let step = 0; step < 120; step++) {
      window.scrollBy(0, 120)
      const now = await new Promise<number>(requestAnimationFrame)
      if (step > 2) longest = Math.max(longest, now - last)
      last = now
    }
    return longest
  })
