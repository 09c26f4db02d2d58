import { seedState } from '../e2e/support/seed'
import type { OwnedGearItem } from '../src/data/records/ownedGear'
import { measureChange } from './support/measureChange'
import { address, type Figure, median, withBuiltApp } from './support/serve'

const manyAssets = (count: number): OwnedGearItem[] =>
  Array.from({ length: count }, (_, index) => ({
    id: `gear-${index}`,
    label: `Gear ${index}`,
    quantity: 1 + (index % 4),
    purchase_price: 500 + 3 * index,
    purchase_date: `${new Date().getFullYear() - 1 - (index % 8)}-0${1 + (index % 9)}-10`,
    depreciation_years: 3 + (index % 8),
  }))

/** The register of a rental house: looking at another year. */
export const run = (): Promise<Figure[]> =>
  withBuiltApp(async (browser) => {
    const page = await browser.newPage({ viewport: { width: 1440, height: 900 }, baseURL: address })
    await seedState(page, { ownedGear: manyAssets(1000) })
    await page.goto('/accounting/assets')
    await page.getByRole('row').nth(5).waitFor({ timeout: 60_000 })
    await page.waitForTimeout(3000)
    const years: number[] = []
    for (let round = 0; round < 9; round++) {
      years.push(
        await measureChange(page, () =>
          page.getByRole('button', { name: round % 2 ? 'Next year' : 'Year before' }).click(),
        ),
      )
    }
    return [{ name: 'another year of 1,000 assets', value: median(years), unit: 'ms', target: 50 }]
  })
