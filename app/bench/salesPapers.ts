/*
 * Measures how long an invoice and a quote take to become a PDF, and sets this against the
 * generator working alone. Both run as functions of the bench page; medians over the rounds become
 * a time, a ratio and a pause for each paper.
 */
import { withBenchPage } from './support/benchPage'
import { type Figure, median } from './support/serve'

const rounds = 7

/**
 * The key is what the page's functions are called with, the text is the name in the figures.
 */
const papers = {
  invoice: 'an invoice of 500 lines with its XML',
  quote: 'a quote of 300 lines',
}

/** Business papers as a PDF, beside what the generator alone needs for their pages. */
export const run = (): Promise<Figure[]> =>
  withBenchPage('salesPage', async (page) => {
    const figures: Figure[] = []
    for (const [kind, name] of Object.entries(papers)) {
      const whole: { duration: number; pause: number }[] = []
      const alone: number[] = []
      for (let round = 0; round < rounds; round++) {
        // The whole export and the generator alone take turns, so both meet the same state of the
        // machine, and their ratio stays comparable between machines.
        whole.push(await page.evaluate(`wholeExport('${kind}')`))
        alone.push(await page.evaluate(`generatorAlone('${kind}')`))
      }
      const time = median(whole.map(({ duration }) => duration))
      const pause = median(whole.map((round) => round.pause))
      // Both medians are in the same unit, so the ratio has none: 600 against 500 gives 1.2.
      figures.push(
        { name, value: time, unit: 'ms' },
        { name: `${name}, against the generator`, value: time / median(alone), unit: 'times', target: 1.2 },
        { name: `${name}, longest pause of the page`, value: pause, unit: 'ms', target: 50 },
      )
    }
    return figures
  })
