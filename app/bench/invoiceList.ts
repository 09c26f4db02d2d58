/*
 * Seeds 10,000 invoices and measures the list in a browser: opening, scrolling, searching, and at
 * last the export to a file. The first opening is left out of the figures. The search comes before
 * the export and its text is not cleared, so the export starts from the list as the search left
 * it.
 */
import type { Page } from '@playwright/test'
import { seedState } from '../e2e/support/seed'
import { manyInvoices } from '../test/manyInvoices'
import { longestFrame } from './support/longestFrame'
import { measureChange } from './support/measureChange'
import { address, type Figure, median, withBuiltApp } from './support/serve'

const firstRow = (page: Page) => page.getByRole('row').nth(1)

/** The invoices of a busy decade: finding one, and handing 200 to the tax adviser. */
export const run = (): Promise<Figure[]> =>
  withBuiltApp(async (browser) => {
    const page = await browser.newPage({ viewport: { width: 1440, height: 900 }, baseURL: address })
    // Without the system's dialog the file is saved at once.
    await page.addInitScript(() => Reflect.deleteProperty(window, 'showSaveFilePicker'))
    await seedState(page, { invoices: manyInvoices(10_000) })
    await page.goto('/accounting/invoices')
    await firstRow(page).waitFor({ timeout: 60_000 })
    await page.waitForTimeout(5000) // until they rest in the newer form
    const opened: number[] = []
    for (let round = 0; round < 3; round++) {
      // The clock runs outside the page, because a navigation starts the page's own clock anew.
      const start = Date.now()
      await page.goto('/accounting/invoices')
      await firstRow(page).waitFor()
      opened.push(Date.now() - start)
    }
    await page.waitForTimeout(2000)
    const frame = await longestFrame(page)
    await page.evaluate(() => window.scrollTo(0, 0))

    const search = page.getByRole('searchbox')
    await search.focus()
    const keys: number[] = []
    for (const letter of 'halligkind') keys.push(await measureChange(page, () => page.keyboard.type(letter)))

    await page.getByRole('button', { name: 'Export' }).click()
    await page.evaluate(() => {
      // Kept on the window so that a later call can read it, as each evaluate has a scope of its
      // own.
      const pauses = { longest: 0, last: performance.now(), isRunning: true }
      Object.assign(window, { pauses })
      const watch = () => {
        const now = performance.now()
        // A blocked page runs its frame callbacks late, so the gap between two of them shows the
        // block. With gaps of 16, 90 and 17 ms the answer is 90.
        pauses.longest = Math.max(pauses.longest, now - pauses.last)
        pauses.last = now
        if (pauses.isRunning) requestAnimationFrame(watch)
      }
      requestAnimationFrame(watch)
    })
    // Listens before the export is confirmed, so the download can't slip by. It is awaited only
    // after the click that causes it.
    const download = page.waitForEvent('download', { timeout: 120_000 })
    const start = Date.now()
    // The button that opened the dialog has the same name, so the search for it is limited to the
    // dialog.
    await page.getByRole('dialog').getByRole('button', { name: 'Export' }).click()
    await download
    const zip = Date.now() - start
    const pause = await page.evaluate(
      () => (window as unknown as { pauses: { longest: number } }).pauses.longest,
    )
    return [
      { name: '10,000 invoices open', value: median(opened), unit: 'ms', target: 1500 },
      { name: 'a keystroke shows what it finds', value: median(keys), unit: 'ms', target: 50 },
      { name: 'the longest frame while scrolling', value: frame, unit: 'ms', target: 32 },
      { name: '200 of them as ZIP', value: zip, unit: 'ms', target: 10_000 },
      { name: 'the longest pause meanwhile', value: pause, unit: 'ms', target: 100 },
    ]
  })
