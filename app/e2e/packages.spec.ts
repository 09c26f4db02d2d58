/*
 * Plans cameras and their power in a browser: cameras with batteries and monitors in a project,
 * tabs put in order, diagrams and power plans as files, and a view on a German phone. openCameras
 * plants a project and opens its camera tab, choose fills a combobox by name, and the invented
 * devices give figures that can be worked out by hand. Watts over 12 V give the amps expected for
 * V-Mount and Gold-Mount, over 24 V those for B-Mount.
 */
import { sampleState } from '../test/sampleState'
import { expectAccessible } from './support/expectAccessible'
import { readPdf } from './support/readPdf'
import { seedState } from './support/seed'
import { expect, type Page, test } from './support/test'
import { waitForServiceWorker } from './support/waitForServiceWorker'

// The first test reloads the page offline, and only a service worker can answer that reload.
test.use({ serviceWorkers: 'allow' })

const device = (category: string, name: string, fields: object) => ({
  id: name,
  name,
  category,
  isCustom: true,
  ...fields,
})
const camera = (name: string, powerDrawWatts: number, type: string) =>
  device('cameras', name, { powerDrawWatts, power: { batteryPlateSupport: [{ type, mount: 'native' }] } })
/**
 * pinA and dtapA are the amps that the verdicts below measure against, at the pins and at the
 * D-Tap; capacity is in watt hours, as the running times show.
 */
const battery = (name: string, mount_type: string, capacity: number, pinA: number) =>
  device('batteries', name, { mount_type, capacity, pinA, dtapA: 5 })

/** Invented devices, so that the figures below do not change with the catalogue. */
const devices = [
  camera('Testcam V', 90, 'V-Mount'),
  camera('Testcam Gold', 150, 'Gold-Mount'),
  camera('Testcam B', 120, 'B-Mount'),
  battery('Testbrick V', 'V-Mount', 150, 10),
  battery('Testbrick Gold', 'Gold-Mount', 150, 10),
  battery('Testblock B', 'B-Mount', 290, 12),
  device('monitors', 'Testscreen', { powerDrawWatts: 12 }),
]

async function openCameras(page: Page, settings?: object) {
  const state = sampleState(1)
  const [project] = state.projects ?? []
  // Any settings, even an empty object, replace the project's own and clear its categories, for a
  // test that starts from nothing. Without them the sample's cameras and gear stay.
  if (project && settings) Object.assign(project, { settings, categories: [] })
  await seedState(page, { ...state, deviceLibrary: { items: devices } })
  await page.goto('/project/kaltes-ufer?tab=camera-package')
}

/** As fast as a person who knows the names. */
async function choose(page: Page, field: string, name: string) {
  await page.getByRole('combobox', { name: field, exact: true }).fill(name)
  await page.keyboard.press('Enter')
}

