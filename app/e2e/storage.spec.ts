/*
 * Checks that what was saved outlives closed tabs, crashes, a deleted database, simultaneous edits
 * and a full wipe. Many tests drive a bare page with nothing but the storage service, through
 * short expressions evaluated in it, and then read the result from a newly opened page, which
 * knows only what was stored. The last three use the application itself, where a person would meet
 * the same troubles.
 */
import { withBenchPage } from '../bench/support/benchPage'
import { sampleState } from '../test/sampleState'
import { seedState } from './support/seed'
import { expect, type Page, test } from './support/test'
import { waitForServiceWorker } from './support/waitForServiceWorker'

// The reload without a network further down needs a worker to answer it.
test.use({ serviceWorkers: 'allow' })

/** Opens a page that holds nothing but the storage service, with a few projects in it. */
const withStorage = (run: (open: () => Promise<Page>) => Promise<void>) =>
  withBenchPage('storagePage', async (first, address) => {
    // The pages of one context share their databases, and a new context starts with empty ones. So
    // the pages of a test see each other's data but nothing from elsewhere.
    const context = await first.context().browser()?.newContext()
    if (!context) throw new Error('The browser is gone')
    const open = async () => {
      const page = await context.newPage()
      await page.goto(address)
      // The service has to be loaded before any other call, and again whenever a page was reloaded
      // or sent elsewhere.
      await page.evaluate('load()')
      return page
    }
    await (await open()).evaluate('fill(5, 30)')
    await run(open)
  })

test('an edit outlives leaving the page at once, in every way', () =>
  withStorage(async (open) => {
    // Each way of leaving gets a row of its own, 0 to 2, so that an edit which got through by one
    // way can't hide that another lost its own.
    const ways: ((page: Page) => Promise<unknown>)[] = [
      (page) => page.close(),
      (page) => page.reload(),
      (page) => page.goto('about:blank'),
    ]
    for (const [index, leave] of ways.entries()) {
      const page = await open()
      await page.evaluate(`editAndLeave(${index}, 'typed')`)
      await leave(page)
      expect(await (await open()).evaluate(`rowName(${index})`)).toBe('typed')
    }
  }))

test('an edit outlives leaving the page while the database is busy', () =>
  withStorage(async (open) => {
    const page = await open()
    await page.evaluate(
      () =>
        new Promise<void>((resolve) => {
          indexedDB.open('rigsheet-editor').onsuccess = ({ target }) => {
            const { result } = target as IDBOpenDBRequest
            // A transaction stays open as long as new requests are made in it. Each count that
            // succeeds asks for the next one, so this write transaction does not end by itself,
            // and other writes to these stores have to wait. `resolve` is called in every round,
            // but only the first call counts.
            const records = result.transaction(['state', 'records'], 'readwrite').objectStore('records')
            const goOn = () => {
              records.count().onsuccess = goOn
              resolve()
            }
            goOn()
          }
        }),
    )
    await page.evaluate(`editAndLeave(0, 'typed')`)
    await page.close()
    expect(await (await open()).evaluate('rowName(0)')).toBe('typed')
    // It has come into the database, and does not come back over later edits.
    await (await open()).evaluate(`edit(0, 'later')`)
    expect(await (await open()).evaluate('rowName(0)')).toBe('later')
  }))

test('a page killed while it saves loses nothing that was acknowledged', () =>
  withStorage(async (open) => {
    const page = await open()
    let acknowledged = 0
    const enough = new Promise<void>((resolve) => {
      page.on('console', (message) => {
        // A message of another kind does not match and leaves the number as it was. Twenty saves
        // are awaited so that the crash falls into steady work and not into the start.
        acknowledged = Number(/^saved (\d+)$/.exec(message.text())?.[1] ?? acknowledged)
        if (acknowledged >= 20) resolve()
      })
    })
    page.evaluate('editForEver(0)').catch(() => {}) // ends with the page
    await enough
    const session = await page.context().newCDPSession(page)
    // A crash gives the page no chance to save on leaving, unlike `close` or `reload`.
    session.send('Page.crash').catch(() => {}) // nobody is left to answer
    await page.waitForEvent('crash')
    const saved = Number(await (await open()).evaluate('rowName(0)'))
    // The row may be ahead, as a save can be stored before its message gets here. With 23
    // acknowledged, a row of 24 is fine and one of 22 is a loss.
    expect(saved).toBeGreaterThanOrEqual(acknowledged)
  }))

