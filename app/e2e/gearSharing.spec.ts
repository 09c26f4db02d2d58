import { randomUUID } from 'node:crypto'
import { expectAccessible } from './support/expectAccessible'
import { arrive } from './support/people'
import { seedState } from './support/seed'
import { expect, test } from './support/test'

test('gear is shown by a link and to a colleague, follows what its owner changes, and ends with the switch', async ({
  browser,
  baseURL,
  page: stranger,
}) => {
  const mira = await arrive(browser, baseURL)
  const ivo = await arrive(browser, baseURL)
  const lens = {
    id: 'lens',
    label: 'Velden 50',
    quantity: 2,
    serial_numbers: ['SN-4711'],
    list_price_per_day: 87,
  }
  await seedState(mira.page, { version: 253, ownedGear: [lens, { id: 'dolly', label: 'Old dolly' }] })
  await mira.page.goto('/contacts?tab=crew')
  await mira.page.getByLabel('Connect with somebody by email').fill(ivo.email)
  await mira.page.getByRole('button', { name: 'Ask', exact: true }).click()
  await expect(mira.page.locator('.crew-connections li')).toContainText('Asked')
  await ivo.page.goto('/contacts?tab=crew')
  await ivo.page.getByRole('button', { name: 'Accept' }).click()

  const share = async () => {
    await mira.page.goto('/owned-gear')
    await mira.page.getByRole('button', { name: 'More actions' }).first().click()
    await mira.page.getByRole('menuitem', { name: 'Share my gear' }).click()
  }
  await share()
  const dialog = mira.page.getByRole('dialog')
  await dialog.getByRole('link', { name: 'Choose under Contacts who sees prices' }).click()
  await expect(mira.page.getByRole('switch', { name: 'Sees prices' })).toBeVisible()
  await share()
  await dialog.getByRole('switch', { name: 'Public link' }).click()
  await dialog.getByRole('radio', { name: 'With the name' }).click()
  const link = dialog.getByRole('link', { name: /\/rh\// })
  await expect(link).not.toHaveText(/_/)
  await dialog.getByRole('switch', { name: ivo.email }).click()
  await expectAccessible(mira.page)

  const address = (await link.getAttribute('href')) ?? ''
  await stranger.goto(address)
  await expect(stranger.getByText('Velden 50')).toBeVisible()
  await stranger.getByRole('radio', { name: 'Dark' }).click()
  await expect(stranger.locator('html')).toHaveAttribute('data-theme', 'dark')
  await expect(stranger.getByText(/4711|87[.,]13/)).toHaveCount(0)
  await expectAccessible(stranger)

  // What the owner hides goes by itself, and a colleague sees it too.
  await dialog.getByRole('combobox', { name: 'Hide an item' }).click()
  await mira.page.getByRole('option', { name: 'Old dolly' }).click()
  await expect(async () => {
    await stranger.reload()
    await expect(stranger.getByText('Velden 50')).toBeVisible()
    await expect(stranger.getByText('Old dolly')).toHaveCount(0, { timeout: 1000 })
  }).toPass({ timeout: 60_000 })
  await ivo.page.goto('/rental-houses')
  await ivo.page.getByRole('button', { name: /^Shared with me/ }).click()
  await ivo.page.getByRole('grid').getByText(mira.email).click()
  await expect(ivo.page.locator('aside.panel')).toContainText('Velden 50')
  await expect(ivo.page.locator('aside.panel')).not.toContainText('Old dolly')
  await expectAccessible(ivo.page)

  // It can be planned with, under its owner's name.
  const id = randomUUID()
  const categories = [{ id: 'lenses', name: 'Lenses', items: [{ id: 'r', name: 'Tripod', quantity: 1 }] }]
  await seedState(ivo.page, { version: 253, projects: [{ id, name: 'Ufer', temporaryGear: [], categories }] })
  await ivo.page.goto(`/project/${id}?tab=gear-list`)
  await ivo.page.getByRole('button', { name: 'Actions for Lenses' }).click()
  await ivo.page.getByRole('menuitem', { name: 'Add own gear' }).click()
  const picker = ivo.page.getByRole('dialog')
  await expect(picker.getByRole('row', { name: mira.email })).toBeVisible()
  await picker.getByRole('row', { name: /Velden 50/ }).click()
  await picker.getByRole('button', { name: 'Add', exact: true }).click()
  await expect(ivo.page.locator('.gear-row', { hasText: 'Velden 50' })).toContainText(mira.email)

  // Offline the link stays on, and the dialog says so.
  await mira.page.context().setOffline(true)
  await dialog.getByRole('switch', { name: 'Public link' }).click()
  await expect(dialog).toContainText('the link is still on')
  await expect(dialog.getByRole('switch', { name: 'Public link' })).toBeChecked()
  await mira.page.context().setOffline(false)
  await dialog.getByRole('switch', { name: 'Public link' }).click()
  await expect(dialog.getByRole('switch', { name: 'Public link' })).not.toBeChecked()
  await stranger.reload()
  await expect(stranger.getByText('There is no catalogue here')).toBeVisible()
})

test('the page of a house that was deleted offline goes once there is a network', async ({
  browser,
  baseURL,
  page: stranger,
}) => {
  const { page } = await arrive(browser, baseURL)
  const house = { id: 'kranich', name: 'Kranich', gear_catalogue: [{ id: '1', name: 'Dolly' }] }
  await seedState(page, { version: 253, userRentalHouses: [house] })
  await page.goto('/rental-houses?focus=house:kranich')
  await page.getByRole('button', { name: 'Share its gear' }).click()
  await page.getByRole('switch', { name: 'Public link' }).click()
  const address = (await page.getByRole('link', { name: /\/rh\// }).getAttribute('href')) ?? ''
  await stranger.goto(address)
  await expect(stranger.getByText('Dolly')).toBeVisible()
  await page.getByRole('button', { name: 'Done' }).click()

  await page.context().setOffline(true)
  await page.getByRole('button', { name: 'Delete', exact: true }).click()
  await page.getByRole('alertdialog').getByRole('button', { name: 'Delete' }).click()
  await expect(page.getByText('Kranich deleted')).toBeVisible()
  await page.context().setOffline(false)
  await expect(async () => {
    await stranger.reload()
    await expect(stranger.getByText('There is no catalogue here')).toBeVisible({ timeout: 2000 })
  }).toPass({ timeout: 60_000 })
})
