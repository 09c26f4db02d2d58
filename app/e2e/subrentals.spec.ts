/*
 * Follows a sub-rental from the first keystroke to a quote, an invoice, a copy and a deletion, and
 * then checks how gear lines are moved between groups. Both tests seed their data before the page
 * opens and go by the roles and names that assistive technology sees. The amounts are followed
 * from the form to the side panel and into the text of the PDFs. The steps of the first test build
 * on one another, so a changed price, quantity or day alters the sums further down.
 */
import { expectAccessible } from './support/expectAccessible'
import { readPdf } from './support/readPdf'
import { seedState } from './support/seed'
import { expect, test } from './support/test'

const ownedGear = [
  { id: 'cam', label: 'Tarn K6', serial_number: 'K6-00731', quantity: 1, list_price_per_day: 480 },
  { id: 'lens', label: 'Velden S 35', quantity: 2, list_price_per_day: 60 },
]

test('a quote is written by keyboard and without a network, agreed on, invoiced, copied and deleted', async ({
  page,
  context,
}) => {
  await page.addInitScript(() => Reflect.deleteProperty(window, 'showSaveFilePicker'))
  const contact = { id: 'film', name: 'Nordufer Film', rental_discount_percent: 10, city: 'Hamburg' }
  await seedState(page, { ownedGear, contacts: [contact] })
  await page.goto('/subrentals')
  await page.getByTestId('empty-state-action').click()
  const form = page.getByRole('dialog')
  const renter = form.getByRole('combobox', { name: 'Name or company' })
  const size = page.viewportSize()
  await page.setViewportSize({ width: 390, height: 330 }) // A phone's keyboard leaves no more.
  await renter.click()
  await page.setViewportSize({ width: 667, height: 375 }) // On its side, with the keyboard closed.
  await expect(form.getByRole('navigation', { name: 'Form steps' })).toBeVisible()
  // The rest needs the wide layout with its side panel. `viewportSize` gives null when no size is
  // set, hence the fallback.
  await page.setViewportSize(size ?? { width: 1280, height: 720 })
  // The beginning of the name and Enter choose the contact, which brings along its city as the
  // address and its discount of 10 percent.
  await renter.pressSequentially('nordu')
  await page.keyboard.press('Enter')
  await expect(form.getByRole('textbox', { name: 'Address' })).toHaveValue('Hamburg')
  await expectAccessible(page)

  // What is missing leads on: from the renter to the gear, and on to the days.
  await page.keyboard.press('Enter')
  const add = form.getByRole('combobox', { name: /^Add gear/ })
  await expect(add).toBeFocused()
  await page.keyboard.type('tarn')
  await page.keyboard.press('Enter')
  // The leading 2 is read as the quantity and the rest as the search.
  await page.keyboard.type('2 velden')
  await page.keyboard.press('Enter')
  await page.keyboard.type('Cables')
  await page.keyboard.press('Enter')
  // Cables are not among the owned gear, so their price is typed. The contact's discount leaves it
  // alone: 480 less 10 percent is 432, twice 60 less 10 percent is 108, and the 15 are added in
  // full.
  await form.getByRole('textbox', { name: 'Price a day, Cables' }).fill('15')
  const total = form.getByRole('status').or(form.locator('output'))
  await expect(form.getByRole('complementary')).toContainText('555.00') // 432 + 108 + 15
  await expectAccessible(page)
  // Enter in the empty field adds nothing and moves on to the days.
  await add.press('Enter')
  await expect(form.getByLabel('First day')).toBeFocused()
  await page.keyboard.type('24.10.2026')
  await page.keyboard.press('Enter')
  await page.keyboard.type('26.10.2026')
  // Three days at 555 are 1,665, and with 19 percent VAT 1,981.35.
  await expect(total.first()).toContainText('1,981.35')
  await page.keyboard.press('Enter')
  await expect(form).toHaveCount(0)

  const panel = page.locator('aside.panel')
  await expect(panel).toContainText('1,981.35')
  await expectAccessible(page)
  // The name is matched only at its beginning, as a button can carry further words, such as the
  // note that something changed since.
  const make = async (name: string) => {
    const download = page.waitForEvent('download')
    await panel.getByRole('button', { name: new RegExp(`^${name}`) }).click()
    return download
  }
  const year = new Date().getFullYear()
  const quote = await make('Quote')
  expect(quote.suggestedFilename()).toBe(`Quote_Q-${year}-0001.pdf`)
  // The quote writes the amount the German way, with the point and comma swapped against the
  // screen.
  expect(await readPdf(quote)).toContain('1.981,35')
  // Nobody set this status by hand: making the quote did.
  await expect(panel.getByRole('button', { name: /^Status/ })).toHaveText('Quoted')
  expect((await make('Gear list')).suggestedFilename()).toBe('GearList_Nordufer_Film.pdf')

  // Everything from here on has to work without a network, the PDF of the invoice included.
  await context.setOffline(true)
  await panel.getByRole('button', { name: 'Edit' }).click()
  await form.getByRole('button', { name: /Price and notes/ }).click()
  // The agreed price replaces the computed net sum. 1,110 is twice 555, and 19 percent VAT makes
  // it the 1,320.90 expected in the invoice.
  await form.getByRole('textbox', { name: 'Agreed price, net' }).fill('1110')
  await form.getByRole('textbox', { name: 'Deposit' }).fill('350')
  await form.getByRole('button', { name: 'Save sub-rental' }).click()
  await expect(panel.getByRole('definition').filter({ hasText: '350.00' })).toBeVisible()
  await expect(panel.getByRole('button', { name: /^Quote/ })).toContainText('Changed since')
  // The city alone is not enough of an address for an invoice. The first click leads to a question
  // instead of a file, and the file is made once street and postal code are there.
  await panel.getByRole('button', { name: /^Invoice/ }).click()
  await expectAccessible(page)
  await page.getByRole('button', { name: 'Enter it' }).click()
  await form.getByRole('textbox', { name: 'Address' }).fill('Große Elbstraße 145\n22767 Hamburg')
  await form.getByRole('button', { name: 'Save sub-rental' }).click()
  const invoice = await readPdf(await make('Invoice'))
  expect(invoice).toContain('Große Elbstraße 145')
  expect(invoice).toContain(`INV-${year}-0001`)
  expect(invoice).toContain('1.320,90') // two of the three days, and VAT

  await panel.getByRole('button', { name: 'More actions' }).click()
  await page.getByRole('menuitem', { name: 'Duplicate' }).click()
  await form.getByRole('button', { name: 'Save sub-rental' }).click()
  const rows = page.getByRole('grid', { name: 'Sub-Rentals' }).getByRole('row', { name: /Nordufer/ })
  await expect(rows).toHaveCount(2)
  await panel.getByRole('button', { name: 'More actions' }).click()
  // The row goes at once, without a question in between, which is why Undo has to bring it back.
  await page.getByRole('menuitem', { name: 'Delete' }).click()
  await expect(rows).toHaveCount(1)
  await page.getByRole('button', { name: 'Undo' }).click()
  await expect(rows).toHaveCount(2)
})

