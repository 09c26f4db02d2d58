/*
 * Follows the balance of a cash till through entries, a paid invoice, a count, an export and two
 * devices that work offline. The expected sums build on one another within a test, so a changed
 * amount alters the later ones too. Invoices and tills that a test doesn't create through the page
 * are seeded before it opens the cash book.
 */
import type { AppState } from '../src/types'
import { createAccount } from './support/account'
import { arrive } from './support/people'
import { readPdf } from './support/readPdf'
import { seedState } from './support/seed'
import { expect, type Page, test } from './support/test'

/**
 * Returns right after the click on Add and doesn't wait for the dialog to close. The first test
 * needs this, as its entry is refused and corrected in the dialog that is still open.
 */
const addEntry = async (page: Page, amount: string, text: string, kind?: string) => {
  await page.getByRole('button', { name: 'Add cash entry' }).first().click()
  const dialog = page.getByRole('dialog', { name: 'Add cash entry' })
  await dialog.getByLabel('Amount').fill(amount)
  await dialog.getByLabel('What for').fill(text)
  if (kind) {
    await dialog.getByLabel('Kind').click()
    // The options are looked up on the page and not within the dialog, since the list may be drawn
    // outside it.
    await page.getByRole('option', { name: kind }).click()
  }
  await dialog.getByRole('button', { name: 'Add', exact: true }).click()
}

test('a till knows what is in it, also after an invoice was paid in cash', async ({ page, context }) => {
  await seedState(page, {
    invoices: [
      {
        id: 'i',
        invoiceNumber: 'RE-1',
        status: 'sent',
        total: 119,
        currency: 'EUR',
        invoiceDate: '2026-03-12',
        dueDate: '2026-04-05',
        customerSnapshot: { name: 'Grünspan' },
      },
    ],
  })
  await page.goto('/accounting/kassenbuch')
  await page.getByRole('button', { name: 'Add till' }).first().click()
  await context.setOffline(true)
  await page.getByLabel('Name', { exact: true }).fill('Hauptkasse')
  await page.getByLabel('In it at first').fill('50')
  await page.getByRole('button', { name: 'Save' }).click()
  // Taking 60 out of 50 would leave −10, so the entry is refused. With 12.50 instead, 37.50
  // remain.
  await addEntry(page, '60', 'Parken')
  await expect(page.getByText('The till would hold less than nothing on a day.')).toBeVisible()
  await page.getByRole('dialog').getByLabel('Amount').fill('12.50')
  await page.getByRole('dialog').getByRole('button', { name: 'Add', exact: true }).click()
  await expect(page.getByText('Hauptkasse, 37.50 €')).toBeVisible()
  await context.setOffline(false)

  await page.goto('/accounting/invoices/i')
  await page.getByRole('button', { name: 'Mark as paid' }).first().click()
  const paid = page.getByRole('dialog')
  await paid.getByLabel('How').click()
  await page.getByRole('option', { name: 'Cash' }).click()
  await expect(paid.getByLabel('Till')).toHaveText('Hauptkasse')
  await paid.getByRole('button', { name: 'Mark as paid' }).click()
  await page.goto('/accounting/kassenbuch')
  // The invoice paid in cash has gone into the till: 37.50 + 119 = 156.50.
  await expect(page.getByText('Hauptkasse, 156.50 €')).toBeVisible()

  await page.getByRole('button', { name: 'Count the till' }).click()
  // One note of 100 and one of 50 make 150, which is 6.50 less than the book says. Saving the
  // count enters the shortage as a row of its own and brings the balance down to what was counted.
  await page.getByLabel('€100', { exact: true }).fill('1')
  await page.getByLabel('€50', { exact: true }).fill('1')
  await page.getByRole('button', { name: 'Save count' }).click()
  await expect(page.getByText('Hauptkasse, 150.00 €')).toBeVisible()
  await expect(page.getByRole('row').filter({ hasText: 'Kassendifferenz (Fehlbetrag)' })).toBeVisible()
})

