import { randomUUID } from 'node:crypto'
import type { Quote } from '../src/data/records/customerQuotes'
import { sampleState } from '../test/sampleState'
import { createAccount } from './support/account'
import { expectAccessible } from './support/expectAccessible'
import { seedState } from './support/seed'
import { expect, type Locator, type Page, test } from './support/test'

const quote: Quote = {
  id: randomUUID(),
  status: 'accepted',
  quoteNumber: 'ANG-2026-0009',
  language: 'de',
  customerSnapshot: { name: 'Halligkind Film GmbH', postalCode: '25813' },
  lineItems: [
    {
      id: 'camera',
      kind: 'regular',
      description: 'Tarn K6',
      unit: 'Tag',
      quantity: 6,
      unitPrice: 90,
      gearRef: { kind: 'ownedGear', id: 'camera', baseQuantity: 2, days: 3 },
      taxRate: 19,
    },
  ],
}

const year = new Date().toLocaleDateString('sv', { timeZone: 'Europe/Berlin' }).slice(0, 4)

async function finalize(page: Page, correct?: (dialog: Locator) => Promise<void>) {
  await page.getByRole('button', { name: 'Finalize' }).click()
  const dialog = page.getByRole('dialog', { name: /^Finalize/ })
  await correct?.(dialog)
  await dialog.getByRole('checkbox').check()
  await dialog.getByRole('button', { name: 'Finalize' }).click()
  await expect(dialog).toBeHidden()
}

test('an accepted quote is confirmed and delivered, each with a number of its own', async ({
  page,
  context,
  baseURL,
}) => {
  test.slow()
  await (await createAccount(new URL(baseURL ?? '').origin)).signIn(context)
  await seedState(page, { ...sampleState(1), customerQuotes: [quote] })
  await page.goto(`/accounting/quotes/${quote.id}`)
  await page.getByRole('button', { name: 'More', exact: true }).click()
  await page.getByRole('menuitem', { name: 'Confirm order' }).click()
  await expect(page.getByRole('heading', { name: 'Order Confirmation, Halligkind' })).toBeVisible()
  await expect(page.getByText('642.60')).toBeVisible()
  await finalize(page)
  await expect(page.getByRole('heading', { name: `AB-${year}-0001` })).toBeVisible()
  await expect(page.getByText('read only')).toBeVisible()
  await expectAccessible(page)

  await page.goto('/accounting/delivery-notes')
  await page.getByRole('button', { name: 'New delivery note' }).first().click()
  await page.getByRole('button', { name: new RegExp(`AB-${year}-0001`) }).click()
  await page.getByText('Halligkind Film GmbH').first().click()
  await expect(page.getByText('2× Tarn K6')).toBeVisible()
  await finalize(page, (dialog) => dialog.getByLabel('Delivered: Tarn K6').fill('1'))
  await expect(page.getByText('1× Tarn K6')).toBeVisible()
  await expect(page.getByText(`LS-${year}-0001`).first()).toBeVisible()
  await page.getByRole('button', { name: 'Mark delivered' }).click()
  await page.getByRole('button', { name: 'Mark delivered' }).last().click()
  await expect(page.getByRole('button', { name: 'Mark returned' })).toBeVisible()
  await expectAccessible(page)
})
