import type { Page } from '@playwright/test'
import { openTool } from './support/openTool'
import { type Figure, withBuiltApp } from './support/serve'

const seconds = 3

/**
 * Holds ↑ in a field, which changes the answer in each frame. Answers the time that 95 of 100 frames stay below, and the
 * page's own work for one. Both say little while other programs keep this machine busy.
 */
async function holdKey(page: Page, field: string) {
  const session = await page.context().newCDPSession(page)
  await session.send('Performance.enable', { timeDomain: 'threadTicks' })
  const workSoFar = async () => {
    const { metrics } = await session.send('Performance.getMetrics')
    return (metrics.find(({ name }) => name === 'TaskDuration')?.value ?? 0) * 1000
  }
  await session.send('Emulation.setCPUThrottlingRate', { rate: 4 })
  const before = await workSoFar()
  const frames = await page.getByRole('textbox', { name: field }).evaluate(
    (input, duration) =>
      new Promise<number[]>((resolve) => {
        const times: number[] = []
        const start = performance.now()
        let last = 0
        const step = (now: number) => {
          if (last) times.push(now - last)
          last = now
          const key = Math.floor((now - start) / 500) % 2 ? 'ArrowDown' : 'ArrowUp'
          input.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true }))
          if (now - start < duration) requestAnimationFrame(step)
          else resolve(times)
        }
        requestAnimationFrame(step)
      }),
    seconds * 1000,
  )
  const work = ((await workSoFar()) - before) / frames.length
  await session.send('Emulation.setCPUThrottlingRate', { rate: 1 })
  return { work, slow: frames.toSorted((a, b) => a - b)[Math.floor(frames.length * 0.95)] ?? 0 }
}

const tools = [
  { name: 'Frame lines', path: '/tools/frame-line-composer', field: 'To the right' },
  { name: 'Diopters', path: '/tools/diopter-calculator', field: 'From the sensor' },
  { name: 'Film length', path: '/tools/film-length-calculator', field: 'Frames' },
  { name: 'Lens coverage', path: '/tools/lens-coverage', field: 'Width' },
  { name: 'Shimming guide', path: '/tools/shimming-guide', field: 'Chart, measured' },
]

/** The small calculators on a phone: how soon they open, and whether they keep up with a key that is held. */
export const run = (): Promise<Figure[]> =>
  withBuiltApp(async (browser) => {
    const figures: Figure[] = []
    for (const { name, path, field } of tools) {
      // Each with an empty cache.
      const context = await browser.newContext({
        viewport: { width: 390, height: 844 },
        isMobile: true,
        hasTouch: true,
        serviceWorkers: 'block',
        locale: 'en-US',
      })
      const page = await context.newPage()
      const { time, kilobytes } = await openTool(page, path)
      const { work, slow } = await holdKey(page, field)
      await context.close()
      figures.push(
        { name: `${name} opens`, value: time, unit: 'ms', target: 200 },
        { name: `${name}: code of its own, gzipped`, value: kilobytes, unit: 'kB', target: 25 },
        { name: `${name}: work for a frame while a value changes`, value: work, unit: 'ms', target: 17 },
        { name: `${name}: 95 % of these frames`, value: slow, unit: 'ms', target: 17 },
      )
    }
    return figures
  })
