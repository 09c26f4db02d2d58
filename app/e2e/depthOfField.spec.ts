import { sampleState } from '../test/sampleState'
import { expectAccessible } from './support/expectAccessible'
import { readPdf } from './support/readPdf'
import { seedState } from './support/seed'
import { expect, test } from './support/test'
import { waitForServiceWorker } from './support/waitForServiceWorker'

test.use({ serviceWorkers: 'allow', viewport: { width: 390, height: 844 }, hasTouch: true })

test('shows beside the camera how much is sharp, without a network', async ({ page, context }) => {
  const state = sampleState(1)
  const [project] = state.projects ?? []
  if (project) {
    Object.assign(project, {
      settings: { cameraPackages: [{ id: 'a', camera: 'ARRI ALEXA Mini LF' }] },
      projectRequirements: {
        cameraSpecs: { sensorMode: '4.5K LF 3:2 Open Gate' },
        lenses: { selectedLenses: [{ id: 'l', name: 'ARRI Signature Prime 95mm T1.8' }] },
      },
    })
  }
  await page.addInitScript(() => Reflect.deleteProperty(window, 'showSaveFilePicker'))
  await seedState(page, state)
  await page.goto('/project/kaltes-ufer?tab=camera-package')
  await waitForServiceWorker(page)
  await context.setOffline(true)
  await page.getByRole('button', { name: /^More for/ }).click()
  await page.getByRole('menuitem', { name: 'Depth of field' }).click()

  const answer = page.getByRole('region', { name: 'Result' })
  const focus = page.getByRole('slider', { name: 'Focus', exact: true }).first()
  await page.getByRole('button', { name: 'Focus 3.00 m' }).click()
  await page.getByRole('textbox', { name: 'Focus, from the lens' }).fill('2,6')
  await page.keyboard.press('Enter')
  await expect(answer).toContainText('77 mm')
  await expect(answer).toContainText('38 mm in front, 39 mm behind')
  await expect(answer).toContainText('2.562 m')
  await expect(page.getByText('ARRI ALEXA Mini LF, 4.5K LF 3:2 Open Gate')).toBeVisible()
  await expectAccessible(page)

  const openPresets = async () => {
    await page.getByRole('button', { name: 'More actions' }).click()
    await page.getByRole('menuitem', { name: 'Presets' }).click()
  }
  await openPresets()
  await page.getByRole('textbox', { name: 'Name for this setup' }).fill('Close-up')
  await page.keyboard.press('Enter')
  await expect(page.getByRole('button', { name: /^Close-up/ })).toBeVisible()
  await page.keyboard.press('Escape')
  const before = page.url()
  await page.getByRole('slider', { name: 'Person' }).press('ArrowRight')
  await expect(page).not.toHaveURL(before)
  expect(await page.evaluate(() => scrollY), 'the page stays where it is').toBeGreaterThan(0)
  const moved = page.url()
  await focus.press('End')
  await expect(answer).toContainText('∞')
  await expect(page).not.toHaveURL(moved)

  await page.reload()
  await expect(answer).toContainText('∞')
  await openPresets()
  await page.getByRole('button', { name: /^Close-up/ }).click()
  await expect(answer).toContainText('77 mm')

  const download = page.waitForEvent('download')
  await page.getByRole('button', { name: 'Export summary' }).click()
  const file = await download
  expect(file.suggestedFilename()).toMatch(/^dof-summary-\d{4}-\d\d-\d\d\.pdf$/)
  const paper = await readPdf(file)
  for (const text of ['95 mm, T1.8', '77 mm', '2.562 m', '2.639 m', '168 m', 'ARRI ALEXA Mini LF'])
    expect(paper).toContain(text)
})
