/*
 * Opens the frame line tool with a setup of 32 lines in its address, exports the leader as PNG and
 * measures both the time to the download and the longest gap between two frames meanwhile.
 */
import { address, type Figure, withBuiltApp } from './support/serve'

/**
 * The lines run from aspect ratio 1 at full scaling to 1 + 31 × 0.05 = 2.55 at 1 - 31 × 0.02 =
 * 0.38, solid and dashed in turn.
 */
const setup = {
  cam: 'RED V-RAPTOR 8K VV',
  sm: '8K 17:9',
  meta: { title: 'Kaltes Ufer' },
  lines: Array.from({ length: 32 }, (_, index) => ({
    id: String(index + 1),
    enabled: true,
    aspectRatio: 1 + index * 0.05,
    scaling: 1 - index * 0.02,
    lineStyle: index % 2 ? 'dashed' : 'solid',
  })),
}

/** The longest time between two frames while the largest leader is drawn and saved. */
export const run = (): Promise<Figure[]> =>
  withBuiltApp(async (browser) => {
    const page = await browser.newPage({ viewport: { width: 1440, height: 900 }, baseURL: address })
    const text = Buffer.from(JSON.stringify(setup)).toString('base64url')
    await page.goto(`/tools/frame-line-composer?setup=${text}`)
    await page.getByRole('button', { name: 'Export' }).click()
    await page.waitForTimeout(2000)
    // A handle keeps hold of the live object in the page, which goes on changing; a plain evaluate
    // would answer a copy with a pause of 0.
    const watch = await page.evaluateHandle(() => {
      const watched = { pause: 0 }
      let last = performance.now()
      const look = (now: number) => {
        watched.pause = Math.max(watched.pause, now - last)
        last = now
        requestAnimationFrame(look)
      }
      requestAnimationFrame(look)
      return watched
    })
    const start = performance.now()
    // The wait for the download is set up before the click, so that even a quick one isn't missed.
    await Promise.all([
      page.waitForEvent('download', { timeout: 60_000 }),
      page.getByRole('button', { name: 'Leader as PNG' }).click(),
    ])
    const needed = performance.now() - start
    const pause = await watch.evaluate(({ pause }) => pause)
    const what = 'a leader of 8192 × 4320 with 32 lines'
    return [
      { name: `longest pause while ${what} is drawn`, value: pause, unit: 'ms', target: 100 },
      { name: `until ${what} is saved`, value: needed, unit: 'ms' },
    ]
  })
