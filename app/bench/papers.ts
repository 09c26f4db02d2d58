import { withBenchPage } from './support/benchPage'
import type { Figure } from './support/serve'

interface Measured {
  duration: number
  pause: number
  stillness: number
}

/** The carnet of 300 items with 100 photos. */
export const run = (): Promise<Figure[]> =>
  withBenchPage('carnetPage', async (page) => {
    const size = await page.evaluate<number>('prepare()')
    const { duration, pause, stillness } = await page.evaluate<Measured>('wholeExport()')
    const cancels = [await page.evaluate<number>('cancelAt(.3)'), await page.evaluate<number>('cancelAt(.9)')]
    return [
      { name: 'a photo', value: size / 1000, unit: 'kB' },
      { name: 'a carnet of 300 items with 100 photos', value: duration / 1000, unit: 's', target: 15 },
      { name: 'longest pause of the page meanwhile', value: pause, unit: 'ms', target: 100 },
      { name: 'longest time without progress', value: stillness, unit: 'ms', target: 1000 },
      { name: 'Cancel ends it', value: Math.max(...cancels), unit: 'ms', target: 500 },
    ]
  })
