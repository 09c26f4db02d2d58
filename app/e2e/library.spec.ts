import { sampleState } from '../test/sampleState'
import { expectAccessible } from './support/expectAccessible'
import { focusLikeSafari } from './support/focusLikeSafari'
import { seedState } from './support/seed'
import { expect, type Page, test } from './support/test'
import { waitForServiceWorker } from './support/waitForServiceWorker'

test.use({ serviceWorkers: 'allow' })

async function openLibrary(page: Page) {
  await seedState(page, {
    ...sampleState(2),
    ownedGear: [{ id: 'owned-1', name: 'SmallHD Cine 7', quantity: 3 }],
    deviceLibrary: {
      items: [{ id: 'own', name: 'alexa mini lf', brand: 'ARRI', category: 'cameras' }],
      favoriteIds: ['cameras-arri-alexa-65'],
    },
  })
  await page.goto('/device-library')
  await expect(page.getByRole('row').nth(1)).toContainText('ALEXA 65') // the favourite
}

const rowOf = (page: Page, name: string) => page.getByRole('row').filter({ hasText: name }).first()

test('a device is found, opened, starred and corrected by keyboard', async ({ page }) => {
  await openLibrary(page)
  await expectAccessible(page)
  await page.getByRole('searchbox').focus()
  await page.keyboard.type('smallhd cine 7')
  await expect(page.getByRole('row').nth(1)).toContainText('3 owned')
  for (let step = 0; step < 3; step++) await page.keyboard.press('Tab') // past Clear and the order
  await page.keyboard.press('Enter')
  await expect(page).toHaveURL(/monitors-smallhd-cine-7$/)
  const panel = page.getByRole('complementary', { name: 'SmallHD Cine 7' })
  await expect(panel).toContainText('3G-SDI')
  await expect(panel).toBeFocused()
  await page.keyboard.press('Escape')
  await expect(panel).toHaveCount(0)
  await expect(rowOf(page, 'Cine 7')).toBeFocused()
  await page.keyboard.press('Enter')
  await expectAccessible(page)

  await panel.getByRole('button', { name: /^Star/ }).press('Enter')
  await panel.getByRole('button', { name: 'Edit' }).press('Enter')
  await expectAccessible(page)
  await page.getByRole('textbox', { name: 'Power Draw' }).fill('23,5')
  await page.keyboard.press('Enter')
  await expect(panel).toContainText('Draw23.5W')
  await expect(rowOf(page, 'Cine 7')).toContainText('23.5 W')
  await panel.getByRole('button', { name: 'More actions' }).press('Enter')
  await page.getByRole('menuitem', { name: 'Show as in the catalog' }).press('Enter')
  await expect(panel).toContainText('Draw21W')
  await expect(page.getByRole('button', { name: /^Favorites/ })).toContainText('2')
})

test('a search from before is chosen by a press, also where buttons take no focus', async ({ page }) => {
  await focusLikeSafari(page)
  await openLibrary(page)
  const search = page.getByRole('searchbox')
  await search.fill('komodo')
  await search.press('Enter')
  await search.fill('')
  await page.getByRole('button', { name: 'komodo', exact: true }).click()
  await expect(search).toHaveValue('komodo')
})

test('own devices are described, merged, deleted and brought back, also offline', async ({
  page,
  context,
}) => {
  await openLibrary(page)
  await waitForServiceWorker(page)
  await context.setOffline(true)
  await page.reload()

  await page.getByRole('button', { name: 'New device' }).click()
  await page.getByRole('button', { name: 'Save' }).click()
  await expect(page.getByText('Give the device a name.')).toBeVisible()
  await page.getByLabel('Name').fill('Eigenbau V200')
  await page.getByRole('combobox', { name: 'Template' }).click()
  await page.getByRole('option', { name: 'V-Mount battery' }).click()
  await page.getByRole('textbox', { name: 'Capacity' }).fill('200')
  await page.getByRole('button', { name: 'Save' }).click()
  // The list moves to where it stands.
  await expect(rowOf(page, 'Eigenbau V200')).toBeFocused()
  await expect(rowOf(page, 'Eigenbau V200')).toContainText('200 Wh')

  await rowOf(page, 'Eigenbau V200').locator('xpath=preceding-sibling::*[1]').click()
  await expect(page).toHaveURL(/batteries-/)
  await expect(rowOf(page, 'Eigenbau V200')).toBeInViewport()

  await page.getByRole('button', { name: 'Custom devices' }).click()
  await rowOf(page, 'alexa mini lf').click()
  const panel = page.getByRole('complementary', { name: 'alexa mini lf' })
  await panel.getByRole('button', { name: 'More actions' }).click()
  await page.getByRole('menuitem', { name: 'Merge' }).click()
  await expect(page.getByRole('combobox', { name: 'Is the same as' })).toHaveValue('ARRI ALEXA Mini LF')
  await page.getByRole('button', { name: 'Merge', exact: true }).click()
  await expect(page).toHaveURL(/cameras-arri-alexa-mini-lf$/)

  await page.getByRole('button', { name: 'Custom devices' }).click()
  await expect(page.getByRole('row')).toHaveCount(2)
  await rowOf(page, 'Eigenbau V200').press('Space')
  const remove = page.getByRole('toolbar').getByRole('button', { name: 'Delete' })
  await remove.click()
  await remove.click()
  await expect(rowOf(page, 'Eigenbau V200')).toHaveCount(0)
  await page.getByRole('button', { name: 'Undo' }).last().click()
  await expect(rowOf(page, 'Eigenbau V200')).toBeVisible()
  await page.reload()
  await page.getByRole('searchbox').fill('v200')
  await expect(rowOf(page, 'Eigenbau V200')).toContainText('200 Wh')
})

