import { type Browser, expect, type Page, test } from '@playwright/test'
import { sampleState } from '../test/sampleState'
import { createAccount } from './support/account'
import { seedState } from './support/seed'

const gearList = '/project/kaltes-ufer?tab=gear-list'

const row = (page: Page, name: string) =>
  page.getByRole('row').filter({ has: page.getByText(name, { exact: true }) })

async function setQuantity(page: Page, name: string, quantity: number) {
  await row(page, name).focus()
  await page.keyboard.press(String(quantity))
  await page.keyboard.press('Enter')
}

async function arrive(browser: Browser, baseURL: string | undefined) {
  const account = await createAccount(new URL(baseURL ?? '').origin)
  const context = await browser.newContext({
    baseURL,
    serviceWorkers: 'block',
    permissions: ['clipboard-read', 'clipboard-write'],
  })
  await account.signIn(context)
  return { page: await context.newPage(), email: account.email }
}

test('two people plan one project, also a day offline, until one of them is removed', async ({
  browser,
  baseURL,
}) => {
  const { page: mira } = await arrive(browser, baseURL)
  const { page: ivo, email } = await arrive(browser, baseURL)
  await seedState(mira, sampleState(1))
  await mira.goto(gearList)
  await mira.getByRole('button', { name: 'Share', exact: true }).click()
  await mira.getByRole('textbox', { name: 'E-mail address' }).fill(email)
  await mira.getByRole('button', { name: 'Invite' }).click()
  await expect(mira.locator('.share-people')).toContainText(email)
  await mira.getByRole('button', { name: 'Done' }).click()

  await ivo.goto('/')
  await ivo.getByRole('button', { name: 'Accept' }).click()
  await expect(ivo).toHaveURL(/\/project\//)
  await ivo.goto(gearList)
  const people = [mira, ivo]
  for (const person of people) await expect(row(person, 'RED KOMODO-X 6K')).toBeVisible()

  await setQuantity(mira, 'RED KOMODO-X 6K', 4)
  await expect(row(ivo, 'RED KOMODO-X 6K')).toContainText('4×')
  await setQuantity(ivo, 'RED KOMODO-X 6K', 5)
  await expect(row(mira, 'RED KOMODO-X 6K')).toContainText('5×')

  // What is a part of the project stays with its owner, and is written by both.
  const scenes = gearList.replace('gear-list', 'preproduction')
  for (const person of people) await person.goto(scenes)
  await ivo.getByRole('button', { name: 'Add empty scene' }).click()
  await ivo.getByRole('dialog').getByLabel('Heading').fill('EXT. SLIPWAY - DAY')
  await ivo.getByRole('dialog').getByRole('button', { name: 'Add scene' }).click()
  await expect(mira.getByRole('heading', { name: 'Scenes (1)' })).toBeVisible()
  for (const person of people) await person.goto(gearList)

  for (const person of people) await person.context().setOffline(true)
  await setQuantity(mira, 'ARRI ALEXA Mini LF', 7)
  await setQuantity(ivo, 'RED KOMODO-X 6K', 8)
  for (const person of people) await person.context().setOffline(false)
  for (const person of people) {
    await expect(row(person, 'ARRI ALEXA Mini LF')).toContainText('7×')
    await expect(row(person, 'RED KOMODO-X 6K')).toContainText('8×')
  }

  // Demoted, he reads on; removed, the project is gone at once.
  await mira.getByRole('button', { name: 'Share', exact: true }).click()
  await mira.getByRole('button', { name: `${email}: Editor` }).click()
  await mira.getByRole('menuitemcheckbox', { name: 'Viewer' }).click()
  await expect(ivo.getByText('You can read this project', { exact: true })).toBeVisible()
  await setQuantity(ivo, 'RED KOMODO-X 6K', 2)
  await expect(row(ivo, 'RED KOMODO-X 6K')).toContainText('8×')
  await mira.getByRole('button', { name: `${email}: Viewer` }).click()
  await mira.getByRole('menuitem', { name: 'Remove' }).click()
  await mira.getByRole('menuitem', { name: 'Remove?' }).click()
  await expect(ivo.getByText('This project is not on this device')).toBeVisible()
  await mira.getByRole('button', { name: 'Stop sharing' }).click()
  await mira.getByRole('button', { name: 'Stop sharing' }).click()
  await expect(mira.getByText('is yours alone again')).toBeVisible()
  await setQuantity(mira, 'RED KOMODO-X 6K', 9)
  await mira.reload()
  await expect(row(mira, 'RED KOMODO-X 6K')).toContainText('9×')
})
