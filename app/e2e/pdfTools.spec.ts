/*
 * Walks through the PDF tools on a phone-sized touch screen: merging, splitting, signing, editing,
 * filling in forms and converting office files. Each test builds its input in memory, puts it into
 * the file input and works the page as a user would. Where a file is downloaded, its name or its
 * content is checked, the latter by loading it again with the PDF library. The merging and
 * converting tests go offline as soon as the service worker is ready.
 */
import { readFileSync } from 'node:fs'
import { PDFDocument } from '@cantoo/pdf-lib'
import { utils, write } from '@e965/xlsx'
import { makeDocx, paragraph } from '../src/data/pdf-tools/testing/testDocx'
import { makePresentation, shape, slide } from '../src/data/pdf-tools/testing/testPptx'
import { expectAccessible } from './support/expectAccessible'
import { sign } from './support/sign'
import { expect, test } from './support/test'
import { waitForServiceWorker } from './support/waitForServiceWorker'

test.use({ serviceWorkers: 'allow', viewport: { width: 390, height: 844 }, hasTouch: true })

test.beforeEach(({ page }) =>
  page.addInitScript(() => {
    Reflect.deleteProperty(window, 'showSaveFilePicker')
    // The method is inherited, so deleting it from navigator itself would leave it in place. With
    // sharing and the save dialog both gone, the Download button ends in a download event.
    Reflect.deleteProperty(Navigator.prototype, 'canShare')
  }),
)

async function makeFile(name: string, pageCount: number) {
  const document = await PDFDocument.create()
  // Each page carries the file's name and its own number, so page 2 of Day 1 reads "Day 1 2".
  for (let page = 1; page <= pageCount; page++) document.addPage().drawText(`${name} ${page}`)
  return { name: `${name}.pdf`, mimeType: 'application/pdf', buffer: Buffer.from(await document.save()) }
}

test('call sheets are merged on a phone without a network, and the result goes on to another tool', async ({
  page,
  context,
}) => {
  await page.goto('/pdf-tools')
  await waitForServiceWorker(page)
  await context.setOffline(true)
  await expectAccessible(page)
  await page.getByRole('button', { name: 'More', exact: true }).first().click()
  await expect(page.getByRole('menuitem', { name: 'Workflows' })).toBeVisible()
  await page.keyboard.press('Escape')
  // A German word finds the tool although the labels are English, so the search covers more than
  // the visible names.
  await page.getByRole('searchbox', { name: 'What do you want to do?' }).fill('verbinden')
  await page.getByRole('link', { name: /^Merge PDF/ }).click()

  const files = [await makeFile('Day 1', 3), await makeFile('Day 2', 2)]
  // The label can match more than the input, and setInputFiles needs the input itself.
  await page.getByLabel('Choose files').and(page.locator('input')).setInputFiles(files)
  await page.getByRole('button', { name: 'Pages of Day 1' }).click()
  // The pages start out chosen, so this click takes page 2 away. 2 of 3 are left, and with the 2
  // pages of Day 2 the result has 4.
  await page.getByRole('button', { name: 'Page 2 of 3' }).click()
  await expect(page.getByText('2 of 3 pages')).toBeVisible()
  await expectAccessible(page)
  await page.getByRole('textbox', { name: 'File name' }).fill('Both days')
  await page.getByRole('button', { name: 'Merge 2 files' }).click()
  await expect(page.getByText(/^4 pages/)).toBeVisible()
  await expectAccessible(page)
  const [download] = await Promise.all([
    page.waitForEvent('download'),
    page.getByRole('button', { name: 'Download' }).click(),
  ])
  expect(download.suggestedFilename()).toBe('Both days.pdf')
  expect((await PDFDocument.load(readFileSync(await download.path()))).getPageCount()).toBe(4)

  await page.getByRole('button', { name: 'Use in another tool' }).click()
  await page.getByRole('link', { name: 'Split PDF' }).click()
  await page.getByRole('button', { name: 'Split file' }).click()
  // The 4 merged pages come apart into one file each.
  await expect(page.getByText(/^4 files/)).toBeVisible()
})

test('a deal memo is signed with a finger, on its line', async ({ page }) => {
  await page.goto('/pdf-tools/sign-pdf')
  await page
    .getByLabel('Choose file')
    .and(page.locator('input'))
    .setInputFiles(await makeFile('Signature', 2))
  await sign(page, 'Signature')
  await expect(page.getByRole('button', { name: 'Signature', exact: true })).toBeVisible()
  await expectAccessible(page)
  await page.getByRole('button', { name: 'Sign', exact: true }).click()
  const [download] = await Promise.all([
    page.waitForEvent('download'),
    page.getByRole('button', { name: 'Download' }).click(),
  ])
  const pages = (await PDFDocument.load(readFileSync(await download.path()))).getPages()
  // Drawn text needs a font but no XObject, while a placed picture is one. Counting them per page
  // gives 0 for the first and 1 for the second, so the signature is on the last page and on no
  // other.
  const pictures = pages.map(({ node }) => node.normalizedEntries().XObject.keys().length)
  expect(pictures).toEqual([0, 1])
})

