/*
 * These tests put a fake phone shell into the page and check that files shared with the
 * application reach its inbox and stay there until they are used or deleted. A test adds files
 * through `press`, which stores them in an array on the test's side and then tells the page, and
 * the page fetches the list and marks entries as handled through the plugin object. Because that
 * array lives outside the browser, it outlasts a crashed page and can be given to the next one.
 * The shell has to be installed before `goto`, since its script runs at the start of a document.
 * The last test uses the same `press` for the back button and for opened addresses.
 */
import { sampleState } from '../test/sampleState'
import { createAccount } from './support/account'
import { expectAccessible } from './support/expectAccessible'
import { arrive } from './support/people'
import { seedState } from './support/seed'
import { expect, type Page, test } from './support/test'

interface ShellPage {
  press: (event: string, detail?: object) => Promise<void>
}

/**
 * `page.evaluate` takes a single argument, so name and detail travel as one tuple. It also waits
 * for the promise that `press` returns, so after a share the files are stored and the event is
 * out.
 */
const call = (page: Page, event: string, detail?: object) =>
  page.evaluate(([name, data]) => (window as unknown as ShellPage).press(name, data), [
    event,
    detail,
  ] as const)

/** Stands in for the phone around the page. It keeps `files` until the application has taken them. */
async function installShell(page: Page, files: string[] = []) {
  // Serves the addresses that `getReceived` hands out. The name is read back from the last
  // segment, so `Dispo%2015.pdf` becomes `Dispo 15.pdf`. A PDF gets a bare header as its content,
  // other files a line of text.
  await page.route('**/phone-files/*', async (route) => {
    const name = decodeURIComponent(route.request().url().split('/').at(-1) ?? '')
    await route.fulfill({ body: name.endsWith('.pdf') ? '%PDF-1.7' : `Content of ${name}` })
  })
  // Exposed functions run in the test process and change the caller's `files` array, not a copy in
  // the page. `void` drops the results of `push` and `splice`.
  await page.exposeFunction('shareFiles', (names: string[]) => void files.push(...names))
  await page.exposeFunction('listFiles', () => files)
  await page.exposeFunction('forgetFile', (name: string) => void files.splice(files.indexOf(name), 1))
  // Runs in a new document before the application's own scripts, so the shell is already there
  // when they look for it. The listeners start empty again after a navigation.
  await page.addInitScript(() => {
    const { shareFiles, listFiles, forgetFile } = window as unknown as {
      shareFiles: (names: string[]) => Promise<void>
      listFiles: () => Promise<string[]>
      forgetFile: (name: string) => Promise<void>
    }
    const listeners = new Map<string, (detail?: object) => void>()
    const Plugins = {
      App: {
        // One listener is kept for an event name, and a later registration replaces the earlier
        // one.
        addListener: async (event: string, listener: (detail?: object) => void) => {
          listeners.set(event, listener)
          return { remove: () => listeners.delete(event) }
        },
        exitApp: async () => Object.assign(window, { hasLeft: true }),
      },
      ShareReceiver: {
        // The list is read anew on each call, so whatever was not marked as handled is offered
        // again after a restart.
        getReceived: async () => ({
          items: (await listFiles()).map((name) => ({
            name,
            url: `/phone-files/${encodeURIComponent(name)}`,
          })),
        }),
        markHandled: async ({ urls }: { urls: string[] }) => {
          for (const url of urls) await forgetFile(decodeURIComponent(url.split('/').at(-1) ?? ''))
        },
      },
    }
    const press = async (event: string, detail?: object) => {
      if (event !== 'share') return listeners.get(event)?.(detail)
      // The files must be stored before the event goes out, or a page that asks at once would find
      // nothing.
      await shareFiles(detail as string[])
      window.dispatchEvent(new Event('kvrShareReceived'))
    }
    const kvrPhoneShell = { isNativePlatform: () => true, getPlatform: () => 'android', Plugins }
    Object.assign(window, { kvrPhoneShell, press })
  })
}

const review = (page: Page) => page.getByRole('dialog', { name: 'What are you uploading?' })
/**
 * The digit in the pattern means the link is found only while its label carries a count.
 * `includeHidden` finds it even when it is hidden from assistive technology.
 */
const inbox = (page: Page) => page.getByRole('link', { name: /^Inbox, \d/, includeHidden: true })

/**
 * Leaves two of the three files, `Dispo 15.pdf` and `IMG_4468.jpg`, which the counts in the tests
 * rely on. Deleting takes two clicks because the button first turns into a question.
 */
async function shareThree(page: Page) {
  await call(page, 'share', ['Dispo 15.pdf', 'IMG_4468.jpg', 'RE-118.xml'])
  await expect(review(page)).toContainText('3 files, kept on this device')
  await review(page).getByRole('button', { name: 'Delete RE-118.xml' }).click()
  await review(page).getByRole('button', { name: 'Delete?' }).click()
}

