/*
 * Checks the daily report of a project where several hands or copies meet. Two windows of one
 * browser write to the same report, a link shows it to a stranger until it is withdrawn, repeated
 * saves lie side by side on a drive, and two offline devices start it independently. The tests
 * that need a project seed the same state with one crew member, and open the report from the
 * project's own tab. In each, the point is that nothing written earlier or elsewhere gets lost.
 */
import { sampleProject, sampleState } from '../test/sampleState'
import { createAccount } from './support/account'
import { expectAccessible } from './support/expectAccessible'
import { arrive } from './support/people'
import { readPdf } from './support/readPdf'
import { seedState } from './support/seed'
import { expect, test } from './support/test'

const crew = [{ id: 'tilda', name: 'Tilda Arens', role: 'DoP' }]
/**
 * The project of the sample state is replaced by one with a known crew, so that the name can be
 * looked for on the page and in the PDF.
 */
const state = { ...sampleState(1), projects: [{ ...sampleProject(), crew }] }
const path = '/project/kaltes-ufer?tab=daily-report'

test('a report keeps the cards that another window adds while its notes are written', async ({
  page,
  context,
}) => {
  // Without the save picker the export becomes a download that the test can wait for.
  await page.addInitScript(() => Reflect.deleteProperty(window, 'showSaveFilePicker'))
  await seedState(page, state)
  await page.goto(path)
  await page.getByRole('button', { name: "Start today's report" }).click()
  const notes = page.getByLabel('Notes').last()
  await expect(notes).toBeFocused()
  await expect(page.getByText('Tilda Arens')).toBeVisible()
  await expectAccessible(page)

  // A second page of the same context shares its storage, as two windows of one browser do.
  const other = await context.newPage()
  await other.goto(page.url())
  await other.getByText('A001', { exact: true }).click()
  // The notes are typed key by key in two parts, and the card is added in between. A window that
  // wrote back its own old copy of the report would lose either the card or the notes.
  await notes.pressSequentially('Rain from 15:40.')
  await other.getByRole('button', { name: 'Add card' }).click()
  await other.getByLabel('Size').last().fill('512')
  await expectAccessible(other)
  await notes.pressSequentially(' Boom was wet.')
  await expect(page.getByText('A001, A002, 512 GB')).toBeVisible()
  await expect(page.locator('.report-totals')).toContainText('Camera cards1') // as on the paper
  await expect(other.getByLabel('Notes').last()).toHaveValue('Rain from 15:40. Boom was wet.')

  const file = page.waitForEvent('download')
  await page.getByRole('button', { name: 'Export PDF' }).click()
  // The same promise is awaited twice, here for the name and below for the content. Both get the
  // one download.
  expect((await file).suggestedFilename()).toMatch(/^Kaltes_Ufer_\d{6}_SDR\.pdf$/)
  const paper = await readPdf(await file)
  for (const text of ['A002', '512 GB', 'Boom was wet.', 'Tilda Arens']) expect(paper).toContain(text)

  // Undo takes back the last words typed in this window, and leaves the card that came from the
  // other one.
  await page.getByRole('button', { name: /^Undo/ }).click()
  await expect(notes).toHaveValue('Rain from 15:40.')
  await expect(page.getByText('A001, A002, 512 GB')).toBeVisible()
})

test('a sent report opens for whoever has its link, until it is withdrawn', async ({
  page,
  context,
  baseURL,
}) => {
  await (await createAccount(new URL(baseURL ?? '').origin)).signIn(context)
  await seedState(page, state)
  await page.goto(path)
  await page.getByRole('button', { name: "Start today's report" }).click()
  await page.getByRole('button', { name: 'Send…' }).click()
  const dialog = page.getByRole('dialog')
  await dialog.getByRole('button', { name: 'Make link' }).click()
  const link = await dialog.getByLabel('Link').inputValue()
  // The request is sent by the test process and not by the page, so it carries no cookies of the
  // signed-in browser. Each call asks the server anew.
  const asStranger = () => fetch(link)
  expect((await (await asStranger()).text()).slice(0, 5)).toBe('%PDF-')
  await expectAccessible(page)
  await page.keyboard.press('Escape')
  // The report changes after the link was made, which the dialog has to mention when it is opened
  // again.
  await page.getByLabel('Notes').last().fill('Rain')
  await page.getByRole('button', { name: 'Send…' }).click()
  await expect(dialog.getByText('It has changed since.')).toBeVisible()
  await dialog.getByRole('button', { name: 'Withdraw link' }).click()
  await expect(dialog.getByLabel('Link')).toHaveCount(0)
  // A refusal still counts as an answer for fetch, so the status is checked and no error is
  // expected.
  expect((await asStranger()).ok).toBe(false)
})