test('marks are taken back and brought back, and leaving asks for them', async ({ page }) => {
  await page.goto('/pdf-tools/edit-pdf')
  await page
    .getByLabel('Choose file')
    .and(page.locator('input'))
    .setInputFiles(await makeFile('Script', 1))
  await page.getByRole('button', { name: 'Text', exact: true }).click()
  await page.getByRole('textbox', { name: 'Text' }).fill('Łódź')
  const mark = page.getByRole('button', { name: 'Łódź', exact: true })
  await mark.press('Control+z')
  // One undo takes back the typed text and leaves the mark, which can still be removed. Redo then
  // brings the text back.
  await expect(page.getByRole('button', { name: 'Remove Text' })).toBeVisible()
  await page.getByRole('button', { name: 'Redo' }).click()
  await expect(mark).toBeVisible()
  await expectAccessible(page)
  // A link inside the application and the browser's back button are different ways out, and both
  // have to ask. They are kept as functions because a bare click() would start while the list is
  // being built.
  for (const leave of [() => page.getByRole('link', { name: 'Dashboard' }).click(), () => page.goBack()]) {
    await leave()
    await page.getByRole('button', { name: 'Keep editing' }).click()
  }
  await page.getByRole('button', { name: 'Save changes' }).click()
  await expect(page.getByRole('heading', { name: 'Script edited.pdf' })).toBeVisible()
  await page.getByRole('button', { name: 'Change something' }).click()
  // Saving does not end the question: back in the editor, leaving asks again, and Discard lets the
  // page go.
  await page.goBack()
  await page.getByRole('button', { name: 'Discard' }).click()
  await expect(page).toHaveURL(/\/pdf-tools$/)
})

test('a form is filled in by keyboard alone', async ({ page }) => {
  const document = await PDFDocument.create()
  document.getForm().createTextField('name').addToPage(document.addPage())
  // PDF heights count from the bottom edge, so y 200 puts the box above the text field, which was
  // created first. The Tab below goes from the box to the field, down the page and against the
  // order of creation.
  document.getForm().createCheckBox('vegan').addToPage(document.getPage(0), { y: 200 })
  const buffer = Buffer.from(await document.save())
  await page.goto('/pdf-tools/form-filler')
  await page
    .getByLabel('Choose file')
    .and(page.locator('input'))
    .setInputFiles({ name: 'Crew.pdf', mimeType: 'application/pdf', buffer })
  await page.getByRole('checkbox', { name: 'vegan' }).focus()
  await page.keyboard.press('Space')
  await page.keyboard.press('Tab')
  await page.keyboard.type('Groß')
  await expectAccessible(page)
  await page.getByRole('button', { name: 'Save form' }).press('Enter')
  const [download] = await Promise.all([
    page.waitForEvent('download'),
    page.getByRole('button', { name: 'Download' }).press('Enter'),
  ])
  const form = (await PDFDocument.load(readFileSync(await download.path()))).getForm()
  expect([form.getTextField('name').getText(), form.getCheckBox('vegan').isChecked()]).toEqual(['Groß', true])
})

test('a contract, a budget and a moodboard become PDFs without a network, and no other host hears of it', async ({
  page,
  context,
}) => {
  const hosts = new Set<string>()
  // Set up before the first goto, so that the requests of the first load are counted too.
  context.on('request', (request) => hosts.add(new URL(request.url()).host))
  await page.goto('/pdf-tools/word-to-pdf')
  await waitForServiceWorker(page)
  await context.setOffline(true)
  const contract = makeDocx(`${paragraph('Fee: 650 €')}${paragraph('Vertreten durch 山田')}`)
  // The empty type leaves it to the name to tell what a file is, and Contract.DOCX does so in
  // capitals.
  const choose = (name: string, buffer: Buffer) =>
    page.locator('.pdf-tool input[type=file]').setInputFiles({ name, mimeType: '', buffer })
  // A DOCX is a ZIP archive with its directory at the end, so its first 300 bytes can't be
  // unpacked.
  await choose('Cut.docx', Buffer.from(await contract.arrayBuffer()).subarray(0, 300))
  await expect(page.getByText('Cut.docx is damaged. Fetch it again where it came from.')).toBeVisible()
  await expectAccessible(page)

  await choose('Contract.DOCX', Buffer.from(await contract.arrayBuffer()))
  await expect(page.getByText(/^1 page, .* Asian signs are missing/)).toBeVisible()
  await expectAccessible(page)
  const [download] = await Promise.all([
    page.waitForEvent('download'),
    page.getByRole('button', { name: 'Download' }).click(),
  ])
  expect(download.suggestedFilename()).toBe('Contract.pdf')

  const book = utils.book_new(utils.aoa_to_sheet([['Crane', 890]]), 'Budget')
  const moodboard = makePresentation([slide(shape('Night')), slide(shape('Dawn'))])
  for (const [slug, name, buffer, pages] of [
    ['excel-to-pdf', 'Budget.xlsx', write(book, { type: 'buffer' }), /^1 page/],
    ['pptx-to-pdf', 'Moodboard.pptx', Buffer.from(await moodboard.arrayBuffer()), /^2 pages/],
  ] as const) {
    await page.goto(`/pdf-tools/${slug}`)
    await choose(name, buffer)
    await expect(page.getByText(pages)).toBeVisible()
    await expectAccessible(page)
  }
  // Addresses such as blob: and data: have an empty host and need no network, so they are left out
  // along with the page's own host.
  expect([...hosts].filter((host) => host && host !== new URL(page.url()).host)).toEqual([])
})
