import { address, type Figure, median, withBuiltApp } from './support/serve'

const rounds = 5

/** How soon the store shows its goods, opened by its address. */
export const run = (): Promise<Figure[]> =>
  withBuiltApp(async (browser) => {
    const page = await browser.newPage()
    await page.goto(address)
    await page.getByRole('heading', { level: 1 }).waitFor()
    const times: number[] = []
    for (let round = 0; round < rounds; round++) {
      const start = performance.now()
      await page.goto(`${address}/store`, { waitUntil: 'commit' })
      await page.getByText('Bongo Tie Nuts').waitFor()
      times.push(performance.now() - start)
    }
    return [{ name: 'the store shows its goods', value: median(times), unit: 'ms', target: 500 }]
  })
