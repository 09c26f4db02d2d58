/*
 * Takes a new project through a shooting day with the network off: calendar, crew, call sheet,
 * camera log and driving mode. Each part feeds the next: the calendar gives the day count, the
 * crew list the phone number, and the call sheet the time and place that driving mode shows. The
 * clock is set before the first load, so these dates and times can be checked as fixed text.
 */
import { readPdf } from './support/readPdf'
import { expect, type Page, test } from './support/test'
import { waitForServiceWorker } from './support/waitForServiceWorker'

test.use({ serviceWorkers: 'allow' })

const openTab = (page: Page, name: string) => page.getByRole('tab', { name, exact: true }).click()

/** A first project begins with three. */
async function addTab(page: Page, name: string) {
  await page.locator('.workspace-head').getByRole('button', { name: 'Add', exact: true }).click()
  await page.getByRole('menuitem', { name }).click()
}

async function exported(page: Page, button: string) {
  const file = page.waitForEvent('download')
  await page.getByRole('button', { name: button }).click()
  return readPdf(await file)
}

test('a shoot is planned, called, driven to and logged without a network', async ({ page, context }) => {
  await page.addInitScript(() => Reflect.deleteProperty(window, 'showSaveFilePicker'))
  // The clock starts here but runs on. Setting it after goto would let the application start with
  // the real date.
  await page.clock.install({ time: new Date('2026-02-20T05:10:00') }) // a Friday
  await page.goto('/')
  await waitForServiceWorker(page)
  await context.setOffline(true)
  await page.keyboard.press('Control+Alt+n')
  // Typed keys go to whatever has the focus, so the field must have it before the name is typed.
  await expect(page.getByRole('dialog').getByRole('textbox').first()).toBeFocused()
  await page.keyboard.type('Winterlicht')
  await page.keyboard.press('Enter')
  await expect(page.getByRole('option').first()).toBeVisible()
  await page.keyboard.press('Escape')

  await addTab(page, 'Calendar')
  await page.getByRole('button', { name: 'New event' }).click()
  await page.getByLabel('Last day').fill('2026-02-23')
  await page.getByRole('dialog').getByRole('button', { name: 'Add', exact: true }).click()
  // From Friday 20 to Monday 23 February are four days. Without Saturday and Sunday two are left,
  // which is why the call sheet says "Day 1 of 2".
  await page.getByRole('switch', { name: 'Leave out weekends' }).click()

  await addTab(page, 'Crew')
  await page.getByRole('button', { name: 'Add person' }).click()
  for (const text of ['Tilda Arens', '1st AD', '0171 14']) {
    await page.keyboard.type(text)
    await page.keyboard.press('Tab')
  }

  await addTab(page, 'Call Sheets')
  await page.getByRole('button', { name: 'New call sheet' }).click()
  const sheet = page.locator('.call-sheet')
  // Short input is completed: 645 becomes 06:45 on paper.
  await sheet.getByLabel('Crew call').fill('645')
  await sheet.getByRole('button', { name: 'Add location' }).click()
  await page.keyboard.type('Old slipway')
  await sheet.getByLabel('Address', { exact: true }).first().fill('Am Außentief 4, Büsum')
  await sheet.getByLabel('Nearest hospital').fill('Klinik Wittsand')
  const paper = await exported(page, 'Export call sheet')
  for (const text of ['Day 1 of 2', 'Crew call: 06:45', 'Old slipway', 'Klinik Wittsand', '0171 14'])
    expect(paper).toContain(text)

  await openTab(page, 'Crew')
  await page.getByRole('row', { name: /Tilda Arens/ }).click()
  // The call sheet keeps the number it was made with. A change in the crew list is shown there as
  // old → new and enters the sheet when it is taken over.
  await page.getByLabel('Phone').fill('0171 99')
  await openTab(page, 'Call Sheets')
  await expect(page.getByText('Project changed')).toBeVisible()
  await page.getByRole('button', { name: /^Fri 20 Feb/ }).click()
  await expect(sheet.getByText('Tilda Arens: 0171 14 → 0171 99')).toBeVisible()
  await sheet.getByRole('button', { name: 'Take over' }).click()
  expect(await exported(page, 'Export call sheet')).toContain('0171 99')

  await addTab(page, 'Camera Logs')
  await page.getByRole('button', { name: 'Log first take' }).click()
  const form = page.getByRole('dialog')
  await form.getByLabel('Scene').fill('12A')
  await form.getByRole('button', { name: 'Log take 1' }).click()
  // The number in the button's name moves on with each take, so a take that was not logged leaves
  // the next click without a target.
  for (let take = 2; take <= 10; take++) {
    await page.getByRole('button', { name: `Log take ${take}` }).click()
    await page.waitForTimeout(1000) // Two at once are a double tap.
  }
  await expect(page.getByText('10 takes')).toBeVisible()
  expect(await exported(page, 'Export camera report')).toMatch(/Winterlicht.*12A/s)

  await page.getByRole('button', { name: 'Tools' }).click()
  await page.getByRole('menuitem', { name: 'Driving Mode' }).click()
  const next = page.getByRole('region', { name: 'Next' })
  // From 05:10 to the crew call at 06:45 are 1 h 35 min. The clock has been running since, so any
  // value from 30 to 39 minutes will do, which leaves the test about five minutes.
  await expect(next).toContainText(/in 1 h 3\d min/)
  await expect(next).toContainText('Old slipway, Am Außentief 4, Büsum')
})
