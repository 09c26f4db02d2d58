/*
 * Opens a draft invoice of 500 lines and types a price digit by digit into one of them, measuring
 * each time until the sums on the page follow.
 */
import { seedState } from '../e2e/support/seed'
import { address, type Figure, median, withBuiltApp } from './support/serve'
import { timeKey } from './support/timeKey'

const count = 500

/**
 * Two tax rates are mixed, so the totals have more than one rate to add up: 167 lines have 7 %,
 * the other 333 have 19 %.
 */
const lineItems = Array.from({ length: count }, (_, index) => ({
  id: `line-${index}`,
  position: index + 1,
  kind: 'freeform' as const,
  unit: 'day',
  description: `Lamp ${index}`,
  quantity: 2,
  unitPrice: 12.5,
  taxRate: index % 3 ? 19 : 7,
}))

/** A typed price, in an invoice as long as the gear list of a series. */
export const run = (): Promise<Figure[]> =>
  withBuiltApp(async (browser) => {
    const page = await browser.newPage({ viewport: { width: 1440, height: 900 }, baseURL: address })
    await seedState(page, { invoices: [{ id: 'long', status: 'draft', lineItems }] })
    await page.goto('/accounting/invoices/long')
    await page.locator('[data-line="line-3"]').click()
    await page.getByLabel(/^Net price/).click()
    await page.waitForTimeout(2000)
    const times: number[] = []
    for (const digit of '1234567') {
      // Watches the sum of a line as well as the totals of the invoice. The pause after each digit
      // keeps its late work out of the next measurement.
      times.push(await timeKey(page, digit, ['.sales-line .sum', '.sales-editor .ui-slate .v']))
      await page.waitForTimeout(200)
    }
    return [
      { name: `totals after a typed price, ${count} lines`, value: median(times), unit: 'ms', target: 17 },
    ]
  })
