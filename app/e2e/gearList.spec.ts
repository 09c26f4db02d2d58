import { largeState, sampleState } from '../test/sampleState'
import { expectAccessible } from './support/expectAccessible'
import { row } from './support/gearRows'
import { scan } from './support/scan'
import { seedState } from './support/seed'
import { expect, type Page, test } from './support/test'

async function openList(page: Page) {
  await seedState(page, sampleState(1))
  await page.goto('/project/kaltes-ufer?tab=gear-list')
  await expect(row(page, 'ARRI ALEXA Mini LF')).toBeVisible()
}

const names = (page: Page) => page.locator('.gear-row .name').allTextContents()

test('ten items with quantities go onto the list without the mouse, and stay there', async ({ page }) => {
  await openList(page)
  await expectAccessible(page)
  await row(page, 'Codex Compact Drive Reader').focus()
  await page.keyboard.press('a', { delay: 70 })
  for (let index = 1; index <= 9; index++) {
    await page.keyboard.type(`Cable no. ${index}`)
    await page.keyboard.press('Tab')
    await page.keyboard.type(String(index + 1))
    await page.keyboard.press('Enter')
  }
  // The tenth is one of the library, of which five are on the shelf.
  await page.keyboard.type('bolt 750 rx')
  await expect(page.getByRole('option', { name: /Teradek Bolt 6 LT 750 RX/ })).toContainText('5 owned')
  await expectAccessible(page)
  await page.keyboard.press('Enter')
  // As it was typed, it stands last.
  await page.keyboard.type('bolt 750 rx')
  await expect(page.getByRole('option', { name: 'Add “bolt 750 rx”' })).toBeVisible()
  await page.keyboard.press('ArrowUp')
  await page.keyboard.press('Enter')
  await expect(row(page, 'bolt 750 rx')).toBeVisible()
  await page.keyboard.press('Escape')
  await page.keyboard.press('ArrowUp')
  await expect(row(page, 'Teradek Bolt 6 LT 750 RX')).toBeFocused()
  await expect(row(page, 'Teradek Bolt 6 LT 750 RX')).toContainText('Owned')
  await expect(row(page, 'Cable no. 9')).toContainText('10×')
  await expect(page.getByText('Saved', { exact: true })).toBeVisible()
  await page.reload()
  await expect(row(page, 'Cable no. 1')).toContainText('2×')
  expect((await names(page)).slice(4, 15)).toHaveLength(11)
})

test('a hand scanner that reads a label adds, copies and edits no row of the list', async ({ page }) => {
  await openList(page)
  const before = await names(page)
  const drive = row(page, 'Codex Compact Drive Reader')
  await drive.focus()
  await scan(page, 'https://kelvora.example/owned-gear?item=mon')
  await expect(drive).toBeFocused()
  // Bar codes of rental houses begin with what is a shortcut when it is typed alone.
  for (const code of ['A-4471', 'D200', 'AD/12', '4471']) {
    await scan(page, code)
    await page.waitForTimeout(100) // longer than a letter waits for the next one
    await expect(drive).toBeFocused()
  }
  expect(await names(page)).toEqual(before)
  await page.keyboard.type('12')
  await expect(page.getByLabel('Quantity', { exact: true })).toHaveValue('12')
})

test('a quantity and its Enter count also on a device that is busy', async ({ page }) => {
  await openList(page)
  await row(page, 'ARRI ALEXA Mini LF').press('8')
  const busy = page.evaluate(() => {
    const end = performance.now() + 400
    while (performance.now() < end);
  })
  await page.waitForTimeout(70)
  await page.keyboard.press('Enter')
  await busy
  await expect(row(page, 'ARRI ALEXA Mini LF')).toContainText('8×')
  await expect(row(page, 'ARRI ALEXA Mini LF')).toBeFocused()
})

