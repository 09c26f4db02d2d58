import { createAccount } from './support/account'
import { arrive } from './support/people'
import { expect, type Page, test } from './support/test'

const year = new Date().getFullYear() - 1

async function addAsset(page: Page, name: string, cost: string) {
  await page.getByRole('button', { name: 'Add asset' }).first().click()
  const form = page.getByRole('dialog', { name: 'Add fixed asset' })
  await form.getByLabel('Name').fill(name)
  await form.getByLabel('Cost without VAT').fill(cost)
  await form.getByLabel('Bought on').fill(`${year}-01-31`)
  await form.getByRole('button', { name: 'Save' }).click()
  await expect(page.getByRole('row', { name })).toBeVisible()
}

async function post(page: Page) {
  await page.getByRole('button', { name: 'Post AfA' }).first().click()
  await page.getByRole('dialog').getByRole('button', { name: 'Post AfA' }).click()
  await expect(page.getByText('€, posted')).toBeVisible()
}

test('two devices post the depreciation of a year offline, and it stands in the books once', async ({
  browser,
  baseURL,
}) => {
  const account = createAccount(new URL(baseURL ?? '').origin)
  const { page: studio } = await arrive(browser, baseURL, account)
  const { page: train } = await arrive(browser, baseURL, account)
  await studio.goto('/accounting/assets')
  await addAsset(studio, 'Laptop', '1000')
  await train.goto('/accounting/assets')
  await expect(train.getByRole('row', { name: /Laptop/ })).toBeVisible({ timeout: 60_000 })

  for (const device of [studio, train]) await device.context().setOffline(true)
  for (const device of [studio, train]) await post(device)
  for (const device of [studio, train]) await device.context().setOffline(false)

  // What comes later has passed the same way.
  await addAsset(studio, 'Desk', '1300')
  await expect(train.getByRole('row', { name: /Desk/ })).toBeVisible({ timeout: 60_000 })
  await train.getByRole('row', { name: /Laptop/ }).click()
  await expect(train.getByText(`AfA ${year}: Laptop`)).toHaveCount(1)
  await expect(train.getByText(`AfA ${year} has changed since it was posted.`)).toBeVisible()
})
