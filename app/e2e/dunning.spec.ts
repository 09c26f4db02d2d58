import { randomUUID } from 'node:crypto'
import { readFile } from 'node:fs/promises'
import type { Invoice } from '../src/data/records/invoices'
import { textOfPdf } from '../test/pdfText'
import { createAccount } from './support/account'
import { expectAccessible } from './support/expectAccessible'
import { seedState } from './support/seed'
import { expect, type Page, test } from './support/test'
import { waitForServiceWorker } from './support/waitForServiceWorker'

// Letters are written without a network too.
test.use({ serviceWorkers: 'allow' })

const invoice: Invoice = {
  id: 'late',
  status: 'sent',
  invoiceNumber: 'RE-2025-0042',
  total: 1000,
  currency: 'EUR',
  invoiceDate: '2025-11-16',
  dueDate: '2025-11-30',
  createdAt: '2025-11-16',
  customerSnapshot: { name: 'Fjordlys Film GmbH', customerType: 'business' },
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
  await expect(dialog.getByText('1,117.83 €')).toBeVisible()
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

  // It goes on paper: this customer has no address for mails.
  await expect(letters.getByText('Not sent yet')).toBeVisible()
  await letters.getByRole('button', { name: 'More' }).click()
  await page.getByRole('menuitem', { name: 'Send' }).click()
  await dialog.getByRole('button', { name: 'Mark as sent' }).click()
  await expect(letters.getByText('Not sent yet')).toBeHidden()

  await letters.getByRole('button', { name: 'More' }).click()
  await page.getByRole('menuitem', { name: 'Withdraw' }).click()
  await dialog.getByRole('button', { name: 'Withdraw' }).click()
  await expect(page.getByRole('button', { name: 'Write 1. Mahnung' })).toBeVisible()
})

test('two devices that send the same letter without a network send it once, and keep one', async ({
  browser,
  baseURL,
}) => {
  test.slow() // each device fetches the whole application
  const { origin } = new URL(baseURL ?? '')
  const { signIn } = await createAccount(origin)
  const open = async () => {
    const context = await browser.newContext({ baseURL, locale: 'en-US', reducedMotion: 'reduce' })
    await signIn(context)
    return context.newPage()
  }
  const to = `${randomUUID()}@example.org`
  const studio = await open()
  const train = await open()
  await studio.goto('/accounting/dunning')
  await studio.getByRole('button', { name: 'Add external invoice' }).first().click()
  const form = studio.getByRole('dialog')
  for (const [label, value] of [
    ['Invoice number', '2025-7'],
    ['Due', '2025-11-30'],
    ['Open, with tax', '1000'],
    ['Name or company', 'Fjordlys'],
    ['Email', to],
  ])
    await form.getByLabel(label as string, { exact: true }).fill(value as string)
  await form.getByText('Business').click()
  await form.getByRole('button', { name: 'Add invoice' }).click()

  await train.goto('/accounting/dunning')
  for (const device of [studio, train]) {
    await device.getByText('Fjordlys').first().click({ timeout: 60_000 })
    await waitForServiceWorker(device)
  }
  for (const device of [studio, train]) await device.context().setOffline(true)
  for (const [index, device] of [studio, train].entries()) {
    await device.getByRole('button', { name: /^Write / }).click()
    const dialog = device.getByRole('dialog')
    await dialog.getByLabel('Stage').click()
    await device.getByRole('option', { name: 'Zahlungserinnerung' }).click()
    await dialog.getByLabel('Reminder fee').fill(`${index + 1}`)
    await dialog.getByRole('button', { name: 'Write letter' }).click()
    await dialog.getByRole('button', { name: 'Send', exact: true }).click()
    await expect(dialog).toBeHidden()
  }
  for (const device of [studio, train]) await device.context().setOffline(false)

  const lettersOn = (device: Page) => device.locator('.letters li').allInnerTexts()
  const readMails = async () => {
    const mails = (await (await fetch(`${origin}/api/mails`)).json()) as { to: string; text: string }[]
    return mails.filter((mail) => mail.to === to)
  }
  await expect(async () => {
    const [one, other] = await Promise.all([studio, train].map(lettersOn))
    expect(one).toHaveLength(1)
    expect(one).toEqual(other)
    await expect(studio.getByText(/is waiting/)).toHaveCount(0)
    await expect(train.getByText(/is waiting/)).toHaveCount(0)
    expect(await readMails()).toHaveLength(1)
  }).toPass({ timeout: 90_000 })
})
