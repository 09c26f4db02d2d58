/*
 * Exports two kinds of papers in a bench page, and compares each with the bare generator doing the
 * same kind, so that the ratio shows what the app's own work adds.
 */
import { withBenchPage } from './support/benchPage'
import { type Figure, median } from './support/serve'

const rounds = 5

/**
 * The keys are handed to the functions in the page, the values only name the figures.
 */
const papers = {
  handoverNote: 'a delivery note of 150 lines with 20 condition sheets',
  damageReport: 'a damage report with 10 photos',
}

/** Papers of gear that goes out, beside what the generator alone needs for their pages. */
export const run = (): Promise<Figure[]> =>
  withBenchPage('handoverPage', async (page) => {
    const figures: Figure[] = []
    for (const [kind, name] of Object.entries(papers)) {
      const whole: { duration: number; pause: number }[] = []
      const alone: number[] = []
      // Both are measured in turn within a round, so a slow spell of the machine weighs on both
      // sides of the ratio.
      for (let round = 0; round < rounds; round++) {
        whole.push(await page.evaluate(`wholeExport('${kind}')`))
        alone.push(await page.evaluate(`generatorAlone('${kind}')`))
      }
      const time = median(whole.map(({ duration }) => duration))
      const pause = median(whole.map((round) => round.pause))
      figures.push(
        { name, value: time, unit: 'ms' },
        { name: `${name}, against the generator`, value: time / median(alone), unit: 'times', target: 1.2 },
        { name: `${name}, longest pause of the page`, value: pause, unit: 'ms', target: 50 },
      )
    }
    return figures
  })
