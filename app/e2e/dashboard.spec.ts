/*
 * Tries the project board with the keyboard, the mouse and a thumb, on boards from empty to 200
 * projects. Most tests fill the storage with a number of sample projects, open the board and then
 * compare the titles on the cards, in their order. Changes are often checked again after a reload
 * or on another page, to show that they were kept. The last test goes without sample data, as it
 * is about the very first visit.
 */
import { sampleState } from '../test/sampleState'
import { expectAccessible } from './support/expectAccessible'
import { seedState } from './support/seed'
import { expect, type Page, test } from './support/test'

/**
 * The state is seeded before the page loads, so the board finds it at once. Waiting for the mark
 * on the html element keeps the first keys and clicks from coming before the page can take them.
 */
async function openWith(page: Page, projects: number, path = '/') {
  await seedState(page, sampleState(projects))
  await page.goto(path)
  await expect(page.locator('html[data-mounted="true"]')).toBeVisible()
}

/** Waits until the board shows these projects, in this order. */
const expectProjects = (page: Page, names: string[]) =>
  expect(page.locator('.project-card h2')).toHaveText(names)

test('a new user makes a first project with one key and finds it again', async ({ page }) => {
  await openWith(page, 0)
  await expectAccessible(page)
  await page.getByRole('button', { name: 'New Project' }).focus()
  await page.keyboard.press('Enter')
  await expect(page.getByLabel('Name')).toBeFocused()
  await expectAccessible(page)
  // Enter confirms the dialog with its name untouched, which is why the project is called Untitled
  // project further down.
  await page.keyboard.press('Enter')
  await page.keyboard.type('venice') // without waiting for the page
  await expect(page).toHaveURL(/\/project\/[\w-]+\?tab=camera-package$/)
  await expect(page.getByRole('combobox', { name: 'Camera', exact: true })).toHaveValue('venice')

  await page.goBack()
  await expect(page).toHaveURL(/\/$/)
  // Going back must not open the dialog for a new project again.
  await expect(page.getByRole('dialog')).toHaveCount(0)
  await expectProjects(page, ['Untitled project'])
  await page.reload()
  await expectProjects(page, ['Untitled project'])
})

test('200 projects are found, selected, archived, deleted and brought back by keyboard', async ({ page }) => {
  await openWith(page, 200)
  await expect(page.locator('.project-card')).toHaveCount(200)

  await page.getByRole('searchbox').fill('lastenrad 3')
  await expect(page.locator('.project-card').first()).toContainText('Volta Lastenrad 3')
  // The hits are read once, and the later counts start from them. With 20 hits, 18 are left after
  // archiving two, 17 after deleting one, and 18 again after Undo.
  const found = await page.locator('.project-card h2').allTextContents()
  await page.locator('.project-card h2 a').first().focus()
  // The selection grows from the first card to three and shrinks to two, so the first two hits are
  // archived.
  await page.keyboard.press('Shift+ArrowRight')
  await page.keyboard.press('Shift+ArrowRight')
  await page.keyboard.press('Shift+ArrowLeft') // gives the third one back
  await page.getByRole('toolbar').getByRole('button', { name: 'Archive' }).press('Enter')
  await expect(page.locator('.project-card')).toHaveCount(found.length - 2)

  await expect(page.locator('.project-card h2 a:focus')).toBeVisible() // that of the next card
  // No card is clicked in between: the key works on the card that got the focus after archiving.
  // The first press merely asks, and the second one deletes.
  await page.keyboard.press('Delete')
  await expect(page.getByText('Press Delete again')).toBeVisible()
  await page.keyboard.press('Delete')
  await expect(page.locator('.project-card')).toHaveCount(found.length - 3)
  await page.getByRole('button', { name: 'Undo' }).last().click()
  await expect(page.locator('.project-card')).toHaveCount(found.length - 2)

  await page.getByRole('radio', { name: /^Active/ }).focus()
  // In a group of radio buttons the arrow key moves on to the next choice, here from the active
  // projects to the archived ones.
  await page.keyboard.press('ArrowRight')
  await expect(page).toHaveURL(/\/archived$/)
  await expectProjects(page, found.slice(0, 2))
})

test('deleting for good asks first and leaves the other projects', async ({ page }) => {
  await openWith(page, 2)
  await page.getByRole('button', { name: 'Actions for Kaltes Ufer' }).click()
  await page.getByRole('menuitem', { name: 'Delete' }).click()
  // The menu asks by changing its entry to a question, and only this second click moves the
  // project to the trash.
  await page.getByRole('menuitem', { name: 'Delete?' }).click()
  await page.getByRole('radio', { name: /^Trash/ }).click()
  await expectAccessible(page)
  await page.getByRole('button', { name: 'Delete Kaltes Ufer permanently' }).click()
  await page.getByRole('alertdialog').getByRole('button', { name: 'Delete permanently' }).click()
  await expect(page.getByText('The trash is empty')).toBeVisible()
  await expect(page.getByRole('alertdialog')).toHaveCount(0)
  await page.goto('/')
  // Of the two sample projects the other one is still there.
  await expectProjects(page, ['Volta Lastenrad'])
})