test('rows are edited, moved, selected and deleted by keys, and everything comes back', async ({ page }) => {
  await openList(page)
  const camera = row(page, 'ARRI ALEXA Mini LF')
  await camera.focus()
  await page.keyboard.press('4', { delay: 70 })
  await page.keyboard.press('Tab')
  await page.keyboard.type('Body')
  await page.keyboard.press('ArrowDown')
  await page.keyboard.press('Escape')
  await expect(row(page, 'Body')).toContainText('4×')
  await row(page, 'Body').focus()
  await page.keyboard.press('Alt+ArrowDown')
  await expect.poll(async () => (await names(page)).slice(0, 2)).toEqual(['RED KOMODO-X 6K', 'Body'])
  await expect(row(page, 'Body')).toBeFocused()

  await page.keyboard.press('Control+Shift+C')
  await expect(page.locator('.gear-row')).toHaveCount(0)
  await page.keyboard.press('Control+Shift+E')
  await row(page, 'Body').focus()

  await page.keyboard.press('ArrowRight')
  const dialog = page.getByRole('dialog', { name: 'Edit item' })
  await dialog.getByRole('textbox', { name: 'Item name' }).fill('')
  await page.keyboard.press('Enter')
  await expect(row(page, 'Body'), 'no row loses its name').toBeFocused()
  await page.keyboard.press('ArrowRight')
  await dialog.getByRole('button', { name: 'Add provider' }).press('Enter')
  await expect(page.getByRole('button', { name: /^Kranich Verleih/ })).toBeFocused()
  await page.keyboard.press('Escape') // closes the menu alone
  await expect(dialog.getByRole('button', { name: 'Add provider' })).toBeFocused()
  await page.keyboard.press('Escape')
  await expect(row(page, 'Body')).toBeFocused()

  await page.keyboard.press('Space')
  await page.keyboard.press('Shift+ArrowDown')
  await expect(page.getByRole('region', { name: 'Bulk actions' })).toContainText('2 selected')
  await expectAccessible(page)
  await page
    .getByRole('region', { name: 'Bulk actions' })
    .getByRole('button', { name: 'Edit' })
    .press('Enter')
  await expect(page.getByRole('dialog').getByRole('spinbutton', { name: 'Quantity' })).toBeFocused()
  await page.keyboard.press('Escape')
  await row(page, 'Body').focus()
  await page.keyboard.press('Delete')
  await expect(page.getByText('Delete?')).toBeVisible()
  await page.keyboard.press('Delete')
  await expect(row(page, 'Body')).toHaveCount(0)
  await page.getByRole('button', { name: 'Undo', exact: true }).last().click()
  await expect
    .poll(async () => (await names(page)).slice(0, 3))
    .toEqual(['RED KOMODO-X 6K', 'Body', 'Codex Compact Drive 2TB'])
})

test('in a narrow window all fields of a row stand free, its details included', async ({ page }) => {
  await page.setViewportSize({ width: 390, height: 844 })
  await openList(page)
  await row(page, 'Codex Compact Drive Reader').locator('.det').click()
  const edited = page.locator('.gear-row.is-edited')
  await expect(edited.getByRole('textbox', { name: 'Details' })).toBeFocused()
  const quantity = edited.getByRole('textbox', { name: 'Quantity' })
  for (const value of ['2', '128']) {
    await quantity.fill(value)
    const places = await edited
      .getByRole('textbox')
      .evaluateAll((fields) => fields.map((field) => field.getBoundingClientRect().toJSON()))
    const [first, name, details] = places
    expect(first.left).toBeGreaterThanOrEqual(2) // the ring of the focus
    expect(name.left - first.right).toBeGreaterThanOrEqual(4)
    expect(details.top - name.bottom).toBeGreaterThanOrEqual(4)
    expect(await quantity.evaluate((field) => field.scrollWidth - field.clientWidth)).toBe(0)
  }
})

test('the focus stays in the list when its row goes', async ({ page }) => {
  await openList(page)
  await row(page, 'RED KOMODO-X 6K').focus()
  await page.keyboard.press('Space')
  const bar = page.getByRole('region', { name: 'Bulk actions' })
  await bar.getByRole('button', { name: 'Delete selected items' }).press('Enter')
  await page.keyboard.press('Enter')
  await expect(row(page, 'Codex Compact Drive 2TB')).toBeFocused()

  await page.keyboard.press('a', { delay: 70 })
  // The row is open already, and takes the next word all the same.
  await page.getByRole('button', { name: 'Add item' }).first().click()
  await page.keyboard.type('Sandbag')
  await page.keyboard.press('Enter')
  await page.keyboard.press('Escape')
  await expect(row(page, 'Sandbag')).toBeFocused()
  await page.keyboard.press('Control+z')
  await expect(row(page, 'Signature Prime set, 9 lenses')).toBeFocused()
})

