import { sampleState } from '../test/sampleState'
import { createAccount } from './support/account'
import { expectAccessible } from './support/expectAccessible'
import { seedState } from './support/seed'
import { expect, test } from './support/test'

test('the layout of invoices is arranged by keys, says what the law asks for, and is kept', async ({
  page,
  context,
  baseURL,
}) => {
  await (await createAccount(new URL(baseURL ?? '').origin)).signIn(context)
  await seedState(page, sampleState(1))
  await page.goto('/accounting/layout')
  await expect(page.locator('.ui-paper-preview canvas')).toBeVisible()
  await expectAccessible(page)

  const blocks = page.locator('.layout-blocks')
  await page.getByRole('button', { name: 'Move Address down' }).press('Enter')
  await expect(blocks.getByRole('listitem').nth(2)).toContainText('Address')
  await page.getByRole('button', { name: 'Remove Totals' }).press('Enter')
  await expect(page.getByText('Invoices also get: Totals.')).toBeVisible()
  await page.getByRole('switch', { name: 'Use my custom layouts' }).press('Space')
  await page.getByRole('button', { name: 'Save layout' }).press('Enter')
  await expect(page.getByText('Layout saved')).toBeVisible()

  await page.reload()
  await expect(blocks.getByRole('listitem').nth(2)).toContainText('Address')
  await expect(blocks).not.toContainText('Totals')
  await expect(page.getByRole('switch', { name: 'Use my custom layouts' })).toBeChecked()
})