test('a project is dragged into a folder, and others into order', async ({ page }) => {
  await openWith(page, 4)
  await page.getByRole('button', { name: 'Actions for Kaltes Ufer' }).click()
  await page.getByRole('menuitem', { name: 'Move to folder' }).press('ArrowRight')
  await page.getByRole('menuitem', { name: 'New folder' }).click()
  await page.getByLabel('Name').fill('Serien')
  await page.keyboard.press('Enter')
  const folder = page.getByRole('button', { name: /^Serien/ })
  // The name of the folder and the number of its projects have no space between them in the text,
  // so Serien with one project reads Serien1.
  await expect(folder).toHaveText('Serien1')

  const card = (name: string) => page.locator('.project-card').filter({ hasText: name })
  await card('Grünspan').dragTo(folder)
  await expect(folder).toHaveText('Serien2')
  // Dropped on another card, the project takes the place before it. The two projects in the folder
  // no longer show on the board.
  await card('Volta').dragTo(card('Brot und Beton'))
  await expectProjects(page, ['Volta Lastenrad', 'Brot und Beton'])
  await expect(page.getByRole('button', { name: 'My order' })).toBeVisible()

  // After the reload the folder must still hold both, the one moved by the menu and the one
  // dragged.
  await page.reload()
  await folder.click()
  await expectProjects(page, ['Grünspan, Musikvideo', 'Kaltes Ufer'])
})

test('a template starts the next project with the same gear', async ({ page }) => {
  await openWith(page, 1)
  await page.getByRole('button', { name: 'Actions for Kaltes Ufer' }).click()
  await page.getByRole('menuitem', { name: 'Save as template' }).click()
  await expect(page.getByLabel('Name')).toBeFocused()
  await page.keyboard.press('Enter')
  await page.getByRole('link', { name: 'Templates' }).click()
  await expectAccessible(page)
  await page.getByRole('button', { name: 'New project' }).click()
  await page.getByLabel('Name').fill('Warme Küste')
  await page.keyboard.press('Enter')
  await expect(page).toHaveURL(/\/project\//)
  await page.goto('/')
  // Finds the value right after the label Items on a card. The two texts are compared with each
  // other, so the test need not know how many items the sample project has.
  const items = (name: string) =>
    page.locator('.project-card').filter({ hasText: name }).locator('dt:text-is("Items") + dd').textContent()
  expect(await items('Warme Küste')).toBe(await items('Kaltes Ufer'))
})

test.describe('on a German phone', () => {
  // These settings hold for the tests in this group alone.
  test.use({ locale: 'de-DE', viewport: { width: 390, height: 844 }, hasTouch: true, isMobile: true })

  test('everything is in reach of a thumb', async ({ page }) => {
    await openWith(page, 9)
    await expectAccessible(page)
    await page.getByRole('button', { name: 'Aktionen für Brot und Beton', exact: true }).tap()
    await page.getByRole('menuitem', { name: 'Auswählen' }).tap()
    await page.getByRole('link', { name: 'Die Fährfrau', exact: true }).tap() // adds it, opens nothing
    const bar = page.getByRole('toolbar')
    // The first project was selected by the menu and the second by the tap on its link.
    await expect(bar).toContainText('2 ausgewählt')
    await bar.getByRole('button', { name: 'Archivieren' }).tap()
    await expect(page.getByText('2 Projekte archiviert')).toBeVisible()
    await page.getByRole('button', { name: 'Sortieren und filtern' }).tap()
    await page.getByRole('menuitemcheckbox', { name: /^Archiviert/ }).tap()
    await expectProjects(page, ['Brot und Beton', 'Die Fährfrau'])
  })
})

test('nothing moves under the pointer of somebody new', async ({ page }) => {
  // Nothing is seeded here, so the board is empty, as on a first visit.
  await page.goto('/')
  const create = page.locator('.ui-empty').getByRole('button', { name: 'New Project' })
  // The button is measured before the offer of a tour is waited for, and again once its picture is
  // there. The same place and size show that the late arrival pushed nothing aside.
  const before = await create.boundingBox()
  await expect(page.locator('.tour-offer svg')).toBeVisible()
  expect(await create.boundingBox()).toEqual(before)
})
