/*
 * Checks the accounting reports against a few seeded bookings. The first test loads the VAT return
 * for a quarter, goes offline, and saves it, the profit statement and the DATEV batch as files,
 * which are opened and read here. It then follows a figure from its row to the expense behind it.
 * The second test covers a business that balances its books from 2026 on: the year before must
 * keep its profit statement, and an archive of that year has a journal without entries.
 */
import { readFileSync } from 'node:fs'
import { strFromU8, unzipSync } from 'fflate'
import { seedState } from './support/seed'
import { type Download, expect, test } from './support/test'
import { waitForServiceWorker } from './support/waitForServiceWorker'

test.use({ serviceWorkers: 'allow' })

const read = async (download: Download) => readFileSync(await download.path())

test('a quarter is declared offline, and each figure leads to its receipt', async ({ page, context }) => {
  await page.addInitScript(() => Reflect.deleteProperty(window, 'showSaveFilePicker'))
  // The rate doubles as the id, so one invoice can't have two lines with the same rate.
  const line = (unitPrice: number, taxRate: number) => ({ id: `${taxRate}`, quantity: 1, unitPrice, taxRate })
  await seedState(page, {
    preferences: { companyName: 'Müller & Söhne' },
    invoices: [
      {
        id: 'a',
        invoiceNumber: 'RE-2026-1',
        status: 'paid',
        paidAt: '2026-02-10',
        total: 1404,
        invoiceDate: '2026-01-15',
        lineItems: [line(1000, 19), line(200, 7)],
        currency: 'EUR',
        customerSnapshot: { name: 'Kranich Film' },
      },
    ],
    expenseCategories: [{ id: 'hire', code: '6835', nameEn: 'Hire', ustvaKey: '66' }],
    expenses: [
      {
        id: 'b',
        vendor: 'Lichtwerft',
        status: 'final',
        occurredAt: '2026-03-31',
        categoryId: 'hire',
        amountEur: 119,
        amountOriginal: 119,
        taxRate: 19,
        taxAmountEur: 19,
        receiptNumber: 'L-7',
      },
    ],
  })
  await page.goto('/accounting/reports?report=ustva&period=2026-Q1')
  // What is due: 190 + 14 from the invoice, less 19 paid on the expense, is 185.
  await expect(page.getByRole('row', { name: '83' })).toContainText('185.00')
  await waitForServiceWorker(page)
  // Goes offline after the worker has taken over, so the exports below must be made in the
  // browser.
  await context.setOffline(true)

  const save = async (press: () => Promise<void>) => {
    // The download is awaited first in the pair, so it can't slip by while the button is pressed.
    const [download] = await Promise.all([page.waitForEvent('download'), press()])
    return download
  }
  // Gives back a function instead of pressing at once, as save has to be listening before the menu
  // opens.
  const fromMenu = (name: string) => async () => {
    await page.getByRole('button', { name: 'Export', exact: true }).click()
    await page.getByRole('menuitem', { name }).click()
  }
  await page.getByRole('button', { name: 'Export', exact: true }).click()
  // The tax office takes no return without a tax number.
  await expect(page.getByRole('menuitem', { name: 'ELSTER file' })).toBeDisabled()
  // Closes the menu again; the next export opens it itself.
  await page.keyboard.press('Escape')
  const table = await save(fromMenu('Table'))
  expect(table.suggestedFilename()).toBe('ustva-2026-Q1.csv')
  expect((await read(table)).toString()).toContain('81;Umsätze zu 19 %;1000;190,00')

  await page.getByRole('radio', { name: 'EÜR' }).click()
  const form = await save(() => page.getByRole('button', { name: 'Export EÜR' }).click())
  const files = unzipSync(await read(form))
  // Sorting removes the order in the archive from the comparison. The names here are already in
  // sorted order, and the comparison also fails on an additional file.
  expect(Object.keys(files).sort()).toEqual(
    ['anlage-euer', 'anlagenabgang', 'ausgaben', 'einnahmen', 'storno'].map(
      (name) => `EUER-2026/${name}-2026.${name === 'anlage-euer' ? 'pdf' : 'csv'}`,
    ),
  )

  await page.getByRole('radio', { name: 'DATEV' }).click()
  // Both numbers must turn up again in the head of the batch, next to the bounds of the year.
  await page.getByLabel('Adviser number').fill('29098')
  await page.getByLabel('Client number').fill('55003')
  const batch = await save(() => page.getByRole('button', { name: 'Export for DATEV' }).click())
  expect(batch.suggestedFilename()).toBe('EXTF_Buchungsstapel_2026.csv')
  // latin1 gives one character for each byte, so decoding can't fail on umlauts in a file that
  // isn't UTF-8.
  expect((await read(batch)).toString('latin1')).toContain(';29098;55003;20260101;4;20260101;20261231;')

  await page.getByRole('radio', { name: 'EÜR' }).click()
  await page.getByRole('row', { name: 'Miete und Leasing' }).click()
  await page.getByRole('link', { name: 'Lichtwerft' }).click()
  await expect(page).toHaveURL(/accounting\/expenses\/b/)
})

test('the EÜR of the years before a change to the Bilanz stays', async ({ page }) => {
  await page.addInitScript(() => Reflect.deleteProperty(window, 'showSaveFilePicker'))
  await seedState(page, {
    preferences: { financials: { gewinnermittlungsart: 'bilanz' } },
    fiscalYears: [{ id: 'y', start: '2026-01-01', end: '2026-12-31', transition: { gain: 0, years: 1 } }],
    expenses: [{ id: 'b', vendor: 'Lichtwerft', status: 'final', occurredAt: '2025-03-31', amountEur: 119 }],
  } as never)
  // Asks for 2026, which has no such statement any more. The page must fall back to 2025 and offer
  // no way forward.
  await page.goto('/accounting/reports?report=euer&period=2026')
  await expect(page.getByRole('radio', { name: 'EÜR' })).toBeChecked()
  await expect(page.getByText('2025', { exact: true })).toBeVisible()
  await expect(page.getByRole('button', { name: 'Next year' })).toBeDisabled()
  await page.goto('/accounting/reports')
  await expect(page.getByRole('radio', { name: 'VAT return' })).toBeChecked()
  // Their tax adviser gets their receipts, and auditors no journal that nobody has kept.
  await page.goto('/accounting/reports?report=datev&period=2025')
  await expect(page.getByText('1 booking', { exact: true })).toBeVisible()
  await expect(page.getByText('Payments stay with the bank statements.')).toBeVisible()
  await page.goto('/settings/accounting/books')
  await page.getByRole('textbox', { name: 'From' }).fill('1.1.2025')
  await page.getByRole('textbox', { name: 'To' }).fill('31.12.2025')
  // Leaves the last date field, so what was typed there is taken over before the archive is made.
  await page.keyboard.press('Tab')
  const archive = page.waitForEvent('download')
  await page.getByRole('button', { name: 'Make archive' }).click()
  const journal = unzipSync(await read(await archive))['journal.csv']
  // The dot doesn't match a line break, so this passes with the heading line alone: a single entry
  // below it would fail. A missing file becomes empty text and fails too.
  expect(strFromU8(journal ?? new Uint8Array()).trim()).toMatch(/^Journalnummer;.*$/)
})
