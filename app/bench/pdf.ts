/*
 * Times a PDF export in a bench page and sets it against the generator alone. Both are run in turn
 * for seven rounds, and the medians give the duration, the ratio and the longest pause.
 */
import { withBenchPage } from './support/benchPage'
import type { Measured } from './support/pdfPage/page'
import { type Figure, median } from './support/serve'

const rounds = 7

/** The PDF of 500 rows in 20 categories, beside what the generator alone needs for the same document. */
export const run = (): Promise<Figure[]> =>
  withBenchPage('pdfPage', async (page) => {
    // The name becomes a call evaluated in the page, so both functions must be global there. Only
    // their measured numbers come back.
    const measure = (name: 'wholeExport' | 'generatorAlone') => page.evaluate<Measured>(`${name}()`)
    const whole: Measured[] = []
    const alone: Measured[] = []
    for (let round = 0; round < rounds; round++) {
      whole.push(await measure('wholeExport'))
      alone.push(await measure('generatorAlone'))
    }
    const time = median(whole.map(({ duration }) => duration))
    return [
      { name: '500 rows as a PDF', value: time, unit: 'ms' },
      {
        name: 'against the generator alone',
        value: time / median(alone.map(({ duration }) => duration)),
        unit: 'times',
        target: 1.2,
      },
      {
        name: 'longest pause of the page meanwhile',
        value: median(whole.map(({ pause }) => pause)),
        unit: 'ms',
        target: 50,
      },
    ]
  })
