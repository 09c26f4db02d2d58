/*
 * Builds a chain of five PDF tools in the workflow editor and runs it three times: as an unsaved
 * draft, from the saved list after an offline reload, and on a second device of the same account.
 * runAndRead does one whole run, from choosing the files to opening the result, and gives back
 * name and page count for comparison. The order matters: the first device must be online again and
 * synced before the second one opens.
 */
import { readFileSync } from 'node:fs'
import { PDFDocument } from '@cantoo/pdf-lib'
import { createAccount } from './support/account'
import { expectAccessible } from './support/expectAccessible'
import { sign } from './support/sign'
import { expect, type Page, test } from './support/test'
import { waitForServiceWorker } from './support/waitForServiceWorker'

async function makeFile(name: string, pageCount: number) {
  const document = await PDFDocument.create()
  for (let page = 1; page <= pageCount; page++) document.addPage().drawText(`${name} ${page}`)
  return { name: `${name}.pdf`, mimeType: 'application/pdf', buffer: Buffer.from(await document.save()) }
}

async function runAndRead(page: Page, password: string) {
  await page.getByRole('button', { name: 'Run', exact: true }).click()
  const dialog = page.getByRole('dialog')
  await dialog
    .locator('input[type=file]')
    .setInputFiles([await makeFile('Day 1', 3), await makeFile('Day 2', 2)])
  // The field has to be empty at the start of each run. On the second and third run this shows
  // that the password used before was not kept with the workflow.
  await expect(dialog.getByLabel('Password', { exact: true })).toHaveValue('')
  await dialog.getByLabel('Password', { exact: true }).fill(password)
  await dialog.getByRole('button', { name: 'Start' }).click()
  await sign(page, 'Signature') // At once, while the pages are still read.
  await page.getByRole('button', { name: 'Sign', exact: true }).click()
  const [download] = await Promise.all([
    page.waitForEvent('download'),
    page.getByRole('button', { name: 'Download' }).click(),
  ])
  const bytes = readFileSync(await download.path())
  // Opening without the password must fail first; otherwise a file that was never encrypted could
  // pass the check.
  await expect(PDFDocument.load(bytes)).rejects.toThrow()
  const document = await PDFDocument.load(bytes, { password })
  return { name: download.suggestedFilename(), pages: document.getPageCount() }
}

test('a workflow is drawn and saved without a network, and runs after a reload and on the second device', async ({
  browser,
  baseURL,
}) => {
  test.slow() // two devices, one of them with the whole application
  const { signIn } = await createAccount(new URL(baseURL ?? '').origin)
  // Each device is a context with its own storage, so a workflow reaches the second one through
  // the account alone. Signing in comes before the first page, which therefore loads with the
  // session in place.
  const openDevice = async (serviceWorkers: 'allow' | 'block') => {
    const context = await browser.newContext({
      baseURL,
      locale: 'en-US',
      serviceWorkers,
      reducedMotion: 'reduce',
    })
    await signIn(context)
    await context.addInitScript(() => {
      Reflect.deleteProperty(window, 'showSaveFilePicker')
      Reflect.deleteProperty(Navigator.prototype, 'canShare')
    })
    const page = await context.newPage()
    await page.goto('/pdf-tools/workflow-editor')
    return page
  }
  const page = await openDevice('allow')
  await waitForServiceWorker(page)
  await page.context().setOffline(true)
  for (const tool of ['Merge PDF', 'Page Numbers', 'Watermark PDF', 'Sign PDF', 'Encrypt PDF'])
    await page.getByRole('region', { name: 'Tools' }).getByRole('button', { name: tool }).click()
  await expectAccessible(page)
  // 3 + 2 pages make 5, and the name comes from the first file. A draft adds "finished", a saved
  // workflow adds its own name.
  expect(await runAndRead(page, 'für alle')).toEqual({ name: 'Day 1 finished.pdf', pages: 5 })
  await page.getByRole('button', { name: 'Save', exact: true }).click()
  await page.getByRole('textbox', { name: 'Name' }).fill('Script to agents')
  await page.getByRole('dialog').getByRole('button', { name: 'Save' }).click()

  const saved = { name: 'Day 1 Script to agents.pdf', pages: 5 }
  await page.reload()
  await page.getByRole('button', { name: 'Saved workflows' }).click()
  await page.getByRole('button', { name: /^Script to agents/ }).click()
  expect(await runAndRead(page, 'second')).toEqual(saved)

  await page.context().setOffline(false)
  // Until this shows, the workflow may exist on the first device alone.
  await expect(page.locator('.ui-sync')).toContainText('Synced')
  const other = await openDevice('block')
  await other.getByRole('button', { name: /^Script to agents/ }).click()
  expect(await runAndRead(other, 'third')).toEqual(saved)
})
