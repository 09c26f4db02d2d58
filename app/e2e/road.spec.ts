/*
 * Builds a project from its name to a finished PDF with the keyboard alone and the network cut
 * off. It is one long walk in which each step needs what the former left behind: cameras and
 * accessories first, then the generated gear list, edits, undo, a reload and the export. The
 * service worker has to be ready before the connection goes, because the reload in the middle can
 * get its page from nowhere else.
 */
import { row } from './support/gearRows'
import { readPdf } from './support/readPdf'
import { expect, type Page, test } from './support/test'
import { waitForServiceWorker } from './support/waitForServiceWorker'

// Without a service worker the reload would have nothing to answer it once the context is offline.
test.use({ serviceWorkers: 'allow' })

/** As fast as a person who knows the names. */
async function choose(page: Page, field: string, name: string) {
  // Enter follows the last letter without a wait for suggestions, so the field has to have its
  // match ready by then.
  await page.getByRole('combobox', { name: field, exact: true }).focus()
  await page.keyboard.type(name)
  await page.keyboard.press('Enter')
}

test('a new project becomes a PDF for the rental house, without a network and without the mouse', async ({
  page,
  context,
}) => {
  // The headless browser answers the picker at once as if it was cancelled.
  await page.addInitScript(() => Reflect.deleteProperty(window, 'showSaveFilePicker'))
  await page.goto('/')
  await waitForServiceWorker(page)
  // Has to stay behind the wait above. Cut off earlier, the worker could not finish fetching what
  // it keeps.
  await context.setOffline(true)

  await page.keyboard.press('Control+Alt+n')
  await page.keyboard.type('Winterlicht')
  await page.keyboard.press('Enter')
  // Typing goes to the element in focus. This wait proves that the new project leads straight into
  // the camera field, and keeps the next letters from getting lost.
  await expect(page.getByRole('combobox', { name: 'Camera', exact: true })).toBeFocused()
  await page.keyboard.type('alexa mini lf')
  await page.keyboard.press('Enter')
  await choose(page, 'Monitor', 'smallhd cine 7')
  await choose(page, 'Battery', 'bebob v98')
  await expect(page.getByText('1h 8min')).toBeVisible()
  // press() on a locator focuses the element and sends the key, so the buttons are used without a
  // pointer too.
  await page.getByRole('button', { name: 'Add Camera Package' }).press('Enter')
  await expect(page.getByRole('combobox', { name: 'Camera', exact: true })).toBeFocused()
  await page.keyboard.type('sony fx9')
  await page.keyboard.press('Enter')

  await page.getByRole('tab', { name: 'Gear List' }).press('Enter')
  await expect(row(page, 'Sony FX9')).toBeVisible()
  await expect(page.getByText('Budget')).toHaveCount(0) // of no use to who only wants a list
  await page.getByRole('button', { name: 'Generate gear' }).press('Enter')
  // The button has to take the focus by itself, since the Enter below is sent to the page and not
  // to a locator.
  await expect(page.getByRole('button', { name: /^Add \d+ items$/ })).toBeFocused()
  await page.keyboard.press('Enter')
  await expect(row(page, 'V-Mount Quad Charger')).toContainText('2×')

  await row(page, 'Sony FX9').focus()
  // The delay is the time the key stays down, 70 ms here. The letter is a shortcut on the focused
  // row, and the letters that follow belong to the field it opens.
  await page.keyboard.press('a', { delay: 70 })
  await page.keyboard.type('Sandbag')
  await page.keyboard.press('Tab')
  await page.keyboard.type('12')
  await page.keyboard.press('Enter')
  await page.keyboard.press('Escape')
  await expect(row(page, 'Sandbag')).toContainText('12×')
  await row(page, 'V-Mount Single Charger').focus()
  await page.keyboard.press('Delete')
  await page.keyboard.press('Delete')
  await expect(row(page, 'V-Mount Single Charger')).toHaveCount(0)
  // A single undo has to bring the row back, although Delete was pressed twice.
  await page.keyboard.press('Control+z')
  await expect(row(page, 'V-Mount Single Charger')).toBeVisible()

  await page.reload() // at once: leaving writes out what is pending
  await expect(row(page, 'Sandbag')).toContainText('12×')
  await page.keyboard.press('Control+e')
  await expect(page.getByRole('dialog').getByText('10 of 10 items')).toBeVisible()
  // The wait for the download starts together with the key press. Started afterwards, it could
  // miss a file that arrives quickly.
  const [pdf] = await Promise.all([page.waitForEvent('download'), page.keyboard.press('Enter')])
  const text = await readPdf(pdf)
  // The cameras were typed in small letters, so the PDF also proves that the full names were taken
  // over and not the typed text.
  for (const part of ['Winterlicht', 'ARRI ALEXA Mini LF', 'Sony FX9', 'Sandbag', 'V-Mount Quad Charger'])
    expect(text).toContain(part)

  await page.getByRole('button', { name: 'Add', exact: true }).press('Enter')
  // The budget was absent from the page earlier on. Adding it has to open it as well, which the
  // selected tab shows.
  await page.getByRole('menuitem', { name: 'Budget' }).press('Enter')
  await expect(page.getByRole('tab', { name: 'Budget' })).toHaveAttribute('aria-selected', 'true')
  await expect(page.getByRole('button', { name: 'Export budget' })).toBeVisible()
})