test('a report lies beside the cards of its day, and never takes the place of an older one', async ({
  page,
}) => {
  await seedState(page, state)
  await page.goto('/data-management')
  await page.getByRole('button', { name: 'Copy card' }).click()
  await page.getByRole('button', { name: 'Kaltes Ufer' }).click()
  await page.getByRole('button', { name: /^Start day/ }).click()
  await page.getByRole('button', { name: 'Choose drives' }).click()
  // A folder of the browser's own file system stands for the drive: no picker can be driven.
  await page.evaluate(async () => {
    const root = await navigator.storage.getDirectory()
    const drive = await root.getDirectoryHandle('Shuttle', { create: true })
    // The replaced picker is gone with the next page load. The drive is therefore chosen and
    // connected before the test moves on to the report.
    Object.assign(window, { showDirectoryPicker: async () => drive })
  })
  await page.getByRole('button', { name: 'Choose a drive' }).click()
  await expect(page.getByText('Connected')).toBeVisible()

  await page.goto(path)
  for (const _ of ['first', 'second']) {
    await page.locator('.tab-page').getByRole('button', { name: 'More' }).click()
    await page.getByRole('menuitem', { name: 'Save on the drives of the day' }).click()
    const news = page.getByText('Report saved on Shuttle')
    await expect(news).toBeVisible()
    // The message has to vanish before the next round, or the second save would be taken for done
    // on seeing the first one's message.
    await expect(news).toHaveCount(0)
  }
  const files = await page.evaluate(async () => {
    // Walks through the folders and returns the full path of each file. It starts with an empty
    // path above, so a file x.pdf in the folder Reports becomes /Reports/x.pdf.
    const list = async (folder: FileSystemDirectoryHandle, above: string): Promise<string[]> => {
      const found: string[] = []
      for await (const [name, entry] of folder.entries()) {
        found.push(
          ...(entry.kind === 'file' ? [`${above}/${name}`] : await list(entry as never, `${above}/${name}`)),
        )
      }
      return found
    }
    return list(await (await navigator.storage.getDirectory()).getDirectoryHandle('Shuttle'), '')
  })
  // Sorting makes the order certain: a dot comes before an underscore, so _SDR.pdf stands ahead of
  // _SDR_2.pdf. Two entries show that the second save left the first file alone.
  expect(files.sort()).toEqual([
    expect.stringMatching(/^\/Kaltes Ufer\/\d{6}_D\d+\/Reports\/Kaltes_Ufer_\d{6}_SDR\.pdf$/),
    expect.stringMatching(/_SDR_2\.pdf$/),
  ])
})

test('two devices without a network begin one report, which then has the notes of both', async ({
  browser,
  baseURL,
}) => {
  const account = createAccount(new URL(baseURL ?? '').origin)
  const { page: phone } = await arrive(browser, baseURL, account)
  await seedState(phone, state)
  await phone.goto(path)
  // The project must have left the phone before the laptop can find it.
  await expect(phone.locator('.ui-sync')).toContainText('Synced')
  const { page: laptop } = await arrive(browser, baseURL, account)
  await laptop.goto('/')
  await laptop
    .getByRole('link', { name: /Kaltes Ufer/ })
    .first()
    .click()
  await laptop.goto(path)
  const devices = [phone, laptop]
  // Both pages have to be loaded while there is still a network, as they could not be fetched from
  // the server afterwards.
  for (const device of devices)
    await expect(device.getByRole('button', { name: "Start today's report" })).toBeVisible()
  for (const device of devices) await device.context().setOffline(true)
  for (const [device, note] of [
    [phone, 'Rain'],
    [laptop, 'Lens 3 is soft'],
  ] as const) {
    await device.getByRole('button', { name: "Start today's report" }).click()
    await device.getByLabel('Notes').last().fill(note)
    // Tab leaves the field, so that the note is entered before the network returns.
    await device.keyboard.press('Tab')
  }
  for (const device of devices) await device.context().setOffline(false)
  for (const device of devices) {
    const notes = device.getByLabel('Notes').last()
    // Each note is looked for on its own, so the order in which the two are joined does not
    // matter.
    await expect(notes).toHaveValue(/Rain/)
    await expect(notes).toHaveValue(/Lens 3 is soft/)
  }
})
