/*
 * Drives the owned gear page through a browser, from entering single items to sets, photos,
 * repairs, gear lists and the PDF register. Most tests plant a state with seedState before the
 * first goto, so the app starts from known items; the first one and the photo test begin empty and
 * enter gear by hand. Changes are made in dialogs and then read back from the list, the side panel
 * or the project, often followed by Undo. Locators such as form, panel and list resolve anew at
 * each use, so one constant serves several dialogs in turn.
 */
import { PDFDocument } from '@cantoo/pdf-lib'
import { sampleState } from '../test/sampleState'
import { createAccount } from './support/account'
import { expectAccessible } from './support/expectAccessible'
import { arrive } from './support/people'
import { readPdf } from './support/readPdf'
import { scan } from './support/scan'
import { seedState } from './support/seed'
import { expect, test } from './support/test'

test('gear is entered with its parts, found by serial number, damaged, deleted and brought back', async ({
  page,
}) => {
  await page.goto('/owned-gear')
  await page.getByTestId('empty-state-action').click()
  const form = page.getByRole('dialog')
  await form.getByRole('combobox', { name: 'Name' }).fill('alexa mini lf')
  await page.getByRole('option', { name: /^ARRI ALEXA Mini LF/ }).click()
  await expectAccessible(page)
  await form.getByRole('button', { name: 'Save' }).click()
  const panel = page.locator('aside.panel')
  await expect(panel.getByRole('heading', { name: 'ARRI ALEXA Mini LF' })).toBeVisible()

  // Twenty numbers without a mouse: Enter leads on, several lines fill several units.
  await page.getByRole('button', { name: 'Add gear' }).click()
  await form.getByRole('combobox', { name: 'Name' }).fill('Own battery')
  await form.getByRole('spinbutton', { name: 'Quantity' }).fill('3')
  // Leaving the field lets the form take over the 3 before the serial numbers are filled in, one
  // for each unit.
  await form.getByRole('spinbutton', { name: 'Quantity' }).blur()
  await form.getByRole('textbox', { name: 'Serial number of unit 1' }).fill('B-1')
  await page.keyboard.press('Enter')
  await page.keyboard.type('B-2')
  await page.keyboard.press('Enter')
  await page.keyboard.type('B-3')
  // After the last of the three units there is no further field to lead to, and Enter closes the
  // form; the count of zero dialogs below shows it.
  await page.keyboard.press('Enter')
  await expect(form).toHaveCount(0)

  const list = page.getByRole('grid', { name: 'Owned Gear' })
  const search = page.getByRole('searchbox')
  await list.getByText('ARRI ALEXA Mini LF').click()
  await panel.getByRole('button', { name: 'Edit', exact: true }).click()
  await form.getByRole('combobox', { name: 'Link owned item' }).click()
  await page.getByRole('option', { name: /Own battery/ }).click()
  await form.getByRole('button', { name: 'Add component' }).click()
  await page.keyboard.type('Top handle')
  await form.getByRole('combobox', { name: 'Condition' }).click()
  await page.getByRole('option', { name: 'Damaged' }).click()
  await form.getByRole('textbox', { name: 'What happened' }).fill('Fell off the dolly')
  await expectAccessible(page)
  await form.getByRole('button', { name: 'Done' }).click()
  await expect(panel).toContainText('Damaged: Fell off the dolly')
  await expect(panel).toContainText('Top handle')
  await expect(list.getByRole('row', { name: /Own battery/ })).toContainText('in ARRI ALEXA Mini LF')

  // Lower case finds B-2, the second of three serial numbers, so the search looks past the first
  // unit and ignores case.
  await search.fill('b-2')
  await expect(list.getByRole('row')).toHaveCount(2) // the heads of the columns, and one item
  await list.getByText('Own battery').click()
  await panel.getByRole('button', { name: 'More actions' }).click()
  await page.getByRole('menuitem', { name: 'Delete' }).click()
  // The search still holds b-2 and its only match is gone, so the whole grid goes, not just its
  // row. Undo brings both back.
  await expect(list).toHaveCount(0)
  await page.getByRole('button', { name: 'Undo' }).click()
  await expect(list).toContainText('Own battery')
  await page.reload()
  await expect(list).toContainText('Own battery')
  await expectAccessible(page)
})

