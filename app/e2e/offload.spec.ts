import type { CopyJob } from '../src/data/offloads'
import { manyCopiedCards } from '../test/copiedCards'
import { sampleState } from '../test/sampleState'
import { createAccount } from './support/account'
import { expectAccessible } from './support/expectAccessible'
import { arrive } from './support/people'
import { readPdf } from './support/readPdf'
import { seedState } from './support/seed'
import { expect, type Page, test } from './support/test'

/** Folders of the browser's own file system stand for card and drives: no picker can be driven. */
async function plugIn(page: Page, names: readonly string[]) {
  await page.evaluate(async (wanted) => {
    const root = await navigator.storage.getDirectory()
    const folders = await Promise.all(wanted.map((name) => root.getDirectoryHandle(name, { create: true })))
    Object.assign(window, { showDirectoryPicker: async () => folders.shift() })
  }, names)
}

const write = (page: Page, folder: string, name: string, text: string) =>
  page.evaluate(
    async (file) => {
      const root = await navigator.storage.getDirectory()
      const card = await root.getDirectoryHandle(file.folder, { create: true })
      const writer = await (await card.getFileHandle(file.name, { create: true })).createWritable()
      await writer.write(file.text)
      await writer.close()
    },
    { folder, name, text },
  )

/** A new production with a day of two cards, up to where its drives are chosen. */
async function beginDay(page: Page) {
  await page.goto('/data-management')
  await write(page, 'A_0001', 'A001C001.mov', 'clip')
  await page.getByRole('button', { name: 'Copy card' }).click()
  await page.getByPlaceholder('Another production').fill("Who's There?")
  await page.getByRole('button', { name: 'Add', exact: true }).click()
  await page.getByRole('button', { name: 'Start day 1' }).click()
  await page.getByRole('button', { name: 'Add camera' }).click()
  await page.getByRole('dialog').getByLabel('Camera').fill('ALEXA Mini LF')
  await page.getByRole('dialog').getByRole('button', { name: 'Save' }).click()
  await page.getByTestId('dm-cards-add-A').click() // The camera has brought its first one.
  await expectAccessible(page)
  await page.getByRole('button', { name: 'Choose drives' }).click()
}

async function chooseDrives(page: Page) {
  await plugIn(page, ['Shuttle', 'Archive', 'A_0001'])
  await page.getByRole('button', { name: 'Choose a drive' }).click()
  await page.getByRole('button', { name: 'Add a drive' }).click()
  await expect(page.getByText('Connected')).toHaveCount(2)
  await page.getByRole('button', { name: 'Next' }).click()
  await page.getByRole('button', { name: /^Create \d+ folders$/ }).click()
}

/** A new production whose first card lies on both drives. */
async function copyFirstCard(page: Page) {
  await beginDay(page)
  await chooseDrives(page)
  await page.getByRole('button', { name: 'Choose card' }).click()
  await page.getByRole('button', { name: 'Copy to 2 drives' }).click()
  await expect(page.getByRole('heading', { name: 'A001 can be formatted' })).toBeVisible()
}

test('a card is not safe once one of its two drives has broken', async ({ page }) => {
  await copyFirstCard(page)
  // Somebody erases the one, or plugs in another with its name.
  await page.evaluate(async () => {
    const root = await navigator.storage.getDirectory()
    const drive = await root.getDirectoryHandle('Shuttle')
    for await (const name of drive.keys()) await drive.removeEntry(name, { recursive: true })
  })
  await page.getByRole('button', { name: 'Drives' }).first().click()
  await expect(page.getByText('Not on Shuttle: A001', { exact: true })).toBeVisible()
  await page.getByRole('button', { name: 'Remove Shuttle' }).click()
  await page.getByRole('button', { name: 'Delete?' }).click()
  await expectAccessible(page)
  await page.getByRole('button', { name: 'Broken or lost' }).click()
  await page.goto('/data-management')
  await expect(page.getByText('One copy only').first()).toBeVisible()
})

