import { randomUUID } from 'node:crypto'
import { sampleState } from '../test/sampleState'
import { createAccount } from './support/account'
import { row, setQuantity } from './support/gearRows'
import { arrive } from './support/people'
import { seedState } from './support/seed'
import { expect, type Page, test } from './support/test'

const gearList = '/project/kaltes-ufer?tab=gear-list'

const status = (page: Page) => page.locator('.ui-sync')

test('two devices work a day offline, and both then show the edits of both', async ({ browser, baseURL }) => {
  const account = createAccount(new URL(baseURL ?? '').origin)
  const { page: phone } = await arrive(browser, baseURL, account)
  await seedState(phone, sampleState(1))
  await phone.goto(gearList)
  await expect(status(phone)).toContainText('Synced')
  const { page: laptop } = await arrive(browser, baseURL, account)
  await laptop.goto('/')
  await laptop
    .getByRole('link', { name: /Kaltes Ufer/ })
    .first()
    .click()
  await laptop.goto(gearList)
  const devices = [phone, laptop]
  for (const device of devices) await expect(row(device, 'RED KOMODO-X 6K')).toBeVisible()

  for (const device of devices) await device.context().setOffline(true)
  await setQuantity(phone, 'ARRI ALEXA Mini LF', 7)
  await setQuantity(laptop, 'RED KOMODO-X 6K', 8)
  await setQuantity(phone, 'RED KOMODO-X 6K', 3)
  for (const device of devices) await expect(status(device)).toContainText('Offline')
  for (const device of devices) await device.context().setOffline(false)

  for (const device of devices) {
    await expect(row(device, 'ARRI ALEXA Mini LF')).toContainText('7×')
    await expect(status(device)).toContainText('Synced')
  }
  // Both changed this one: all show the same, and whoever came last is asked.
  const quantity = await row(phone, 'RED KOMODO-X 6K').innerText()
  expect(await row(laptop, 'RED KOMODO-X 6K').innerText()).toBe(quantity)
  const asked = (page: Page) => page.getByRole('button', { name: 'One value changed on two devices' })
  await expect.poll(async () => (await asked(phone).count()) + (await asked(laptop).count())).toBe(1)
  const last = (await asked(phone).count()) ? phone : laptop
  await asked(last).click()
  await last.getByRole('radio', { name: /Keep Local/ }).check()
  await last.getByRole('button', { name: 'Keep these' }).click()
  const kept = last === phone ? '3×' : '8×'
  for (const device of devices) await expect(row(device, 'RED KOMODO-X 6K')).toContainText(kept)

  const { page: stranger } = await arrive(browser, baseURL)
  await stranger.goto('/')
  await expect(status(stranger)).toContainText('Synced')
  await expect(stranger.getByText('Kaltes Ufer')).toHaveCount(0)
})

/** Work that was done without an account: an invoice among it waits for its number. */
function unclaimedWork() {
  const waiting = {
    id: randomUUID(),
    status: 'pending' as const,
    invoiceDate: '2026-02-19',
    customerSnapshot: { name: 'Fjordlys Film GmbH' },
    lineItems: [{ id: 'camera', description: 'Camera', quantity: 1, unitPrice: 100, taxRate: 19 }],
  }
  return { page: `/accounting/invoices/${waiting.id}`, state: { ...sampleState(1), invoices: [waiting] } }
}

test('a guest takes nothing along from a phone that belongs to somebody without an account', async ({
  browser,
  baseURL,
}) => {
  const account = createAccount(new URL(baseURL ?? '').origin)
  const { page: home } = await arrive(browser, baseURL, account)
  await seedState(home, { ...sampleState(0), contacts: [{ id: 'ida', name: 'Ida' }] })
  await home.goto('/contacts')
  await expect(status(home)).toContainText('Synced')

  const { page: phone } = await arrive(browser, baseURL, account)
  const left = unclaimedWork()
  await seedState(phone, left.state)
  await phone.goto(left.page)
  const question = phone.getByRole('alertdialog', { name: 'Whose data is on this device?' })
  await expect(question).toContainText('Kaltes Ufer')
  await phone.waitForTimeout(1000) // A number would be asked for by now.
  await question.getByRole('button', { name: 'Leave them here' }).click()
  await expect(phone.getByText('sign in from a private window')).toBeVisible()
  await expect(phone.getByText('Finalized, and waiting for its number')).toBeVisible()
  const { device } = await account
  const { data } = await device.from('sync_entities').select('type').eq('type', 'projects')
  const { data: numbers } = await device.from('document_numbers').select('number')
  expect([data, numbers]).toEqual([[], []])

  const { page: tablet } = await arrive(browser, baseURL, account)
  const taken = unclaimedWork()
  await seedState(tablet, taken.state)
  await tablet.goto(taken.page)
  await tablet.getByRole('button', { name: 'Take them into your account' }).click()
  await expect(tablet.getByRole('heading', { level: 1 })).toContainText(/\d{4}-0001/)
  await tablet.goto('/contacts')
  await expect(tablet.getByText('Ida', { exact: true })).toBeVisible()
  await home.goto('/')
  await expect(home.getByText('Kaltes Ufer').first()).toBeVisible()
})

const iban = 'DE02120300000000202051'