test('on a phone nothing that has the focus lies below the row for new gear', async ({ page }) => {
  await page.setViewportSize({ width: 390, height: 844 })
  await openList(page)
  const hidden: string[] = []
  await row(page, 'ARRI ALEXA Mini LF').focus()
  for (let press = 0; press < 30; press++) {
    await page.keyboard.press('Tab')
    const covered = await page.evaluate(() => {
      const focused = document.activeElement
      const { left, width, bottom } = focused?.getBoundingClientRect() ?? new DOMRect()
      const shown = document.elementFromPoint(left + width / 2, bottom - 4)
      return focused?.contains(shown) ? null : (focused?.getAttribute('aria-label') ?? focused?.textContent)
    })
    if (covered) hidden.push(covered)
  }
  expect(hidden).toEqual([])
})

for (const [device, width, height, foot] of [
  ['phone', 390, 844, 'Add to Camera'],
  ['tablet', 768, 1024, 'Export gear list'],
] as const) {
  test(`on a ${device} a message covers nothing of what stands at the foot`, async ({ page }) => {
    await page.setViewportSize({ width, height })
    await openList(page)
    await row(page, 'RED KOMODO-X 6K').focus()
    await page.keyboard.press('Delete')
    await page.keyboard.press('Delete')
    const message = await page.getByRole('region', { name: 'Notifications' }).boundingBox()
    const below = await page.getByLabel(foot).boundingBox()
    expect((message?.y ?? 0) + (message?.height ?? Infinity)).toBeLessThan(below?.y ?? 0)
  })
}

for (const [view, width, height] of [
  ['a phone that is held sideways', 844, 390],
  ['an enlarged page', 683, 360],
] as const) {
  test(`on ${view} the list keeps more than a single row between the bars`, async ({ page }) => {
    await openList(page)
    await page.setViewportSize({ width, height })
    await page.evaluate(() => window.scrollTo(0, 600))
    const whole = () =>
      page.locator('.gear-row').evaluateAll(
        (rows) =>
          rows.filter((element) => {
            const { left, top, bottom } = element.getBoundingClientRect()
            return [top + 2, bottom - 2].every((y) =>
              element.contains(document.elementFromPoint(left + 60, y)),
            )
          }).length,
      )
    await expect.poll(whole).toBeGreaterThan(1)
  })
}

test('a row far down a long list is named and found like any other', async ({ page }) => {
  await seedState(page, largeState(1, 1000))
  await page.goto('/project/kaltes-ufer?tab=gear-list')
  await row(page, 'Item 1.2').focus()
  await page.keyboard.press('a', { delay: 70 })
  await page.keyboard.type('7x Sandbag')
  await page.keyboard.press('Enter')
  await expect(row(page, 'Sandbag')).toContainText('7×')
  await page.keyboard.press('Control+/')
  await page.keyboard.type('10.42')
  await expect.poll(async () => (await names(page))[0]).toBe('Item 10.42')
  // Under another name it stays among the results.
  await row(page, 'Item 10.42').focus()
  await page.keyboard.press('F2')
  await page.keyboard.type('Umbrella')
  await page.keyboard.press('Enter')
  await expect(row(page, 'Umbrella')).toBeFocused()
})

test('whoever puts categories in order far down a long list sees them', async ({ page }) => {
  await seedState(page, largeState(1, 1000))
  await page.goto('/project/kaltes-ufer?tab=gear-list')
  await expect(row(page, 'Item 1.2')).toBeVisible()
  await page.evaluate(() => window.scrollTo(0, document.documentElement.scrollHeight))
  await expect(row(page, 'Item 1.2')).toHaveCount(0)
  await page.getByRole('button', { name: 'Hide all items' }).click()
  await expect(page.locator('[data-category-id]').last()).toBeInViewport()
})

test('the search finds rows of all departments, and a row is dragged to another category', async ({
  page,
}) => {
  await openList(page)
  await page.keyboard.press('Control+/')
  await page.keyboard.type('panel')
  await expect.poll(() => names(page)).toEqual(['Soft panel, bicolour'])
  await page.keyboard.type(' -name:soft')
  await expect(page.getByText('Nothing on this list fits')).toBeVisible()
  await page.keyboard.press('Escape')

  const reader = row(page, 'Codex Compact Drive Reader')
  await reader.hover()
  await reader.locator('[data-part="grip"]').hover()
  await page.mouse.down()
  const target = await row(page, 'Signature Zoom 45–135 mm').boundingBox()
  if (!target) throw new Error('The row is not on screen')
  await page.mouse.move(target.x + 300, target.y + 60, { steps: 4 })
  await page.mouse.move(target.x + 300, target.y + 4, { steps: 4 })
  await page.mouse.up()
  await expect
    .poll(async () => (await names(page)).slice(3, 6))
    .toEqual(['Signature Prime set, 9 lenses', 'Codex Compact Drive Reader', 'Signature Zoom 45–135 mm'])
})

