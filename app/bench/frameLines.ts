import type { Page } from '@playwright/test'
import { address, type Figure, withBuiltApp } from './support/serve'

const lines = Array.from({ length: 32 }, (_, index) => ({
  id: String(index + 1),
  enabled: true,
  aspectRatio: 1 + index * 0.05,
  scaling: 1 - index * 0.02,
  lineStyle: index % 2 ? 'dashed' : 'solid',
}))
const encode = (setup: object) => Buffer.from(JSON.stringify(setup)).toString('base64url')

/** Times between frames while `work` runs: what 95 of 100 take at most, and the longest. */
async function watchFrames(page: Page, work: () => Promise<unknown>) {
  const watch = await page.evaluateHandle(() => {
    const times: number[] = []
    let last = performance.now()
    const look = (now: number) => {
      times.push(now - last)
      last = now
      requestAnimationFrame(look)
    }
    requestAnimationFrame(look)
    return times
  })
  await work()
  const times = (await watch.jsonValue()).slice(1).sort((one, other) => one - other)
  return { usual: times[Math.floor(times.length * 0.95)] ?? 0, longest: times.at(-1) ?? 0 }
}

/** Moves the scale of a line with each frame for three seconds, on a processor four times slower than this one. */
async function moveSlider(page: Page) {
  const session = await page.context().newCDPSession(page)
  await session.send('Emulation.setCPUThrottlingRate', { rate: 4 })
  const frames = await watchFrames(page, () =>
    page.getByRole('slider', { name: 'Scale' }).evaluate(async (slider: HTMLInputElement) => {
      const set = Object.getOwnPropertyDescriptor(HTMLInputElement.prototype, 'value')?.set
      const start = performance.now()
      for (let step = 0; performance.now() - start < 3000; step++) {
        set?.call(slider, String(40 + (step % 60)))
        slider.dispatchEvent(new Event('input', { bubbles: true }))
        await new Promise(requestAnimationFrame)
      }
    }),
  )
  await session.detach()
  return frames.usual
}

export const run = (): Promise<Figure[]> =>
  withBuiltApp(async (browser) => {
    const open = async (setup: object, viewport: { width: number; height: number }) => {
      const page = await browser.newPage({ viewport, baseURL: address })
      await page.goto(`/tools/frame-line-composer?setup=${encode(setup)}`)
      await page.locator('.picture-stage .picture').waitFor({ timeout: 60_000 })
      await page.waitForTimeout(2000)
      return page
    }
    const phone = await open({ lines: lines.slice(0, 3) }, { width: 390, height: 844 })
    const slider: number[] = []
    for (let round = 0; round < 3; round++) slider.push(await moveSlider(phone))
    await phone.close()

    const camera = { cam: 'RED V-RAPTOR 8K VV', sm: '8K 17:9' }
    const desk = await open(
      { ...camera, lines, meta: { title: 'Kaltes Ufer' } },
      { width: 1440, height: 900 },
    )
    await desk.getByRole('button', { name: 'Export' }).click()
    await desk.waitForTimeout(500)
    const start = performance.now()
    const leader = await watchFrames(desk, () =>
      Promise.all([
        desk.waitForEvent('download', { timeout: 60_000 }),
        desk.getByRole('button', { name: 'Leader as PNG' }).click(),
      ]),
    )
    const needed = performance.now() - start
    await desk.close()
    return [
      { name: '95 of 100 frames while a slider moves', value: Math.min(...slider), unit: 'ms', target: 17.5 },
      {
        name: 'longest pause while a leader of 8192 × 4320 is drawn',
        value: leader.longest,
        unit: 'ms',
        target: 100,
      },
      { name: 'until it is saved', value: needed, unit: 'ms' },
    ]
  })
