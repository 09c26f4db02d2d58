/*
 * Times a valuation report, the bare generator and a workbook in one bench page, and sets the
 * report against the generator.
 */
import { withBenchPage } from './support/benchPage'
import { type Figure, median } from './support/serve'

const rounds = 5

/** What insurers get of 1,000 items. */
export const run = (): Promise<Figure[]> =>
  withBenchPage('insurancePage', async (page) => {
    // The keys are also the names of the functions called in the page, so renaming one here means
    // renaming it there.
    const times: Record<'wholeReport' | 'generatorAlone' | 'workbook', number[]> = {
      wholeReport: [],
      generatorAlone: [],
      workbook: [],
    }
    for (let round = 0; round < rounds; round++) {
      for (const [work, measured] of Object.entries(times))
        measured.push(await page.evaluate<number>(`${work}()`))
    }
    // A report of 600 ms beside 500 ms for the generator gives 1.2, just the target.
    const report = median(times.wholeReport)
    return [
      { name: 'the valuation of 1,000 items', value: report, unit: 'ms' },
      {
        name: 'against the generator alone',
        value: report / median(times.generatorAlone),
        unit: 'times',
        target: 1.2,
      },
      { name: 'the workbook of 1,000 items', value: median(times.workbook), unit: 'ms', target: 1000 },
    ]
  })