test('a card goes to two drives, and the next day begins with their folders', async ({ page }) => {
  await copyFirstCard(page)
  await expectAccessible(page)

  // After a reload, what is known comes from the records and this device's journal.
  await page.goto('/data-management')
  await expect(page.getByRole('img', { name: 'Copied and read back' })).toHaveCount(2)
  await expectAccessible(page)
  // Words that unfold as the pointer arrives leave the button below it.
  const report = page.getByRole('button', { name: 'Daily report' })
  await report.hover()
  await expect(report.and(page.locator(':hover'))).toBeVisible()

  await page.getByRole('link', { name: 'History' }).click()
  await page.getByRole('searchbox').fill('shuttle')
  await page.getByRole('row', { name: 'A001' }).click()
  await expectAccessible(page)
  await page.getByRole('button', { name: 'Delete' }).click()
  await expect(page.getByRole('row', { name: 'A001' })).toHaveCount(0)
  await page.reload()
  await page.getByRole('button', { name: /^Trash/ }).click()
  await page.getByRole('row', { name: 'A001' }).click()
  await page.getByRole('button', { name: 'Restore' }).click()
  await page.getByRole('link', { name: 'Open the day' }).click()
  await page.getByRole('complementary', { name: 'Day 1' }).getByText('A001').click()
  await expect(page.getByRole('heading', { name: 'A001 can be formatted' })).toBeVisible()

  await page.getByRole('button', { name: /^Day/ }).first().click()
  await page.getByRole('button', { name: 'Another day' }).click()
  await page.getByLabel('Date').fill('2099-01-02')
  await page.getByRole('button', { name: 'Start day 2' }).click()
  await expect(page.getByText('Folders and drives are those of day 1.')).toBeVisible()
  for (const step of ['Folders', 'Review', 'Drives']) {
    await page.getByRole('button', { name: new RegExp(`^${step}`) }).click()
    await expectAccessible(page)
  }
  await page
    .getByRole('button', { name: /^Create/ })
    .first()
    .click()
  await page.getByRole('button', { name: /^Create \d+ folders$/ }).click()
  await expect(page.getByRole('heading', { name: 'A002' })).toBeVisible()
})

test('a card that stays in the reader never passes for the next one', async ({ page }) => {
  await copyFirstCard(page)

  await write(page, 'A_0002', 'A002C001.mov', 'another clip')
  await plugIn(page, ['A_0001'])
  await page.getByRole('button', { name: 'Next card' }).click()
  await page.getByRole('button', { name: 'Choose card' }).click()
  await expect(page.getByText(/^This is A001, copied at \d\d:\d\d$/)).toBeVisible()
  await expect(page.getByRole('button', { name: 'Copy to 2 drives' })).toBeDisabled()
  await expectAccessible(page)
  await page.getByRole('button', { name: 'Copy it all the same' }).click()
  await expect(page.getByRole('heading', { name: 'Has the same files as A001' })).toBeVisible()
  await page.goto('/data-management')
  await page.getByRole('row', { name: 'Has the same files as A001' }).getByRole('button').first().click()

  await plugIn(page, ['A_0002'])
  await page.getByRole('button', { name: 'Choose card and drives' }).click()
  await page.getByRole('button', { name: 'Choose card' }).click()
  await page.getByRole('button', { name: 'Copy to 2 drives' }).click()
  await expect(page.getByRole('heading', { name: 'A002 can be formatted' })).toBeVisible()

  // The camera goes on with it after lunch, and one drive has left.
  await write(page, 'A_0002', 'A002C002.mov', 'a clip of the afternoon')
  await plugIn(page, ['A_0002'])
  await page.getByRole('button', { name: 'Choose card and drives' }).click()
  await page.getByRole('button', { name: 'Choose card', exact: true }).click()
  await page.getByRole('checkbox', { name: /^Archive/ }).uncheck()
  await page.getByRole('button', { name: 'Copy to 1 drive' }).click()
  await expect(page.getByRole('heading', { name: 'Don’t format A002' })).toBeVisible()
  await expect(page.getByText('Archive is not complete.')).toBeVisible()
})