test('a browser that drops the database of an open page, as after a full disk, loses nothing by it', () =>
  withStorage(async (open) => {
    const page = await open()
    // Deleting succeeds only after every open connection to the database has been closed. The
    // answer therefore also shows that the open pages let go of theirs.
    const deletion = `new Promise((resolve) => {
      indexedDB.deleteDatabase('rigsheet-editor').onsuccess = () => resolve('gone')
    })`
    expect(await page.evaluate(deletion)).toBe('gone')
    await page.evaluate(`edit(0, 'typed')`)
    // Row 4 was not edited after the deletion. That it is found again shows that the whole state
    // was written anew, not just the change to row 0.
    expect(await (await open()).evaluate('[0, 4].map(rowName)')).toEqual([
      'typed',
      await page.evaluate('rowName(4)'),
    ])
  }))

test('two tabs that edit at once end up with the same data, and none of it is lost', () =>
  withStorage(async (open) => {
    const tabs = [await open(), await open()] as const
    // The tabs change different rows at the same time, and then both write the same text into row
    // 2, so the expected result does not depend on which of them comes last.
    await Promise.all(tabs.map((tab, index) => tab.evaluate(`editAndLeave(${index}, 'of tab ${index}')`)))
    await Promise.all(tabs.map((tab) => tab.evaluate(`editAndLeave(2, 'of both')`)))
    for (const tab of [...tabs, await open()]) {
      // The tabs are not reloaded. They have to hear of each other's edits by themselves, which
      // takes a moment, hence the polling.
      await expect
        .poll(() => tab.evaluate('[0, 1, 2].map(rowName)'))
        .toEqual(['of tab 0', 'of tab 1', 'of both'])
    }
  }))

test('two windows that change different rows at the same moment, reloads included, lose nothing', () =>
  withStorage(async (open) => {
    const first = await open()
    await first.evaluate('fill(1, 1000)')
    const windows = [first, await open()]
    const names: string[] = []
    const devices: string[] = []
    for (let round = 0; round < 50; round++) {
      await Promise.all(
        windows.map(async (window, index) => {
          const name = `${round} of ${index}`
          // The even rows belong to the first window and the odd ones to the second: in round 7
          // they write rows 14 and 15. No row is written twice, so a missing name is a lost edit.
          names[2 * round + index] = name
          devices.push(name)
          await window.evaluate(`editAndLeave(0, '${name}', ${2 * round + index}); addOwnDevice('${name}')`)
        }),
      )
      if (round % 5 === 4) {
        // Every fifth round reloads one window, and the two take turns: round 4 is even and picks
        // the first, round 9 is odd and picks the second.
        const window = windows[round & 1]
        await window?.reload() // without a pause: the last edits are on their way
        await window?.evaluate('load()')
      }
    }
    for (const window of [...windows, await open()]) {
      await expect.poll(() => window.evaluate('rowNames(0)')).toEqual(names)
      // Both lists are sorted, because either window may be the first to add its device in a
      // round.
      await expect.poll(() => window.evaluate('ownDevices().sort()')).toEqual(devices.sort())
    }
  }))

test('backing up, wiping the device and importing the backup gives the same state', () =>
  withStorage(async (open) => {
    const page = await open()
    const folders = [{ id: 'series', name: 'Series', color: '#123456', createdAt: '' }]
    await page.evaluate(`saveFolders(${JSON.stringify(folders)})`)
    const before = await page.evaluate<string>('readState()')
    // The backup travels as a plain list of numbers, since it has to leave the page before the
    // wipe and be written into a later call as JSON.
    const backup = await page.evaluate<number[]>('exportBytes()')
    await page.evaluate('wipe()')
    await page.waitForURL(/reset=\d+/)
    await page.evaluate('load()')
    // Both have to be gone first. Otherwise the import could do nothing and the comparison would
    // still succeed.
    expect(await page.evaluate('rowName(0)')).toBeUndefined()
    expect(await page.evaluate('readFolders()')).toBeUndefined()
    expect(await page.evaluate(`importBytes(${JSON.stringify(backup)})`)).toEqual([])
    // `toMatchObject` allows the restored state to hold more than the old one, but nothing of the
    // old may be missing or different.
    expect(JSON.parse(await page.evaluate<string>('readState()'))).toMatchObject(JSON.parse(before))
    expect(await page.evaluate('readFolders()')).toEqual(folders)
  }))

