import type { CDPSession, Page } from '@playwright/test'
import { address, type Figure, withBuiltApp } from './support/serve'

const seconds = 3
const slider = (page: Page, name: string) => page.getByRole('slider', { name, exact: true }).first()

/** Times between frames while something is dragged to and fro, on a phone four times slower than this machine. */
async function framesWhileDragging(page: Page, session: CDPSession, name: string): Promise<number[]> {
  await slider(page, name).scrollIntoViewIfNeeded()
  const box = await slider(page, name).boundingBox()
  if (!box) throw new Error(`${name} is not on the page`)
  const [x, y] = [box.x + box.width / 2, box.y + box.height / 2]
  await session.send('Emulation.setCPUThrottlingRate', { rate: 4 })
  await page.mouse.move(x, y)
  await page.mouse.down()
  // The page moves the pointer itself, once a frame as a finger does: a driver would take its time from the page.
  const times = await page.evaluate(
    ({ x, y, seconds }) =>
      new Promise<number[]>((resolve) => {
        const target = document.elementFromPoint(x, y)?.closest('[role="slider"]')
        const frames: number[] = []
        let start = 0
        let last = 0
        const step = (now: number) => {
          start ||= now
          if (last) frames.push(now - last)
          last = now
          const clientX = x + Math.sin((now - start) / 250) * 100
          target?.dispatchEvent(
            new PointerEvent('pointermove', { bubbles: true, clientX, clientY: y, pointerId: 1, buttons: 1 }),
          )
          if (now - start < seconds * 1000) requestAnimationFrame(step)
          else resolve(frames)
        }
        requestAnimationFrame(step)
      }),
    { x, y, seconds },
  )
  await page.mouse.up()
  await session.send('Emulation.setCPUThrottlingRate', { rate: 1 })
  return times.toSorted((a, b) => a - b)
}

/** Whether answer and picture keep up with the thumb. */
export const run = (): Promise<Figure[]> =>
  withBuiltApp(async (browser) => {
    const context = await browser.newContext({
      viewport: { width: 390, height: 844 },
      deviceScaleFactor: 2,
      isMobile: true,
      hasTouch: true,
      locale: 'en-US',
    })
    const page = await context.newPage()
    await page.goto(`${address}/tools/dof-simulator`)
    await slider(page, 'Focus').waitFor()
    await page.waitForTimeout(1500)
    const session = await context.newCDPSession(page)
    const figures: Figure[] = []
    for (const name of ['Focus', 'Stop', 'Lens', 'Person']) {
      const times = await framesWhileDragging(page, session, name)
      const value = times[Math.floor(times.length * 0.95)] ?? 0
      figures.push({ name: `${name} dragged, 95 % of frames`, value, unit: 'ms', target: 17 })
    }
    await context.close()
    return figures
  })