test('a hand scanner that reads a label opens neither the item nor the dialog that has the focus', async ({
  page,
}) => {
  await seedState(page, { version: 253, ownedGear: [{ id: 'cam', label: 'Tarn K6' }] })
  await page.goto('/owned-gear')
  const camera = page.getByRole('row', { name: /Tarn K6/ })
  await camera.focus()
  // The scanned label names mon while the row of cam has the focus. Keys that reach a focused row
  // or button could activate it, so the scan is tried on both.
  await scan(page, 'https://kelvora.example/owned-gear?item=mon')
  await page.waitForTimeout(300) // Its details would open by now.
  await expect(page.locator('aside.panel')).toHaveCount(0)
  await page.getByRole('button', { name: 'Add gear' }).first().focus()
  await scan(page, 'https://kelvora.example/owned-gear?item=mon')
  await page.waitForTimeout(300)
  await expect(page.getByRole('dialog')).toHaveCount(0)
})

test('a label opens its item, and a deleted one comes back from there; the other is found by its asset tag', async ({
  page,
}) => {
  const ownedGear = [
    { id: 'lens', label: 'Velden 50', serial_numbers: ['V-50'], deleted_at: '2026-01-01T00:00:00Z' },
    { id: 'other', label: 'Velden 35', asset_tag: 'KV-0042' },
  ]
  await seedState(page, { version: 253, ownedGear })
  // A link to an item works even after its deletion: lens carries a deleted_at, and the panel
  // opens all the same with Restore in it.
  await page.goto('/owned-gear?item=lens')
  const panel = page.locator('aside.panel')
  const list = page.getByRole('grid', { name: 'Owned Gear' })
  await panel.getByRole('button', { name: 'Restore' }).click()
  await expect(list).toContainText('Velden 50')
  // The tag is stored as KV-0042 and typed in lower case. Velden 50 was restored a moment ago and
  // has no such tag, so its absence shows that the search narrows the list.
  await page.getByRole('searchbox').fill('kv-0042')
  await expect(list).not.toContainText('Velden 50')
  await expect(list).toContainText('Velden 35')
})

test('a planned repair that is done is logged, and asks for the condition of the item', async ({ page }) => {
  // Planned and still open: completed is false and completed_at null, and the panel offers Done
  // for it. Deleting the logged work later must lead back to this state.
  const repair = {
    id: 'mount',
    type: 'repair' as const,
    due_date: '2026-01-02',
    notes: '',
    completed: false,
    completed_at: null,
    created_at: '2026-01-01',
  }
  await seedState(page, { ownedGear: [{ id: 'lens', label: 'Velden 50', maintenance_schedule: [repair] }] })
  await page.goto('/owned-gear?item=lens')
  const panel = page.locator('aside.panel')
  await panel.getByRole('button', { name: 'Done' }).click()
  const dialog = page.getByRole('dialog')
  await dialog.getByLabel('Cost').fill('120')
  const bill = await PDFDocument.create()
  // The page of this loop is a number and hides the browser page only within the loop. Seven blank
  // pages should turn into seven images, one for each page of the PDF.
  for (let page = 0; page < 7; page++) bill.addPage()
  const chooser = page.waitForEvent('filechooser')
  await dialog.getByRole('button', { name: 'Add a photo or a receipt' }).click()
  const buffer = Buffer.from(await bill.save())
  await (await chooser).setFiles({ name: 'bill.pdf', mimeType: 'application/pdf', buffer })
  await expect(dialog.getByRole('img', { name: 'Photo of the work' })).toHaveCount(7)
  await dialog.getByRole('button', { name: 'Log', exact: true }).click()
  await dialog.getByRole('combobox', { name: 'Velden 50' }).click()
  await page.getByRole('option', { name: 'Fair' }).click()
  await dialog.getByRole('button', { name: 'Save' }).click()
  await expect(panel).toContainText('Care has cost 120 € in all.')
  await expect(panel).toContainText('Fair')
  await expect(panel.getByRole('link', { name: 'Photo of the work' })).toBeVisible()

  // The logged repair opens again from the panel. Its deletion takes two clicks, the second on
  // Delete?, and exact keeps the first locator from matching that longer name.
  await panel.getByRole('button', { name: 'Repair' }).click()
  await dialog.getByRole('button', { name: 'Delete', exact: true }).click()
  await dialog.getByRole('button', { name: 'Delete?' }).click()
  // Deleting the entry makes the repair planned again, so Done returns; Undo restores the entry
  // with its 120 € and Done goes once more.
  await expect(panel.getByRole('button', { name: 'Done' })).toBeVisible()
  await page.getByRole('button', { name: 'Undo' }).click()
  await expect(panel).toContainText('Care has cost 120 € in all.')
  await expect(panel.getByRole('button', { name: 'Done' })).toHaveCount(0)
})

