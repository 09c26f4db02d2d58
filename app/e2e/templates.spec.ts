import { createAccount } from './support/account'
import { expectAccessible } from './support/expectAccessible'
import { row, setQuantity } from './support/gearRows'
import { arrive } from './support/people'
import { expect, type Page, test } from './support/test'

test('a gear list is made as a template from nothing, in two windows, and begins a project', async ({
  page,
  context,
}) => {
  await page.goto('/templates')
  await page.getByRole('button', { name: 'New template' }).click()
  await page.getByLabel('Name').fill('Interview')
  await page.getByRole('button', { name: 'Create template' }).click()
  await expect(page.locator('main .ui-button.primary'), 'what is missing next is blue').toHaveText('Add item')
  await page.getByRole('button', { name: 'Add item' }).click()
  for (const text of ['2 Tripod', '4 Sandbag', 'Sofa']) {
    await page.keyboard.type(text)
    await page.keyboard.press('Enter')
  }
  await expect(row(page, 'Sofa')).toBeVisible()
  await expectAccessible(page)
  await page.keyboard.press('Escape')
  await page.keyboard.press('Control+z')
  await expect(row(page, 'Sofa')).toHaveCount(0)
  await expect(page.getByText('Saved', { exact: true })).toBeVisible()

  const other = await context.newPage()
  await other.goto('/templates')
  await other.getByRole('link', { name: 'Interview' }).click()
  await setQuantity(other, 'Sandbag', 6)
  await expect(row(page, 'Sandbag')).toContainText('6×')
  await row(page, 'Tripod').focus()
  await page.keyboard.press('Delete')
  await page.keyboard.press('Delete')
  await expect(row(other, 'Tripod')).toHaveCount(0)

  await page.getByRole('button', { name: 'New Project' }).click()
  await page.getByRole('dialog').getByLabel('Name', { exact: false }).first().fill('Nordlicht')
  await page.getByRole('button', { name: 'Create project' }).click()
  await expect(page).toHaveURL(/project/)
  await expect(row(page, 'Sandbag')).toContainText('6×')
  await expect(page.locator('.gear-row')).toHaveCount(1)
})

test('two devices write into one template, one of them offline, and nothing is lost', async ({
  browser,
  baseURL,
}) => {
  test.slow() // two browsers
  const account = createAccount(new URL(baseURL ?? '').origin)
  const { page: laptop } = await arrive(browser, baseURL, account)
  const { page: phone } = await arrive(browser, baseURL, account)
  const add = async (page: Page, ...texts: string[]) => {
    await page.keyboard.press('Control+i')
    for (const text of texts) {
      await expect(page.getByLabel('Add to Camera')).toBeFocused()
      await page.keyboard.type(text)
      await page.keyboard.press('Enter')
    }
    await page.keyboard.press('Escape')
  }
  await laptop.goto('/templates')
  await laptop.getByRole('button', { name: 'New template' }).click()
  await laptop.getByLabel('Name').fill('Interview')
  await laptop.getByRole('button', { name: 'Create template' }).click()
  await laptop.getByRole('button', { name: 'Add item' }).click()
  await add(laptop, 'Tripod', 'Sandbag')
  await phone.goto('/templates')
  await phone.getByRole('link', { name: 'Interview' }).click()
  await expect(row(phone, 'Sandbag')).toBeVisible()

  await phone.context().setOffline(true)
  await add(phone, 'Tape')
  await setQuantity(phone, 'Tripod', 3)
  await add(laptop, 'Clamp')
  await setQuantity(laptop, 'Sandbag', 5)
  await expect(laptop.locator('.ui-sync')).toContainText('Synced')
  await phone.context().setOffline(false)

  for (const page of [phone, laptop]) {
    for (const name of ['Tape', 'Clamp']) await expect(row(page, name)).toBeVisible()
    await expect(row(page, 'Tripod')).toContainText('3×')
    await expect(row(page, 'Sandbag')).toContainText('5×')
  }
})
