import { createAccount } from './support/account'
import { arrive } from './support/people'
import { seedState } from './support/seed'
import { expect, test } from './support/test'

test('a second device finds the same companies, and sees which invoice is open elsewhere', async ({
  browser,
  baseURL,
}) => {
  const account = createAccount(new URL(baseURL ?? '').origin)
  const { page: studio } = await arrive(browser, baseURL, account)
  await studio.goto('/settings/accounting/companies')
  await studio.getByText('Keep several companies').click()
  await studio.getByRole('button', { name: 'Add company' }).click()
  await studio.getByLabel('Name', { exact: true }).fill('Nord Verleih')
  await studio.getByLabel('Invoice numbers begin with').fill('NV')
  await studio.keyboard.press('Enter')
  await expect(studio.getByRole('button', { name: 'Company: Nord Verleih' })).toBeVisible()
  await studio.goto('/accounting/invoices/new')
  await expect(studio).toHaveURL(/invoices\/(?!new)[\w-]+$/)

  const { page: train } = await arrive(browser, baseURL, account)
  await train.goto('/accounting/invoices')
  await train.getByRole('button', { name: /^Company: (?!Your business)/ }).click()
  await train.getByRole('menuitemcheckbox', { name: 'Nord Verleih' }).click()
  const draft = train.getByRole('row', { name: /No number/ })
  await expect(draft.getByRole('img', { name: /^Edited on .* — read-only until released$/ })).toBeVisible({
    timeout: 60_000,
  })
})

test('an invoice of the last of a month comes again each quarter, until somebody takes that back', async ({
  page,
}) => {
  await page.clock.setFixedTime(new Date('2027-02-05T10:00:00'))
  const customerSnapshot = { name: 'Fjordlys Film' }
  const invoice = { id: 'i', status: 'finalized', invoiceDate: '2027-01-31', customerSnapshot } as const
  await seedState(page, { invoices: [invoice] })
  await page.goto('/accounting/invoices')
  await page.getByText('Fjordlys Film').click()
  await page.locator('aside.panel').getByRole('button', { name: 'More actions' }).click()
  await page.getByRole('menuitem', { name: 'Make recurring' }).click()
  const dialog = page.getByRole('dialog')
  const next = dialog.getByLabel('Next invoice')
  await expect(next).toHaveValue(/28\.2\.2027/)
  await dialog.getByRole('combobox', { name: 'How often' }).click()
  await page.getByRole('option', { name: 'Every quarter' }).click()
  await expect(next).toHaveValue(/30\.4\.2027/)
  await dialog.getByRole('button', { name: 'Make recurring' }).click()
  await page.getByRole('button', { name: 'Undo' }).click()
  await page.goto('/settings/accounting/recurring')
  await expect(page.getByText('Nothing repeats yet')).toBeVisible()
})
