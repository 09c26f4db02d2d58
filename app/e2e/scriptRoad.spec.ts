/*
 * Carries a script from PDF import to an exported shot list without a network. Two versions of the
 * script are printed first, then the first one is imported and gets shots, cameras on a floor plan
 * and a place in the schedule. The second version is applied on top of that work, which has to
 * survive it. Undo, redo and a reload then test the whole history before the list is exported and
 * read back.
 */
import { sampleState } from '../test/sampleState'
import { readPdf } from './support/readPdf'
import { seedState } from './support/seed'
import { type Browser, expect, type Page, test } from './support/test'
import { waitForServiceWorker } from './support/waitForServiceWorker'

test.use({ serviceWorkers: 'allow' })

/**
 * scene(2, 'EXT. SLIPWAY - DAY', …) gives "2 EXT. SLIPWAY - DAY", an empty line and the text. Each
 * scene ends in a line break, so joining with another one leaves an empty line between scenes.
 */
const scene = (number: number, heading: string, text: string) => `${number} ${heading}\n\n${text}\n`
const kitchen = scene(1, 'INT. KITCHEN - NIGHT', 'EBBA waits with two cups.\n\nEBBA\nOne is still warm.')
const slipway = scene(2, 'EXT. SLIPWAY - DAY', 'PIET reads the tide table.')
const harbor = scene(3, 'EXT. HARBOR WALL - NIGHT', 'The lamp goes out.')

/** What a writing program would hand over. */
async function printScript(browser: Browser, text: string): Promise<Buffer> {
  const page = await browser.newPage()
  // The pre element keeps the line breaks and empty lines that set headings and dialogue apart.
  // The text goes in as HTML, so it must not contain angle brackets or ampersands.
  await page.setContent(`<pre style="font: 12pt/1 'Courier New', monospace">${text}</pre>`)
  const buffer = await page.pdf({ format: 'A4', margin: { top: '25mm', left: '35mm', bottom: '25mm' } })
  await page.close()
  return buffer
}

const openView = (page: Page, name: string) => page.getByRole('tab', { name, exact: true }).click()

test('a script becomes shots, a floor plan, a schedule and a PDF without a network', async ({
  page,
  context,
  browser,
}) => {
  // Without the picker the export arrives as a download, which the end of the test waits for.
  await page.addInitScript(() => Reflect.deleteProperty(window, 'showSaveFilePicker'))
  const first = await printScript(browser, [kitchen, slipway].join('\n'))
  // Compared with the first print, scene 1 has a changed line, scene 2 is the same and scene 3 is
  // new.
  const revised = await printScript(
    browser,
    [kitchen.replace('two cups', 'three cups'), slipway, harbor].join('\n'),
  )
  await seedState(page, sampleState())
  await page.goto('/project/kaltes-ufer?tab=preproduction&view=script')
  await waitForServiceWorker(page)
  await context.setOffline(true)

  // Stands for whichever dialog is open at the moment, and so serves the import, the new version
  // and the export alike. The checks for a count of 0 make sure that one is closed before the test
  // moves on.
  const form = page.getByRole('dialog')
  const hand = (buffer: Buffer) =>
    form
      .locator('input[type=file]')
      .setInputFiles({ name: 'script.pdf', mimeType: 'application/pdf', buffer })
  await page.getByRole('button', { name: 'Import script' }).first().click()
  await hand(first)
  await form.getByRole('button', { name: /^Import 2/ }).click()
  await expect(form).toHaveCount(0)

  await openView(page, 'Shot List')
  const list = page.locator('.shot-grid')
  const next = list.getByLabel('Add a shot to 1')
  for (const text of ['Two cups', 'Her hand']) {
    // The same field is filled twice in a row, so it has to be ready for the next shot after
    // Enter.
    await next.fill(text)
    await next.press('Enter')
  }
  await expect(list.locator('.shot-row')).toHaveCount(2)

  await openView(page, 'Floor Plan')
  await page.getByRole('button', { name: 'New floor plan' }).click()
  await page.getByRole('button', { name: 'Living room' }).click()
  const canvas = page.locator('.stage canvas')
  // x and y are shares of the canvas: at a width of 800, 0.4 lands 320 pixels from its left edge.
  // The box is measured for each call, and the tool is chosen before the click that uses it.
  const place = async (kind: string, x: number, y: number) => {
    const box = await canvas.boundingBox()
    if (!box) throw new Error('The plan is not there')
    await page.getByRole('toolbar', { name: 'Tools' }).getByRole('button', { name: kind }).click()
    await page.mouse.click(box.x + box.width * x, box.y + box.height * y)
  }
  await place('Camera', 0.4, 0.7)
  await place('Camera', 0.6, 0.7)

  await openView(page, 'Schedule')
  // The scene is sent to a day through its menu, so no dragging is needed.
  await page.locator('.waiting .scene-strip').first().press('Enter')
  await page
    .getByRole('menuitem', { name: /^To day/ })
    .first()
    .click()
  await expect(page.locator('.day-plan')).toContainText('KITCHEN')

  await openView(page, 'Script')
  await page.getByRole('button', { name: 'New version' }).click()
  await hand(revised)
  // The form is the same dialog as before, but here the file meets scenes that already have shots,
  // a plan and a day.
  await form.getByRole('button', { name: 'Apply new version' }).click()
  await expect(form).toHaveCount(0)
  await expect(page.getByText('three cups')).toBeVisible()
  await expect(page.getByText('The lamp goes out.')).toBeVisible()

  await openView(page, 'Shot List')
  // Each camera on the plan has brought its shot, and the new version leaves the work on its scenes alone.
  await expect(list.locator('.shot-row')).toHaveCount(4)
  // Kept as the measure for the redo below: the list must come back word for word.
  const whole = await list.innerText()
  // Twenty is no exact count of the steps. It has to be enough to reach the empty list, and as
  // many presses forward must restore everything, with any surplus press doing no harm.
  for (let step = 0; step < 20; step++) await page.keyboard.press('Control+z')
  await expect(page.getByText('No shots yet')).toBeVisible()
  for (let step = 0; step < 20; step++) await page.keyboard.press('Control+Shift+z')
  await expect.poll(() => list.innerText()).toBe(whole)
  await page.reload()
  await expect(list.locator('.shot-row')).toHaveCount(4)
  // The promise is created before the export starts and awaited only after the last click, so the
  // download cannot slip past.
  const file = page.waitForEvent('download')
  await page.getByRole('button', { name: 'Export shot list' }).click()
  await form.getByRole('button', { name: 'Export PDF' }).click()
  const paper = await readPdf(await file)
  for (const text of ['Kaltes Ufer', 'KITCHEN', 'Two cups', 'Her hand']) expect(paper).toContain(text)
})