test('the application opens with the saved projects, also after a reload without a network', async ({
  page,
  context,
}) => {
  const state = sampleState(2)
  const [project] = state.projects ?? []
  await seedState(page, state)
  await page.goto(`/project/${project?.id}`)
  await expect(page.getByRole('heading', { level: 1 })).toContainText(project?.name ?? '')
  await waitForServiceWorker(page)
  await context.setOffline(true)
  await page.reload()
  await expect(page.getByRole('heading', { level: 1 })).toContainText(project?.name ?? '')
})

test('a browser that has lost its databases, as after a long sleep, saves once the page loads anew', async ({
  page,
}) => {
  await page.goto('/')
  await page.getByRole('button', { name: 'New Project' }).click()
  await page.getByRole('dialog').getByLabel('Name').fill('Before the sleep')
  await page.getByRole('button', { name: 'Create project' }).click()
  await page.getByRole('tab', { name: 'General', includeHidden: true }).click() // past the open choices of cameras
  const name = page.getByRole('main').getByLabel('Name').first()
  await expect(name).toHaveValue('Before the sleep')
  await expect(page.getByTestId('sync-status-badge')).toContainText('Saved')
  await page.evaluate(() => {
    const fail = () => {
      throw new DOMException('Connection to Indexed Database server lost', 'UnknownError')
    }
    // Replacing the methods on the prototypes also hits connections that are already open. The
    // change lives in this document alone, so the reloaded page gets a working database again.
    IDBFactory.prototype.open = fail
    IDBDatabase.prototype.transaction = fail
  })
  await name.fill('After the sleep')
  await page.getByRole('button', { name: 'Reload now' }).click()
  // The text was typed when the page could no longer reach its database, so it has to survive the
  // reload in some other way and then count as saved.
  await expect(name).toHaveValue('After the sleep')
  await expect(page.getByText('Not saved yet')).toHaveCount(0)
})

test('a factory reset saves a backup first, and wipes only after the typed word', async ({ page }) => {
  // Here the picker answers every save as cancelled; without it the file is downloaded.
  await page.addInitScript(() => Reflect.deleteProperty(window, 'showSaveFilePicker'))
  await seedState(page, sampleState(1))
  await page.goto('/')
  await expect(page.getByRole('main')).toBeVisible()
  await page.evaluate(() => window.dispatchEvent(new Event('factory-reset:open')))
  const dialog = page.getByRole('alertdialog')
  await dialog.getByRole('button', { name: 'Continue' }).click()
  await expect(dialog.getByRole('button', { name: 'Confirm' })).toBeDisabled()
  await dialog.getByRole('textbox').fill('reset')
  const download = page.waitForEvent('download')
  await dialog.getByRole('button', { name: 'Confirm' }).click()
  // The download is awaited before the new address, so a reset that brings no backup fails here.
  expect((await download).suggestedFilename()).toMatch(/^kelvora-backup_.*\.zip$/)
  await page.waitForURL(/reset=\d+/)
  await expect(page.getByRole('main')).toBeVisible()
  const rows = await page.evaluate(
    () =>
      new Promise((resolve) => {
        const request = indexedDB.open('rigsheet-editor')
        request.onsuccess = () => {
          // The database is asked directly, not the page. The store has to exist again by now, as
          // `transaction` throws when it is given an unknown name.
          const count = request.result.transaction('records').objectStore('records').count()
          count.onsuccess = () => resolve(count.result)
        }
      }),
  )
  expect(rows).toBe(0)
})
