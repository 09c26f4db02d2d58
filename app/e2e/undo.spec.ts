import { seedState } from './support/seed'
import { expect, type Page, test } from './support/test'

const undo = (page: Page) => page.keyboard.press('Control+z')
const redo = (page: Page) => page.keyboard.press('Control+Shift+z')

test('a price that was taken back stays so, in its field and after leaving it', async ({ page }) => {
  // The first letter also parts the line from its source.
  const line = { id: 'l', description: 'Focus kit', quantity: 1, unitPrice: 90, taxRate: 19 }
  await seedState(page, {
    invoices: [{ id: 'i', status: 'draft', lineItems: [{ ...line, manualOverride: false }] }],
  })
  await page.goto('/accounting/invoices/i')
  await page.getByRole('button', { name: /^Focus kit/ }).click()
  const total = page.locator('.sales-editor .ui-slate')
  await page.getByLabel(/^Net price/).click()
  await page.keyboard.type('300')
  await expect(total).toContainText('357.00')
  // Browsers take typing back in pieces of their own.
  await expect(async () => {
    await undo(page)
    await expect(total).toContainText('107.10', { timeout: 500 })
  }).toPass()
  await undo(page)
  await undo(page)
  await expect(total).toContainText('107.10')

  await page.keyboard.type('300')
  await page.keyboard.press('Enter')
  await undo(page)
  await expect(total).toContainText('107.10')
  await redo(page)
  await expect(total).toContainText('357.00')
})

test('an expense gives back what stood there before, whichever field has the focus', async ({ page }) => {
  await page.goto('/accounting/expenses/manual')
  const total = page.getByLabel('Total with VAT')
  const vendor = page.getByRole('combobox', { name: 'Vendor' })
  await total.fill('100')
  await vendor.fill('Taxi Holm')
  await total.fill('200')
  await page.keyboard.press('Tab')
  await undo(page)
  await expect(total).toHaveValue('100.00')
  await undo(page)
  await expect(vendor).toHaveValue('')
  await expect(total).toHaveValue('100.00')
  await redo(page)
  await redo(page)
  await expect(vendor).toHaveValue('Taxi Holm')
  await expect(total).toHaveValue('200.00')
})

test('an open row of the gear list shows the quantity that was undone', async ({ page }) => {
  const items = [{ id: 'body', name: 'Body', quantity: 2 }]
  const categories = [{ id: 'c', name: 'Camera', items }]
  await seedState(page, { projects: [{ id: 'p', slug: 'p', name: 'Ufer', temporaryGear: [], categories }] })
  await page.goto('/project/p?tab=gear-list')
  await page.getByRole('row', { name: /Body/ }).focus()
  await page.keyboard.press('7', { delay: 70 })
  await page.keyboard.press('Tab')
  await undo(page)
  await expect(page.getByLabel('Quantity')).toHaveValue('2')
  await page.keyboard.press('Enter')
  await expect(page.getByRole('row', { name: /Body/ })).toContainText('2×')
})
