/*
 * Measures the sub-rentals with a large stock of them: how soon the list stands after a click, how
 * soon a typed price reaches the total, and how many lines that draws anew. run opens the list
 * five times from the dashboard, and typePrice then works on the list that the last opening left
 * on the screen. The count of redrawn lines lives on the page's window between two evaluate calls.
 */
import type { Page } from '@playwright/test'
import { seedState } from '../e2e/support/seed'
import type { RentalTransaction } from '../src/data/records/rentalTransactions'
import { address, type Figure, median, withBuiltApp } from './support/serve'
import { timeKey } from './support/timeKey'

const statuses = ['draft', 'quoted', 'accepted', 'active', 'invoiced', 'completed'] as const
const lineCount = 40

/**
 * Rental 13 is "Tidenhub 13", quoted, from 2026-02-10 to 2026-02-16. The sums fit the lines: 40
 * lines at 10 a day for seven days, both ends counted, make 2800, and 19 percent of that is 532.
 * Whoever changes lineCount, the price or the dates has to work them out again.
 */
const manyRentals = (count: number): RentalTransaction[] =>
  Array.from({ length: count }, (_, index) => ({
    id: `rental-${index}`,
    renter_name: `${['Nordufer', 'Tidenhub', 'Salzwiese', 'Deichlicht'][index % 4]} ${index}`,
    status: statuses[index % statuses.length] ?? 'draft',
    start_date: `2026-${String(1 + (index % 12)).padStart(2, '0')}-10`,
    end_date: `2026-${String(1 + (index % 12)).padStart(2, '0')}-16`,
    items: Array.from({ length: lineCount }, (_line, line) => ({
      id: `${index}-${line}`,
      gear_id: `gear-${line}`,
      name: `Lens ${line}`,
      quantity: 1,
      price: 10,
    })),
    tax_rate: 19,
    subtotal: 2800,
    tax_amount: 532,
    total_amount: 3332,
  }))

/**
 * The first 40 ids are those that the rental lines name in gear_id.
 */
const ownedGear = Array.from({ length: 1000 }, (_, index) => ({
  id: `gear-${index}`,
  label: `Lens ${index}`,
  quantity: 3,
  list_price_per_day: 10,
}))

/** How many lines are drawn anew while a price is typed, and how soon the total follows. */
async function typePrice(page: Page): Promise<{ delay: number; rows: number }> {
  await page.getByRole('row').nth(3).click()
  await page.locator('aside.panel').getByRole('button', { name: 'Edit', exact: true }).click()
  await page
    .getByRole('dialog')
    .getByRole('button', { name: /^\S*Gear/ })
    .click()
  const price = page.getByRole('textbox', { name: 'Price a day, Lens 5', exact: true })
  await price.click()
  // The form has to be fully drawn before the observer starts, or its first drawing would count as
  // lines drawn anew.
  await page.waitForTimeout(800)
  await page.evaluate(() => {
    // A set, so a line counts once however often it changes during the seven digits.
    const changed = new Set<Element>()
    Object.assign(window, { changed })
    const form = document.querySelector('.subrental-gear')
    const note = (changes: MutationRecord[]) => {
      for (const { target } of changes) {
        // A changed text is reported on its text node, which has no closest(), so the search
        // starts at its parent. That can be null when the node has already been taken out.
        const element = target instanceof Element ? target : target.parentElement
        const row = element?.closest('.subrental-line')
        if (row) changed.add(row)
      }
    }
    if (form)
      new MutationObserver(note).observe(form, { subtree: true, childList: true, characterData: true })
  })
  const delays: number[] = []
  for (const digit of '1234567') {
    delays.push(await timeKey(page, digit, ['.subrental-totals output']))
    await page.waitForTimeout(200)
  }
  const rows = await page.evaluate(() => (window as unknown as { changed: Set<Element> }).changed.size)
  // Zero would look like a perfect result, but it means that the observer saw no line change at
  // all.
  if (!rows) throw new Error('The price does not show')
  return { delay: median(delays), rows }
}

/** 2,000 sub-rentals of 40 lines each. */
export const run = (): Promise<Figure[]> =>
  withBuiltApp(async (browser) => {
    const context = await browser.newContext({ baseURL: address, locale: 'en-US', serviceWorkers: 'block' })
    const page = await context.newPage()
    await seedState(page, { rentalTransactions: manyRentals(2000), ownedGear })
    await page.goto('/owned-gear')
    const link = page.getByRole('link', { name: 'Sub-Rentals' })
    const openings: number[] = []
    for (let round = 0; round < 5; round++) {
      // Leaves the list first. The loop below ends as soon as a row exists, so rows still standing
      // would give a time near zero.
      await page.getByRole('link', { name: 'Dashboard' }).first().click()
      await page.waitForTimeout(700)
      if (!(await link.isVisible())) await page.getByRole('button', { name: 'Gear', exact: true }).click()
      // Whatever the page does on hover happens before the clock starts.
      await link.hover()
      await page.waitForTimeout(300)
      openings.push(
        await link.evaluate(async (element: HTMLElement) => {
          // Clock and click both run inside the page, so the way between test and browser is not
          // counted. The loop looks once per frame, which is also how finely it can tell the time.
          const start = performance.now()
          element.click()
          while (!document.querySelector('.subrentals [role="row"]'))
            await new Promise((resolve) => requestAnimationFrame(resolve))
          return performance.now() - start
        }),
      )
    }
    await page.waitForTimeout(1000)
    const { delay, rows } = await typePrice(page)
    return [
      // The first opening loads its code too.
      { name: 'the page shows its rows', value: median(openings.slice(1)), unit: 'ms', target: 200 },
      { name: 'a typed price shows its total', value: delay, unit: 'ms', target: 17 },
      { name: 'lines drawn anew by a price', value: rows, unit: 'lines', target: 1 },
    ]
  })
