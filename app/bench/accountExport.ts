import { randomBytes } from 'node:crypto'
import { stat } from 'node:fs/promises'
import { createAccount } from '../e2e/support/account'
import { arrive } from '../e2e/support/people'
import { sendProjects } from './support/sendProjects'
import { address, type Figure, withBuiltApp } from './support/serve'

const files = 100
const megabyte = 1_000_000

/** How long it takes until somebody has all that the server keeps about them: 200 projects and 100 MB of papers. */
export const run = (): Promise<Figure[]> =>
  withBuiltApp(async (browser) => {
    const account = await createAccount(address)
    const { data } = await account.device.auth.getUser()
    const uid = data.user?.id ?? ''
    await sendProjects(account.device, uid)
    const paper = new Blob(['%PDF-1.7\n', new Uint8Array(randomBytes(megabyte))], { type: 'application/pdf' })
    for (let count = 0; count < files; count++) {
      const { error } = await account.device.storage.from('receipts').upload(`${uid}/${count}.pdf`, paper)
      if (error) throw error
    }
    const { page } = await arrive(browser, address, Promise.resolve(account))
    await page.goto('/settings?section=account')
    await page.locator('.ui-sync', { hasText: 'Synced' }).waitFor({ timeout: 120_000 })
    const start = performance.now()
    const saved = page.waitForEvent('download', { timeout: 600_000 })
    await page.getByRole('button', { name: 'Export', exact: true }).click()
    const file = await (await saved).path()
    const seconds = (performance.now() - start) / 1000
    if ((await stat(file)).size < files * megabyte) throw new Error('Files are missing from the export')
    return [{ name: 'export of 200 projects and 100 MB of files', value: seconds, unit: 's', target: 300 }]
  })