test('temporary gear is booked by keyboard, and booked again for other days', async ({ page }) => {
  await openList(page)
  await page.getByRole('radio', { name: 'Temporary' }).click()
  await page.getByRole('button', { name: 'Add temporary gear' }).press('Enter')
  await page.keyboard.type('Crane')
  await page.getByLabel('First day').focus()
  await page.keyboard.type('3.2.2027')
  await page.getByLabel('Last day').focus()
  await page.keyboard.type('5.2.2027')
  await page.keyboard.press('Enter')
  await expect(page.getByText('3.2. – 5.2.2027')).toBeVisible()
  await page.getByRole('combobox', { name: 'Add to Crane' }).focus()
  await page.keyboard.type('Remote head')
  await page.keyboard.press('Enter')
  await expect.poll(() => names(page)).toEqual(['Remote head']) // an Enter right behind typed text is a hand scanner's

  await page.getByRole('button', { name: 'Actions for Crane' }).press('Enter')
  await page.getByRole('menuitem', { name: 'Duplicate for other dates' }).press('Enter')
  await page.getByLabel('First day').focus()
  await page.keyboard.type('1.3.2027')
  await page.keyboard.press('Enter')
  await expect(page.getByText('1.3. – 3.3.2027')).toBeVisible()
  await expect.poll(() => names(page)).toEqual(['Remote head', 'Remote head'])
  await page.keyboard.press('Control+z')
  await expect.poll(() => names(page)).toEqual(['Remote head'])
})

test('temporary gear that came without days is given some, and the budget plans for as many', async ({
  page,
}) => {
  const rented = { id: 'r', type: 'rental' as const, rentalHouseIds: ['h'], customRate: 400 }
  const crane = { id: 'crane', name: 'Crane', quantity: 1, providerAssignments: [rented] }
  const shootSchedule = {
    shootingPeriods: [{ id: 's', start: '2027-02-01', end: '2027-02-05' }],
    prepPeriods: [],
    returnDays: [],
  }
  const temporaryGear = [{ id: 'card', name: 'Grip', items: [crane] }]
  const project = { id: 'p', name: 'Ufer', categories: [], temporaryGear, shootSchedule }
  await seedState(page, { userRentalHouses: [{ id: 'h', name: 'Kranich Verleih' }], projects: [project] })
  await page.goto('/project/p?tab=budget')
  await expect(page.getByRole('button', { name: 'Use 2,000' })).toBeVisible()
  await page.getByRole('tab', { name: 'Gear List' }).click()
  await page.getByRole('radio', { name: 'Temporary' }).click()
  await page.getByRole('button', { name: 'Actions for Grip' }).click()
  await page.getByRole('menuitem', { name: 'Change dates' }).click()
  await page.getByLabel('First day').fill('2.2.2027')
  await page.getByLabel('Last day').fill('3.2.2027')
  await page.keyboard.press('Enter')
  await expect(page.getByText('2.2. – 3.2.2027')).toBeVisible()
  await page.getByRole('tab', { name: 'Budget' }).click()
  await expect(page.getByRole('button', { name: 'Use 800' })).toBeVisible()
})

test('what fits no camera says so beside the list, which leads to its row, and in the dialog of the row', async ({
  page,
}) => {
  const state = sampleState(1)
  const lens = { id: 'velden', name: 'Velden 50', category: 'lenses', isCustom: true, mountOptions: ['Z'] }
  const other = { ...lens, id: 'other', name: 'Velden 85', mountOptions: ['X'] }
  const item = { id: 'for-a-day', name: lens.name, quantity: 1 }
  const card = { packageCardId: 'drone', packageCardLabel: 'Drone', startDate: '', endDate: '' }
  Object.assign(state.projects?.[0] ?? {}, {
    temporaryGear: [{ id: 'days', name: 'Lenses', ...card, items: [item] }],
  })
  await seedState(page, { ...state, deviceLibrary: { items: [lens, other] } })
  // As the search leads there.
  await page.goto('/project/kaltes-ufer?tab=gear-list&focus=category:days')
  await expect(row(page, lens.name)).toBeVisible()
  await page.keyboard.press('Control+Shift+C')
  await expect(row(page, lens.name)).toHaveCount(0)
  const warnings = page.getByRole('region', { name: 'Compatibility warnings' })
  await warnings.getByRole('button', { name: lens.name }).click()
  await expect(row(page, lens.name)).toBeFocused()
  await expect(row(page, lens.name).getByRole('img', { name: /^Fits no camera/ })).toBeVisible()

  await page.keyboard.press('ArrowRight')
  const dialog = page.getByRole('dialog', { name: 'Edit item' })
  await expect(dialog).toContainText('Fits no camera: the lens has Z')
  // Another lens in the same row has a sentence of its own.
  await dialog.getByRole('textbox', { name: 'Item name' }).fill(other.name)
  await expect(dialog).toContainText('Fits no camera: the lens has X')
  await dialog.getByRole('button', { name: 'Hide this warning' }).click()
  await expect(page.getByText('Fits no camera')).toHaveCount(0)
})

