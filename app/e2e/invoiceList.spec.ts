import { createAccount } from './support/account'
import { arrive } from './support/people'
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