test('plans three cameras of different battery mounts, and their gear follows', async ({ page, context }) => {
  await openCameras(page, {})
  await waitForServiceWorker(page)
  const add = page.getByRole('button', { name: 'Add Camera Package' })
  const verdicts = page.getByRole('group', { name: 'Power compatibility' })

  await add.click()
  await choose(page, 'Camera', 'Testcam V')
  await choose(page, 'Monitor', 'Testscreen')
  await choose(page, 'Battery', 'Testbrick V')
  // 90 W for the camera and 12 W for the monitor make 102 W, at 12 V 8.5 A, still under 10 A but
  // close. The monitor alone draws 1.0 A from the D-Tap.
  await expect(verdicts).toContainText('Near limit8.5 A of 10 A through the battery pins.')
  await expect(verdicts).toContainText('OK1.0 A of 5 A from the battery’s D-Tap.')
  await expect(page.getByText('7 on the gear list')).toBeVisible()
  await expectAccessible(page)

  await add.click()
  await choose(page, 'Camera', 'Testcam Gold')
  await choose(page, 'Battery', 'Testbrick Gold')
  await expect(verdicts).toContainText('Too much12.5 A, but the battery pins carry 10 A.')

  await add.click()
  await choose(page, 'Camera', 'Testcam B')
  await page.getByRole('combobox', { name: 'Battery', exact: true }).click()
  // Both Testbricks have other mounts than this camera, so the list must not offer them.
  await expect(page.getByRole('option', { name: /Testbrick/ })).toHaveCount(0)
  await choose(page, 'Battery', 'Testblock B')
  // 120 W at 24 V are 5.0 A.
  await expect(verdicts).toContainText('OK5.0 A of 12 A through the battery pins.')
  await expect(verdicts).toContainText('Not available')
  await page.getByRole('textbox', { name: 'Label' }).fill('Crane')
  // Offline, the reload can show only what has been stored, so the new label has to be saved
  // first.
  await expect(page.getByText('Saved', { exact: true })).toBeVisible()

  await context.setOffline(true)
  await page.reload()
  await expect(page.getByRole('tab', { name: 'Crane' })).toBeVisible()
  await page.getByRole('tab', { name: 'Power Summary' }).click()
  // 290 Wh at 120 W last 2.42 h, which is 2 h 25 min. Together adds 90, 12, 150 and 120 W to 372.
  await expect(page.getByRole('row', { name: /^Crane/ })).toContainText('2 h 25 min')
  await expect(page.getByRole('row', { name: /^Together/ })).toContainText('372')
  await expectAccessible(page)
  await page.getByRole('tab', { name: 'Gear List' }).click()
  const row = (name: string) => page.locator('.gear-row', { hasText: name })
  // These figures fit ten hours of work: 1,020 Wh need 7 bricks of 150 Wh, and 1,200 Wh need 5
  // blocks of 290 Wh.
  await expect(row('Testbrick V')).toContainText('7')
  await expect(row('Testblock B')).toContainText('5')

  await page.getByRole('tab', { name: 'Camera Package' }).click()
  await page.getByRole('button', { name: 'More for Cam A' }).click()
  await page.getByRole('menuitem', { name: 'Remove' }).click()
  await page.getByRole('menuitem', { name: 'Delete?' }).click()
  await expect(page.getByRole('tab', { name: 'Cam A' })).toHaveCount(0)
  // The letter isn't fixed to the camera: Crane goes from C to A when Cam A is removed, and back
  // to C after Undo.
  await expect(page.getByRole('tab', { name: 'Crane' })).toHaveText('ACrane')
  await page.getByRole('button', { name: 'Undo' }).first().click()
  await expect(page.getByRole('tab', { name: 'Crane' })).toHaveText('CCrane')
  await expect(page.getByRole('tab', { name: 'Cam A' })).toBeVisible()
})

test('the picture of a diagram says whose camera it shows', async ({ page }) => {
  await page.addInitScript(() => Reflect.deleteProperty(window, 'showSaveFilePicker'))
  await openCameras(page)
  await page.getByRole('button', { name: 'Save', exact: true }).click()
  const picture = page.waitForEvent('download')
  await page.getByRole('menuitem', { name: 'SVG' }).click()
  expect((await picture).suggestedFilename()).toMatch(/^Kaltes Ufer_Connection diagram A Cam_[\d-]+\.svg$/)
})

test('puts tabs in order by dragging, and by the menu', async ({ page }) => {
  await openCameras(page)
  const tabs = page.getByRole('tablist', { name: 'Cameras' }).getByRole('tab')
  await expect(tabs).toHaveText([/A Cam/, /B Cam/, /Gimbal/])
  await tabs.last().hover()
  await page.mouse.down()
  const target = await tabs.first().boundingBox()
  // The drop point lies 30 by 20 pixels inside the first tab, measured while the mouse button is
  // already down, and twelve small moves lead there.
  await page.mouse.move((target?.x ?? 0) + 30, (target?.y ?? 0) + 20, { steps: 12 })
  await page.mouse.up()
  await expect(tabs).toHaveText([/Gimbal/, /A Cam/, /B Cam/])
  await page.getByRole('tab', { name: 'A Cam' }).click()
  await page.getByRole('button', { name: 'More for A Cam' }).click()
  await page.getByRole('menuitem', { name: 'Move left' }).click()
  await expect(tabs).toHaveText([/A Cam/, /Gimbal/, /B Cam/])
})

