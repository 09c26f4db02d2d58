/*
 * Fills the app with 10,000 receipts and their texts, then measures in a browser how long the list
 * takes to open, to answer a typed letter and to draw while it scrolls. The first opening is not
 * counted and is followed by a pause for the stored records. Three counted openings come next, and
 * scrolling and search run on the page that the last of them leaves, so the order of the steps
 * matters.
 */
import type { Page } from '@playwright/test'
import type { Expense } from '@/data/records/expenses'
import type { ReceiptText } from '@/data/records/receiptTexts'
import { seedState } from '../e2e/support/seed'
import { longestFrame } from './support/longestFrame'
import { measureChange } from './support/measureChange'
import { ownWork } from './support/ownWork'
import { address, type Figure, median, withBuiltApp } from './support/serve'

const vendors = ['Taxi Holm', 'Parkhaus Hafen', 'Kranich Verleih', 'Wittsander Hof', 'Strom Nord']
const words = ['Summe', 'Datum', 'Beleg', 'Kartenzahlung', 'Steuer', 'Netto', 'Uhr', 'Tisch']

/** Every fiftieth is of the inn. */
const manyExpenses = (count: number): Expense[] =>
  Array.from({ length: count }, (_, index) => {
    // Four receipts share a day, counted back from 20 December 2026: index 9 gives floor(9 / 4) =
    // 2, so 18 December.
    const day = new Date(Date.UTC(2026, 11, 20) - Math.floor(index / 4) * 86_400_000).toISOString()
    const amount = 10 + (index % 400)
    return {
      id: `expense-${index}`,
      uid: 'local',
      kind: 'receipt',
      status: index % 20 ? 'final' : 'draft',
      occurredAt: day.slice(0, 10),
      createdAt: day,
      currencyOriginal: 'EUR',
      taxRate: 19,
      vendor: index % 50 ? vendors[index % vendors.length] : 'Gasthof Zur Schleuse',
      amountOriginal: amount,
      amountEur: amount,
      isVendorBill: index % 100 === 7,
      isRead: true,
    }
  })

/** Some 2 kB each. */
const manyTexts = (count: number): ReceiptText[] =>
  Array.from({ length: count }, (_, index) => {
    // Carries the id of the expense with the same index. As 7 and 8 have no common factor, each
    // text runs through all eight words.
    return {
      id: `expense-${index}`,
      text: Array.from({ length: 300 }, (_, word) => words[(index + word * 7) % words.length]).join(' '),
    }
  })

/**
 * Counting starts at zero, so this is the second row of the page.
 */
const firstRow = (page: Page) => page.getByRole('row').nth(1)

/** The receipts of a whole career. */
export const run = (): Promise<Figure[]> =>
  withBuiltApp(async (browser) => {
    const page = await browser.newPage({ viewport: { width: 1440, height: 900 }, baseURL: address })
    await seedState(page, { expenses: manyExpenses(10_000), receiptTexts: manyTexts(10_000) })
    await page.goto('/accounting/expenses')
    await firstRow(page).waitFor({ timeout: 60_000 })
    await page.waitForTimeout(5000) // until they rest in the newer form
    const opened: number[] = []
    for (let round = 0; round < 3; round++) {
      opened.push(
        await ownWork(page, async () => {
          await page.goto('/accounting/expenses')
          await firstRow(page).waitFor()
        }),
      )
    }
    await page.waitForTimeout(2000)
    const frame = await longestFrame(page)
    await page.evaluate(() => window.scrollTo(0, 0))
    const search = page.getByRole('searchbox')
    await search.focus()
    const keys: number[] = []
    // The letters spell part of the vendor name that 200 of the 10,000 receipts carry. Each is
    // typed only when the one before has been measured.
    for (const letter of 'schleuse') keys.push(await measureChange(page, () => page.keyboard.type(letter)))
    return [
      { name: '10,000 expenses open', value: median(opened), unit: 'ms', target: 1000 },
      { name: 'a keystroke shows what it finds', value: median(keys), unit: 'ms', target: 50 },
      { name: 'the longest frame while scrolling', value: frame, unit: 'ms', target: 32 },
    ]
  })