test('a card that comes back with the label of a copied one is a second card, in a folder of its own', async ({
  page,
}) => {
  await page.addInitScript(() => Reflect.deleteProperty(window, 'showSaveFilePicker'))
  await copyFirstCard(page)
  await write(page, 'A_0001', 'A001C001.mov', 'formatted, and filled anew')
  await plugIn(page, ['A_0001'])
  await page.getByRole('button', { name: 'Choose card and drives' }).click()
  await page.getByRole('button', { name: 'Choose card', exact: true }).click()
  await expect(page.getByText(/A001_2$/).first()).toBeVisible()
  await expectAccessible(page)
  await page.getByRole('button', { name: 'Copy to 2 drives' }).click()
  await expect(page.getByRole('heading', { name: 'A001 can be formatted' })).toBeVisible()
  await page.goto('/data-management')
  const returned = page.getByRole('row', { name: 'A001' })
  await expect(returned).toHaveCount(2)
  await expect(returned.getByRole('img', { name: 'Copied and read back' })).toHaveCount(4)
  const file = page.waitForEvent('download')
  await page.getByRole('button', { name: 'Daily report' }).click()
  expect(await readPdf(await file)).toContain('A001_2') // beside the label, which both have
})

test('a card is no longer safe once a check finds its copy damaged, and is mended from the card', async ({
  page,
}) => {
  await copyFirstCard(page)
  await page.evaluate(async () => {
    const find = async (folder: FileSystemDirectoryHandle): Promise<FileSystemFileHandle | undefined> => {
      for await (const entry of folder.values()) {
        const found = entry.kind === 'file' ? entry : await find(entry as FileSystemDirectoryHandle)
        if (found?.name === 'A001C001.mov') return found as FileSystemFileHandle
      }
    }
    const clip = await find(await (await navigator.storage.getDirectory()).getDirectoryHandle('Shuttle'))
    const writer = await clip?.createWritable()
    await writer?.write('clap') // in place of "clip"
    await writer?.close()
  })
  await page.goto('/data-management')
  await page.getByRole('link', { name: 'Verify a drive' }).click()
  await plugIn(page, ['Shuttle'])
  await page.getByRole('button', { name: 'Choose a card’s folder or a drive' }).click()
  await expect(page.getByText('Don’t format A001')).toBeVisible()
  await expectAccessible(page)
  await page.goto('/data-management')
  await page.getByRole('row', { name: 'A001' }).getByRole('button', { name: 'Go on copying' }).click()
  await page.getByRole('button', { name: 'Try it again' }).click()
  await expect(page.getByRole('heading', { name: 'A001 can be formatted' })).toBeVisible()
})

test('a copy to a drive that no longer answers can be paused and cancelled, and goes on later', async ({
  page,
}) => {
  const worker = /copy\.worker/
  await page.route(worker, async (route) => {
    const response = await route.fetch()
    const hangs = 'FileSystemWritableFileStream.prototype.write = () => new Promise(() => {});'
    await route.fulfill({ response, body: hangs + (await response.text()) })
  })
  await beginDay(page)
  await chooseDrives(page)
  await page.getByRole('button', { name: 'Choose card' }).click()
  await page.getByRole('button', { name: 'Copy to 2 drives' }).click()
  await expect(page.getByText(/^Copying, /)).toHaveCount(2)
  await page.getByRole('button', { name: 'Pause' }).click()
  await expect(page.getByText('Paused')).toBeVisible()
  await page.getByRole('button', { name: 'Cancel' }).click()
  await expect(page.getByRole('heading', { name: 'Don’t format A001' })).toBeVisible()
  await expect(page.getByText('The copy was canceled.')).toBeVisible()
  await expect(page.getByText('Nothing is lost: the card has every file.')).toBeVisible()

  await page.unroute(worker)
  await page.getByRole('button', { name: 'Go on' }).click()
  await expect(page.getByRole('heading', { name: 'A001 can be formatted' })).toBeVisible()
})

