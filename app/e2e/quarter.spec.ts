import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import { strFromU8, unzipSync } from 'fflate'
import type { Invoice } from '../src/data/records/invoices'
import { seedState } from './support/seed'
import { expect, test } from './support/test'
import { waitForServiceWorker } from './support/waitForServiceWorker'

test.use({ serviceWorkers: 'allow' })

const statement = join(import.meta.dirname, '../src/data/banking/import/examples/sparkasse.csv')

const sold = (id: string, net: number, taxRate: number, more: Partial<Invoice>): Invoice => {
  const taxAmount = Math.round(net * taxRate) / 100
  return {
    id,
    invoiceNumber: id,
    status: 'sent',
    currency: 'EUR',
    subtotal: net,
    taxAmount,
    total: Math.round((net + taxAmount) * 100) / 100,
    invoiceDate: '2026-04-01',
    dueDate: '2026-05-01',
    lineItems: [{ id: 'line', quantity: 1, unitPrice: net, taxRate }],
    ...more,
  }
}

test('a quarter is done offline, from the bank statement to the tax adviser', async ({ page, context }) => {
  await page.clock.install({ time: '2026-06-30T10:00:00Z' })
  await page.addInitScript(() => Reflect.deleteProperty(window, 'showSaveFilePicker'))
  const kranich = { customerSnapshot: { name: 'Kranich Film GmbH' } }
  await seedState(page, {
    preferences: { companyName: 'Müller & Söhne' },
    invoices: [
      sold('RE-2026-010', 1000, 19, kranich),
      sold('RE-2026-011', 1682.24, 7, kranich),
      sold('RE-2026-003', 2500.75, 0, {
        taxTreatment: 'reverse_charge',
        customerSnapshot: { name: 'Lumière SARL', ustIdNr: 'FR12345678901' },
      }),
    ],
    expenseCategories: [{ id: 'hire', code: '6835', nameEn: 'Hire', ustvaKey: '66' }],
    expenses: [
      {
        id: 'light',
        vendor: 'Lichtwerft',
        status: 'final',
        occurredAt: '2026-04-20',
        taxRate: 19,
        amountEur: 357,
        amountOriginal: 357,
        taxAmountEur: 57,
        categoryId: 'hire',
      },
    ],
    cashRegisters: [
      {
        id: 'till',
        name: 'Hauptkasse',
        openingBalance: 50,
        openingBalanceDate: '2026-01-01',
        currency: 'EUR',
        status: 'active',
        updatedAt: '2026-04-03T08:00:00Z',
      },
    ],
  })
  await page.goto('/accounting/banking')
  await waitForServiceWorker(page)
  await context.setOffline(true)

  const take = async () => {
    await page.getByRole('button', { name: 'Import bank statement' }).first().click()
    await page.getByRole('dialog').locator('input[type=file]').setInputFiles(statement)
  }
  await take()
  await page.getByRole('button', { name: 'Import 11 payments' }).click()
  await expect(page.getByText('11 payments imported, 2 linked, 1 to check')).toBeVisible()
  await page.getByRole('row').filter({ hasText: 'Kranich Film' }).click()
  // A double press leaves the next payment alone.
  await page.getByRole('button', { name: 'Link and next' }).dblclick()
  await page.getByRole('button', { name: 'Book as bank fee' }).click()
  await expect(page.getByText('Bank fee booked')).toBeVisible()

  await page.goto('/accounting/kassenbuch')
  await page.getByRole('button', { name: 'Count the till' }).click()
  await page.getByLabel('€20', { exact: true }).fill('2')
  await page.getByRole('button', { name: 'Save count' }).click()
  await expect(page.getByText('Hauptkasse, 40.00 €')).toBeVisible()

  await page.goto('/accounting/reports?report=ustva&period=2026-Q2')
  // 190.00 and 117.76 on what was sold, less 57.00 of the light.
  await expect(page.getByRole('row', { name: '83' })).toContainText('250.76')
  await page.goto('/accounting/overview')
  await expect(page.getByRole('link', { name: /Income received 4,690\.75/i })).toBeVisible()
  await expect(page.getByRole('link', { name: /Expenses paid 367\.07/i })).toBeVisible()
  await expect(page.getByRole('link', { name: /Open today 800\.00/i })).toBeVisible()

  const save = async (name: string) => {
    const [download] = await Promise.all([
      page.waitForEvent('download'),
      page.getByRole('button', { name }).click(),
    ])
    return readFileSync(await download.path())
  }
  await page.goto('/accounting/reports?report=euer&period=2026')
  await expect(page.getByText('4,323.68')).toBeVisible()
  const files = unzipSync(await save('Export EÜR'))
  expect(strFromU8(files['EUER-2026/einnahmen-2026.csv'] ?? new Uint8Array())).toContain(
    '2026-04-28;RE-2026-011;Kranich Film GmbH;Rechnung;Vereinnahmte Umsatzsteuer;65,42',
  )
  await page.getByRole('radio', { name: 'DATEV' }).click()
  await page.getByLabel('Adviser number').fill('29098')
  await page.getByLabel('Client number').fill('55003')
  const bookings = (await save('Export for DATEV')).toString('latin1').trim().split('\r\n').slice(2)
  expect(bookings.map((row) => row.split(';').filter((_, column) => [0, 6, 7].includes(column)))).toEqual([
    ['2500,75', '10000', '4336'],
    ['1190,00', '10000', '4400'],
    ['1800,00', '10000', '4300'],
    ['357,00', '6835', '70000'],
    ['0,07', '6855', '70000'],
    ['10,00', '6300', '1600'],
  ])

  await page.goto('/accounting/banking')
  await take()
  await expect(page.getByRole('button', { name: 'Import 0 payments' })).toBeDisabled()
})
