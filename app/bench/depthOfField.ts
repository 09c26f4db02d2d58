import type { Page } from '@playwright/test'
import { openTool } from './support/openTool'
import { type Figure, withBuiltApp } from './support/serve'

const path = '/tools/dof-simulator'
const seconds = 3

/**
 * Drags something to and fro on a phone four times slower than this machine. Answers the time that 95 of 100 frames stay
 * below, and the page's own work for one, which other programs on this machine hardly touch.
 */
async function drag(page: Page, name: string) {
  const slider = page.getByRole('slider', { name, exact: true }).first()
  await slider.scrollIntoViewIfNeeded()
  const box = await slider.boundingBox()
  if (!box) throw new Error(`${name} is not on the page`)
  const [x, y] = [box.x + box.width / 2, box.y + box.height / 2]
  const session = await page.context().newCDPSession(page)
  await session.send('Performance.enable', { timeDomain: 'threadTicks' })
  const workSoFar = async () => {
    const { metrics } = await session.send('Performance.getMetrics')
    return (metrics.find(({ name }) => name === 'TaskDuration')?.value ?? 0) * 1000
  }
  await session.send('Emulation.setCPUThrottlingRate', { rate: 4 })
  await page.mouse.move(x, y)
  await page.mouse.down()
  const before = await workSoFar()
  const frames = await slider.evaluate(
    (element, { x, y, duration }) =>
      new Promise<number[]>((resolve) => {
        const times: number[] = []
        const start = performance.now()
        let last = 0
        const step = (now: number) => {
          if (last) times.push(now - last)
          last = now
          const clientX = x + Math.sin((now - start) / 250) * 100
          const where = { clientX, clientY: y, pointerId: 1, buttons: 1, bubbles: true }
          element.dispatchEvent(new PointerEvent('pointermove', where))
          if (now - start < duration) requestAnimationFrame(step)
          else resolve(times)
        }
        requestAnimationFrame(step)
      }),
    { x, y, duration: seconds * 1000 },
  )
  const work = ((await workSoFar()) - before) / frames.length
  await page.mouse.up()
  await session.send('Emulation.setCPUThrottlingRate', { rate: 1 })
  return { work, slow: frames.toSorted((a, b) => a - b)[Math.floor(frames.length * 0.95)] ?? 0 }
}

/** How soon the simulator opens, and whether answer and picture keep up with the thumb. */
export const run = (): Promise<Figure[]> =>
  withBuiltApp(async (browser) => {
    const context = await browser.newContext({
      viewport: { width: 390, height: 844 },
      deviceScaleFactor: 2,
      isMobile: true,
      hasTouch: true,
      serviceWorkers: 'block',
      locale: 'en-US',
    })
    const page = await context.newPage()
    const { time, kilobytes } = await openTool(page, path)
    const figures: Figure[] = [
      { name: 'opens', value: time, unit: 'ms', target: 200 },
      { name: 'code of its own, gzipped', value: kilobytes, unit: 'kB', target: 25 },
    ]
    for (const name of ['Focus', 'Stop', 'Lens', 'Person']) {
      const { work, slow } = await drag(page, name)
      figures.push(
        { name: `${name} dragged: work for a frame`, value: work, unit: 'ms', target: 17 },
        { name: `${name} dragged: 95 % of frames`, value: slow, unit: 'ms', target: 17 },
      )
    }
    await context.close()
    return figures
  })
