import { expect, test } from '@playwright/test'
import { expectAccessible } from './support/expectAccessible'
import { accept, arrive, bringProject, invite } from './support/people'

test('a week is handed in, returned with a reason, and approved', async ({ browser, baseURL }) => {
  test.slow() // two people, each with an account
  const { page: owner } = await arrive(browser, baseURL)
  const { page: crew, email } = await arrive(browser, baseURL)
  await owner.goto(`${await bringProject(owner)}?tab=budget`)
  await invite(owner, email)
  await accept(crew, '/time-tracking')
  await crew.getByRole('button', { name: 'New timesheet' }).click()
  const dialog = crew.getByRole('dialog')
  await dialog.getByLabel('Belongs to project').click()
  await crew.getByRole('option', { name: 'Kaltes Ufer' }).click()
  await dialog.getByLabel('Your name').fill('Ivo Brandt')
  await dialog.getByRole('tab', { name: 'Pay' }).click()
  await dialog.getByLabel('Rate', { exact: true }).fill('480')
  await dialog.getByRole('button', { name: 'Save' }).click()
  await crew.getByLabel('Call').fill('08:00')
  await crew.getByLabel('Wrap').fill('18:45')
  const handIn = crew.getByRole('button', { name: /^Hand in week/ })
  await handIn.click()
  await expect(crew.getByText('This week is handed in.')).toBeVisible()
  await expect(crew.getByLabel('Call')).toHaveCount(0)
  await expectAccessible(crew)

  const review = owner.getByRole('dialog')
  const open = () => owner.getByRole('button', { name: 'Ivo Brandt' }).click()
  await open()
  await expectAccessible(owner)
  await review.getByLabel('What has to change').fill('Tuesday is missing')
  await review.getByRole('button', { name: 'Return' }).click()
  await expect(owner.locator('.handed-in')).toContainText('Returned')
  await expect(crew.getByText('This week was returned: Tuesday is missing')).toBeVisible()
  await crew.getByLabel('Wrap').fill('19:45')
  await handIn.click()
  await expect(owner.locator('.handed-in')).toContainText('Handed in')
  await open()
  await review.getByRole('button', { name: 'Approve' }).click()
  await expect(crew.getByText('This week is approved')).toBeVisible()
  await expect(owner.locator('.handed-in')).toContainText('Approved')

  // What was approved is what the crew has cost.
  await owner.locator('.budget-row').getByRole('button', { name: 'Crew', exact: true }).click()
  await expect(owner.getByRole('button', { name: /^Enter .* as spent$/ })).toBeVisible()
})