test('a cash sheet that was handed out is the same once more, whatever another device has written down since', async ({
  page,
}) => {
  await page.addInitScript(() => Reflect.deleteProperty(window, 'showSaveFilePicker'))
  const till = { id: 'till', name: 'Hauptkasse', openingBalance: 100, openingBalanceDate: '2026-01-01' }
  // The entry is dated 20 March, but the till is closed until 31 March. It stands for something
  // that another device wrote into a month already handed out.
  const late = { id: 'late', registerId: 'till', belegNr: 1, entryDate: '2026-03-20', amountGross: 30 }
  await seedState(page, {
    cashRegisters: [{ ...till, currency: 'EUR', status: 'active', closedUntil: '2026-03-31' }],
    cashBookEntries: [
      { ...late, direction: 'out', type: 'expense', sourceType: 'native', description: 'Taxi' },
    ],
  } as Partial<AppState>)
  await page.goto('/accounting/kassenbuch')
  await page.getByRole('button', { name: 'Export' }).click()
  const dialog = page.getByRole('dialog')
  await dialog.getByLabel('From').fill('1.3.2026')
  await dialog.getByLabel('To', { exact: true }).fill('31.3.2026')
  // Moves the late entry out of the closed month, after which the offer to do so has to disappear.
  await dialog.getByRole('button', { name: 'Enter it today' }).click()
  await expect(dialog.getByRole('button', { name: 'Enter it today' })).toHaveCount(0)
  const download = page.waitForEvent('download')
  await dialog.getByRole('button', { name: 'Export PDF' }).click()
  // March still ends at 100,00. With the taxi left in it, the sheet would end at 70,00.
  expect(await readPdf(await download)).toMatch(/ENDBESTAND\s+100,00/)
})

test('two devices write into one till offline, and end with each number once', async ({
  browser,
  baseURL,
}) => {
  // Both devices get the same account, so they share their data through the server. Only the first
  // is seeded, and the second has to receive the till from there, hence the long wait below.
  const account = createAccount(new URL(baseURL ?? '').origin)
  const { page: studio } = await arrive(browser, baseURL, account)
  const { page: train } = await arrive(browser, baseURL, account)
  await seedState(studio, {
    cashRegisters: [
      {
        id: 'till',
        name: 'Hauptkasse',
        openingBalance: 100,
        openingBalanceDate: '2026-01-01',
        currency: 'EUR',
        status: 'active',
        updatedAt: '2026-04-03T08:00:00Z',
      },
    ],
  })
  const devices = [studio, train]
  for (const page of devices) {
    await page.goto('/accounting/kassenbuch')
    await expect(page.getByText('Hauptkasse, 100.00 €')).toBeVisible({ timeout: 60_000 })
  }
  // Both are cut off before either writes, so neither can know which numbers the other gives out.
  for (const page of devices) await page.context().setOffline(true)
  await addEntry(studio, '10', 'Parken')
  await addEntry(studio, '5', 'Kaffee')
  await addEntry(train, '20', 'Taxi')
  for (const page of devices) await page.context().setOffline(false)
  const numbers = (page: Page) =>
    page
      .getByRole('row')
      .filter({ hasText: /Parken|Kaffee|Taxi/ })
      .evaluateAll((rows) => rows.map((row) => row.textContent))
  // All three entries count on both devices: 100 − 10 − 5 − 20 = 65.
  for (const page of devices)
    await expect(page.getByText('Hauptkasse, 65.00 €')).toBeVisible({ timeout: 30_000 })
  // Reads the first digit of each row, which is enough for numbers below ten. A row that doesn't
  // start with a digit gives NaN, and the poll goes on until the numbers are 1, 2 and 3, without a
  // double or a gap.
  await expect
    .poll(async () => (await numbers(studio)).map((text) => Number(/^\d/.exec(text ?? '')?.[0])).sort(), {
      timeout: 30_000,
    })
    .toEqual([1, 2, 3])
  // The other device must show the same rows in the same order, not just the same set of numbers.
  await expect.poll(() => numbers(train), { timeout: 30_000 }).toEqual(await numbers(studio))
})
