/*
 * Follows one taxi receipt between a crew member with two devices and the owner of the project.
 * The phone hands it in, the owner returns it, the phone corrects the total, and the owner
 * approves and reimburses it. Meanwhile the laptop is offline and has to catch up with all of this
 * at the end. The last step looks at the project's budget, where the cost is offered as spent.
 */
import { createAccount } from './support/account'
import { expectAccessible } from './support/expectAccessible'
import { accept, arrive, bringProject, invite } from './support/people'
import { expect, test } from './support/test'

test('a taxi is handed in, returned, approved and reimbursed, and both devices of its owner know', async ({
  browser,
  baseURL,
}) => {
  const { page: owner } = await arrive(browser, baseURL)
  const account = createAccount(new URL(baseURL ?? '').origin)
  const { page: phone, email } = await arrive(browser, baseURL, account)
  const { page: laptop } = await arrive(browser, baseURL, account)
  const project = await bringProject(owner)
  await owner.goto(`${project}?tab=budget`)
  await invite(owner, email)
  await accept(phone, '/accounting/expenses')

  const buffer = Buffer.from('%PDF-1.7 taxi')
  await phone
    .getByLabel('Add receipt')
    .last()
    .setInputFiles({ name: 'taxi.pdf', mimeType: 'application/pdf', buffer })
  await phone.getByLabel('Total with VAT').fill('18.50')
  await phone.getByLabel('Vendor').fill('Taxi Holm')
  await phone.getByRole('combobox', { name: 'Project' }).click()
  await phone.getByRole('option', { name: 'Kaltes Ufer' }).click()
  await phone.getByRole('combobox', { name: 'VAT' }).click()
  await phone.getByRole('option', { name: '7%' }).click()
  // The path is kept so that both devices can open this very expense later on.
  const taxi = new URL(phone.url()).pathname
  const handIn = phone.getByRole('button', { name: 'Hand in' })
  await handIn.click()
  await expect(phone).toHaveURL(/\/expenses$/)
  await phone.goto(taxi)
  // Once handed in, the expense is locked for its owner until it is returned.
  await expect(phone.getByLabel('Total with VAT')).toBeDisabled()

  await owner.goto('/accounting/expenses')
  await expect(owner.getByText('Taxi Holm')).toHaveCount(0) // not in these books
  await owner.getByRole('button', { name: /^Notifications, \d unread/ }).click()
  await owner.getByText('Expense handed in: Kaltes Ufer').click()
  await expect(owner.getByRole('button', { name: 'Save receipt' })).toBeVisible()
  await expectAccessible(owner)

  const answer = async (name: string) => {
    await owner.getByRole('button', { name: 'More', exact: true }).click()
    await owner.getByRole('menuitem', { name }).click()
  }
  await laptop.goto(taxi)
  // The laptop must have loaded the submitted state before its network goes. Otherwise it would
  // hold no outdated copy to be brought up to date.
  await expect(laptop.getByText('Submitted').first()).toBeVisible({ timeout: 60_000 })
  await laptop.context().setOffline(true)
  await answer('Return')
  await expect(phone.getByLabel('Total with VAT')).toBeEnabled()
  await phone.getByRole('button', { name: /^Notifications, \d unread/ }).click()
  await phone.getByText('Expense returned: Kaltes Ufer').click()
  await phone.getByLabel('Total with VAT').fill('17.50')
  await handIn.click()
  await owner.goto('/accounting/expenses')
  await owner.getByRole('radio', { name: 'From the crew' }).click()
  await owner.getByText('Taxi Holm').first().click()
  await expect(owner.getByText('17.50 €')).toBeVisible()
  await owner.getByRole('button', { name: 'Approve' }).click()
  await owner.waitForTimeout(1000) // At once it would be a double tap.
  await owner.getByRole('button', { name: 'Mark as reimbursed' }).click()
  await expect(owner.getByText('Reimbursed').first()).toBeVisible()

  // The laptop is not reloaded: it has to replace Submitted and 18.50 by itself once the network
  // is back.
  await laptop.context().setOffline(false)
  await phone.goto(taxi)
  for (const device of [phone, laptop]) {
    await expect(device.getByText('Reimbursed').first()).toBeVisible({ timeout: 60_000 })
    await expect(device.getByLabel('Total with VAT')).toHaveValue('17.50')
  }
  await owner.goto(`${project}?tab=budget`)
  await owner.locator('.budget-row').getByRole('button', { name: 'Other expenses', exact: true }).click()
  // The budget counts without VAT: 17.50 at 7% is 17.50 / 1.07, about 16.36. The first total of
  // 18.50 would give 17.29 and not match.
  await expect(owner.getByRole('button', { name: /^Enter 16.* as spent$/ })).toBeVisible()
})