/** Stands in for the desktop shell: it names what is plugged in, and copies at once. */
function addShell() {
  const folders = new Set<string>()
  const volumes = ['A_0001', 'Shuttle', 'Archive'].map((name) => ({ path: `/Volumes/${name}`, name }))
  const copy = {
    version: 2,
    listVolumes: async () => volumes,
    async openFolder(path: string, create: boolean) {
      if (create) folders.add(path)
      return folders.has(path)
    },
    survey: async (path: string) => ({ files: path === '/Volumes/A_0001' ? 7 : 0, bytes: 70 }),
    async start({ id, cardLabel, folder, destinations }: CopyJob) {
      const done = { status: 'completed', stop: null, files: 7, bytes: 70, readyAt: Date.now() }
      const drives = destinations.map((drive) => ({
        ...drive,
        ...done,
        copied: 7,
        copiedBytes: 70,
        verifiedBytes: 70,
        awaits: null,
        verified: folders.has([drive.root, ...folder].join('/')) ? 7 : 0,
      }))
      const ended = { ...done, id, cardLabel, drives, problems: [], isPaused: false, startedAt: Date.now() }
      return { pause() {}, resume() {}, cancel() {}, ended: Promise.resolve(ended) }
    },
  }
  Object.assign(window, { kvrDesktopShell: { copy } })
}

test('the desktop shell offers what is plugged in, and copies by its paths', async ({ page }) => {
  await page.addInitScript(addShell)
  await beginDay(page)
  const choose = async (name: string) => {
    await expectAccessible(page)
    await page.getByRole('dialog').getByRole('button', { name }).click()
  }
  await page.getByRole('button', { name: 'Choose a drive' }).click()
  await choose('Shuttle')
  await page.getByRole('button', { name: 'Add a drive' }).click()
  await choose('Shuttle')
  await expect(page.getByText('That is on Shuttle already.')).toBeVisible()
  await page.getByRole('button', { name: 'Add a drive' }).click()
  await choose('Archive')
  await expect(page.getByText('Connected')).toHaveCount(2)
  await page.getByRole('button', { name: 'Next' }).click()
  await page.getByRole('button', { name: /^Create \d+ folders$/ }).click()
  await page.getByRole('button', { name: 'Choose card' }).click()
  await choose('A_0001')
  await expect(page.getByText('7 files, 70 B.')).toBeVisible()
  await page.getByRole('button', { name: 'Copy to 2 drives' }).click()
  await expect(page.getByRole('heading', { name: 'A001 can be formatted' })).toBeVisible()
})

test('another device sees what was copied, also what was deleted without a network', async ({
  browser,
  baseURL,
}) => {
  const account = createAccount(new URL(baseURL ?? '').origin)
  const { page: laptop } = await arrive(browser, baseURL, account)
  await seedState(laptop, { ...sampleState(1), ...manyCopiedCards(2, 1) })
  await laptop.goto('/data-management/history')
  const { page: phone } = await arrive(browser, baseURL, account)
  await phone.goto('/data-management/history')
  const rows = (page: Page) => page.getByRole('row').filter({ hasText: 'A00' })
  await expect(rows(phone)).toHaveCount(2)

  await laptop.context().setOffline(true)
  await rows(laptop).first().click()
  await laptop.getByRole('button', { name: 'Delete' }).click()
  await expect(rows(laptop)).toHaveCount(1)
  await laptop.context().setOffline(false)
  await expect(rows(phone)).toHaveCount(1)
})

test('the next card with the label of a copied one is not copied yet, and gets a folder of its own', async ({
  page,
}) => {
  await copyFirstCard(page)

  // Beside the second card, which waits, no third one is missing.
  await page.goto('/data-management')
  await page.getByRole('button', { name: 'Copy card' }).click()
  await expect(page.getByTestId('dm-cards-add-A')).toContainText('A003')
  await expect(page.getByRole('button', { name: 'Copy card' })).toBeVisible()
  await page.getByRole('button', { name: 'Remove A002' }).click()
  // Now every card is copied, so the blue button brings the next one, and doesn't lead back to the first.
  await page.getByRole('button', { name: 'Add card A002', exact: true }).click()
  for (const label of ['A001', 'A002']) await page.getByRole('button', { name: `Remove ${label}` }).click()
  await page.getByTestId('dm-cards-add-A').click()
  await page.goto('/data-management')
  await page.getByRole('button', { name: 'Copy', exact: true }).click()
  await expect(page.getByRole('heading', { name: 'A001' })).toBeVisible()
  await expect(page.getByText(/A001_2$/).first()).toBeVisible()
})