test('reckons without a project, and hands over the plan', async ({ page }) => {
  await page.addInitScript(() => Reflect.deleteProperty(window, 'showSaveFilePicker'))
  await seedState(page, { ...sampleState(0), deviceLibrary: { items: devices } })
  await page.goto('/tools/power-calculator')
  const verdicts = page.getByRole('group', { name: 'Power compatibility' })
  await expect(verdicts).toBeVisible()
  await choose(page, 'Add a device', 'Testcam V')
  await choose(page, 'Add a device', 'Testscreen')
  await page.getByLabel('Something else').fill('Lens heater')
  await page.getByLabel('Draw', { exact: true }).fill('18')
  await page.keyboard.press('Enter')
  await page.getByRole('row', { name: /^Testbrick V/ }).click()
  // 90 W, 12 W and 18 W make 120 W, which is 10.0 A at 12 V. The 150 Wh brick lasts 1.25 h, 12.5%
  // of ten hours, shown as 13%.
  await expect(verdicts).toContainText('10.0 A of 10 A')
  await expect(page.getByRole('img', { name: /covers 13% of a 10-hour day/ })).toBeVisible()
  await expectAccessible(page)
  const download = page.waitForEvent('download')
  await page.getByRole('button', { name: 'Export power plan' }).click()
  const plan = await download
  expect(plan.suggestedFilename()).toMatch(/^Power Plan .*\.pdf$/)
  // The s flag lets the dot cross line breaks, so the pattern checks the order of the parts over
  // the whole text.
  expect(await readPdf(plan)).toMatch(/Near limit: 10\.0 A.*Testcam V.*Testscreen.*Lens heater/s)
})

test('hands over the plan in a browser that refuses workers', async ({ page }) => {
  // This script runs before the page's own code, so each attempt to start a worker throws and the
  // plan has to be made without one.
  await page.addInitScript(() => {
    Reflect.deleteProperty(window, 'showSaveFilePicker')
    window.Worker = class {
      constructor() {
        throw new Error('No workers here')
      }
    } as unknown as typeof Worker
  })
  await seedState(page, sampleState(0))
  await page.goto('/tools/power-calculator')
  await page.getByLabel('Something else').fill('Lens heater')
  await page.getByLabel('Draw', { exact: true }).fill('18')
  await page.keyboard.press('Enter')
  const download = page.waitForEvent('download')
  await page.getByRole('button', { name: 'Export power plan' }).click()
  expect(await readPdf(await download)).toContain('Lens heater')
})

test.describe('on a German phone', () => {
  test.use({ viewport: { width: 390, height: 844 }, hasTouch: true, isMobile: true, locale: 'de-DE' })

  test('moves a camera to a few days of its own', async ({ page }) => {
    await openCameras(page)
    await page.getByRole('tab', { name: 'Gimbal' }).tap()
    await page.getByRole('combobox', { name: 'Akku', exact: true }).tap()
    await page.getByRole('option', { name: /^Testbrick V/ }).tap()
    await expect(page.getByRole('group', { name: 'Belastung der Anschlüsse' })).toContainText('von 10 A')
    await page.getByRole('button', { name: 'Mehr zu Gimbal' }).tap()
    await page.getByRole('menuitem', { name: 'Nur für einzelne Tage buchen' }).tap()
    await page.getByLabel('Startdatum').fill('2026-03-02')
    await page.getByLabel('Enddatum').fill('2026-03-04')
    await expectAccessible(page)
    await page.getByRole('radio', { name: 'Ganzer Zeitraum' }).tap()
    // The Gimbal now belongs to the days filled in above, so the tabs for the whole period no
    // longer include it. toHaveText with a list also checks the count.
    await expect(page.getByRole('tab')).toHaveText([/A Cam/, /B Cam/])
  })
})
