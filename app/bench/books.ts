import type { Browser, Page } from '@playwright/test'
import { seedState } from '../e2e/support/seed'
import { sampleState } from '../test/sampleState'
import { withBenchPage } from './support/benchPage'
import { address, type Figure, median, withBuiltApp } from './support/serve'

const count = 50_000
const edits = 30
const visits = 7

/** Five years of a busy company. */
const expenses = Array.from({ length: count }, (_, index) => ({
  id: `expense-${index}`,
  uid: 'local',
  kind: 'receipt' as const,
  status: 'draft' as const,
  occurredAt: `${2021 + (index % 5)}-${String(1 + (index % 12)).padStart(2, '0')}-15`,
  vendor: `Vendor ${index % 300}`,
  description: 'Batteries, tape and a taxi to the set',
  amountOriginal: 20 + (index % 90),
  currencyOriginal: 'EUR',
  fxRate: 1,
  amountEur: 20 + (index % 90),
  taxRate: 19,
  tags: ['set'],
  updatedAt: '2025-01-01T00:00:00.000Z',
}))

/** Edits among 50,000 records, and whether anybody notices them at the start. */
export async function run(): Promise<Figure[]> {
  return [...(await measureEdits()), ...(await withBuiltApp(measureStart))]
}

const measureEdits = () =>
  withBenchPage('booksPage', async (page, pageAddress): Promise<Figure[]> => {
    await seedState(page, { ...sampleState(1), expenses }, new URL(pageAddress).origin)
    await page.goto(pageAddress)
    await page.evaluate('open().then(settle)') // the first save writes the older layout anew
    await page.goto(pageAddress)
    await page.evaluate('open()')
    const reading = await page.evaluate<number>('read()')
    const edit = async (way: string) => median(await page.evaluate<number[]>(`edit('${way}', ${edits})`))
    const among = `among ${count.toLocaleString('en')} records`
    return [
      { name: `one edit ${among}`, value: await edit('one'), unit: 'ms', target: 5 },
      { name: 'the same by way of the whole list', value: await edit('list'), unit: 'ms', target: 5 },
      { name: 'the same, and taken back', value: await edit('undone'), unit: 'ms', target: 5 },
      { name: 'all of them are read when a page first needs them', value: reading, unit: 'ms' },
    ]
  })

async function timeVisit(page: Page): Promise<number> {
  const start = performance.now()
  await page.goto('/', { waitUntil: 'commit' })
  await page.locator('.project-card').first().waitFor()
  const time = performance.now() - start
  await page.waitForTimeout(500)
  return time
}

async function openWith(browser: Browser, state: Parameters<typeof seedState>[1]): Promise<Page> {
  const context = await browser.newContext({ baseURL: address, locale: 'en-US' })
  const page = await context.newPage()
  await seedState(page, state)
  await page.goto('/')
  // The first visit writes the older layout anew.
  await page.getByTestId('sync-status-badge').filter({ hasText: 'Saved' }).waitFor()
  await page.waitForTimeout(1000)
  return page
}

async function measureStart(browser: Browser): Promise<Figure[]> {
  const few = await openWith(browser, sampleState(3))
  const many = await openWith(browser, { ...sampleState(3), expenses })
  const without: number[] = []
  const withThem: number[] = []
  // In turn, so that whatever else the machine does slows down both.
  for (let round = 0; round < visits; round++) {
    without.push(await timeVisit(few))
    withThem.push(await timeVisit(many))
  }
  const value = median(withThem) / median(without)
  return [{ name: 'the start with them, beside one without', value, unit: 'times', target: 1.1 }]
}
