import { createAccount } from './support/account'
import { expectAccessible } from './support/expectAccessible'
import { arrive } from './support/people'
import { seedState } from './support/seed'
import { expect, type Page, test } from './support/test'

const lastYear = new Date().getFullYear() - 1

const sale = (id: string) => ({
  id,
  status: 'sent' as const,
  invoiceNumber: id,
  invoiceDate: `${lastYear}-03-01`,
  lineItems: [{ id: 'line', quantity: 1, unitPrice: 1000, taxRate: 19 }],
  taxAmount: 190,
  total: 1190,
  currency: 'EUR',
})

async function beginBooks(page: Page) {
  await page.goto('/settings/accounting/books')
  await page.getByRole('button', { name: 'Change to the Bilanz' }).click()
  await page.getByLabel('First day of the books').fill(`${lastYear}-01-01`)
  await page.getByLabel('Last day of that year').fill(`${lastYear}-12-31`)
  await page.getByLabel('In the bank').fill('5000')
  await page.getByRole('button', { name: 'Begin', exact: true }).click()
}

const lockInDialog = (page: Page) =>
  page.getByRole('dialog').getByRole('button', { name: `Lock ${lastYear}` })

test('a company begins its books, posts by hand and locks a year, without a network', async ({
  page,
  context,
}) => {
  await seedState(page, { invoices: [sale('RE-1')] })
  const totals = page.locator('.ledger-statement .side .sum b')
  await beginBooks(page)
  await page.getByRole('link', { name: 'Open annual statement' }).click()
  await expect(page.getByText('Bücher stimmen')).toBeVisible()
  await expect(totals).toHaveText(['6,190.00', '6,190.00'])
  await expectAccessible(page)

  await context.setOffline(true)
  await page.getByRole('radio', { name: 'Journal' }).click()
  await page.getByRole('button', { name: 'New entry' }).click()
  await page.getByLabel('Text', { exact: true }).fill('Interest')
  const line = (number: number) => page.getByRole('group', { name: `Line ${number}` })
  await line(1).getByLabel('Account').fill('7300')
  await page.keyboard.press('Enter')
  await line(1).getByLabel('Soll').fill('90')
  await line(2).getByLabel('Account').fill('1800')
  await page.keyboard.press('Enter')
  await expect(page.getByText('90.00 € are missing in Haben')).toBeVisible()
  await line(2).getByLabel('Haben').fill('90')
  await page.getByRole('button', { name: 'Post', exact: true }).click()
  await expect(page.getByRole('row', { name: /Interest/ })).toBeVisible()

  await page.getByRole('radio', { name: 'Statement' }).click()
  await expect(totals).toHaveText(['6,100.00', '6,100.00'])
  await page.getByRole('button', { name: `Lock ${lastYear}` }).click()
  await lockInDialog(page).click()
  await expect(page.getByText(`${lastYear} is locked`)).toBeVisible()
  await page.getByRole('button', { name: 'Next year' }).click()
  await expect(totals).toHaveText(['6,100.00', '6,100.00'])
})

test('two devices lock a year at the same time, and both keep the same numbers', async ({
  browser,
  baseURL,
}) => {
  const account = createAccount(new URL(baseURL ?? '').origin)
  const { page: studio } = await arrive(browser, baseURL, account)
  const { page: train } = await arrive(browser, baseURL, account)
  await seedState(studio, { invoices: ['RE-3', 'RE-1', 'RE-2'].map(sale) })
  await beginBooks(studio)
  for (const page of [studio, train]) {
    await page.goto(`/accounting/annual-statement?year=${lastYear}-01-01`)
    await expect(page.locator('.ledger-statement .side .sum b').first()).toHaveText('8,570.00', {
      timeout: 60_000,
    })
    await page.getByRole('button', { name: `Lock ${lastYear}` }).click()
  }
  await Promise.all([studio, train].map((page) => lockInDialog(page).click()))
  const journals = await Promise.all(
    [studio, train].map(async (page) => {
      await expect(page.getByRole('dialog')).toBeHidden({ timeout: 60_000 })
      await page.goto(`/accounting/annual-statement?year=${lastYear}-01-01&view=journal`)
      return page.getByRole('row')
    }),
  )
  await expect(async () => {
    const [one, other] = await Promise.all(journals.map((rows) => rows.allInnerTexts()))
    expect(one?.join()).toContain('RE-3')
    expect(other).toEqual(one)
  }).toPass({ timeout: 60_000 })
})
