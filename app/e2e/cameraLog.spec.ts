/*
 * Walks through a shoot day on a phone-sized touch screen: the first take is typed in a dialog,
 * later ones are logged with a single tap, and the result is exported and hidden or shown through
 * the project's tabs. The steps build on one another, because each count of list items depends on
 * the takes logged, deleted and restored before it. The project is seeded before the page loads,
 * and the network goes away once the service worker is ready. From then on the page has no
 * network, including for the PDF export and the tab settings.
 */
import { sampleProject, sampleState } from '../test/sampleState'
import { expectAccessible } from './support/expectAccessible'
import { readPdf } from './support/readPdf'
import { seedState } from './support/seed'
import { expect, test } from './support/test'
import { waitForServiceWorker } from './support/waitForServiceWorker'

test.use({ viewport: { width: 390, height: 844 }, hasTouch: true, serviceWorkers: 'allow' })

test('takes are logged offline with one thumb, and become the camera report', async ({ page, context }) => {
  // With neither a save picker nor file sharing on offer, the export has to arrive as an ordinary
  // download, which is what the wait for the download event further down relies on.
  await page.addInitScript(() => {
    Reflect.deleteProperty(window, 'showSaveFilePicker')
    Reflect.deleteProperty(Navigator.prototype, 'canShare')
  })
  await seedState(page, { ...sampleState(1), projects: [sampleProject()] })
  await page.goto('/project/kaltes-ufer?tab=camera-logs')
  await page.getByRole('button', { name: 'Log first take' }).tap()
  // A locator is looked up afresh at each use, so this one stands in turn for the new take, the
  // edit of a take and the choice of tabs. It works as long as one dialog is open at a time.
  const form = page.getByRole('dialog')
  await form.getByLabel('Scene').fill('12A')
  await form.getByLabel('Roll').fill('A001')
  await form.getByLabel('Lens').fill('35 mm')
  await expectAccessible(page)
  await form.getByRole('button', { name: 'Log take 1' }).tap()
  await expect(form).toHaveCount(0)

  await waitForServiceWorker(page)
  await context.setOffline(true)
  const takes = page.locator('.camera-logs li')
  // Two taps in quick succession may log one take. The second finds its button already renamed to
  // take 3, yet the list must stay at two until a second has passed.
  await page.getByRole('button', { name: 'Log take 2' }).tap()
  await page.getByRole('button', { name: 'Log take 3' }).tap()
  await expect(takes).toHaveCount(2) // It was a double tap.
  await page.waitForTimeout(1000)
  await page.getByRole('button', { name: 'Log take 3' }).tap()
  await expect(takes).toHaveCount(3)
  // The lens was typed for take 1 alone, so finding it on take 3 shows that a quick take inherits
  // the setup of earlier ones.
  await expect(takes.last()).toContainText('35 mm')
  await page.getByRole('button', { name: 'Circle take 2' }).tap()
  await expectAccessible(page)

  await takes.last().getByRole('button', { name: 'Scene' }).tap()
  await form.getByLabel('Notes').fill('Boom in frame')
  await form.getByRole('button', { name: 'Save' }).tap()
  await expect(takes.last()).toContainText('Boom in frame')

  await page.getByRole('button', { name: 'More for take 1' }).tap()
  await page.getByRole('menuitem', { name: 'Delete' }).tap()
  await page.waitForTimeout(600) // A double tap has asked nobody.
  await page.getByRole('menuitem', { name: 'Delete?' }).tap()
  await expect(takes).toHaveCount(2)
  await page.getByRole('button', { name: 'Undo', exact: true }).last().tap()
  await expect(takes).toHaveCount(3)

  // The wait starts before the taps and is awaited after them, otherwise a quick download could be
  // missed.
  const file = page.waitForEvent('download')
  await page.getByRole('button', { name: 'Project actions' }).tap()
  await page.getByRole('menuitem', { name: 'Export camera report' }).tap()
  const paper = await readPdf(await file)
  for (const text of ['Kaltes Ufer', 'Roll A001', '12A', 'Boom in frame']) expect(paper).toContain(text)

  await page.getByRole('button', { name: 'Circled takes only' }).tap()
  // Of the three takes just take 2 was circled, so the filter leaves one.
  await expect(takes).toHaveCount(1)

  await page.getByRole('button', { name: 'Project actions' }).tap()
  await page.getByRole('menuitem', { name: 'Choose tabs' }).tap()
  await expect(form.getByRole('switch', { name: 'Camera Logs' })).toBeDisabled() // it holds takes
  await form.getByRole('switch', { name: 'Budget' }).tap()
  await expectAccessible(page)
  await form.getByRole('button', { name: 'Done' }).tap()
  // The way to the other tabs is checked from Gear List: the tab with takes is still listed under
  // More, and the one switched off is gone.
  await page.getByRole('link', { name: 'Gear List' }).tap()
  await page.getByRole('navigation', { name: 'Places' }).getByRole('button', { name: 'More' }).tap()
  const sections = page.getByRole('dialog', { name: 'More' })
  await expect(sections.getByRole('link', { name: 'Camera Logs' })).toBeVisible()
  await expect(sections.getByRole('link', { name: 'Budget' })).toHaveCount(0)
})
