/*
 * Opens the depth of field simulator in a context the size of a phone and drags four of its
 * sliders. Opening gives a time and a code size; each drag gives the work per frame and the slow
 * end of the frames. All drags happen on the same page without a reload, one after another.
 */
import type { Page } from '@playwright/test'
import { keepUp } from './support/keepUp'
import { openTool } from './support/openTool'
import { type Figure, withBuiltApp } from './support/serve'

const path = '/tools/dof-simulator'

async function drag(page: Page, name: string) {
  const slider = page.getByRole('slider', { name, exact: true }).first()
  await slider.scrollIntoViewIfNeeded()
  // Read after scrolling, because the mouse works in coordinates of the visible area and an
  // earlier box would point elsewhere.
  const box = await slider.boundingBox()
  if (!box) throw new Error(`${name} is not on the page`)
  const middle = { x: box.x + box.width / 2, y: box.y + box.height / 2 }
  await page.mouse.move(middle.x, middle.y)
  await page.mouse.down()
  // Measured between press and release, starting from the middle of the slider, so there is room
  // to both sides.
  const figures = await keepUp(slider, middle)
  await page.mouse.up()
  return figures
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
    // Two figures for each slider, so the run reports ten with the two from opening. The target of
    // 17 ms is about one frame at 60 per second.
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
