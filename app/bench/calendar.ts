import type { Page } from '@playwright/test'
import { seedState } from '../e2e/support/seed'
import { largeState } from '../test/sampleState'
import { address, type Figure, median, withBuiltApp } from './support/serve'

const events = 2000
const dayLength = 86_400_000

/** 2,000 events within half a year, in 200 projects with their schedules. */
function busyYear() {
  const state = largeState(200, 10)
  const start = Date.now() - 90 * dayLength
  const calendarEvents = Array.from({ length: events }, (_, index) => {
    const day = new Date(start + ((index * 7) % 180) * dayLength).toISOString().slice(0, 10)
    const id = `event-${index}`
    return { id, title: `Event ${index}`, start: day, end: day, projectId: state.projects?.[index % 200]?.id }
  })
  return { ...state, calendarEvents }
}

/** From the press on "Later" to the painted frame with the next month. */
const timeMonth = (page: Page): Promise<number> =>
  page.evaluate(async () => {
    const title = document.querySelector('.cal-head h1')
    const before = title?.textContent
    const start = performance.now()
    document.querySelector<HTMLElement>('[aria-label="Later"]')?.click()
    while (title?.textContent === before) await new Promise(requestAnimationFrame)
    await new Promise((resolve) => setTimeout(resolve)) // By the next task the frame is painted.
    return performance.now() - start
  })

/** How long each frame takes while an event is dragged through the month. */
async function timeDrag(page: Page): Promise<number[]> {
  const bar = await page.locator('.cal-bar.own').first().boundingBox()
  if (!bar) throw new Error('There is nothing to drag')
  await page.mouse.move(bar.x + 10, bar.y + 8)
  await page.mouse.down()
  const frames = await page.evaluate(
    async ({ x, y }) => {
      const placeOf = () => document.querySelector<HTMLElement>('.cal-bar.is-active')?.style.gridColumn
      const times: number[] = []
      const places = new Set<string | undefined>()
      let before = await new Promise<number>(requestAnimationFrame)
      for (let step = 1; step < 60; step++) {
        const place = { clientX: x + step * 12, clientY: y + (step % 9) * 60, bubbles: true }
        window.dispatchEvent(new PointerEvent('pointermove', place))
        const now = await new Promise<number>(requestAnimationFrame)
        times.push(now - before)
        before = now
        places.add(placeOf())
      }
      if (places.size < 4) throw new Error('The event did not follow the pointer')
      return times
    },
    { x: bar.x + 10, y: bar.y + 8 },
  )
  await page.keyboard.press('Escape')
  await page.mouse.up()
  return frames
}

/** 2,000 events: another month, and one of them dragged through it. */
export const run = (): Promise<Figure[]> =>
  withBuiltApp(async (browser) => {
    const page = await browser.newPage({ viewport: { width: 1440, height: 900 }, baseURL: address })
    await seedState(page, busyYear())
    await page.goto('/calendar')
    await page.locator('.cal-bar').first().waitFor()
    await page.waitForTimeout(1500)
    const months: number[] = []
    for (let count = 0; count < 7; count++) months.push(await timeMonth(page))
    await page.getByRole('button', { name: 'Today', exact: true }).click()
    await page.waitForTimeout(300)
    const frames = await timeDrag(page)
    return [
      { name: 'Another month with 2,000 events', value: median(months), unit: 'ms', target: 50 },
      { name: 'A frame while an event is dragged', value: median(frames), unit: 'ms', target: 17 },
    ]
  })
