import { type Browser, expect, test } from '@playwright/test'
import { createAccount } from './support/account'
import { expectAccessible } from './support/expectAccessible'

async function arrive(browser: Browser, baseURL: string | undefined) {
  const account = await createAccount(new URL(baseURL ?? '').origin)
  const context = await browser.newContext({ baseURL, serviceWorkers: 'block', reducedMotion: 'reduce' })
  await account.signIn(context)
  const page = await context.newPage()
  await page.goto('/contacts?tab=crew')
  return { page, email: account.email }
}

test('somebody shows a colleague when they are away, until the connection ends', async ({
  browser,
  baseURL,
}) => {
  const mira = await arrive(browser, baseURL)
  const ivo = await arrive(browser, baseURL)
  await mira.page.getByLabel('Connect with somebody by e-mail').fill(ivo.email)
  await mira.page.getByRole('button', { name: 'Ask', exact: true }).click()
  await expect(mira.page.locator('.crew-connections li')).toContainText('Asked')

  await ivo.page.reload()
  await ivo.page.getByRole('button', { name: 'Accept' }).click()
  const row = ivo.page.locator('.crew-board').getByRole('row').filter({ hasText: mira.email })
  await expect(row).toContainText('connected')

  await mira.page.reload()
  await mira.page.getByRole('button', { name: 'My Availability' }).click()
  const dialog = mira.page.getByRole('dialog')
  const today = await mira.page.evaluate(() => new Date().toLocaleDateString('sv'))
  await dialog.getByLabel('Away from').fill(today)
  await dialog.getByLabel('Reason').fill('Holiday')
  await expectAccessible(mira.page)
  await dialog.getByRole('button', { name: 'Add' }).click()
  await expect(dialog.getByRole('listitem')).toContainText('Holiday')
  await dialog.getByRole('button', { name: 'Done' }).click()
  await ivo.page.reload()
  await expect(row).toBeVisible()
  await expect(row.locator('[data-status="unavailable"]')).toHaveCount(0)

  await mira.page.getByText('Sees when I am away').click()
  await expect(async () => {
    await ivo.page.reload()
    await expect(row.getByTitle(/Away – Holiday$/)).toBeVisible({ timeout: 3000 })
  }).toPass()
  await expectAccessible(ivo.page)

  await ivo.page.getByRole('button', { name: /^End the connection/ }).click()
  await ivo.page.getByRole('button', { name: 'End', exact: true }).click()
  await expect(ivo.page.locator('.crew-connections li')).toHaveCount(0)
  await ivo.page.reload()
  await expect(ivo.page.getByRole('heading', { name: 'Connections' })).toBeVisible()
  await expect(ivo.page.locator('[data-status="unavailable"]')).toHaveCount(0)
})