test.describe('on a phone', () => {
  test.use({ viewport: { width: 390, height: 844 }, hasTouch: true, isMobile: true })

  test('a warning above the list leads to its row, clear of the bars at the thumb', async ({ page }) => {
    const state = sampleState(1)
    const lens = { id: 'velden', name: 'Velden 50', category: 'lenses', isCustom: true, mountOptions: ['Z'] }
    const lenses = state.projects?.[0]?.categories[1]
    lenses?.items.push({ id: 'row', name: lens.name, quantity: 1 })
    await seedState(page, { ...state, deviceLibrary: { items: [lens] } })
    await page.goto('/project/kaltes-ufer?tab=gear-list')
    await page.getByText('1 compatibility warning').tap()
    await page.getByRole('button', { name: lens.name, exact: true }).tap()
    await expect(row(page, lens.name)).toBeFocused()
    const isUncovered = (element: Element) => {
      const { left, top, height } = element.getBoundingClientRect()
      return element.contains(document.elementFromPoint(left + 60, top + height / 2))
    }
    await expect.poll(() => row(page, lens.name).evaluate(isUncovered)).toBe(true)
  })

  test('items are added at the thumb, edited in a sheet and supplied by somebody', async ({ page }) => {
    await openList(page)
    const field = page.getByRole('combobox', { name: 'Add to Camera' })
    await field.pressSequentially('3x Sandbag')
    await page.getByRole('button', { name: 'Add item' }).tap()
    await expect(row(page, 'Sandbag')).toBeVisible()
    await expectAccessible(page)
    await page.getByRole('button', { name: 'Actions for Lenses' }).tap()
    await page.getByRole('menuitem', { name: 'Add item' }).tap()
    await expect(page.getByRole('combobox', { name: 'Add to Lenses' })).toBeFocused()
    await page.keyboard.type('Diopter')
    await page.keyboard.press('Enter')
    await expect.poll(async () => (await names(page)).indexOf('Diopter')).toBe(9)

    await row(page, 'Sandbag').getByText('Sandbag').tap()
    const sheet = page.getByRole('dialog', { name: 'Edit item' })
    await sheet.getByRole('button', { name: 'One more' }).first().tap()
    await sheet.getByRole('button', { name: 'Add provider' }).tap()
    await page.getByRole('button', { name: /^Halde Optik/ }).tap()
    await expectAccessible(page)
    await sheet.getByRole('button', { name: 'Done' }).tap()
    await expect(row(page, 'Sandbag')).toContainText('4×')
    // The whole row leads to the sheet, also where it names somebody.
    await row(page, 'Sandbag').getByText('Halde Optik').tap()
    await sheet.getByLabel('Details').fill('10 kg')
    await page.goBack()
    await expect(sheet).toHaveCount(0)
    await expect(row(page, 'Sandbag')).toContainText('10 kg')
    await row(page, 'Sandbag').locator('.stat').tap()
    await page.getByRole('menuitem', { name: 'Approved' }).tap()
    await expect(row(page, 'Sandbag')).toContainText('Approved')

    // What a search misses goes into the category that it hides.
    const search = page.getByRole('button', { name: 'Search gear list' })
    await search.tap()
    await page.keyboard.type('umbrella')
    await page.getByRole('combobox', { name: 'Add item' }).fill('Umbrella')
    await page.keyboard.press('Enter')
    await expect(row(page, 'Umbrella')).toBeVisible()
    await search.tap()
    await expect(
      page.getByText('Camera', { exact: true }).and(page.locator('[data-category-id]')),
    ).toHaveCount(1)
  })
})
