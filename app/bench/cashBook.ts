/*
 * Measures a till with 5,000 entries, first without a browser, then on its pages. The same entries
 * feed both halves: they go straight into the ledger calculation, and are then seeded into the
 * state of one browser page. That page serves all later figures, so the order counts: the search
 * is typed while the cash book is still open, and accounting is opened last.
 */
import { seedState } from '../e2e/support/seed'
import { cashLedger, findOverdraw } from '../src/data/cashbook'
import type { CashBookEntry } from '../src/data/records/cashBookEntries'
import { measureChange } from './support/measureChange'
import { address, type Figure, median, withBuiltApp } from './support/serve'

const till = {
  id: 'till',
  name: 'Hauptkasse',
  openingBalance: 500,
  openingBalanceDate: '2016-01-01',
  currency: 'EUR' as const,
  status: 'active' as const,
}
/**
 * Newest first: the number falls from 5000 to 1 while the date goes back half a day with each
 * index. Index 0 is 20 December 2026, indexes 1 and 2 share the 19th, and the last falls in
 * February 2020, after the date of the opening balance. Each pair of 20.50 in and 20.10 out adds
 * 0.40, so 500 grows to 1,500 over all entries.
 */
const written = Array.from({ length: 5000 }, (_, index): CashBookEntry => {
  const isIn = index % 2 === 0
  const entryDate = new Date(Date.UTC(2026, 11, 20) - index * 43_200_000).toISOString().slice(0, 10)
  return {
    id: `entry-${index}`,
    registerId: till.id,
    belegNr: 5000 - index,
    entryDate,
    direction: isIn ? 'in' : 'out',
    type: isIn ? 'income' : 'expense',
    description: `Parken ${index}`,
    counterparty: null,
    amountGross: isIn ? 20.5 : 20.1,
    netAmount: null,
    vatAmount: null,
    vatRate: 0,
    categoryId: null,
    sourceType: 'native',
    sourceId: null,
    isReversal: false,
    reversalOfId: null,
    reversalReason: null,
    immutableSince: `${entryDate}T00:00:00.000Z`,
    festgeschrieben: true,
    lockedSnapshot: null,
    userNotes: null,
    statusEvents: [],
    createdAt: `${entryDate}T08:00:00.000Z`,
    updatedAt: `${entryDate}T08:00:00.000Z`,
  }
})
/** As they come from the database: those that are put together here are several times as slow to copy. */
const entries = structuredClone(written)

/** Ten years of a till: its balances, its page, and the first page of accounting. */
export const run = (): Promise<Figure[]> =>
  withBuiltApp(async (browser) => {
    const balances = Array.from({ length: 21 }, () => {
      const start = performance.now()
      findOverdraw(cashLedger(till, entries))
      return performance.now() - start
    })
    const page = await browser.newPage({ viewport: { width: 1440, height: 900 }, baseURL: address })
    await seedState(page, { cashRegisters: [till], cashBookEntries: entries })
    const opened = async (path: string, text: RegExp) => {
      const times: number[] = []
      // Round 0 only warms up, so the median is taken from three loads. The clock runs until the
      // awaited text is visible, not just until the page has loaded.
      for (let round = 0; round < 4; round++) {
        const start = Date.now()
        await page.goto(path)
        await page.getByText(text).first().waitFor({ timeout: 60_000 })
        if (round) times.push(Date.now() - start)
        else await page.waitForTimeout(8000) // until it rests in the newer form
      }
      return median(times)
    }
    // The pattern begins with the name of the till, so both must be changed together, or the wait
    // ends in its timeout.
    const book = await opened('/accounting/kassenbuch', /^Hauptkasse, /)
    const search = page.getByRole('searchbox')
    await search.focus()
    const keys: number[] = []
    // Nine keystrokes, each with a time of its own. The whole query stands in 111 descriptions:
    // 49, 490 to 499 and 4900 to 4999.
    for (const letter of 'parken 49') keys.push(await measureChange(page, () => page.keyboard.type(letter)))
    return [
      { name: 'balances of 5,000 cash entries', value: median(balances), unit: 'ms', target: 20 },
      { name: 'a cash book of 5,000 entries opens', value: book, unit: 'ms', target: 1000 },
      { name: 'a keystroke shows what it finds there', value: median(keys), unit: 'ms', target: 50 },
      {
        name: 'the first page of accounting opens',
        value: await opened('/accounting', /Needs you today/),
        unit: 'ms',
        target: 1000,
      },
    ]
  })
