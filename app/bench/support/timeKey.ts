import type { Page } from '@playwright/test'

interface TraceEvent {
  name: string
  pid: number
  tid: number
  /** Microseconds, as are the two below. */
  ts: number
  dur?: number
  /** In which the thread itself worked. */
  tdur?: number
  args?: { data?: { message?: string } }
}

/**
 * The page's own work from a press of a key to the painted frame in which each of these places shows another text or
 * value than before, in milliseconds. What fits into one frame shows in the next one; a clock would add the wait for
 * that frame, which is half a frame on average. What the browser does after the frame, such as reading the form for its
 * own suggestions, keeps nobody waiting.
 */
export async function timeKey(page: Page, key: string, places: string[]): Promise<number> {
  const browser = page.context().browser()
  if (!browser) throw new Error('Only a browser of its own can be watched')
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
        else {
          console.timeStamp('key shown')
          // By the next task the frame is painted.
          setTimeout(resolve)
        }
      }
      const begin = () => {
        console.timeStamp('key pressed')
        requestAnimationFrame(look)
      }
      window.addEventListener('keydown', begin, { capture: true, once: true })
    })
    return { shown }
  }, places)
  await browser.startTracing(page, { categories: ['toplevel', 'devtools.timeline'] })
  await page.keyboard.press(key)
  await timing.evaluate(({ shown }) => shown)
  const { traceEvents } = JSON.parse(String(await browser.stopTracing())) as { traceEvents: TraceEvent[] }
  const find = (message: string) => traceEvents.find(({ args }) => args?.data?.message === message)
  const pressed = find('key pressed')
  const painted = find('key shown')
  if (!pressed || !painted) throw new Error('The trace shows no key')
  const tasks = traceEvents.filter(
    ({ name, pid, tid, ts, dur = 0 }) =>
      name === 'ThreadControllerImpl::RunTask' &&
      pid === pressed.pid &&
      tid === pressed.tid &&
      ts + dur > pressed.ts &&
      ts < painted.ts,
  )
  return tasks.reduce((sum, { tdur = 0 }) => sum + tdur, 0) / 1000
}
