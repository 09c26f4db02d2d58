/*
 * Follows photos of a location through a project's life. In the first test one account adds them
 * offline on a phone, undoes and redoes, then finds them on a second device; a backup made there
 * brings them to a browser without the account. In the second, a photo is uploaded and its project
 * deleted for good, which must remove the stored picture too. The image files are drawn in the
 * page by a helper.
 */
import { createAccount } from './support/account'
import { arrive, bringProject } from './support/people'
import { expect, type Page, test } from './support/test'

/** A picture as a camera would write it; each colour is another one. */
async function takePhoto(page: Page, color: string) {
  // Draws in the page, as the test process has no canvas. The data URL is cut at its comma, and
  // the base64 part behind it becomes the file's bytes.
  const data = await page.evaluate((fillStyle) => {
    const canvas = Object.assign(document.createElement('canvas'), { width: 60, height: 40 })
    const context = canvas.getContext('2d')
    Object.assign(context ?? {}, { fillStyle })
    context?.fillRect(0, 0, 60, 40)
    return canvas.toDataURL('image/png').split(',')[1] ?? ''
  }, color)
  return { name: `${color}.png`, mimeType: 'image/png', buffer: Buffer.from(data, 'base64') }
}

test('photos of a recce without a network reach the other devices, and come with a backup', async ({
  browser,
  baseURL,
}) => {
  test.slow() // three devices
  const mira = createAccount(new URL(baseURL ?? '').origin)
  const { page: phone } = await arrive(browser, baseURL, mira)
  const project = await bringProject(phone)
  const address = `${project}?tab=preproduction&view=location`
  await phone.goto(address)
  // Waits for the first sync, so the network isn't cut while the project itself is still on its
  // way.
  await expect(phone.locator('.ui-sync')).toContainText('Synced')
  await phone.getByRole('button', { name: 'Add location' }).click()
  await phone.getByRole('textbox', { name: 'Name', exact: true }).fill('Boat shed')

  await phone.context().setOffline(true)
  const photos = await Promise.all(['red', 'green', 'blue'].map((color) => takePhoto(phone, color)))
  await phone.getByLabel('Add photos').setInputFiles(photos)
  await expect(phone.locator('.location-photos img')).toHaveCount(3)
  await phone.getByLabel('Caption').first().fill('From the door')
  // Takes the cursor out of the caption, or Control+z would go to the text field.
  await phone.getByLabel('Caption').first().blur()
  // The first undo takes back the caption, the second all three photos, as they were added in one
  // step: 3 becomes 0, and a single redo makes it 3 again.
  await phone.keyboard.press('Control+z')
  await phone.keyboard.press('Control+z')
  await expect(phone.locator('.location-photos img')).toHaveCount(0) // Added at once, undone at once.
  await phone.keyboard.press('Control+Shift+z')
  await expect(phone.locator('.location-photos img')).toHaveCount(3)
  await phone.getByRole('button', { name: 'Remove photo' }).first().click()
  await expect(phone.locator('.location-photos img')).toHaveCount(2)
  await phone.locator('.ui-toast').getByRole('button', { name: 'Undo' }).click()
  await expect(phone.locator('.location-photos img')).toHaveCount(3)
  // From here on the photos can leave the phone. The laptop below must get all three, including
  // the one that was removed and restored.
  await phone.context().setOffline(false)

  const { page: laptop } = await arrive(browser, baseURL, mira)
  await laptop.goto('/')
  await laptop
    .getByRole('link', { name: /Kaltes Ufer/ })
    .first()
    .click()
  await laptop.goto(address)
  await expect(laptop.locator('.location-photos img')).toHaveCount(3)
  // The full picture opens in a window of its own; the wait has to be set up before the click that
  // opens it.
  const whole = laptop.waitForEvent('popup')
  await laptop.getByRole('link', { name: 'Photo of the place' }).first().click()
  await (await whole).close()

  await laptop.getByRole('button', { name: 'Project actions' }).click()
  const download = laptop.waitForEvent('download')
  await laptop.getByRole('menuitem', { name: 'Download backup' }).click()
  // A page straight from the browser has its own empty storage, so photos seen there can come from
  // the backup alone.
  const stranger = await browser.newPage()
  await stranger.goto(`${baseURL}settings?section=backup`)
  await stranger.getByLabel('Import a backup').setInputFiles(await (await download).path())
  await stranger.getByRole('dialog').getByRole('button', { name: 'Import' }).click()
  await expect(stranger.getByText('Backup imported')).toBeVisible()
  await stranger.goto(new URL(address, baseURL).href)
  await expect(stranger.locator('.location-photos img')).toHaveCount(3)
})

test('pictures leave the cloud with their project', async ({ browser, baseURL }) => {
  const { page } = await arrive(browser, baseURL)
  await page.goto(`${await bringProject(page)}?tab=preproduction&view=location`)
  await page.getByRole('button', { name: 'Add location' }).click()
  // Set up before the file is chosen, as the upload may be answered at once. It must succeed, or
  // there would be nothing to remove later.
  const upload = page.waitForResponse(
    (response) => response.url().includes('/project-assets/') && response.request().method() === 'POST',
  )
  await page.getByLabel('Add photos').setInputFiles(await takePhoto(page, 'red'))
  expect((await upload).ok()).toBe(true)

  await page.goto('/')
  await page.getByRole('button', { name: 'Actions for Kaltes Ufer' }).click()
  await page.getByRole('menuitem', { name: 'Delete' }).click()
  // The menu asks back: its second item, with the question mark, is what moves the project to the
  // trash.
  await page.getByRole('menuitem', { name: 'Delete?' }).click()
  await page.goto('/trash')
  const removal = page.waitForResponse(
    (response) => response.url().endsWith('/project-assets') && response.request().method() === 'DELETE',
  )
  await page.getByRole('button', { name: 'Delete Kaltes Ufer permanently' }).click()
  await page.getByRole('alertdialog').getByRole('button', { name: 'Delete permanently' }).click()
  // The answer lists what was removed: one entry for the one photo uploaded above.
  expect(await (await removal).json()).toHaveLength(1)
})
