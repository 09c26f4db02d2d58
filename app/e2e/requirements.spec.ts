/*
 * Tests the tab where a project's requirements are entered and turned into gear. The first test
 * picks lenses, assigns them to cameras, and expects the same list after a reload without a
 * network. The second enters a price with a German comma and scrolls over the field. The third
 * goes through the tab on a phone-sized touch screen, one section at a time. All of them seed the
 * same sample project and open it at the shared address.
 */
import { sampleState } from '../test/sampleState'
import { expectAccessible } from './support/expectAccessible'
import { seedState } from './support/seed'
import { expect, type Page, test } from './support/test'
import { waitForServiceWorker } from './support/waitForServiceWorker'

test.use({ serviceWorkers: 'allow' })

const address = '/project/kaltes-ufer?tab=project-requirements'

/**
 * The option is looked up after the click, since it belongs to the list that the click opens. An
 * exact name keeps longer options with the same words out.
 */
const choose = async (page: Page, field: string | RegExp, option: string) => {
  await page.getByRole('combobox', { name: field }).click()
  await page.getByRole('option', { name: option, exact: true }).click()
}

test('brings lenses for two cameras to the gear list, and keeps them without a network', async ({
  page,
  context,
}) => {
  await seedState(page, sampleState(1))
  await page.goto(address)
  await waitForServiceWorker(page)
  await page.getByRole('button', { name: /^Lenses/ }).click()
  await choose(page, /Step 1/, 'ARRI')
  await choose(page, /Step 2/, 'Signature Prime')
  for (const length of ['25 mm', '47 mm'])
    await page.getByRole('checkbox', { name: length, exact: true }).check()
  // Enter takes the match for the typed words, which the result below shows as Premista 28-100mm.
  await page.getByRole('combobox', { name: 'Add a lens by name' }).fill('premista 28')
  await page.keyboard.press('Enter')

  const cameras = (lens: string) => page.getByRole('group', { name: `Cameras for ${lens}` })
  // Camera A goes to all three lenses first. The 47 mm then gets B on top, which gives A, AB and A
  // below.
  await cameras('all lenses').getByRole('button', { name: 'A Cam' }).click()
  await cameras('ARRI Signature Prime 47mm T1.8').getByRole('button', { name: 'B Cam' }).click()
  const result = page.getByRole('complementary', { name: 'On the gear list' })
  // A list of patterns checks number and order as well as text.
  await expect(result.getByRole('listitem')).toHaveText([/25mm.*A$/, /47mm.*AB$/, /Premista 28-100mm.*A$/])
  await expectAccessible(page)
  await page.getByRole('tab', { name: 'B Cam' }).click()
  await expect(result.getByRole('listitem')).toHaveText([/47mm/])
  await expectAccessible(page)

  // The change must be stored before the reload, or the page would come back without it.
  await expect(page.getByText('Saved', { exact: true })).toBeVisible()
  await context.setOffline(true)
  await page.reload()
  // Three again, not the one of camera B: after the reload the list shows all cameras.
  await expect(result.getByRole('listitem')).toHaveCount(3)
  await result.getByRole('link', { name: 'Open gear list' }).click()
  await expect(page.locator('.gear-row', { hasText: 'Signature Prime 47mm' })).toBeVisible()
})

test('reads German decimals, and leaves numbers alone while the page scrolls', async ({ page }) => {
  // Runs before the page's own scripts. The value is stored as JSON, hence the quotes within the
  // quotes.
  await page.addInitScript(() => localStorage.setItem('kvr:locale', '"de"')) // in a browser that speaks English
  await seedState(page, sampleState(1))
  await page.goto(address)
  await page.getByRole('button', { name: /^Fahrzeuge/ }).click()
  await page.getByRole('button', { name: 'Fahrzeug hinzufügen' }).click()
  const rate = page.getByRole('spinbutton', { name: 'Tagessatz' })
  // Sends key after key, as a person would, so the comma passes through the field's own handling.
  await rate.pressSequentially('89,5')
  await rate.hover()
  // Turning the wheel over a focused number field can change its value. The field has to lose the
  // focus and keep 89.5.
  await page.mouse.wheel(0, 200)
  await expect(rate).not.toBeFocused()
  await expect(rate).toHaveValue('89.5')
})

test.describe('on a German phone', () => {
  // Holds for this block alone; the tests above keep the usual screen and language.
  test.use({ viewport: { width: 390, height: 844 }, hasTouch: true, isMobile: true, locale: 'de-DE' })

  test('shows the result first and opens one section after the other', async ({ page }) => {
    await seedState(page, sampleState(1))
    await page.goto(address)
    await page.getByRole('tab', { name: 'A Cam' }).tap()
    await page.getByRole('button', { name: /^Medien/ }).tap()
    await page.getByRole('button', { name: 'Aufnahmemedium hinzufügen' }).tap()
    await page.getByRole('combobox', { name: 'Marke und Kapazität' }).tap()
    await page.getByRole('option', { name: '2TB' }).first().tap()
    // Raises the quantity from one to two, the number that the button below has to show.
    await page.getByRole('button', { name: 'Eins mehr' }).tap()
    await page.getByRole('button', { name: /^Auf der Gearliste 2/ }).tap()
    await expect(page.getByText('2TB Codex Compact Drive')).toBeVisible()
    await page.getByRole('button', { name: /^Rigging/ }).tap()
    await page.getByRole('checkbox', { name: 'Handkamera' }).tap()
    // Once chosen, the answer joins the section's name, so it can be read without opening the
    // section.
    await expect(page.getByRole('button', { name: /^Rigging Handkamera/ })).toBeVisible()
    await expectAccessible(page)
    await page.getByRole('button', { name: 'Mehr', exact: true }).tap()
    const heightOf = (name: string) =>
      page
        .getByRole('link', { name, exact: true })
        .getByText(name)
        .evaluate((text) => text.clientHeight)
    // Equal heights mean that the long label takes no more lines than the short one.
    expect(await heightOf('Projektanforderungen')).toBe(await heightOf('Allgemein'))
  })
})