test('a photo shows on the other device too, and stays there without a network', async ({
  browser,
  baseURL,
}) => {
  const account = createAccount(new URL(baseURL ?? '').origin)
  const { page } = await arrive(browser, baseURL, account)
  const other = await arrive(browser, baseURL, account)
  await page.goto('/owned-gear')
  await page.getByTestId('empty-state-action').click()
  const form = page.getByRole('dialog')
  await form.getByRole('combobox', { name: 'Name' }).fill('Velden 50')
  // The browser draws a real PNG, black on its left half, so no image file has to lie next to the
  // tests. A data URL has its base64 after the comma.
  const picture = await page.evaluate(() => {
    const canvas = Object.assign(document.createElement('canvas'), { width: 80, height: 50 })
    canvas.getContext('2d')?.fillRect(0, 0, 40, 50)
    return canvas.toDataURL('image/png').split(',')[1] ?? ''
  })
  const file = { name: 'lens.png', mimeType: 'image/png', buffer: Buffer.from(picture, 'base64') }
  // Same name and type, but the bytes are plain text: the form has to notice from the content,
  // name the file and still accept a proper one afterwards.
  await form.locator('input[type=file]').setInputFiles({ ...file, buffer: Buffer.from('no picture') })
  await expect(form).toContainText('lens.png can’t be read')
  await form.locator('input[type=file]').setInputFiles(file)
  await expect(form.locator('img')).toBeVisible()
  await form.getByRole('button', { name: 'Save' }).click()
  await expect(page.locator('aside.panel img')).toBeVisible()

  const far = other.page
  await far.goto('/owned-gear')
  // Nothing reloads the second device here; the photo may have to arrive while its page is open,
  // which is why the wait below goes up to a minute.
  const row = far.getByRole('grid', { name: 'Owned Gear' }).getByRole('row', { name: /Velden 50/ })
  // From this device's own copy, not from the cloud.
  await expect(row.locator('img')).toHaveAttribute('src', /^blob:/, { timeout: 60_000 })

  await page.locator('aside.panel').getByRole('button', { name: 'More actions' }).click()
  await page.getByRole('menuitem', { name: 'Log work' }).click()
  await form.locator('input[type=file]').setInputFiles(file)
  await expect(form.getByRole('img', { name: 'Photo of the work' })).toBeVisible()
  await form.getByRole('button', { name: 'Log', exact: true }).click()
  await row.click()
  await expect(far.getByRole('link', { name: 'Photo of the work' })).toBeVisible()
  await far.keyboard.press('Escape')

  // Requests to the storage path fail from here on, so after the reload a blob address can only
  // come from what the device kept.
  await far.route('**/storage/v1/**', (route) => route.abort())
  await far.reload()
  await expect(row.locator('img')).toHaveAttribute('src', /^blob:/)

  await page.locator('aside.panel').getByRole('button', { name: 'Edit', exact: true }).click()
  await form.getByRole('button', { name: 'Remove photo' }).click()
  await expect(form.locator('img')).toHaveCount(0)
  await page.getByRole('button', { name: 'Undo' }).click()
  await expect(form.locator('img')).toBeVisible()
})

test('items are dragged into a set, whose new price goes into projects when somebody says so', async ({
  page,
}) => {
  const ownedGear = [
    { id: 'a', label: 'Velden 35', list_price_per_day: 50, quantity: 2 },
    { id: 'b', label: 'Velden 50', list_price_per_day: 20 },
  ]
  const row = { id: 'r', name: 'Velden 35', quantity: 1, _gearSetId: 'gs_1', _gearSetPricePerDay: 50 }
  const project = {
    id: 'p',
    name: 'Kaltes Ufer',
    temporaryGear: [],
    categories: [{ id: 'c', name: 'Lenses', items: [row] }],
  }
  const gearSets = [{ id: 'gs_1', name: 'S primes', items: [{ id: 'a', owned_gear_id: 'a', quantity: 1 }] }]
  await seedState(page, { version: 253, ownedGear, gearSets, projects: [project] })
  await page.goto('/owned-gear')
  await page.getByText('Velden 50').hover()
  await page.mouse.down()
  await page.mouse.move(700, 500, { steps: 4 })
  await page.locator('[data-drop-id="drop-set-gs_1"]').hover()
  await page.mouse.up()
  await expect(page.getByText('Added to S primes')).toBeVisible()

  await page.getByRole('radio', { name: 'Sets' }).click()
  // The items of the set name it too.
  await expect(page.getByRole('searchbox', { name: 'Search sets' })).toBeVisible()
  const panel = page.locator('aside.panel')
  await page.getByRole('grid').getByText('S primes', { exact: true }).click()
  // One Velden 35 at 50 plus one Velden 50 at 20 make 70. Velden 35 is owned twice, but the set
  // holds one of it.
  await expect(panel).toContainText('70')
  await expectAccessible(page)
  await panel.getByRole('button', { name: 'Edit' }).click()
  const form = page.getByRole('dialog')
  await form.getByRole('combobox', { name: 'Price' }).click()
  await page.getByRole('option', { name: 'Sum with a discount' }).click()
  await form.getByRole('textbox', { name: 'Discount' }).fill('150')
  await form.getByRole('button', { name: 'Done' }).click()
  await expect(form).toContainText('A discount is between 0 and 100%.')
  await form.getByRole('textbox', { name: 'Discount' }).fill('10')
  await expectAccessible(page)
  await form.getByRole('button', { name: 'Done' }).click()
  await page.getByRole('button', { name: 'Push to all active projects' }).click()
  await expect(page.getByText('1 project updated')).toBeVisible()
  // 70 less 10% is 63.
  await expect(panel).toContainText('63')

  await panel.getByRole('button', { name: 'Delete' }).click()
  await expect(page.getByText('No sets yet')).toBeVisible()
  await page.getByRole('button', { name: 'Undo' }).last().click()
  await expect(page.getByRole('grid')).toContainText('S primes')
})

