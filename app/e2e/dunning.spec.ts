import { readFile } from 'node:fs/promises'
import { expect, test } from '@playwright/test'
import type { Invoice } from '../src/data/records/invoices'
import { textOfPdf } from '../test/pdfText'
import { expectAccessible } from './support/expectAccessible'
import { seedState } from './support/seed'

const invoice: Invoice = {
  ...{ id: 'late', status: 'sent', invoiceNumber: 'RE-2025-0042', total: 1000, currency: 'EUR' },
  ...{ invoiceDate: '2025-11-16', dueDate: '2025-11-30', createdAt: '2025-11-16' },
  customerSnapshot: { name: 'Fjordlys Film GmbH', email: 'bills@example.org', customerType: 'business' },
}
const basiszinssatzHistory = [
  { rate: 3.62, effectiveFrom: '2025-07-01' },
  { rate: 2.27, effectiveFrom: '2026-01-01' },
  { rate: 1.27, effectiveFrom: '2026-07-01' },
]

test('a late customer gets a letter whose paper says what the page said, until it is withdrawn', async ({
  page,
}) => {
  await page.clock.setFixedTime('2026-08-01T10:00:00Z')
  await page.addInitScript(() => Reflect.deleteProperty(window, 'showSaveFilePicker'))
  await seedState(page, {
    invoices: [invoice],
    preferences: {
      companyName: 'Mira Vehling',
      financials: { basiszinssatzCurrent: 1.27, basiszinssatzHistory },
    },
  })
  await page.goto('/accounting/dunning')
  await page.getByText('Fjordlys Film GmbH').click()
  await expectAccessible(page)
  await page.getByRole('button', { name: 'Write 1. Mahnung' }).click()
  const dialog = page.getByRole('dialog')
  // 1,000 for 31, 181 and 31 days at 12.62, 11.27 and 10.27 percent, 2.50 and 40.
  await expect(dialog.getByText('1,117.83 EUR')).toBeVisible()
  await expectAccessible(page)
  await dialog.getByRole('button', { name: 'Write letter' }).click()
  await expect(dialog.getByLabel('Text')).toHaveValue(/75,33.*1\.117,83/s)
  await page.keyboard.press('Escape')

  const letters = page.locator('.letters')
  const download = page.waitForEvent('download')
  await letters.getByRole('button', { name: 'More' }).click()
  await page.getByRole('menuitem', { name: 'Save PDF' }).click()
  const file = await readFile(await (await download).path())
  expect((await textOfPdf(new Blob([file]))).join('\n')).toContain('1.117,83 EUR')

  await letters.getByRole('button', { name: 'More' }).click()
  await page.getByRole('menuitem', { name: 'Withdraw' }).click()
  await dialog.getByRole('button', { name: 'Withdraw' }).click()
  await expect(page.getByRole('button', { name: 'Write 1. Mahnung' })).toBeVisible()
})
