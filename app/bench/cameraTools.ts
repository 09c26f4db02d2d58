import { keepUp } from './support/keepUp'
import { openTool } from './support/openTool'
import { type Figure, withBuiltApp } from './support/serve'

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
      const { work, slow } = await keepUp(page.getByRole('textbox', { name: field }))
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
