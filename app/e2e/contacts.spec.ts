/*
 * Goes through the life of contacts: they are searched, edited, deleted, imported, merged and put
 * into the crew of a project. The tests do not depend on one another; the import starts without
 * seeded data, the others with the sample people and a project. Two threads run through them: a
 * person is recognised although a number or name is written differently, and what was deleted or
 * merged can be undone. Crew rows point to contacts by id, which is how a project shows up at a
 * person and follows when entries are joined.
 */
import { samplePeople } from '../test/samplePeople'
import { sampleProject } from '../test/sampleState'
import { expectAccessible } from './support/expectAccessible'
import { seedState } from './support/seed'
import { expect, test } from './support/test'

test('somebody is found, entered, corrected and deleted, and projects follow', async ({ page }) => {
  // The contactId links the row to one of the sample people. The project link in the panel and the
  // warning before deleting both depend on it.
  const project = {
    ...sampleProject(),
    crew: [{ id: 'row', contactId: 'contact-5', name: 'Bosse Hinrichsen' }],
  }
  await seedState(page, { version: 253, contacts: samplePeople(), projects: [project] })
  await page.goto('/contacts')
  await expectAccessible(page)
  const list = page.getByRole('grid', { name: 'Contacts' })
  const panel = page.locator('aside.panel')

  // The number is shown elsewhere as 0171 39200 41; the search has to find it although the gaps
  // differ.
  await page.getByRole('searchbox').fill('0171 3920041')
  await expect(list.getByRole('row')).toHaveCount(1)
  // Leads from the search field into the list, where Enter opens the person. The buttons that
  // follow are pressed with Enter as well, so this way works without a mouse.
  await page.getByRole('searchbox').press('ArrowDown')
  await page.keyboard.press('Enter')
  await expect(panel).toContainText('520 €')
  await expect(panel.getByRole('link', { name: 'Kaltes Ufer' })).toBeVisible()
  await expectAccessible(page)
  await panel.getByRole('button', { name: 'Edit', exact: true }).press('Enter')
  await expectAccessible(page)
  await page.getByRole('textbox', { name: 'Name', exact: true }).fill('Bosse Hinrichs')
  await page.keyboard.press('Enter')
  await expect(panel.getByRole('heading', { name: 'Bosse Hinrichs' })).toBeVisible()

  await panel.getByRole('button', { name: 'More actions' }).press('Enter')
  await page.getByRole('menuitem', { name: 'Delete' }).press('Enter')
  // The warning names the project but does not forbid the deletion.
  await expect(page.getByRole('alertdialog')).toContainText('Needed in Kaltes Ufer')
  await page.getByRole('button', { name: 'Delete', exact: true }).click()
  await expect(panel).toHaveCount(0)
  await page.getByRole('button', { name: 'Undo' }).click()
  await expect(list).toContainText('Bosse Hinrichs')

  await page.getByRole('searchbox').fill('Neele Paulsen')
  // Nobody has this name, so the empty list offers the button that opens the form for a new
  // contact.
  await page.getByTestId('empty-state-action').click()
  await page.getByRole('textbox', { name: 'Phone' }).fill('0171 39200 35')
  // Warns while the number is being entered, before anything is saved. The next fill replaces the
  // number, so the entry does not become a second Nuri.
  await expect(page.getByRole('dialog')).toContainText('Nuri Aydin is in your contacts')
  await page.getByRole('textbox', { name: 'Phone' }).fill('0171 555 01 02')
  // The comma closes the role as a finished entry; its department, Camera, is not typed but
  // appears beside it in the panel.
  await page.getByRole('combobox', { name: 'Roles' }).fill('2nd AC,')
  await page.getByRole('button', { name: 'Save' }).click()
  await expect(panel).toContainText('2nd AC · Camera')
  // After a reload the number can no longer come from memory, so it must have been stored.
  await page.reload()
  await expect(panel.getByRole('link', { name: '0171 555 01 02' })).toBeVisible()
})