test('own gear and a set go onto a gear list: worn gear asks first, and each item comes once', async ({
  page,
}) => {
  const note = { id: '1', from: 'good', to: 'damaged', date: '2026-01-01', notes: 'Scratched' }
  const ownedGear = [
    { id: 'a', label: 'Velden 35', condition: 'damaged', condition_log: [note] },
    { id: 'b', label: 'Velden 50', quantity: 2 },
    { id: 'c', label: 'Velden 85', condition: 'out-of-service' },
  ]
  // The set holds each item once: a is damaged, b has no condition given and c is out of service,
  // so one set covers three ways that adding can go.
  const items = ['a', 'b', 'c'].map((id) => ({ id, owned_gear_id: id, quantity: 1 }))
  const project = {
    id: 'p',
    name: 'Kaltes Ufer',
    temporaryGear: [],
    categories: [{ id: 'c', name: 'Lenses', items: [{ id: 'r', name: 'Velden 85', quantity: 1 }] }],
  }
  const gearSets = [{ id: 'gs_1', name: 'S primes', items }]
  await seedState(page, { version: 253, ownedGear, gearSets, projects: [project] } as never)
  await page.goto('/project/p?tab=gear-list')
  await page.getByRole('button', { name: 'Actions for Lenses' }).click()
  await page.getByRole('menuitem', { name: 'Add own gear' }).click()
  await expectAccessible(page)
  // By keys alone: the set first, then the lens that is in it.
  await page.keyboard.press('Enter')
  await page.keyboard.type('velden 35')
  // The lens, then its set.
  await expect(page.getByRole('row')).toHaveCount(2)
  await page.keyboard.press('Enter')
  // Velden 35 is now chosen twice, by itself and through the set. Control+Enter ends the choosing,
  // and the damaged lens raises its question before the preview of the set appears.
  await page.keyboard.press('Control+Enter')
  const question = page.getByRole('alertdialog')
  await expect(question).toContainText('Damaged: Scratched')
  await question.getByRole('button', { name: 'Take it along' }).click()
  const preview = page.getByRole('dialog', { name: 'Add S primes' })
  // Name and status sit next to each other without white space, so their text runs together here.
  await expect(preview).toContainText('Velden 85Out of service')
  await expectAccessible(page)
  // Two of three: Velden 85 is out of service and left out, and Velden 35 counts once although it
  // was chosen twice. The project's own row for Velden 85 isn't marked either, so Owned shows
  // twice.
  await preview.getByRole('button', { name: 'Add 2 items' }).click()
  await expect(page.locator('.gear-list').getByText('Owned')).toHaveCount(2)

  // Nobody can be given what is out of service, by the row's own menu either.
  const row = page.locator('.gear-row', { hasText: 'Velden 85' })
  await row.hover()
  await row.locator('[data-part="provider"]').click()
  await page
    .getByRole('dialog', { name: 'Who supplies it' })
    .getByRole('button', { name: /^Owned/ })
    .click()
  await expect(page.getByText('Velden 85: out of service, not assigned')).toBeVisible()
  await expect(page.locator('.gear-list').getByText('Owned')).toHaveCount(2)
})

