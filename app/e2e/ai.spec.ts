import { readFile } from 'node:fs/promises'
import { strFromU8, unzipSync } from 'fflate'
import { createAccount } from './support/account'
import { expectAccessible } from './support/expectAccessible'
import { arrive } from './support/people'
import { expect, type Page, test } from './support/test'

const password = 'a good long password'
const key = 'sk-ant-a-very-secret-key'
const said = {
  vendor: 'Taxi Holm',
  amount: { value: 18.5, confidence: 0.98 },
  date: '2026-12-01',
  taxRate: 7,
}

/** Everything that is kept for the page, as one text. */
const readStorage = (page: Page) =>
  page.evaluate(async () => {
    const kept: unknown[] = [{ ...localStorage }, { ...sessionStorage }]
    for (const { name = '' } of await indexedDB.databases()) {
      const database = await new Promise<IDBDatabase>((resolve) => {
        const opening = indexedDB.open(name)
        opening.onsuccess = () => resolve(opening.result)
      })
      for (const store of database.objectStoreNames) {
        const reading = database.transaction(store).objectStore(store).getAll()
        await new Promise((resolve) => (reading.onsuccess = resolve))
        kept.push(reading.result)
      }
      database.close()
    }
    return JSON.stringify(kept)
  })

test('an AI reads receipts once its owner wants that, and its key reaches the provider alone', async ({
  browser,
  baseURL,
}) => {
  const { page } = await arrive(browser, baseURL, createAccount(new URL(baseURL ?? '').origin))
  const requests: string[] = []
  const withKey: string[] = []
  const log: string[] = []
  page.on('console', (message) => log.push(message.text()))
  page.on('request', (request) => {
    const { host } = new URL(request.url())
    requests.push(host)
    if (JSON.stringify([request.url(), request.headers(), request.postData()]).includes(key))
      withKey.push(host)
  })
  await page.route('https://api.anthropic.com/**', (route) =>
    route.fulfill({ json: { content: [{ type: 'text', text: JSON.stringify(said) }] } }),
  )
  /** A picture on which this device finds nothing. */
  const addReceipt = async (color: string) => {
    await page.goto('/accounting/expenses')
    const picture = await page.evaluate((fill) => {
      const canvas = Object.assign(document.createElement('canvas'), { width: 600, height: 900 })
      const context = canvas.getContext('2d') as CanvasRenderingContext2D
      context.fillStyle = fill
      context.fillRect(0, 0, 600, 900)
      return canvas.toDataURL('image/jpeg')
    }, color)
    const buffer = Buffer.from(picture.split(',')[1] ?? '', 'base64')
    const file = { name: `${color}.jpg`, mimeType: 'image/jpeg', buffer }
    await page.getByLabel('Add receipt').last().setInputFiles(file)
    await expect(page.getByLabel('Total with VAT')).toBeVisible()
  }

  await addReceipt('white')
  await expect(page.getByText('Reading the receipt')).toHaveCount(0)
  expect(requests.filter((host) => host.includes('anthropic'))).toEqual([])

  await page.goto('/settings#ai')
  await page.getByRole('switch', { name: 'Let an AI read papers' }).click()
  await page.getByRole('button', { name: 'Switch on' }).click()
  await page.getByRole('button', { name: 'Enter key' }).click()
  await page.getByLabel('API key').fill(key)
  await page.getByLabel('Password of your account').fill(password)
  await page.getByRole('button', { name: 'Connect' }).click()
  await expect(page.getByText('Connected: Anthropic')).toBeVisible()
  await page.getByRole('switch', { name: 'Read receipts with it' }).click()
  await expectAccessible(page)

  // The page begins anew, so the key waits for the password.
  await addReceipt('ivory')
  await page.getByRole('button', { name: 'Unlock' }).click()
  await page.getByLabel('Password of your account').fill(password)
  await page.getByRole('dialog').getByRole('button', { name: 'Unlock' }).click()
  await expect(page.getByLabel('Vendor')).toHaveValue('Taxi Holm')
  await expect(page.getByLabel('Total with VAT')).toHaveValue('18.50')

  expect(new Set(withKey)).toEqual(new Set(['api.anthropic.com']))
  expect(await readStorage(page)).not.toContain(key)
  expect(log.join()).not.toContain(key)
  await page.goto('/settings?section=backup')
  const [backup] = await Promise.all([
    page.waitForEvent('download'),
    page.getByRole('button', { name: 'Save backup' }).click(),
  ])
  const files = Object.values(unzipSync(await readFile(await backup.path()))).map((bytes) => strFromU8(bytes))
  expect(files.join()).toContain('Taxi Holm')
  expect(files.join()).not.toContain(key)
})

test('what an assistant has read becomes drafts once somebody has looked at it', async ({
  browser,
  baseURL,
}) => {
  const account = createAccount(new URL(baseURL ?? '').origin)
  const { device } = await account
  const hand = async (vendor: string, amount: number) => {
    const document = { kind: 'receipt', sourceName: `${vendor}.pdf`, payload: { fields: { vendor, amount } } }
    expect((await device.rpc('import_document', { document })).error).toBeNull()
  }
  await hand('Taxi Holm', 18.5)
  await hand('Hotel Wittsand', 119)
  const { page } = await arrive(browser, baseURL, account)
  await page.goto('/accounting/expenses')
  await expect(page.getByText('Expenses: your assistant has read 2 documents')).toBeVisible()
  await page.getByRole('button', { name: 'Review' }).click()
  await page.getByRole('checkbox', { name: /Taxi Holm/ }).uncheck()
  await expectAccessible(page)
  await page.getByRole('button', { name: 'Make drafts' }).click()
  await expect(page.getByLabel('Vendor')).toHaveValue('Hotel Wittsand')
  await expect(page.getByLabel('Total with VAT')).toHaveValue('119.00')

  await page.goto('/accounting/expenses')
  await expect(page.getByText('Expenses: your assistant has read 1 document', { exact: true })).toBeVisible()
  await page.getByRole('button', { name: 'Discard all' }).click()
  await page.getByRole('button', { name: 'Discard them?' }).click()
  await expect(page.getByTestId('ai-import-banner')).toHaveCount(0)
  await expect.poll(async () => (await device.from('ai_imports').select('id')).data).toEqual([])
  await expect(page.getByText('Hotel Wittsand').first()).toBeVisible()
})
