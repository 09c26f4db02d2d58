import { sampleProject, sampleState } from '../test/sampleState'
import { createAccount } from './support/account'
import { expectAccessible } from './support/expectAccessible'
import { readPdf } from './support/readPdf'
import { seedState } from './support/seed'
import { expect, test } from './support/test'

const crew = [
  { id: 'tilda', name: 'Tilda Arens', role: '1st AD', phone: '0171 14' },
  { id: 'knut', name: 'Knut Rademaker', role: 'Gaffer', phone: '0171 15' },
  { id: 'femke', name: 'Femke Rauth', role: 'Script', phone: '0171 16' },
]

test('a shooting day becomes a call sheet, which says when the project has changed since', async ({
  page,
}) => {
  await page.setViewportSize({ width: 1440, height: 900 }) // Room for both tabs that it needs.
  await page.addInitScript(() => Reflect.deleteProperty(window, 'showSaveFilePicker'))
  const shootLocations = [{ id: 'slip', name: 'Old slipway', address: 'Am Außentief 4' }]
  const project = { ...sampleProject(), crew, productionHub: { shootLocations } }
  await seedState(page, { ...sampleState(1), projects: [project] })
  await page.goto('/project/kaltes-ufer?tab=call-sheets')
  await page.getByRole('button', { name: 'New call sheet' }).click()
  const sheet = page.locator('.call-sheet')
  await sheet.getByLabel('Crew call').fill('645')
  await sheet.getByRole('button', { name: 'Add department' }).click()
  await page.keyboard.type('Light')
  await sheet.getByLabel('Call 1', { exact: true }).fill('0530')
  await sheet.getByLabel('Nearest hospital').fill('Klinik Wittsand')
  await sheet.getByRole('button', { name: 'Status: Femke Rauth, Confirmed' }).click()
  await page.getByRole('menuitemcheckbox', { name: 'Off' }).click()
  await expect(sheet.getByText('Not there that day')).toBeVisible()
  await expectAccessible(page)

  const exported = async () => {
    const file = page.waitForEvent('download')
    await page.getByRole('button', { name: 'Export call sheet' }).click()
    return readPdf(await file)
  }
  const paper = await exported()
  for (const text of ['Crew call: 06:45', 'Old slipway', 'Klinik Wittsand', 'Tilda Arens', '0171 14'])
    expect(paper).toContain(text)
  expect(paper).toMatch(/Knut Rademaker Gaffer Confirmed 05:30/)
  expect(paper).not.toContain('Femke')

  await page.getByRole('tab', { name: 'Crew' }).click()
  await page.getByRole('row', { name: /Tilda Arens/ }).click()
  await page.getByLabel('Phone').fill('0171 99')
  await page.getByRole('tab', { name: 'Call Sheets' }).click()
  await expect(page.getByText('Project changed')).toBeVisible()
  await expectAccessible(page)
  await page.getByRole('button', { name: /^Wed|^Thu|^Fri|^Sat|^Sun|^Mon|^Tue/ }).click()
  await sheet.getByRole('button', { name: 'Take over' }).click()
  await expect(sheet.getByText('The project has changed')).toHaveCount(0)
  expect(await exported()).toContain('0171 99')

  await page.getByRole('button', { name: 'Generate & Publish' }).click()
  await page.getByRole('dialog').getByRole('button', { name: 'Sign in' }).click()
  await expect(page).toHaveURL(/\/signin\?from=.*call-sheets/)
})

test('whoever is written onto the first call sheet stands on the next one, too', async ({ page }) => {
  await seedState(page, sampleState(1)) // a project without a crew
  await page.goto('/project/kaltes-ufer?tab=call-sheets')
  await page.getByRole('button', { name: 'New call sheet' }).click()
  const dialog = page.getByRole('dialog')
  for (const { name } of [{ name: 'Onno Brandt' }, ...crew]) {
    await page.getByRole('button', { name: 'Add person' }).click()
    await dialog.getByLabel('Name').fill(name)
    if (name === 'Onno Brandt') await dialog.getByRole('switch', { name: 'Only on this day' }).click()
    await dialog.getByRole('button', { name: 'Add' }).click()
    await expect(page.locator('.sheet-crew')).toContainText(name)
    if (name !== 'Knut Rademaker') continue
    // The rest of the crew follows later, on a device that knows nothing but the project.
    await page.evaluate(() => localStorage.clear())
    await page.reload()
  }
  await page.getByRole('link', { name: 'All call sheets' }).click()
  await page.getByRole('button', { name: 'New call sheet' }).click()
  for (const { name } of crew) await expect(page.locator('.call-sheet')).toContainText(name)
  await expect(page.locator('.call-sheet')).not.toContainText('Onno Brandt')
})