test('two projects on the same days hear that one lamp is not enough for both, and one Undo takes it back', async ({
  page,
}) => {
  const { projects = [] } = sampleState(2)
  const [first, second] = projects
  const lamp = { id: 'lamp', label: 'Velden 650', quantity: 1 }
  // The second project takes over the schedule of the first, so both need the lamp on the same
  // days while there is just one.
  await seedState(page, {
    version: 253,
    ownedGear: [lamp],
    projects: [first, { ...second, shootSchedule: first?.shootSchedule }],
  } as Parameters<typeof seedState>[1])
  await page.goto('/owned-gear')
  const item = page.getByRole('row', { name: /Velden 650/ })
  await item.focus()
  await page.keyboard.press('Space')
  await page.getByRole('button', { name: 'Add to project' }).click()
  const dialog = page.getByRole('dialog')
  const warnings = dialog.getByText('Velden 650 (0 of 1 free)')
  await expect(warnings).toHaveCount(0)
  // Exactly one box is unticked, or this click would fail on several matches; the other project is
  // already chosen. With both ticked, 0 of the 1 lamp is free, and the warning appears twice.
  await dialog.getByRole('checkbox', { checked: false }).click()
  await expect(warnings).toHaveCount(2)
  await dialog.getByRole('button', { name: 'Add', exact: true }).click()
  await expect(item).toContainText('Kaltes Ufer')
  await page.setViewportSize({ width: 390, height: 844 })
  await expect(item.getByText('In 2 projects')).toBeVisible()
  // Free means that neither project holds the lamp any more, so one Undo covered both additions.
  await page.getByRole('button', { name: 'Undo' }).click()
  await expect(item).toContainText('Free')
})

test('what items lack is filled in by keys, and the register goes onto paper', async ({ page }) => {
  // The items have different gaps. Velden 35 lacks its second serial number, Velden 50 has none,
  // and neither has a category; the third item refers to a library device and isn't counted there,
  // hence Category (2) below.
  const ownedGear = [
    { id: 'a', label: 'Velden 35', quantity: 2, serial_numbers: ['V-1', ''] },
    { id: 'b', label: 'Velden 50', replacement_value: 4100 },
    { id: 'c', device_library_item_id: 'cameras-red-komodo-x-6k', serial_number: 'K-1' },
  ]
  await seedState(page, { version: 253, ownedGear } as never)
  // Without this function the export arrives as a download, the event that the test waits for
  // further down.
  await page.addInitScript(() => Reflect.deleteProperty(window, 'showSaveFilePicker'))
  await page.goto('/owned-gear')
  await page.getByRole('button', { name: 'More actions' }).click()
  await page.getByRole('menuitem', { name: 'Add missing data' }).click()
  const form = page.getByRole('dialog')
  await form.getByRole('textbox', { name: 'Velden 35: Serial numbers 1' }).focus()
  // Enter moves from V-1 to the empty second field and from there on to Velden 50, so both numbers
  // are typed without a mouse.
  await page.keyboard.press('Enter')
  await page.keyboard.type('V-2')
  await page.keyboard.press('Enter')
  await page.keyboard.type('V-3')
  await expectAccessible(page)
  await form.getByRole('combobox', { name: 'What is missing' }).click()
  await page.getByRole('option', { name: 'Category (2)' }).click()
  const categories = form.getByRole('combobox', { name: 'Category', exact: true })
  await categories.first().focus()
  // Enter takes a category, and Enter leads on.
  for (const key of ['lenses', 'Enter', 'Enter', 'filters', 'Enter'])
    await (key === 'Enter' ? page.keyboard.press(key) : page.keyboard.type(key))
  await expect(categories.first()).toHaveValue('Lenses')
  await expect(categories.last()).toHaveValue('Filters')
  await form.getByRole('button', { name: 'Done' }).click()

  await page.getByRole('button', { name: 'More actions' }).click()
  await page.getByRole('menuitem', { name: 'Export gear as PDF' }).click()
  await expectAccessible(page)
  const download = page.waitForEvent('download')
  await form.getByRole('button', { name: 'Export PDF' }).click()
  const file = await download
  expect(file.suggestedFilename()).toMatch(/^Owned_Gear_List_\d{4}-\d\d-\d\d\.pdf$/)
  // Text from a PDF breaks wherever the layout does, so runs of white space become one space
  // before the search.
  const text = (await readPdf(file)).replace(/\s+/g, ' ')
  for (const part of ['V-1, V-2', 'V-3', '4,100', '≈ 7,000']) expect(text).toContain(part)
})