test('an address book is imported, and a second time finds only people who are known', async ({ page }) => {
  await page.goto('/contacts')
  // Builds one vCard; the format separates its lines with a carriage return and a line feed.
  const card = (name: string, ...lines: string[]) =>
    ['BEGIN:VCARD', 'VERSION:3.0', `FN:${name}`, ...lines, 'END:VCARD'].join('\r\n')
  // The first card has a group prefix, parameters and a number with a country code, the second a
  // bare TEL line. Both forms have to be read.
  const cards = [
    card('Zoë Grünwald', 'item1.EMAIL;type=pref:zoe@gruenwald.example', 'TEL;type=CELL:+49 171 3920041'),
    card('Ida Falk', 'TEL:0171 3920042'),
  ]
  // Goes as far as the last step and leaves the import itself to the caller. Both calls bring the
  // same two cards under different file names, so people must be recognised by what is in the
  // cards.
  const importFile = async (name: string) => {
    await page.getByRole('button', { name: 'Import', exact: true }).first().click()
    const dialog = page.getByRole('dialog', { name: 'Import contacts' })
    await expectAccessible(page)
    await dialog.locator('input[type=file]').setInputFiles({
      name,
      mimeType: 'text/vcard',
      buffer: Buffer.from(cards.join('\r\n')),
    })
    await expect(dialog).toContainText('2 contacts found')
    await dialog.getByRole('button', { name: 'Next' }).click()
    await dialog.getByText('Notes').click()
    await dialog.getByRole('button', { name: 'Next' }).click()
    return dialog
  }
  const first = await importFile('phone.vcf')
  await expectAccessible(page)
  await first.getByRole('button', { name: 'Import 2 contacts' }).click()
  const list = page.getByRole('grid', { name: 'Contacts' })
  await expect(list).toContainText('Zoë Grünwald')
  const second = await importFile('again.vcf')
  await expect(second.getByText('Known')).toHaveCount(2)
  // Both people are known, so 2 - 2 = 0 are left to import, and the button must not work.
  await expect(second.getByRole('button', { name: 'Import 0 contacts' })).toBeDisabled()
})

test('two entries of one person are joined, and come apart again', async ({ page }) => {
  // The same person with the names swapped and the number in international form: +49 171 3920041
  // is 0171 3920041 once +49 gives way to 0. The note exists in this entry alone, which shows
  // later where its content went.
  const twin = { id: 'twin', name: 'Hinrichsen Bosse', phones: ['+49 171 3920041'], notes: 'Own dolly' }
  // The crew points to the twin, so after merging the project has to appear at the entry that
  // remains.
  const project = { ...sampleProject(), crew: [{ id: 'row', contactId: 'twin', name: 'Bosse' }] }
  await seedState(page, { version: 253, contacts: [...samplePeople(), twin], projects: [project] })
  await page.goto('/contacts?focus=contact:twin')
  const panel = page.locator('aside.panel')
  await panel.getByRole('button', { name: 'Merge' }).click()
  await expect(panel.getByRole('heading', { name: 'Bosse Hinrichsen' })).toBeVisible()
  await expect(panel).toContainText('Own dolly')
  await expect(panel).toContainText('Kaltes Ufer')
  // The surname fits both ways of writing the name, so the count is 1 after merging and 2 after
  // the undo.
  const rows = page.getByRole('grid', { name: 'Contacts' }).getByRole('row').filter({ hasText: 'Hinrichsen' })
  await expect(rows).toHaveCount(1)
  await page.getByRole('button', { name: 'Undo' }).click()
  await expect(rows).toHaveCount(2)
  // The panel now shows the other entry, which must have given the note back to its twin.
  await expect(panel).not.toContainText('Own dolly')
})

