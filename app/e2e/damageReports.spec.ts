/*
 * Takes a rented item from the accident to the closed report. The report is started from the
 * rental, gets a text, the gear and a photo, and is exported as a PDF while it is still a draft.
 * Handing it in then sets the state of the gear and locks the text. At the end the report is found
 * again in the list of damage reports, with its photo.
 */
import { expectAccessible } from './support/expectAccessible'
import { readPdf } from './support/readPdf'
import { seedState } from './support/seed'
import { expect, test } from './support/test'

const ownedGear = [{ id: 'mon', label: 'Skerra 7', quantity: 1, serial_numbers: ['SK-1'], components: [] }]
/**
 * The rented item points to the owned gear by its gear_id. The serial number SK-1 stands only
 * there, so finding it in the PDF shows that the link was followed.
 */
const rental = {
  id: 'r',
  status: 'active' as const,
  renter_name: 'Fjordlys Film',
  start_date: '2026-10-24',
  end_date: '2026-10-26',
  items: [{ id: 'a', gear_id: 'mon', name: 'Skerra 7', quantity: 1, price: 60 }],
}

test('damage to rented gear is written down with a photo, printed and handed in', async ({ page }) => {
  await page.addInitScript(() => Reflect.deleteProperty(window, 'showSaveFilePicker'))
  await seedState(page, { ownedGear, rentalTransactions: [rental] })
  await page.goto('/subrentals')
  await page.getByRole('row', { name: /Fjordlys/ }).click()
  await page.getByRole('button', { name: 'Report damage' }).click()
  await page.getByRole('textbox', { name: 'What happened' }).fill('It fell from the cart.')
  await page.getByRole('button', { name: 'Add gear' }).click()
  const dialog = page.getByRole('dialog')
  await dialog.getByRole('combobox').fill('Skerra')
  await page.keyboard.press('Enter')
  await dialog.getByRole('button', { name: 'Add', exact: true }).click()
  // A screenshot of the page serves as the photo: a real PNG without a file to keep beside the
  // test.
  const buffer = await page.screenshot()
  await page.getByLabel('Add photos').setInputFiles({ name: 'crack.png', mimeType: 'image/png', buffer })
  await expect(page.getByRole('button', { name: 'Photo 1' }).locator('img')).toBeVisible()
  await expectAccessible(page)

  const download = page.waitForEvent('download')
  await page.getByRole('button', { name: 'Export damage report' }).click()
  const paper = await readPdf(await download)
  for (const text of ['Fjordlys Film', 'It fell from the cart.', 'SK-1', 'sha256:'])
    expect(paper).toContain(text)

  await page.getByRole('button', { name: 'Draft' }).click()
  await page.getByRole('menuitemcheckbox', { name: 'Submitted' }).click()
  // Handing in asks for the new state of each item, and Damaged is already filled in.
  await expect(dialog.getByRole('combobox', { name: 'Skerra 7' })).toHaveText('Damaged')
  await dialog.getByRole('button', { name: 'Save' }).click()
  // From here on the text can no longer be changed.
  await expect(page.getByRole('textbox', { name: 'What happened' })).toBeDisabled()
  await page.goto('/damage-reports')
  await page.getByRole('row', { name: /Skerra 7/ }).click()
  await expect(page.getByRole('heading', { name: 'Damaged: Skerra 7' })).toBeVisible()
  await expect(page.getByRole('button', { name: 'Photo 1' }).locator('img')).toBeVisible()
})
