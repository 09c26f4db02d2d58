/*
 * Measures two things that somebody does while working with quotes: typing a price into one with
 * 300 lines, and searching among 5,000. The data is built once when the module loads, and the
 * short quotes take their lines from the long one. Both parts use the same page, which is seeded
 * and opened anew between them. Each key is one measurement, and the median of each part is
 * reported.
 */
import { seedState } from '../e2e/support/seed'
import type { Quote } from '../src/data/records/customerQuotes'
import { measureChange } from './support/measureChange'
import { address, type Figure, median, withBuiltApp } from './support/serve'
import { timeKey } from './support/timeKey'

const lineCount = 300
/**
 * The lines mix two tax rates, 100 at 7 and 200 at 19, and every tenth is optional, so the totals
 * can't be one plain sum.
 */
const lineItems = Array.from({ length: lineCount }, (_, index) => ({
  id: `line-${index}`,
  ord: index + 1,
  unit: 'Tag',
  quantity: 2,
  unitPrice: 12.5,
  description: `Lamp ${index}`,
  taxRate: index % 3 ? 19 : 7,
  kind: index % 10 === 9 ? ('optional' as const) : ('regular' as const),
}))

const customers = ['Halligkind Film', 'Fjordlys', 'Nordwind', 'Wittsand Media']
/**
 * Every fourth quote is accepted, and as the customers repeat in fours too, those 1,250 are the
 * ones of the first customer. Number 42 becomes ANG-2026-0042. The slice starts at 249 at most and
 * so always finds ten of the 300 lines.
 */
const manyQuotes = Array.from(
  { length: 5000 },
  (_, index): Quote => ({
    id: `q${index}`,
    status: index % 4 ? 'sent' : 'accepted',
    total: index,
    currency: 'EUR',
    quoteNumber: `ANG-2026-${String(index).padStart(4, '0')}`,
    quoteNumberYear: 2026,
    customerSnapshot: { name: `${customers[index % customers.length]} ${index}`, city: 'Husum' },
    lineItems: lineItems.slice(index % 250, (index % 250) + 10),
  }),
)

/** A typed price in a long quote, and finding one of thousands. */
export const run = (): Promise<Figure[]> =>
  withBuiltApp(async (browser) => {
    const page = await browser.newPage({ viewport: { width: 1440, height: 900 }, baseURL: address })
    await seedState(page, { customerQuotes: [{ id: 'long', status: 'draft', lineItems }] })
    await page.goto('/accounting/quotes/long/edit')
    // The line is opened first, then its price field gets the focus by a click, so the digits
    // below arrive there.
    await page.locator('[data-line="line-3"]').click()
    await page.getByLabel(/^Net price/).click()
    await page.waitForTimeout(2000)
    const typed: number[] = []
    for (const digit of '1234567') {
      // Hands over two places to look at, the sum of the line and the figures beside the editor,
      // since a price has to reach both.
      typed.push(await timeKey(page, digit, ['.sales-line .sum', '.sales-editor .ui-slate .v']))
      await page.waitForTimeout(200)
    }

    await seedState(page, { customerQuotes: manyQuotes })
    await page.goto('/accounting/quotes')
    // Waits for the second row of the page, with a long limit for so many quotes.
    await page.getByRole('row').nth(1).waitFor({ timeout: 60_000 })
    await page.waitForTimeout(3000)
    await page.getByRole('searchbox').focus()
    const keys: number[] = []
    // Types the first customer's name, which every fourth quote carries, one measurement per
    // letter.
    for (const letter of 'halligkind') keys.push(await measureChange(page, () => page.keyboard.type(letter)))
    return [
      {
        name: `totals after a typed price, ${lineCount} lines`,
        value: median(typed),
        unit: 'ms',
        target: 17,
      },
      { name: 'a keystroke shows what it finds, 5,000 quotes', value: median(keys), unit: 'ms', target: 50 },
    ]
  })
