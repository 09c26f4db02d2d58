import { expectAccessible } from './support/expectAccessible'
import { expect, type Page, test } from './support/test'

const row = (page: Page, name: string) =>
  page.getByRole('row').filter({ has: page.getByText(name, { exact: true }) })

test('a gear list is made as a template from nothing, in two windows, and begins a project', async ({
  page,
  context,
}) => {
  await page.goto('/templates')
  await page.getByRole('button', { name: 'New template' }).click()
  await page.getByLabel('Name').fill('Interview')
  await page.getByRole('button', { name: 'Create template' }).click()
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
  await row(other, 'Sandbag').focus()
  await other.keyboard.press('6')
  await other.keyboard.press('Enter')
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
