/*
 * Measures how smoothly a crowded floor plan moves on a screen of phone size, how fast plans open
 * and things move, and how long the page stalls while plans become a paper. The first page serves
 * the frames, the openings and the nudges in turn, and is closed before a second page of desktop
 * size makes the paper. Frames and nudges are timed inside the page, so the way between Node.js
 * and the browser doesn't count. Repeated measurements are reduced to their best or their median.
 */
import type { Browser, Page } from '@playwright/test'
import { seedState } from '../e2e/support/seed'
import { manyPlans } from '../test/samplePreproduction'
import { measureChange } from './support/measureChange'
import { address, type Figure, median, withBuiltApp } from './support/serve'

const count = 500
const rounds = 3

interface Frames {
  /** So long take 95 of 100 frames at most. */
  usual: number
  /**
   * The slowest single frame, in milliseconds like the other.
   */
  longest: number
}

/** Turns the wheel with each frame, or plays the moves; answers how long the frames take. */
const watchFrames = (page: Page, work: 'pan' | 'zoom' | 'play'): Promise<Frames> =>
  page.evaluate(async (kind) => {
    // Everything in this function runs in the browser and can't see the constants of this module;
    // the kind of work is handed over as an argument.
    const canvas = document.querySelector<HTMLElement>('.floor-plan .stage canvas')
    const nextFrame = () => new Promise<number>((resolve) => requestAnimationFrame(resolve))
    if (kind === 'play') document.querySelector<HTMLElement>('[aria-label="Play the moves"]')?.click()
    const times: number[] = []
    // One frame passes unmeasured, so the start of the work isn't counted as part of the first
    // interval.
    await nextFrame()
    let before = await nextFrame()
    for (let step = 0; step < 120; step++) {
      // Thirty steps go forth and thirty back, twice over. Panning thus moves 30 × 6 = 180 pixels
      // sideways and returns, while it goes on by 3 pixels vertically with every step.
      const isBack = step % 60 >= 30
      // A wheel event with ctrlKey is how browsers report a pinch on a trackpad, hence its use for
      // zooming.
      const turn =
        kind === 'pan' ? { deltaX: isBack ? -6 : 6, deltaY: 3 } : { deltaY: isBack ? 8 : -8, ctrlKey: true }
      if (kind !== 'play') {
        canvas?.dispatchEvent(
          new WheelEvent('wheel', { clientX: 190, clientY: 400, bubbles: true, cancelable: true, ...turn }),
        )
      }
      // The next frame comes after the handlers of the event have run, so work that takes too long
      // shows as a longer interval.
      const now = await nextFrame()
      times.push(now - before)
      before = now
    }
    times.sort((one, other) => one - other)
    // Of 120 sorted intervals this takes index 114, which leaves five behind it. A few slow frames
    // therefore show in the longest but not in the usual time.
    return { usual: times[Math.floor(times.length * 0.95)] ?? 0, longest: times.at(-1) ?? 0 }
  }, work)

/** How long the page is blocked by a step of an arrow key. */
const timeNudge = (page: Page): Promise<number> =>
  page.evaluate(async () => {
    // dispatchEvent runs the listeners before it returns, and the await lets microtasks that are
    // already waiting run too. Painting and later tasks are not part of this time.
    const start = performance.now()
    document
      .querySelector('.floor-plan .stage canvas')
      ?.dispatchEvent(new KeyboardEvent('keydown', { key: 'ArrowRight', bubbles: true }))
    await Promise.resolve()
    return performance.now() - start
  })

/** The longest time between two frames while plans and shots become a paper. */
async function timePaper(browser: Browser): Promise<number> {
  const page = await browser.newPage({ viewport: { width: 1440, height: 900 }, baseURL: address })
  await seedState(page, manyPlans(100, 0, 20))
  await page.goto('/project/kaltes-ufer?tab=preproduction&view=floorplan')
  await page.locator('.floor-plan canvas').first().waitFor({ timeout: 60_000 })
  await page.waitForTimeout(2000)
  await page.getByRole('button', { name: 'Export floor plans' }).click()
  await page.getByRole('dialog').waitFor()
  // The handle keeps the object in the page, where the loop of frames goes on updating it while
  // Node.js waits for the paper. Starting from 0 also covers a first frame whose time lies before
  // the call of performance.now().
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
  await page.getByRole('dialog').locator('canvas').first().waitFor({ timeout: 180_000 })
  // Has to be read before the page closes, as the object lives there.
  const pause = await watch.evaluate(({ pause }) => pause)
  await page.close()
  return pause
}

/** A crowded floor plan on a phone, and many plans on paper. */
export const run = (): Promise<Figure[]> =>
  withBuiltApp(async (browser) => {
    const page = await browser.newPage({
      viewport: { width: 390, height: 844 },
      deviceScaleFactor: 2,
      baseURL: address,
    })
    await seedState(page, manyPlans(count, 50_000))
    await page.goto('/project/kaltes-ufer?tab=preproduction&view=floorplan')
    // The first start takes 51,000 things over into the database of today.
    await page.locator('.floor-plan canvas').waitFor({ timeout: 180_000 })
    await page.waitForTimeout(5000)

    const figures: Figure[] = []
    for (const [work, name] of [
      ['pan', 'moving the view'],
      ['zoom', 'zooming'],
      ['play', 'playing moves'],
    ] as const) {
      const all: Frames[] = []
      // The rounds run one after another on the same page, and the best one counts below: usual
      // times of 16.9, 21 and 16.7 ms give 16.7. This keeps a disturbance from elsewhere on the
      // machine out of the figure. The longest frame is reduced on its own and may come from
      // another round.
      for (let round = 0; round < rounds; round++) all.push(await watchFrames(page, work))
      figures.push(
        {
          name: `95 of 100 frames while ${name} over ${count} things`,
          value: Math.min(...all.map(({ usual }) => usual)),
          unit: 'ms',
          target: 17.5,
        },
        {
          name: 'the longest',
          value: Math.min(...all.map(({ longest }) => longest)),
          unit: 'ms',
          target: 50,
        },
      )
    }

    const openings: number[] = []
    // The names alternate, so that no choice repeats the one before it. The list is opened before
    // the clock starts; only choosing the option is timed.
    for (const name of ['Harbor', 'Boat shed', 'Harbor', 'Boat shed']) {
      await page.getByRole('combobox', { name: 'Floor plan' }).click()
      openings.push(await measureChange(page, () => page.getByRole('option', { name }).click()))
    }
    figures.push({
      name: `a plan of ${count} things opened`,
      value: Math.min(...openings),
      unit: 'ms',
      target: 300,
    })

    // The arrow key needs a thing to move, so the last one in the stage's list gets the focus
    // first.
    await page.locator('.floor-plan .stage li button').last().focus()
    await page.waitForTimeout(500)
    const nudges: number[] = []
    for (let step = 0; step < 9; step++) {
      nudges.push(await timeNudge(page))
      // Gives work that a step has put off time to end before the next step is measured.
      await page.waitForTimeout(100)
    }
    figures.push({
      name: 'a thing moved, with 50,000 in other projects',
      value: median(nudges),
      unit: 'ms',
      target: 10,
    })
    // With this page gone, its plan of many things can't slow the frames of the paper's page.
    await page.close()
    figures.push({
      name: 'longest pause while 20 plans and 1,000 shots become a paper',
      value: await timePaper(browser),
      unit: 'ms',
      target: 100,
    })
    return figures
  })
