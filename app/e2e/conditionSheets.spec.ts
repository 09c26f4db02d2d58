/*
 * Takes the damage sheet of a lens from the first mark to the approval, once in the owner's own
 * gear and once at the pickup and return of a rental. A sheet is marked, signed, submitted and
 * then approved, in this order, and what was recorded before is what the next sheet is compared
 * with. Marks are placed by clicks at a share of the drawing's size, so the tests do not depend on
 * how large it is shown.
 */
import { createAccount } from './support/account'
import { readPdf } from './support/readPdf'
import { seedState } from './support/seed'
import { expect, test } from './support/test'

test('scratches of a lens are marked, signed for, compared and approved', async ({
  page,
  context,
  baseURL,
}) => {
  // Runs before the scripts of the page, so the app finds no file picker and the PDF arrives as
  // the download awaited below.
  await page.addInitScript(() => Reflect.deleteProperty(window, 'showSaveFilePicker'))
  await (await createAccount(new URL(baseURL ?? '').origin)).signIn(context)
  // The serial number is what the exported PDF is searched for at the end.
  const lens = {
    id: 'lens-1',
    label: 'Summicron 35 mm',
    category_override: 'lenses',
    serial_numbers: ['SU-35'],
  }
  await seedState(page, { ownedGear: [lens] })
  await page.goto('/owned-gear?item=lens-1')
  const button = (name: string) => page.getByRole('button', { name, exact: true })
  const drawing = page.locator('.scratch-sheet.is-edited')
  // Takes shares from 0 to 1: on a drawing of 400 by 300, press(0.2, 0.5) clicks at 80, 150. The
  // box is measured anew for each press, as the layout may have moved in between.
  const press = async (x: number, y: number) => {
    const box = (await drawing.boundingBox()) ?? { width: 0, height: 0 }
    await drawing.click({ position: { x: box.width * x, y: box.height * y } })
  }

  await button('Edit').click()
  await button('Mark damage').click()
  await press(0.2, 0.5)
  await page.getByRole('textbox', { name: 'What mark 1 shows' }).fill('Scratch, 4 mm')
  await button('Save baseline').click()
  await expect(page.getByText(/^Baseline of .*: 1 mark$/)).toBeVisible()

  await button('Mark damage').click()
  // Lies far to the right of the first mark at 0.2, so that it makes a second mark and does not
  // meet the first.
  await press(0.8, 0.4)
  await button('Submit sheet').click()
  await expect(page.getByRole('alert')).toHaveText('Sign the sheet: it says who has looked.')
  const pad = page.getByRole('img', { name: 'Sign here: Signature of who looked' })
  await pad.scrollIntoViewIfNeeded()
  // A signature counts at once, however late the code arrives that makes its picture small.
  await page.route('**/*.js', async (route) => {
    await new Promise((resolve) => setTimeout(resolve, 1000))
    await route.continue()
  })
  await pad.click()
  await button('Submit sheet').click()
  await expect(button('Review sheet')).toBeVisible()
  // Waits for the delayed requests that are still under way, so that no handler is left running
  // into the next steps.
  await page.unrouteAll({ behavior: 'wait' })

  await button('Review sheet').click()
  // The mark of the baseline is neither gone nor changed; the one at 0.8 alone is new.
  await expect(page.getByText('1 new, 0 changed, 0 gone')).toBeVisible()
  const paper = page.waitForEvent('download')
  await button('Export PDF').click()
  expect(await readPdf(await paper)).toContain('SU-35')
  await button('Approve').click()
  await button('Close').last().click()
  // Approval makes the submitted sheet the new baseline: one mark from before and one new give
  // two.
  await expect(page.getByText(/^Baseline of .*: 2 marks$/)).toBeVisible()
})

test('the renter signs for the scratches of a lens at the pickup, and what is new at the return shows', async ({
  page,
  context,
  baseURL,
}) => {
  await (await createAccount(new URL(baseURL ?? '').origin)).signIn(context)
  const lens = { id: 'lens-1', label: 'Summicron 35 mm', category_override: 'lenses' }
  // The gear_id ties the rented row to the owned lens, whose drawing is then marked.
  const items = [{ id: 'a', gear_id: 'lens-1', name: 'Summicron 35 mm', quantity: 1, price: 40 }]
  const rental = {
    id: 'r',
    renter_name: 'Fjordlys Film',
    start_date: '2026-10-24',
    end_date: '2026-10-26',
    items,
  }
  await seedState(page, { ownedGear: [lens], rentalTransactions: [rental] })
  await page.goto('/subrentals?focus=rental:r')
  const dialog = page.getByRole('dialog')
  // Does a whole sheet, from opening the row to closing the approved sheet, and ends back in the
  // dialog it began in. That is why pickup and return can both use it.
  const mark = async (x: number) => {
    await dialog.getByRole('button', { name: /^1× ?Summicron/ }).click()
    await dialog.getByRole('button', { name: 'Mark scratches' }).click()
    const drawing = page.locator('.scratch-sheet.is-edited')
    const box = (await drawing.boundingBox()) ?? { width: 0, height: 0 }
    await drawing.click({ position: { x: box.width * x, y: box.height / 2 } })
    const pad = page.getByRole('img', { name: 'Sign here: Signature of the renter' })
    await pad.scrollIntoViewIfNeeded()
    await pad.click()
    await page.getByRole('button', { name: 'Submit sheet' }).click()
    await dialog.getByRole('button', { name: 'Approve or reject' }).click()
    await page.getByRole('button', { name: 'Approve', exact: true }).click()
    await page.getByRole('button', { name: 'Close', exact: true }).last().click()
  }
  await page.getByRole('button', { name: 'Hand over gear' }).click()
  await mark(0.3)
  await expect(dialog).toContainText('Approved')
  await dialog.getByRole('button', { name: 'Finalize delivery' }).click()

  await page.getByRole('button', { name: 'Take back' }).click()
  // The sheet of the pickup does not count for the return, which needs its own.
  await expect(dialog).toContainText('No audit yet')
  await mark(0.7)
  // The marks at 0.3 and 0.7 are apart, and the one known from the pickup is not counted: one is
  // new, not two.
  await expect(dialog).toContainText('1 new mark since the pickup')
  await dialog.getByRole('link', { name: 'Report damage' }).click()
  await expect(page).toHaveURL(/damage-reports/)
})