test('shared files wait in the inbox, and a call sheet finds its project', async ({ page }) => {
  await installShell(page)
  await seedState(page, sampleState(1))
  await page.goto('/')
  await expect(page.getByRole('heading', { name: 'Kaltes Ufer' })).toBeVisible()
  await shareThree(page)
  await expectAccessible(page)
  await review(page).getByRole('button', { name: 'Move rest to inbox' }).click()
  await inbox(page).click()
  const list = page.locator('.share-inbox')
  await expect(list.getByRole('listitem')).toHaveCount(2)
  await expectAccessible(page)

  await list.getByRole('button', { name: 'Call sheet' }).click()
  await list.getByRole('combobox', { name: 'Choose a project' }).click()
  await page.getByRole('option', { name: 'Kaltes Ufer' }).click()
  await list.getByRole('button', { name: 'Save 1 file' }).click()
  const brief = page.getByRole('dialog', { name: 'Import external call sheet' })
  await expect(brief).toContainText('Dispo 15.pdf')
  // Nothing is lost before the brief is saved.
  await expect(inbox(page)).toHaveAttribute('aria-label', 'Inbox, 2 files')
  await brief.getByLabel('Date').first().fill('2026-03-02')
  await brief.getByRole('button', { name: 'Save day brief' }).click()
  // Saving the brief is what takes the call sheet out of the inbox, so two files become one.
  await expect(inbox(page)).toHaveAttribute('aria-label', 'Inbox, 1 file')
})

test('the inbox is the same on all devices of an account', async ({ browser, baseURL }) => {
  const account = createAccount(new URL(baseURL ?? '').origin)
  const open = async (isPhone: boolean) => {
    const { page } = await arrive(browser, baseURL, account)
    // This must come before `goto`, because an init script has no effect on a document that is
    // already loaded.
    if (isPhone) await installShell(page)
    await page.goto('/')
    await expect(page.getByText('Synced', { exact: true })).toBeVisible()
    return page
  }
  const phone = await open(true)
  await shareThree(phone)
  await review(phone).getByRole('button', { name: 'Close' }).click()
  const desk = await open(false)
  await inbox(desk).click()
  const photo = desk.getByRole('listitem').filter({ hasText: 'IMG_4468.jpg' })
  await photo.getByRole('button', { name: /^Delete/ }).click()
  await photo.getByRole('button', { name: 'Delete?' }).click()
  const deleted = desk.getByRole('alert').filter({ hasText: 'IMG_4468.jpg deleted' })
  await deleted.getByRole('button', { name: 'Dismiss' }).click()
  // The deletion was made at the desk, so the phone can get from two files to one only by syncing.
  await expect(inbox(phone)).toHaveAttribute('aria-label', 'Inbox, 1 file')
})

test('no shared file is lost, whenever the application is killed', async ({ context }) => {
  const names: string[] = []
  // The same array goes to each new page, like a phone that keeps its files while the application
  // dies.
  const files: string[] = []
  for (let round = 0; round < 6; round++) {
    const page = await context.newPage()
    await installShell(page, files)
    await page.goto('/')
    await expect(page.locator('html')).toHaveAttribute('data-mounted', 'true')
    await page.waitForTimeout(1500)
    const name = `Round ${round}.pdf`
    names.push(name)
    await call(page, 'share', [name])
    // Moves the crash along the intake: 0 ms after the share in the first round, then 40, 80 and
    // so on up to 200 ms.
    await page.waitForTimeout(round * 40)
    const session = await context.newCDPSession(page)
    session.send('Page.crash').catch(() => {}) // nobody is left to answer
    await page.waitForEvent('crash')
    await page.close()
  }
  const page = await context.newPage()
  await installShell(page, files)
  await page.goto('/shared-documents')
  // `first` allows a file to appear twice. A crash after storing it but before marking it as
  // handled can have it delivered again, and the test asks that none is missing.
  for (const name of names) await expect(page.locator('.share-inbox').getByText(name).first()).toBeVisible()
})

test('the back button closes what is open, goes back, and leaves at last', async ({ page }) => {
  await installShell(page)
  await seedState(page, sampleState(1))
  await page.goto('/')
  await page.getByRole('heading', { name: 'Kaltes Ufer' }).click()
  await page.waitForURL(/project/)
  await page.waitForTimeout(1500)
  await page.getByRole('button', { name: 'Export gear list' }).click()
  await expect(page.getByRole('dialog')).toBeVisible()
  // Three presses undo one layer each: the dialog, then the project page, then the application
  // itself.
  await call(page, 'backButton')
  await expect(page.getByRole('dialog')).toHaveCount(0)
  await call(page, 'backButton')
  await expect(page).toHaveURL(/\/$/)
  await call(page, 'backButton')
  await expect.poll(() => page.evaluate(() => 'hasLeft' in window)).toBe(true)

  await call(page, 'appUrlOpen', { url: 'https://evil.example/calendar' })
  // In this address `calendar` stands in the place of the host, with no path behind it, and still
  // has to open `/calendar`.
  await call(page, 'appUrlOpen', { url: 'kelvora://calendar' })
  await expect(page).toHaveURL(/\/calendar$/)
})
