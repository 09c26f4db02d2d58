import { dayNumber, toDay } from '@common/wallTime'
import { monthFrom, weekOf } from '../src/shared/utils/calendarDays'
import { toIsoDay } from '../src/shared/utils/dates'
import { createAccount } from './support/account'
import { expectAccessible } from './support/expectAccessible'
import { accept, arrive, bringProject, invite } from './support/people'
import { expect, type Page, test } from './support/test'

/** The sample project is being shot now. Of this week, or of the last one where this one began in another month. */
const firstDay = weekOf(dayNumber(toIsoDay()))
const isSplit = monthFrom(firstDay) !== monthFrom(firstDay + 2)
const [monday, tuesday, wednesday] = [0, 1, 2].map((day) => toDay(firstDay + day - (isSplit ? 7 : 0))) as [
  string,
  string,
  string,
]

async function note(page: Page, date: string, call: string, wrap: string) {
  await page.locator(`[data-day="${date}"]`).click()
  await page.getByLabel('Call').fill(call)
  await page.getByLabel('Wrap').fill(wrap)
  await page.getByLabel('Wrap').press('Tab')
}

test('crew on two devices and production read the same sums until a week is approved', async ({
  browser,
  baseURL,
}) => {
  test.slow() // two people, one of them with two devices
  const { page: owner } = await arrive(browser, baseURL)
  const account = createAccount(new URL(baseURL ?? '').origin)
  const { page: laptop, email } = await arrive(browser, baseURL, account)
  const { page: phone } = await arrive(browser, baseURL, account)
  const weeks = owner.locator('.handed-in')
  const everybodyReads = async (amount: string) => {
    for (const device of [laptop, phone]) await expect(device.locator('.time-totals')).toContainText(amount)
    await expect(weeks).toContainText(amount)
  }
  for (const device of [laptop, phone])
    await device.clock.install({ time: new Date(`${wednesday}T20:00:00`) })
  await owner.goto(`${await bringProject(owner)}?tab=budget`)
  await invite(owner, email)
  await accept(laptop, '/time-tracking')
  await laptop.getByRole('button', { name: 'New timesheet' }).click()
  const dialog = laptop.getByRole('dialog')
  await dialog.getByLabel('Belongs to project').click()
  await laptop.getByRole('option', { name: 'Kaltes Ufer' }).click()
  await dialog.getByLabel('Your name').fill('Ivo Brandt')
  await dialog.getByRole('tab', { name: 'Pay' }).click()
  await dialog.getByLabel('Rate', { exact: true }).fill('480')
  await dialog.getByRole('button', { name: 'Save' }).click()
  await note(laptop, monday, '08:00', '18:45')
  await phone.goto('/time-tracking')
  await expect(phone.locator('.time-totals')).toContainText('480.00')

  // Both note Tuesday, and the phone Wednesday, of which nobody hears before the week is handed in.
  await phone.context().setOffline(true)
  for (const [device, date] of [
    [laptop, tuesday],
    [phone, tuesday],
    [phone, wednesday],
  ] as const) {
    await device.locator(`[data-day="${date}"]`).click()
    await device.getByRole('button', { name: 'Like the day before' }).click()
  }
  const handIn = laptop.getByRole('button', { name: /^Hand in week/ })
  await handIn.click()
  await expect(laptop.getByText('This week is handed in with 960.00')).toBeVisible()
  await expect(laptop.getByLabel('Call')).toHaveCount(0)
  await phone.context().setOffline(false)
  await expect(laptop.getByText('Production reads 960.00 €, here it is 1,440.00 €: Wed')).toBeVisible()
  await expectAccessible(laptop)
  await laptop.getByRole('button', { name: 'Hand in again' }).click()
  await everybodyReads('1,440.00')

  // Nobody approves what is being changed, or has changed since it was read.
  const review = owner.getByRole('dialog')
  const open = () => owner.getByRole('button', { name: 'Ivo Brandt' }).click()
  await open()
  await phone.getByRole('button', { name: 'Change' }).click()
  await expect(review.getByText('Ivo Brandt is changing this week')).toBeVisible()
  await expect(review.getByRole('button', { name: 'Approve' })).toBeDisabled()
  await note(laptop, tuesday, '08:00', '19:20')
  await handIn.click()
  await review.getByRole('button', { name: 'Show new figures' }).click()
  await expectAccessible(owner)
  await review.getByLabel('What has to change').fill('Wednesday was half a day')
  await review.getByRole('button', { name: 'Return' }).click()
  await expect(weeks).toContainText('Returned')
  await owner.setViewportSize({ width: 360, height: 800 })
  expect((await weeks.locator('table').boundingBox())?.width).toBeLessThanOrEqual(360)
  await owner.setViewportSize({ width: 1280, height: 720 })
  await expect(laptop.getByText('This week was returned: Wednesday was half a day')).toBeVisible()
  // What production returned is kept as well as what the person took back.
  await laptop.getByLabel('Notes').fill('Wednesday was whole')
  await laptop.getByText('What you had handed in before').click()
  await expect(laptop.locator('.earlier-days li')).toContainText([
    'Notes: –, then Wednesday was whole',
    'Wrap: 18:45, then 19:20',
  ])
  await handIn.click()
  await expect(weeks).toContainText('Handed in')
  await open()
  await review
    .getByLabel(/^Pay of/)
    .last()
    .fill('240')
  await review.getByLabel('What has to change').fill('Half a day')
  await review.getByRole('button', { name: 'Approve' }).click()
  await everybodyReads('1,235.00') // 480 + 480 with 35 minutes for 28 + 7, + 240
  await expect(
    phone.getByText('approved with 1,235.00 € in place of 1,475.00 €. Reason: Half a day.'),
  ).toBeVisible()

  // What was agreed on keeps its price, and is what the crew has cost.
  await laptop.getByRole('button', { name: 'More', exact: true }).click()
  await laptop.getByRole('menuitem', { name: 'Set up timesheet' }).click()
  await dialog.getByRole('tab', { name: 'Pay' }).click()
  await expect(dialog.getByText(/^Week \d+ is handed in, and keeps its price/)).toBeVisible()
  await dialog.getByLabel('Rate', { exact: true }).fill('600')
  await dialog.getByRole('button', { name: 'Save' }).click()
  await laptop
    .getByRole('alertdialog', { name: 'From which day?' })
    .getByRole('button', { name: 'Save' })
    .click()
  await expect(dialog).toHaveCount(0)
  await everybodyReads('1,235.00')
  await owner.locator('.budget-row').getByRole('button', { name: 'Crew', exact: true }).click()
  await expect(owner.getByRole('button', { name: /^Enter 1,235.* as spent$/ })).toBeVisible()

  // The invoice for these days counts in their place.
  const budget = owner.url()
  await owner.goto('/accounting/expenses/manual')
  await owner.getByLabel('Total with VAT').fill('1200')
  await owner.getByLabel('Vendor').fill('Ivo Brandt')
  await owner.getByRole('combobox', { name: 'Project' }).click()
  await owner.getByRole('option', { name: 'Kaltes Ufer' }).click()
  await owner.getByRole('button', { name: 'Yes, count it once' }).click()
  await expect(owner.getByText('Counts in place of 1 approved week.')).toBeVisible()
  await owner.goto(budget)
  await owner.locator('.budget-row').getByRole('button', { name: 'Crew', exact: true }).click()
  await expect(owner.getByRole('button', { name: /^Enter 1,200.* as spent$/ })).toBeVisible()
})