test('the call sheet of another production becomes a day brief, of which a project holds twenty', async ({
  page,
}) => {
  const shootDayBriefs = Array.from({ length: 19 }, (_, index) => ({ id: `${index}`, date: '2026-02-01' }))
  const project = { ...sampleProject(), shootDayBriefs } as ReturnType<typeof sampleProject>
  await seedState(page, { ...sampleState(1), projects: [project] })
  await page.goto('/project/kaltes-ufer?tab=call-sheets')
  const importButton = page.getByRole('button', { name: 'Import external sheet' })
  await importButton.click()
  const dialog = page.getByRole('dialog')
  await dialog.getByLabel('Text of the call sheet').fill('Crew call 07:00, Slipway')
  await dialog.getByRole('button', { name: 'Add time' }).click()
  await dialog.getByLabel('Time 1').fill('07:00')
  await dialog.getByLabel('What 1').fill('Crew call')
  await dialog.getByRole('button', { name: 'Add hotel' }).click()
  await dialog.getByLabel('Breakfast').fill('07:30')
  await dialog.getByLabel('Call', { exact: true }).fill('07:00')
  await dialog.getByLabel('Production').fill('Ein Sommer am Fluss, Werbung für Kaffee')
  await dialog.getByRole('button', { name: 'Save day brief' }).click()
  await expect(dialog.getByText('Say which day it is.')).toBeVisible()
  await dialog.getByLabel('Date').fill('2027-03-01')
  await dialog.getByRole('button', { name: 'Save day brief' }).click()
  await expect(page.getByTestId('brief-warnings-strip')).toHaveText('Breakfast from 07:30, call at 07:00')
  await expect(page.getByTestId('brief-timeline')).toContainText('Crew call')
  await expectAccessible(page)
  const size = page.viewportSize()
  await page.setViewportSize({ width: 390, height: 844 })
  await expect(page.locator('.top-line')).toContainText('Call 07:00, Mon 1 Mar') // A long name would hide the day.
  await expect(page.locator('.top-line')).not.toContainText(/Day \d/) // Today's would read as that of the sheet.
  await page.setViewportSize(size ?? { width: 1280, height: 720 })

  await page.getByRole('link', { name: 'All call sheets' }).click()
  await importButton.click()
  await expect(page.getByText('A project holds 20 day briefs. Delete one that is over first.')).toBeVisible()
})

test('a published sheet opens for whoever has its link, until it is taken down', async ({
  page,
  context,
  baseURL,
}) => {
  const account = await createAccount(new URL(baseURL ?? '').origin)
  await account.signIn(context)
  const callSheets = [{ id: 'sheet', title: 'Call Sheet 1', date: '2026-02-19' }]
  await seedState(page, { ...sampleState(1), projects: [{ ...sampleProject(), crew, callSheets }] })
  await page.goto('/project/kaltes-ufer?tab=call-sheets&sheet=sheet')
  await page.getByRole('button', { name: 'Generate & Publish' }).click()
  const dialog = page.getByRole('dialog')
  await expect(dialog.getByText('Everybody who has the link can read this sheet')).toBeVisible()
  await dialog.getByRole('button', { name: 'Generate & Publish' }).click()
  const link = await dialog.getByLabel('Link for the crew').inputValue()
  const asStranger = () => fetch(link)
  expect((await (await asStranger()).text()).slice(0, 5)).toBe('%PDF-')
  await expectAccessible(page)
  await page.keyboard.press('Escape')
  await page.keyboard.press('Control+z') // The sheet is still there for everybody.
  await page.getByLabel('Crew call').fill('0930')
  const size = page.viewportSize()
  await page.setViewportSize({ width: 390, height: 844 }) // On set, calls are moved with a phone.
  await page.getByRole('button', { name: 'Publish again' }).click()
  await expect(dialog.getByText('Publish it again')).toBeVisible()
  await page.setViewportSize(size ?? { width: 1280, height: 720 })

  // As when the consent to the cloud was withdrawn: the server forgets the paper, while the sheet still names it.
  const [, path = ''] = link.split('/call-sheets/')
  await account.device.storage.from('call-sheets').remove([path])
  await page.goto('/project/kaltes-ufer?tab=call-sheets')
  await expect(page.getByText('Link no longer works')).toBeVisible()
  await page
    .getByRole('button', { name: /Call Sheet 1/ })
    .first()
    .click()
  await page.getByRole('button', { name: 'Publish again' }).click()
  await dialog.getByRole('button', { name: 'Publish again' }).click()
  await expect(dialog.getByText(/Shows the sheet of/)).toBeVisible()
  expect((await asStranger()).ok).toBe(true)

  await dialog.getByRole('button', { name: 'Take down' }).click()
  await expect(dialog.getByLabel('Link for the crew')).toHaveCount(0)
  expect((await asStranger()).ok).toBe(false)
})
