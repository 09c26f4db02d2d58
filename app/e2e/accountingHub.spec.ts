import { toIsoDay } from '../src/shared/utils/dates'
import { expectAccessible } from './support/expectAccessible'
import { seedState } from './support/seed'
import { expect, test } from './support/test'

test('accounting begins with what waits, and all its pages name the same sums', async ({ page }) => {
  const today = toIsoDay()
  const day = { invoiceDate: today, dueDate: today }
  const line = { id: 'l', quantity: 1, unitPrice: 1000, taxRate: 19 }
  const sold = { subtotal: 1000, total: 1190, currency: 'EUR', lineItems: [line], linkedProjectId: 'p' }
  await seedState(page, {
    projects: [{ id: 'p', name: 'Kaltes Ufer', categories: [], temporaryGear: [] }],
    invoices: [
      { ...sold, ...day, id: 'paid', status: 'paid', paidAt: today },
      { ...sold, ...day, id: 'open', status: 'partially_paid', paidAmount: 190 },
    ],
    expenses: [
      {
        id: 'final',
        status: 'final',
        occurredAt: today,
        amountEur: 119,
        taxAmountEur: 19,
        taxRate: 19,
        linkedProjectId: 'p',
      },
      { id: 'draft', status: 'draft', occurredAt: today, amountEur: 50 },
    ],
  })
  await page.goto('/accounting')
  await expect(page.getByRole('link', { name: /1 receipt to check/ })).toBeVisible()
  await expect(page.getByRole('region', { name: 'Money' })).toContainText(/1,190\.00.*119\.00.*1,000\.00/)
  await expectAccessible(page)
  await page.getByRole('link', { name: 'Overview', exact: true }).click()
  await expect(page.getByRole('link', { name: /Net profit 1,071\.00/i })).toBeVisible()
  await expect(page.getByRole('link', { name: /Open today 1,000\.00/i })).toBeVisible()
  await expectAccessible(page)
  await page.getByRole('link', { name: 'Profitability', exact: true }).click()
  await expect(
    page.getByRole('row', { name: /Kaltes Ufer 2,000\.00 100\.00 0\.00 1,900\.00 95%/ }),
  ).toBeVisible()
  await page.getByRole('radio', { name: 'BWA' }).click()
  await expect(page.getByText('1,071.00')).toBeVisible()
})