test('a contact is put into the crew of a project, once', async ({ page }) => {
  await seedState(page, { version: 253, contacts: samplePeople(), projects: [sampleProject()] })
  const bosse = samplePeople().find(({ name }) => name === 'Bosse Hinrichsen')
  // The second round finds the person in the crew already and must lead to the existing row: the
  // count stays 1 both times.
  for (const _ of [1, 2]) {
    await page.goto(`/contacts?focus=contact:${bosse?.id}`)
    await page.getByRole('button', { name: 'More actions' }).click()
    await page.getByRole('menuitem', { name: 'Add to project' }).click()
    await page.getByRole('menuitem', { name: 'Kaltes Ufer' }).click()
    await expect(page.getByLabel('Phone')).toHaveValue('0171 39200 41')
    await expect(page.getByRole('grid', { name: 'Crew' }).getByRole('row', { name: /Bosse/ })).toHaveCount(1)
    // The next round loads a new page, so the crew has to be saved before it starts.
    await expect(page.getByTestId('sync-status-badge')).toContainText('Saved')
  }
})

test('a crew is put together from contacts, day by day, and nobody stands there twice', async ({ page }) => {
  // The names differ in capitals alone, while one row has the phone and the other the email.
  // Together they describe one person.
  const crew = [
    { id: 'a', name: 'Nuri Aydin', phone: '0171 3920035', role: '1st AC' },
    { id: 'b', name: 'nuri aydin', email: 'nuri@kelvora.example' },
  ]
  await seedState(page, { version: 253, contacts: samplePeople(), projects: [{ ...sampleProject(), crew }] })
  await page.goto('/project/kaltes-ufer?tab=crew')
  const tab = page.locator('.workspace-page')
  const people = tab.getByRole('grid', { name: 'Crew' }).getByRole('row').filter({ hasText: /nuri/i })
  await tab.getByRole('button', { name: 'Merge' }).click()
  await expect(people).toHaveCount(1)
  await page.getByRole('button', { name: 'Undo' }).last().click()
  await expect(people).toHaveCount(2)
  // Merges once more after the undo, so the rest of the test goes on with one Nuri.
  await tab.getByRole('button', { name: 'Merge' }).click()

  await page.getByRole('button', { name: 'Add person' }).click()
  // Types to wherever the focus is, so adding a person has to put it into the search by itself.
  await page.keyboard.type('Bosse')
  await page.getByRole('option', { name: /Bosse Hinrichsen/ }).click()
  await expect(tab.getByLabel('Phone')).toHaveValue('0171 39200 41')
  await expectAccessible(page)
  await tab.getByRole('button', { name: 'More actions' }).click()
  await expect(page.getByRole('menuitem', { name: 'Show contact' })).toBeVisible()
  await page.keyboard.press('Escape')

  await page.setViewportSize({ width: 390, height: 844 })
  // At this width the details lie over the page as a dialog and have to be closed before the crew
  // row can be reached.
  await page.getByRole('dialog').getByRole('button', { name: 'Close' }).click()
  const call = tab.getByRole('link', { name: 'Call Bosse Hinrichsen' })
  // The link has the number without gaps, whereas the field shows it with them.
  await expect(call).toHaveAttribute('href', 'tel:01713920041')
  await page.setViewportSize({ width: 1280, height: 800 })

  // While the page changes its layout, the switch stands in both for a moment.
  await expect(tab.getByRole('radio', { name: 'Days' })).toHaveCount(1)
  await tab.getByRole('radio', { name: 'Days' }).click()
  // In the row one button at a time can be reached with Tab. The locator is looked up anew on each
  // use, so `day` means whichever day the arrow keys have moved to.
  const day = tab.getByRole('row', { name: /^Bosse/ }).locator('button[tabindex="0"]')
  await day.focus()
  await page.keyboard.press('Enter')
  await expect(day).toHaveAccessibleName(/Tentative$/)
  await page.keyboard.press('ArrowRight')
  // The neighbouring day is still confirmed. Had the arrow not moved on, the same locator would
  // read Tentative, which Enter has just set.
  await expect(day).toHaveAccessibleName(/Confirmed$/)
  await expect(day).toBeFocused()
  await expectAccessible(page)
})