test('with a password of their own, a person unlocks their contacts and bank details on each device', async ({
  browser,
  baseURL,
}) => {
  const account = createAccount(new URL(baseURL ?? '').origin)
  const { page: phone } = await arrive(browser, baseURL, account)
  await seedState(phone, {
    ...sampleState(1),
    contacts: [{ id: 'ida', name: 'Ida' }],
    preferences: { companyName: 'Vehling Kamera', financials: { iban } },
  })
  await phone.goto('/settings?section=cloud')
  await expect(status(phone)).toContainText('Synced')
  await phone.getByRole('button', { name: 'Set password' }).click()
  const dialog = phone.getByRole('dialog')
  await dialog.getByRole('textbox', { name: 'Encryption password' }).fill('film und foto')
  await dialog.getByRole('textbox', { name: 'Once more' }).fill('film und foto')
  await dialog.getByRole('button', { name: 'Set password' }).click()
  const recoveryKey = await phone.locator('.recovery-key').innerText()
  await dialog.getByRole('textbox', { name: /last 5/ }).fill(recoveryKey.slice(-5))
  await dialog.getByRole('button', { name: 'Confirm' }).click()
  await expect(phone.getByText('Unlocked', { exact: true })).toBeVisible()
  await expect(status(phone)).toContainText('Synced')

  const { data: rows } = await (await account).device.from('sync_entities').select('type, data')
  expect(rows?.map(({ type }) => type)).toContain('userPreferences')
  expect(JSON.stringify(rows)).not.toContain(iban)

  const { page: laptop } = await arrive(browser, baseURL, account)
  await laptop.goto('/')
  await expect(laptop.getByText('Kaltes Ufer').first()).toBeVisible()
  await laptop.goto('/settings?section=backup')
  await laptop.getByRole('button', { name: 'Save backup' }).click()
  await expect(laptop.getByText(/may be missing in the file/)).toBeVisible()
  await laptop.goto('/settings/accounting/issuer')
  await expect(laptop.getByText(/business details wait for your encryption password/)).toBeVisible()
  const waiting = laptop.getByRole('button', { name: /wait for your encryption password/ })
  await expect(status(laptop)).toContainText('Partly synced')
  await waiting.click()
  await laptop.getByRole('dialog').getByRole('textbox').fill('film und foto')
  await laptop.getByRole('dialog').getByRole('button', { name: 'Unlock' }).click()
  await expect(waiting).toHaveCount(0)
  await expect(laptop.getByLabel('IBAN')).toHaveValue(/DE02\s?1203/)
  await expect(status(laptop)).toContainText(/^Synced/)
})

test('whoever leaves the cloud has all files first, and every device says that it no longer syncs', async ({
  browser,
  baseURL,
}) => {
  const account = createAccount(new URL(baseURL ?? '').origin)
  const receipt = 'receipts/bill.xml'
  const invoice = '<?xml version="1.0" encoding="UTF-8"?><Invoice xmlns="urn:invoice"/>'
  const sizeOf = (page: Page) =>
    page.evaluate(async (path) => {
      const [folder = '', name = ''] = path.split('/')
      const root = await navigator.storage.getDirectory()
      const files = await root.getDirectoryHandle(folder).catch(() => null)
      const file = await files?.getFileHandle(name).catch(() => null)
      return (await file?.getFile())?.size ?? null
    }, receipt)
  const expense = {
    id: 'bill',
    vendor: 'Kranich',
    status: 'draft',
    attachmentUrl: `{OPFS}:${receipt}`,
    attachmentMimeType: 'application/xml',
    attachmentBytes: invoice.length,
  }
  const { page: phone } = await arrive(browser, baseURL, account)
  await seedState(phone, { ...sampleState(0), expenses: [expense] } as never)
  await phone.evaluate(
    async ([path = '', text = '']) => {
      const [folder = '', name = ''] = path.split('/')
      const root = await navigator.storage.getDirectory()
      const files = await root.getDirectoryHandle(folder, { create: true })
      const writer = await (await files.getFileHandle(name, { create: true })).createWritable()
      await writer.write(text)
      await writer.close()
    },
    [receipt, invoice],
  )
  await phone.goto('/')
  const { device } = await account
  const listFiles = async () => (await device.rpc('list_my_files')).data
  await expect.poll(listFiles).toMatchObject([{ bucket: 'receipts', type: 'application/xml' }])

  const { page: laptop } = await arrive(browser, baseURL, account)
  await laptop.goto('/settings?section=account')
  await expect(status(laptop)).toContainText('Synced')
  expect(await sizeOf(laptop)).toBeNull()
  await laptop.getByRole('button', { name: 'Withdraw' }).click()
  await laptop.getByRole('alertdialog').getByRole('button', { name: 'Withdraw' }).click()
  // Devices hear of it while the server still erases.
  await expect(laptop.getByRole('alertdialog')).toHaveCount(0)
  for (const page of [laptop, phone]) await expect(status(page)).toContainText('Not synced')
  expect(await sizeOf(laptop)).toBe(invoice.length)
  expect(await listFiles()).toEqual([])

  await laptop.getByRole('button', { name: 'Agree' }).click()
  await expect(status(laptop)).toContainText('Synced')
  await phone.evaluate(() => window.dispatchEvent(new Event('focus')))
  await expect(status(phone)).toContainText('Synced')
})
