import { withBenchPage } from './support/benchPage'
import { type Figure, median } from './support/serve'

const rounds = 7

/** An invoice of 500 lines as a PDF that carries its XML, beside what the generator alone needs for the page. */
export const run = (): Promise<Figure[]> =>
  withBenchPage('invoicePage', async (page) => {
    const whole: { duration: number; pause: number }[] = []
    const alone: number[] = []
    for (let round = 0; round < rounds; round++) {
      whole.push(await page.evaluate('wholeExport()'))
      alone.push(await page.evaluate('generatorAlone()'))
    }
    const time = median(whole.map(({ duration }) => duration))
    return [
      { name: 'an invoice of 500 lines with its XML', value: time, unit: 'ms' },
      { name: 'against the generator alone', value: time / median(alone), unit: 'times', target: 1.2 },
      {
        name: 'longest pause of the page meanwhile',
        value: median(whole.map(({ pause }) => pause)),
        unit: 'ms',
        target: 50,
      },
    ]
  })
