import type { Page } from '@playwright/test'
import { median } from './serve'

/** The time between two frames while the list passes by, and the longest of them. */
const scroll = (page: Page): Promise<number> =>
  page.evaluate(async () => {
    window.scrollTo(0, 0)
    let longest = 0
    let last = performance.now()
    for (let step = 0; step < 120; step++) {
      window.scrollBy(0, 120)
      const now = await new Promise<number>(requestAnimationFrame)
      if (step > 2) longest = Math.max(longest, now - last)
      last = now
    }
    return longest
  })

/** The middle one of three: in any of them the browser may collect memory that an earlier page has left. */
export async function longestFrame(page: Page): Promise<number> {
  const frames: number[] = []
  for (let round = 0; round < 3; round++) frames.push(await scroll(page))
  return median(frames)
}
