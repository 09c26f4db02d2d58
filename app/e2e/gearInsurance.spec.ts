import { readFile } from 'node:fs/promises'
import { strFromU8, unzipSync } from 'fflate'
import { codesOfPdf } from '../test/codesOfPdf'
import { sampleState } from '../test/sampleState'
import { expectAccessible } from './support/expectAccessible'
import { readPdf } from './support/readPdf'
import { seedState } from './support/seed'
import { type Download, expect, type Page, test } from './support/test'
import { waitForServiceWorker } from './support/waitForServiceWorker'

test.use({ serviceWorkers: 'allow' })

const bytesOf = async (file: Download) => new Uint8Array(await readFile(await file.path()))

async function download(page: Page, press: () => Promise<void>): Promise<Download> {
  const file = page.waitForEvent('download')
  await press()
  return file
}

/** Adds up what the sums of the sheet name. */
async function sumOfWorkbook(file: Download): Promise<number> {
  const sheet = strFromU8(unzipSync(await bytesOf(file))['xl/worksheets/sheet1.xml'] ?? new Uint8Array())
  const cells = new Map([...sheet.matchAll(/<c r="(\w+)"[^>]*><v>([^<]*)<\/v>/g)].map(([, at, v]) => [at, v]))
  const ranges = [...sheet.matchAll(/<f>SUM\(([A-Z])(\d+):[A-Z](\d+)\)<\/f>/g)]
  expect(ranges).toHaveLength(4)
  return ranges.reduce((sum, [, column, first, last]) => {
    for (let row = Number(first); row <= Number(last); row++) sum += Number(cells.get(`${column}${row}`) ?? 0)
    return sum
  }, 0)
}

test('without a network a kit is entered, insured, listed for the insurer, and scanned into a project', async ({
  page,
}) => {
  await page.addInitScript(() => Reflect.deleteProperty(window, 'showSaveFilePicker'))
  await seedState(page, { ...sampleState(1), ownedGear: [], gearSets: [] })
  await page.goto('/project/kaltes-ufer?tab=gear-list')
  await waitForServiceWorker(page)
  await page.context().setOffline(true)

  await page.goto('/owned-gear')
  const form = page.getByRole('dialog')
  const button = (name: string) => page.getByRole('button', { name, exact: true })
  await page.getByTestId('empty-state-action').click()
  await form.getByRole('combobox', { name: 'Name' }).fill('Own battery')
  await form.getByRole('spinbutton', { name: 'Quantity' }).fill('5')
  await form.getByRole('textbox', { name: 'Replacement value' }).fill('200')
  await form.getByRole('button', { name: 'Save' }).click()
  await expect(form).toHaveCount(0)
  await button('Add gear').click()
  await form.getByRole('combobox', { name: 'Name' }).fill('alexa mini lf')
  await page.getByRole('option', { name: /^ARRI ALEXA Mini LF/ }).click()
  await form.getByRole('textbox', { name: 'Replacement value' }).fill('40000')
  await form.getByRole('combobox', { name: 'Link owned item' }).click()
  await page.getByRole('option', { name: /Own battery/ }).click()
  await form.getByRole('button', { name: 'Save' }).click()
  await expect(form).toHaveCount(0)

  // The address on its printed label leads back to the item.
  const panel = page.locator('aside.panel')
  const printedAddress = async (print: string) => {
    await panel.getByRole('button', { name: print }).click()
    await expectAccessible(page)
    const labels = await download(page, () => form.getByRole('button', { name: 'Export PDF' }).click())
    const [[address = ''] = []] = await codesOfPdf(new Blob([await bytesOf(labels)]))
    const { pathname, search } = new URL(address)
    return pathname + search
  }
  const ofCamera = await printedAddress('Print labels')
  await page.goto('/owned-gear')
  await page.goto(ofCamera)
  await expect(panel.getByRole('heading', { name: 'ARRI ALEXA Mini LF' })).toBeVisible()

  const list = page.getByRole('grid')
  await list.getByText('ARRI ALEXA Mini LF', { exact: true }).click({ modifiers: ['Control'] })
  await button('Add to set').click()
  await page.getByRole('menuitem', { name: 'New set' }).click()
  await form.getByRole('textbox', { name: 'Name', exact: true }).first().fill('Camera kit')
  await form.getByRole('textbox', { name: 'Replacement value' }).fill('50000')
  await form.getByRole('switch', { name: /One row/ }).click()
  await form.getByRole('button', { name: 'Save' }).click()

  await expect(panel.getByRole('img', { name: 'QR code of Camera kit' })).toBeVisible()
  const ofKit = await printedAddress('Print Set Label')

  await page.getByRole('radio', { name: 'Insurance' }).click()
  await list.getByText('Camera kit').click()
  await panel.getByRole('button', { name: 'Add Policy' }).click()
  await form.getByRole('button', { name: 'Save' }).click()
  await expect(form).toContainText('Write the insurer or the policy number.')
  await form.getByRole('textbox', { name: 'Insurer' }).fill('Seezeichen')
  await form.getByRole('button', { name: 'Save' }).click()
  await expect(list.getByRole('row', { name: /Camera kit/ })).toContainText('Insured')
  await expectAccessible(page)
  const overview = page.locator('.overview')
  await expect(overview).toContainText('51,000')
  await expect(overview).toContainText('98.04')

  const report = await download(page, () => button('Valuation PDF').click())
  expect(await readPdf(report)).toContain('51,000.00 €')
  await button('ERPAM Export').click()
  await form.getByRole('textbox', { name: 'Policy number' }).fill('SZ-9')
  await expectAccessible(page)
  const workbook = await download(page, () => form.getByRole('button', { name: 'Export list' }).click())
  expect(await sumOfWorkbook(workbook)).toBe(51_000)
  const battery = list.getByRole('row', { name: /Own battery/ })
  await expect(battery).toContainText('Insured')
  await button('Undo').click()
  await expect(battery).toContainText('Uninsured')

  await page.goto(ofKit)
  await expect(page.getByRole('note').filter({ hasText: 'Camera kit' })).toBeVisible()
  await page.getByTestId('scan-to-add-button').first().click()
  await form.getByRole('button', { name: 'Add 1 item' }).click()
  await expect(page.getByText('Camera kit', { exact: true })).toBeVisible()
})
