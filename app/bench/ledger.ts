/*
 * Measures how long the accounting page takes to show the effect of one more entry when the year
 * is already full. The builders below turn an index into a record, so the seeded data is the same
 * on each run. The state is seeded before the page is opened. Nine entries are then selected in
 * turn, and only the press on Storno is timed; the median becomes the single figure.
 */
import { seedState } from '../e2e/support/seed'
import type { Expense } from '../src/data/records/expenses'
import type { JournalEntry } from '../src/data/records/journalEntries'
import { measureChange } from './support/measureChange'
import { address, type Figure, median, withBuiltApp } from './support/serve'

const fiscalYear = { id: 'year', start: '2025-01-01', end: '2025-12-31' }
/**
 * Days stop at 28, so the date exists in February too. Index 13 gives month 1 + 1 and day 1 + 13,
 * which is 2025-02-14; dates repeat after 84 indexes.
 */
const dayOf = (index: number) =>
  `2025-${String(1 + (index % 12)).padStart(2, '0')}-${String(1 + (index % 28)).padStart(2, '0')}`

/**
 * Both legs carry the same amount, from 100 to 999, so each entry balances.
 */
const entry = (index: number): JournalEntry => ({
  id: `entry-${index}`,
  companyId: 'company',
  fiscalYearId: fiscalYear.id,
  date: dayOf(index),
  legs: [
    { accountNumber: '1800', side: 'soll', amount: 100 + (index % 900) },
    { accountNumber: '3500', side: 'haben', amount: 100 + (index % 900) },
  ],
  source: { type: 'manual', refId: null },
  description: `Entry ${index}`,
  createdBy: null,
  journalNo: null,
  taxCode: null,
  belegfeld1: null,
  belegfeld2: null,
  stornoOf: null,
  festgeschrieben: false,
  createdAt: '2025-12-31T10:00:00.000Z',
})

const expense = (index: number): Expense => ({
  id: `expense-${index}`,
  uid: 'local',
  kind: 'receipt',
  status: 'final',
  occurredAt: dayOf(index),
  vendor: `Vendor ${index % 300}`,
  amountEur: 119,
  taxAmountEur: 19,
  taxRate: 19,
  amountOriginal: 119,
  currencyOriginal: 'EUR',
  fxRate: 1,
  updatedAt: '2025-12-31T10:00:00.000Z',
})

const listOf = <T>(length: number, make: (index: number) => T) =>
  Array.from({ length }, (_, index) => make(index))

/** A whole year of a busy company: all statements after one more entry, painted. */
export const run = (): Promise<Figure[]> =>
  withBuiltApp(async (browser) => {
    const page = await browser.newPage({ viewport: { width: 1440, height: 900 }, baseURL: address })
    await seedState(page, {
      fiscalYears: [fiscalYear],
      journalEntries: listOf(10_000, entry),
      expenses: listOf(5_000, expense),
    })
    await page.goto('/accounting/annual-statement')
    await page.locator('.ledger-account .entry').first().waitFor({ timeout: 60_000 })
    await page.waitForTimeout(3000)
    const times: number[] = []
    // Rounds take the rows at positions 20, 23 and so on up to 44, so the position moves on each
    // time. The pause after the selection keeps its drawing out of the measured time.
    for (let round = 0; round < 9; round++) {
      await page
        .locator('.ledger-account .entry')
        .nth(20 + 3 * round)
        .click()
      await page.waitForTimeout(300)
      times.push(
        await measureChange(page, () => page.getByRole('button', { name: 'Storno', exact: true }).click()),
      )
      await page.waitForTimeout(300)
    }
    return [
      {
        name: 'all statements of 10,000 entries after another one',
        value: median(times),
        unit: 'ms',
        target: 100,
      },
    ]
  })
