import { startBank } from '../../backend/test/standInBank'
import { createAccount } from './support/account'
import { arrive } from './support/people'
import { expect, test } from './support/test'

test('a bank is connected with PIN and TAN, and asked again without a doubled payment', async ({
  browser,
  baseURL,
}) => {
  const bank = await startBank(Number(process.env.TEST_BANK_PORT))
  const account = createAccount(new URL(baseURL ?? '').origin)
  const { page } = await arrive(browser, baseURL, account)
  await page.goto('/accounting/banking')
  const menu = async (name: string) => {
    await page.getByRole('button', { name: 'More actions' }).first().click()
    await page.getByRole('menuitem', { name }).click()
  }
  const dialog = page.getByRole('dialog')
  const next = dialog.getByRole('button', { name: 'Next' })
  const confirm = async () => {
    await expect(page.getByText('Bitte TAN eingeben')).toBeVisible()
    await dialog.getByLabel('TAN').fill('654321')
    await next.click()
  }
  const signIn = async () => {
    await dialog.getByLabel('Bank', { exact: true }).fill('Test')
    await page.getByRole('option', { name: /Test Bank/ }).click()
    await dialog.getByLabel('Login of your online banking').fill('user')
    await dialog.getByLabel('PIN').fill('12345')
    await next.click()
    await dialog.getByLabel('How do you confirm?').click()
    await page.getByRole('option', { name: 'smsTAN' }).click()
    await next.click()
    await confirm()
  }
  await menu('Connect bank')
  await signIn()
  await page.getByRole('button', { name: 'Import 2 payments' }).click()
  await expect(page.getByRole('row').filter({ hasText: 'Kranich Film' })).toBeVisible()
  // 100 stood there before the two payments, as the bank's statement says.
  await expect(page.getByText(/1,286\.50/).first()).toBeVisible()

  // Another bank can be added while this one stands.
  await menu('Connect bank')
  await expect(dialog.getByLabel('Login of your online banking')).toBeVisible()
  await page.keyboard.press('Escape')

  await menu('Fetch from bank')
  bank.state.behaviour = 'expired'
  await confirm()
  await expect(page.getByText('The TAN has expired. Begin again to get a new one.')).toBeVisible()
  bank.state.behaviour = 'right'
  let credentialId = ''
  page.on('request', (request) => {
    if (request.url().includes('/fints-')) credentialId = request.postDataJSON()?.credentialId ?? credentialId
  })
  await signIn()
  await expect(page.getByText('2 that are here already')).toBeVisible()
  await expect(page.getByRole('button', { name: 'Import 0 payments' })).toBeDisabled()

  // A new device asks about the connection, too, and again once the server has forgotten the PIN.
  const { page: phone } = await arrive(browser, baseURL, account)
  // The account may arrive there with its first connection, before it has the second one.
  const asked = phone.waitForRequest(
    (request) => request.url().endsWith('fints-status') && !!request.postData()?.includes(credentialId),
  )
  await phone.goto('/settings/accounting/banking')
  await asked
  await expect(phone.getByText('Connected', { exact: true })).toBeVisible()
  await (await account).device.functions.invoke('fints-revoke', { body: { credentialId } })
  await phone.reload()
  await phone.getByRole('link', { name: 'Confirm again' }).click()
  await expect(phone.getByLabel('Login of your online banking')).toBeVisible()
  bank.stop()
})
