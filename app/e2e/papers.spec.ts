/*
 * Runs a sample project through its papers in a real browser: customs list, rental checklist,
 * stored documents, a reminder, a backup and an account's second device. Tests that start with
 * openProject seed the state and cut the network, so what they show afterwards comes from the
 * service worker and the browser's own storage. Files leave the page through download and are read
 * back as ZIP, PDF or text, so the checks look at content. The account test keeps its network,
 * because its two devices have to exchange data.
 */
import { readFile } from 'node:fs/promises'
import { unzipSync } from 'fflate'
import { sampleState } from '../test/sampleState'
import { createAccount } from './support/account'
import { expectAccessible } from './support/expectAccessible'
import { arrive } from './support/people'
import { readPdf } from './support/readPdf'
import { seedState } from './support/seed'
import { type Download, expect, type Page, test } from './support/test'
import { waitForServiceWorker } from './support/waitForServiceWorker'

// openProject waits for a service worker and then loads a page offline, which fails where workers
// are blocked.
test.use({ serviceWorkers: 'allow' })

const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name }).first()
const openTab = (page: Page, name: string) => page.getByRole('tab', { name }).click()

async function download(page: Page, start: () => Promise<void>): Promise<Download> {
  // Listen first, then click: an event fired before anyone waits for it is lost. The promise stays
  // pending until start is through.
  const file = page.waitForEvent('download')
  await start()
  return file
}

/** Without an account, and without a network from here on. */
async function openProject(page: Page, tab: string) {
  // Without this function the page can't open the native save dialog, which a test can't operate,
  // so a saved file arrives as a download event. An init script runs before the page's own scripts
  // on each load, reloads included.
  await page.addInitScript(() => Reflect.deleteProperty(window, 'showSaveFilePicker'))
  await seedState(page, sampleState(1))
  await page.goto('/')
  await waitForServiceWorker(page)
  // The first visit has to be online so that the worker gets installed. With the steps swapped,
  // the goto below would find nobody to answer it.
  await page.context().setOffline(true)
  await page.goto(`/project/kaltes-ufer?tab=${tab}`)
}

async function addPaper(page: Page, name: string, mimeType: string, buffer: Buffer, refused: string[] = []) {
  await button(page, 'Add document').click()
  // The files share one type and one content and differ by name alone. Film.mov is sent as
  // image/png with the bytes of Broken.png, so its refusal rests on the name.
  const files = [name, ...refused].map((each) => ({ name: each, mimeType, buffer }))
  await page.getByRole('dialog').locator('input[type=file]').setInputFiles(files)
  await expect(page.getByText(name)).toBeVisible()
  for (const each of refused) await expect(page.getByText(`${each} can’t be used here`)).toBeVisible()
}
const addScript = (page: Page) => addPaper(page, 'Script.txt', 'text/plain', Buffer.from('Night. The ferry.'))

async function readScript(page: Page): Promise<string> {
  await button(page, 'Actions for Script.txt').click()
  const stored = await download(page, () => page.getByRole('menuitem', { name: 'Download' }).click())
  return readFile(await stored.path(), 'utf8')
}

test('gear is declared for customs: what stays at home is on no paper', async ({ page }) => {
  await openProject(page, 'carnet')
  await page.getByText('RED KOMODO-X 6K').click()
  const dialog = page.getByRole('dialog')
  await dialog.getByLabel('Value (€)').fill('7500')
  await dialog.getByLabel('Weight (kg)').fill('1.3')
  await expectAccessible(page)
  await dialog.getByRole('button', { name: 'Save' }).click()
  await page.getByRole('checkbox', { name: 'ARRI ALEXA Mini LF travels' }).uncheck()
  await expect(page.getByText('7,500 €').last()).toBeVisible()
  await expectAccessible(page)

  const archive = await download(page, () => button(page, 'Export carnet files').click())
  const files = unzipSync(await readFile(await archive.path()))
  const [, first] = new TextDecoder().decode(files['Warenliste.csv']).split('\n')
  // 1.3 as typed becomes 1,3 in the list, where semicolons part the columns, and 7500 has no
  // thousands separator although the page shows 7,500. The element skipped above is the header
  // line.
  expect(first).toBe('1;1;RED KOMODO-X 6K;1,3;kg;7500;;;;')
  expect(Object.keys(files)).toContain('Waren/001_RED KOMODO-X 6K.txt')
})

test('a shoot is prepared, and what does not come back is named on every tab', async ({ page }) => {
  await openProject(page, 'rental')
  await button(page, 'Choose a template').click()
  await page.getByRole('dialog').getByRole('button', { name: 'Use' }).first().click()
  await page.getByRole('checkbox', { name: /^Same firmware/ }).check()
  await expect(page.getByText('1 of 13')).toBeVisible()
  await expectAccessible(page)
  const paper = await download(page, () => button(page, 'Export checklist').click())
  expect(await readPdf(paper)).toContain('Same firmware')

  await openTab(page, 'Budget')
  const row = page.getByRole('listitem').filter({ hasText: 'ARRI Hi-5' })
  await row.getByRole('button', { name: 'Missing' }).click()
  await button(page, 'Finalize return').click()
  // Page and confirmation both have a button of this name, so the second click is scoped to the
  // alert dialog.
  await page.getByRole('alertdialog').getByRole('button', { name: 'Finalize return' }).click()
  await expectAccessible(page)
  await openTab(page, 'Gear List')
  await page.getByRole('link', { name: '1 missing' }).click()
  await expect(page.getByText('Day 1')).toBeVisible()
})

