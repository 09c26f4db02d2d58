import { expect, test } from '@playwright/test'
import { expectAccessible } from './support/expectAccessible'
import { seedState } from './support/seed'

const line = { id: 'l', description: 'Camera assistant', quantity: 1, unitPrice: 100, taxRate: 19 }

test('two businesses keep their books apart, in two windows too', async ({ page, context }) => {
  await seedState(page, {
    invoices: [
      {
        ...{
          id: 'old',
          status: 'sent',
          invoiceNumber: 'RE-2026-0001',
          invoiceDate: '2026-02-19',
          total: 119,
        },
        ...{ customerSnapshot: { name: 'Fjordlys Film' }, lineItems: [line] },
      },
    ],
  })
  await page.goto('/settings/accounting/issuer')
  await page.getByLabel('Name of the business').fill('Vehling Kamera')
  await page.getByLabel('Street and number').fill('Lindenhof 3')
  await page.getByLabel('Postal code').fill('24103')
  await page.getByLabel('City').fill('Kiel')
  await expect(page.getByText('Before your first invoice: tax number or VAT ID.')).toBeVisible()
  await page.getByLabel('Tax number').fill('20/418/07263')
  await expect(page.getByText(/^At the foot of your papers: Vehling Kamera · Lindenhof 3/)).toBeVisible()
  await expectAccessible(page)

  await page.getByRole('link', { name: 'Multiple companies' }).click()
  await page.getByText('Keep several companies').click()
  await page.getByRole('button', { name: 'Add company' }).click()
  await page.getByLabel('Name', { exact: true }).fill('Nord Verleih')
  await page.keyboard.press('Enter')
  await expect(page.getByText('Vehling Kamera begins its numbers in the same way.')).toBeVisible()
  await page.getByLabel('Invoice numbers begin with').fill('NV')
  await page.keyboard.press('Enter')

  // Its books are open now, and empty.
  await page.getByRole('link', { name: 'Accounting', exact: true }).first().click()
  await expect(page.getByRole('button', { name: 'Company: Nord Verleih' })).toBeVisible()
  await expect(page.getByText('No invoice yet')).toBeVisible()
  await page.getByRole('button', { name: 'New invoice' }).first().click()
  await page.getByRole('button', { name: 'Begin with nothing' }).click()
  await expect(page).toHaveURL(/invoices\/(?!new)[\w-]+$/)

  const other = await context.newPage()
  await other.goto('/accounting/invoices')
  await expect(other.getByText('No number')).toHaveCount(1)
  await other.getByRole('button', { name: 'Company: Nord Verleih' }).click()
  await other.getByRole('menuitemcheckbox', { name: 'Vehling Kamera' }).click()
  await expect(other.getByRole('row', { name: /Fjordlys Film/ })).toBeVisible()
  await expect(other.getByText('No number')).toHaveCount(0)
  await expectAccessible(other)

  // The first window goes on with the books that it had.
  await page.goto('/accounting/invoices')
  await expect(page.getByRole('button', { name: 'Company: Nord Verleih' })).toBeVisible()
  await expect(page.getByText('No number')).toHaveCount(1)
  await page.goto('/settings/accounting/numbering')
  await expect(page.getByText(/^NV-\d{4}-0001$/)).toBeVisible()
})