test('a line is moved to other groups, also an empty one, and stays there', async ({ page }) => {
  // Groups and lines form one list, in which a group stands ahead of its lines: Camera, Tarn K6,
  // Lenses, Velden S 35, Grip. Grip is the empty group that a line is to be moved into.
  const rental = {
    id: 'r',
    renter_name: 'Nordufer Film',
    start_date: '2026-10-24',
    end_date: '2026-10-26',
    categories: ['Camera', 'Lenses', 'Grip'].map((name) => ({ id: name, name })),
    items: [
      { id: 'a', name: 'Tarn K6', categoryId: 'Camera' },
      { id: 'b', name: 'Velden S 35', categoryId: 'Lenses' },
    ],
  }
  await seedState(page, { rentalTransactions: [rental] })
  await page.goto('/subrentals')
  const form = page.getByRole('dialog')
  const open = async () => {
    await page.getByRole('row', { name: /Nordufer/ }).click()
    await page.locator('aside.panel').getByRole('button', { name: 'Edit' }).click()
    await form.getByRole('button', { name: /Gear/ }).first().click()
  }
  // Reads the fields in the order of the page, group names and items alike, and polls because the
  // order may still be settling after a move.
  const expectOrder = (...names: string[]) =>
    expect
      .poll(() =>
        form
          .getByRole('textbox', { name: /^(Item|Name of the group)$/ })
          .evaluateAll((fields) => fields.map((field) => (field as HTMLInputElement).value)),
      )
      .toEqual(names)
  // Space picks the line up, arrows carry it and Space drops it. After each arrow the announced
  // position is awaited before the next key. It need only be in the document, as such words are
  // meant for screen readers. The move is over when the placeholder has gone.
  const move = async (name: string, key: string, ...positions: number[]) => {
    await form.getByRole('button', { name: new RegExp(`^(Move|Drag to reorder:) ${name}$`) }).press('Space')
    for (const position of positions) {
      await page.keyboard.press(key)
      await expect(page.getByText(`Position ${position}`, { exact: true })).toBeAttached()
    }
    await page.keyboard.press('Space')
    await expect(form.locator('[data-dnd-placeholder]')).toHaveCount(0)
  }
  await open()
  // Tarn K6 starts at position 2 and passes Lenses, Velden S 35 and Grip, so it ends at 5, below
  // the empty group.
  await move('Tarn K6', 'ArrowDown', 3, 4, 5)
  await expectOrder('Camera', 'Lenses', 'Velden S 35', 'Grip', 'Tarn K6')
  await move('Velden S 35', 'ArrowUp', 2)
  const moved = ['Camera', 'Velden S 35', 'Lenses', 'Grip', 'Tarn K6']
  await expectOrder(...moved)
  // Among the lines of another group is no place for a group: it stays behind that one.
  await move('Lenses', 'ArrowUp', 2)
  await expectOrder(...moved)
  await form.getByRole('button', { name: 'Save sub-rental' }).click()
  // The order is read again after a reload, so it has to come from what was saved and not from the
  // open form.
  await page.reload()
  await open()
  await expectOrder(...moved)

  // On a phone lines are no fields, and stay where they are.
  await page.setViewportSize({ width: 390, height: 800 })
  await page.goto('/subrentals')
  await page.getByText('Nordufer Film').first().click()
  await page.getByRole('button', { name: 'Edit' }).first().click()
  await page.getByRole('navigation', { name: 'Form steps' }).getByRole('button', { name: /Gear/ }).click()
  await expectOrder('Camera', 'Lenses', 'Grip')
  // The lines still count here though they are not fields: Grip stands fourth, behind Camera,
  // Velden S 35 and Lenses, and one step up makes it third.
  await move('Grip', 'ArrowUp', 3)
  await expectOrder('Camera', 'Grip', 'Lenses')
})