test('papers lie with the project, and the briefing shows its cameras', async ({ page }) => {
  await openProject(page, 'documents')
  await addScript(page)
  await addPaper(page, 'Broken.png', 'image/png', Buffer.from('no picture'), ['Film.mov'])
  await addPaper(page, 'Pier.png', 'image/png', await page.screenshot())
  // The network is still off, so the papers have to come out of the browser's storage.
  await page.reload()
  expect(await readScript(page)).toBe('Night. The ferry.')
  // A list of whole ones would fill the memory of a phone.
  const picture = button(page, /^Pier/).locator('img')
  // naturalWidth is 0 until the picture has loaded, hence the poll.
  await expect.poll(() => picture.evaluate((image: HTMLImageElement) => image.naturalWidth)).toBe(240)
  // Checked after the picture of Pier.png has loaded, as a count of 0 would pass at once on a list
  // still being drawn.
  await expect(button(page, /^Broken/).locator('img')).toHaveCount(0)
  await expectAccessible(page)

  await page.keyboard.press('Control+e')
  const dialog = page.getByRole('dialog')
  await dialog.getByText('Briefing', { exact: true }).click()
  await expect(dialog.getByRole('button', { name: 'Export PDF' })).toBeEnabled()
  const briefing = await download(page, () => dialog.getByRole('button', { name: 'Export PDF' }).click())
  expect(await readPdf(briefing)).toContain('RED KOMODO-X 6K')
})

test('gear that is missing for a week waits behind the bell, once', async ({ page }) => {
  const state = sampleState(1)
  const item = state.projects?.[0]?.categories.flatMap(({ items }) => items)[0]
  // The checklist names a piece by item id and assignment id: item a with assignment b becomes
  // a:b.
  const row = `${item?.id}:${item?.providerAssignments?.[0]?.id}`
  await seedState(page, state)
  await page.evaluate((id) => {
    // 6 × 86,400,000 ms puts the return six days before now, whatever day the test runs.
    const finalizedAt = new Date(Date.now() - 6 * 86_400_000).toISOString()
    const list = { items: [{ id, condition: 'missing' }], isFinalized: true, finalizedAt }
    // Stored before the next goto, so the application finds it when it starts.
    localStorage.setItem('kvr:rental-return-checklist-kaltes-ufer', JSON.stringify(list))
  }, row)
  await page.goto('/')
  const bell = page.getByRole('button', { name: 'Notifications, 1 unread' })
  await expect(bell).toBeVisible()
  await page.reload()
  await bell.click()
  await expectAccessible(page)
  await page.getByRole('dialog').getByText('Gear not returned').click()
  await expect(page).toHaveURL(/tab=budget/)
  // The locator carries the count in its name, so it stops matching once nothing is unread. The
  // bell itself may stay.
  await expect(bell).toBeHidden()
})

test('a backup brings checklists and papers to another device', async ({ page, browser }) => {
  const viewport = { width: 1440, height: 900 } // All tabs are in view.
  await page.setViewportSize(viewport)
  await openProject(page, 'documents')
  await addScript(page)
  await openTab(page, 'Rental')
  await button(page, 'Choose a template').click()
  await page.getByRole('dialog').getByRole('button', { name: 'Use' }).first().click()
  await page.getByRole('checkbox', { name: /^Same firmware/ }).check()
  await openTab(page, 'Budget')
  const row = (of: Page) => of.getByRole('listitem').filter({ hasText: 'ARRI Hi-5' })
  await row(page).getByRole('button', { name: 'Missing' }).click()
  await page.goto('/settings?section=backup')
  const backup = await download(page, () => button(page, 'Save backup').click())

  // A page from browser.newPage has a context of its own: empty storage, a working network and
  // none of the init scripts above. What it shows of the project comes from the backup.
  const other = await browser.newPage({ viewport })
  await other.addInitScript(() => Reflect.deleteProperty(window, 'showSaveFilePicker'))
  await other.goto('/settings?section=backup')
  await other.getByLabel('Import a backup').setInputFiles(await backup.path())
  await other.getByRole('dialog').getByRole('button', { name: 'Import' }).click()
  await expect(other.getByText('Backup imported')).toBeVisible()
  await other.goto('/project/kaltes-ufer?tab=documents')
  expect(await readScript(other)).toBe('Night. The ferry.')
  await openTab(other, 'Rental')
  await expect(other.getByRole('checkbox', { name: /^Same firmware/ })).toBeChecked()
  await openTab(other, 'Budget')
  await expect(row(other).getByRole('button', { name: 'Missing' })).toHaveAttribute('aria-pressed', 'true')
})

test('a paper opens on all devices of an account', async ({ browser, baseURL }) => {
  // Not awaited here, so the account is made while the project is. The sign-in below and arrive
  // take up the same promise.
  const account = createAccount(new URL(baseURL ?? '').origin)
  const first = await browser.newPage({ serviceWorkers: 'block' })
  await first.goto('/')
  await first.getByRole('button', { name: 'New Project' }).click()
  await first.getByRole('dialog').getByLabel('Name').fill('Winterlicht')
  await first.getByRole('button', { name: 'Create project' }).click()
  await first.waitForURL(/\/project\//)
  const papers = `${new URL(first.url()).pathname}?tab=documents`
  await first.goto(papers)
  await addScript(first)
  // Signing in after project and paper exist means that local work has to be carried over to the
  // account.
  await (await account).signIn(first.context())
  await first.reload()
  // Without this wait the second device could look before the paper has been uploaded.
  await expect(first.locator('.document-row').getByRole('img', { name: 'Synced' })).toBeVisible()

  const { page: second } = await arrive(browser, baseURL, account)
  await second.goto('/')
  await expect(second.getByRole('heading', { name: 'Winterlicht' })).toBeVisible()
  await second.goto(papers)
  expect(await readScript(second)).toBe('Night. The ferry.')
})