test('a copy takes other batteries than its camera, and leads to them and their chargers', async ({
  page,
}) => {
  await openLibrary(page)
  await page.getByRole('searchbox').fill('alexa 35')
  await rowOf(page, 'ALEXA 35').click()
  await expect(page.getByRole('list', { name: 'Batteries' })).toContainText('B-Mount')
  await expectAccessible(page)
  await page.getByRole('button', { name: 'Duplicate' }).click()
  const plate = page.getByRole('textbox', { name: 'Battery Plates 1, Type' })
  await expect(plate).toHaveValue('B-Mount')
  await plate.fill('V-Mount')
  await page.getByRole('button', { name: 'Save' }).click()
  const copy = page.getByRole('complementary', { name: 'ARRI ALEXA 35 (copy)' })
  await expect(copy).toContainText('PlateV-Mount')
  await copy.getByRole('button', { name: 'Edit' }).click()
  await expect(plate).toHaveValue('V-Mount')
  await page.keyboard.press('Escape')

  const batteries = copy.getByRole('list', { name: 'Batteries' }).getByRole('button')
  await batteries.last().press('Enter') // shows the rest
  await expect(batteries.nth(3)).toBeFocused()
  await batteries.first().press('Enter')
  await expect(page).toHaveURL(/batteries-/)
  const battery = page.getByRole('complementary', { name: 'V-Mount' })
  await expect(battery).toBeFocused()
  await battery.getByRole('button', { name: 'V-Mount Dual Charger' }).press('Enter')
  await expect(page.getByRole('complementary', { name: 'V-Mount Dual Charger' })).toBeFocused()
})

test('selected devices are dragged onto a gear list, and Escape leaves them', async ({ page }) => {
  await openLibrary(page)
  for (const name of ['ALEXA LF', 'ALEXA XT']) await rowOf(page, name).locator('.ui-check').click()
  const area = page.getByText('Drop on a gear list')
  const drag = async () => {
    await rowOf(page, 'ALEXA LF').hover()
    await page.mouse.down()
    await rowOf(page, 'AMIRA').hover({ force: true })
    await expect(area).toBeVisible()
  }
  await drag()
  await page.keyboard.press('Escape')
  await expect(area).toHaveCount(0)
  await page.mouse.up()
  await expect(page.getByRole('toolbar')).toContainText('2')

  await drag()
  await page.locator('[data-drop-id]').filter({ hasText: 'Kaltes Ufer' }).hover()
  await page.mouse.up()
  await page.getByRole('button', { name: 'Show', exact: true }).click()
  await expect(rowOf(page, 'ALEXA XT')).toBeVisible()
  await page.keyboard.press('Control+z')
  await expect(rowOf(page, 'ALEXA XT')).toHaveCount(0)
})

test.describe('on a phone', () => {
  test.use({ viewport: { width: 390, height: 844 }, hasTouch: true, isMobile: true })

  test('a device goes from the library onto a gear list', async ({ page }) => {
    await openLibrary(page)
    await expectAccessible(page)
    await page.getByRole('button', { name: /^Monitors/ }).tap()
    await page.getByRole('searchbox').fill('cine 7')
    await rowOf(page, 'Cine 7').tap()
    const sheet = page.getByRole('dialog')
    await expect(sheet).toContainText('3 owned')
    await expectAccessible(page)
    await sheet.getByRole('button', { name: 'Add to project' }).tap()
    await page.getByRole('dialog').getByRole('button', { name: 'One more' }).tap()
    await page.getByRole('dialog').getByRole('button', { name: 'Add', exact: true }).tap()
    await page.getByRole('button', { name: 'Show', exact: true }).tap()
    await expect(page).toHaveURL(/\/project\/kaltes-ufer\?tab=gear-list/)
  })
})
