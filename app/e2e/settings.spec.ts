/*
 * Changes settings and moves whole backups in and out, and checks that the device holds what it
 * should afterwards. Most tests open a section through openSettings, which seeds a state and waits
 * until the application is mounted. The backup tests compare what readEverything returns before
 * and after an import, a reset or a refused file. Downloads run through one helper that listens
 * before it clicks.
 */
import { readFile } from 'node:fs/promises'
import { sampleState } from '../test/sampleState'
import { expectAccessible } from './support/expectAccessible'
import { seedState } from './support/seed'
import { type Download, expect, type Page, test } from './support/test'

// Here the picker answers every save as cancelled; without it the file is downloaded.
test.beforeEach(({ page }) => page.addInitScript(() => Reflect.deleteProperty(window, 'showSaveFilePicker')))

async function openSettings(page: Page, section: string, projects = 2) {
  // The colors for cameras A and G are set on top of the sample, so the page starts with choices
  // already made.
  await seedState(page, { ...sampleState(projects), preferences: { cameraColors: { A: 'teal', G: 'red' } } })
  await page.goto(`/settings?section=${section}`)
  // Key presses sent before the application is mounted would find nobody listening.
  await expect(page.locator('html[data-mounted="true"]')).toBeVisible()
}

async function download(
  page: Page,
  button: string | RegExp,
  within = page.getByRole('main'),
): Promise<Download> {
  // Listening begins before the click, and the promise is handed back afterwards. In the reverse
  // order a quick download could be missed.
  const saved = page.waitForEvent('download')
  await within.getByRole('button', { name: button }).click()
  return saved
}

/** Everything that the device holds, without the times of writing. */
async function readEverything(page: Page) {
  const file = await download(page, 'Save file', page.locator('#your-data'))
  // These three fields are taken out because they differ from one writing to the next. What
  // remains can be compared with toEqual.
  const { backupMeta, lastSaved, savedBy, ...state } = JSON.parse(await readFile(await file.path(), 'utf8'))
  return state
}

/**
 * The neutral type tells nothing about the content, so the import has to go by the name or the
 * bytes. Text and buffers both pass through Buffer.from, which lets tests hand over JSON as well
 * as a zip file.
 */
const chooseBackup = (page: Page, name: string, content: string | Buffer) =>
  page
    .getByLabel('Import a backup')
    .setInputFiles({ name, mimeType: 'application/octet-stream', buffer: Buffer.from(content) })

test('language and look change at once and stay', async ({ page }) => {
  await openSettings(page, 'general')
  await expectAccessible(page)
  await page.getByRole('radio', { name: 'English' }).focus()
  // In a group of radio buttons an arrow key moves and selects in one step. The page turns German
  // at once, which is why the names below are German.
  await page.keyboard.press('ArrowRight')
  await expect(page.getByRole('heading', { name: 'Einstellungen' })).toBeVisible()
  await page.getByRole('link', { name: 'Darstellung' }).click()
  await page.getByRole('radio', { name: 'Dunkel' }).check()
  await expect(page.locator('html')).toHaveAttribute('data-theme', 'dark')
  await expectAccessible(page)
  // Both the chosen button and the attribute on the html element are checked after the reload,
  // since either could be right without the other.
  await page.reload()
  await expect(page.getByRole('radio', { name: 'Dunkel' })).toBeChecked()
  await expect(page.locator('html')).toHaveAttribute('data-theme', 'dark')
})

test('a camera gets another tape, and an action other keys, all by keyboard', async ({ page }) => {
  await openSettings(page, 'appearance')
  await page.getByRole('button', { name: 'B Cam Blue' }).press('Enter')
  await page.getByRole('menuitemcheckbox', { name: 'Green' }).press('Enter')
  // After the change B is green and C carries blue, the color that B had before.
  await expect(page.getByRole('button', { name: 'B Cam Green' })).toBeVisible()
  await expect(page.getByRole('button', { name: 'C Cam Blue' })).toBeVisible()

  await page.goto('/settings?section=keyboard')
  await expectAccessible(page)
  await page.getByRole('button', { name: 'Add item: Ctrl I' }).press('Enter')
  // The taken keys are refused with a message, but the recording goes on: Ctrl J is accepted next
  // without pressing the button again.
  await page.keyboard.press('Control+s')
  await expect(page.getByRole('alert')).toContainText('Ctrl S stands for "Save" already')
  await page.keyboard.press('Control+j')
  await expect(page.getByRole('button', { name: 'Add item: Ctrl J' })).toBeFocused()

  await page.goto('/project/kaltes-ufer?tab=general')
  await expect(page.locator('html')).toHaveAttribute('data-mounted', 'true')
  await expect(page.getByRole('tab', { name: 'General' })).toBeVisible()
  // Pressed on the general tab, the new keys have to open the gear list and put the focus into its
  // field. This also shows that the choice outlived the change of page.
  await page.keyboard.press('Control+j')
  await expect(page.getByRole('combobox', { name: /^Add to/ })).toBeFocused()
  await expect(page).toHaveURL(/\?tab=gear-list$/)
})

test('a backup brings everything back after the device was wiped', async ({ page }) => {
  await openSettings(page, 'backup')
  await expectAccessible(page)
  const before = await readEverything(page)
  // The bytes are read into memory before the reset, so the test does not depend on anything the
  // device still keeps.
  const backup = await readFile(await (await download(page, 'Save backup')).path())
  await expect(page.getByText('Backup saved')).toBeVisible()

  await page.getByRole('button', { name: 'Run factory reset' }).click()
  const dialog = page.getByRole('alertdialog')
  await expectAccessible(page)
  await dialog.getByRole('button', { name: 'Continue' }).click()
  // The reset asks twice: first a button, then a word to be typed. The word goes to the element in
  // focus, so the dialog has to put the focus into its field.
  await page.keyboard.type('reset')
  await page.keyboard.press('Enter')
  await page.waitForURL(/reset=\d+/)
  await page.goto('/')
  // Proves that the device is really empty. Without this, the comparison after the import could
  // succeed with the old data.
  await expect(page.getByText('Kaltes Ufer')).toHaveCount(0)

  await page.goto('/settings#backup-file')
  await chooseBackup(page, 'backup.zip', backup)
  const preview = page.getByRole('dialog')
  await expect(preview.getByRole('row', { name: /^Projects/ })).toContainText('Kaltes Ufer')
  await expectAccessible(page)
  await preview.getByRole('button', { name: 'Import' }).click()
  await expect(page.getByText('Backup imported')).toBeVisible()
  expect(await readEverything(page)).toEqual(before)

  // Importing the same file twice must change nothing. The dialog says so beforehand, a copy from
  // before the import is kept all the same, and the comparison at the end still holds.
  await chooseBackup(page, 'backup.zip', backup)
  await expect(preview).toContainText('Everything in this backup is here already')
  await preview.getByRole('button', { name: 'Import' }).click()
  await expect(page.locator('#device-backups')).toContainText('Copy from before an import')
  expect(await readEverything(page)).toEqual(before)
})

test('an import names what a newer project replaces, and the copy from before brings it back', async ({
  page,
}) => {
  const { projects = [], ...state } = sampleState(1)
  const [project] = projects
  // Builds a state whose project differs only in its date and the given fields.
  // versionOf('2026-12-02') is stamped 10:00 UTC on that day, exactly one day after the version
  // seeded below, and so counts as the newer one.
  const versionOf = (day: string, fields = {}) => ({
    ...state,
    projects: [{ ...project, updatedAt: `${day}T10:00:00.000Z`, ...fields }],
  })
  const take = { id: 'take', scene: '12', take: '2', camera: 'A', date: '2026-12-01' }
  // The device holds the older project with a take that the newer backup lacks. The import
  // therefore has something to replace and something to lose.
  await seedState(page, versionOf('2026-12-01', { notes: 'older', cameraLogs: [take] }) as typeof state)
  await page.goto('/settings?section=backup')
  await chooseBackup(page, 'newer.json', JSON.stringify(versionOf('2026-12-02', { notes: 'newer' })))
  const preview = page.getByRole('dialog')
  // toHaveText compares the whole text. Name and note are separate pieces on the page with no
  // space between them, so they run together here.
  await expect(preview.getByRole('listitem')).toHaveText(
    'Kaltes UferNot in the backup: Scene 12, take 2, A Cam',
  )
  await expect(preview).not.toContainText('Nothing is removed')
  await preview.getByRole('button', { name: 'Import' }).click()
  // The dialog stays open after the import to offer what was lost. Adding it must leave the newer
  // notes in place, so the project ends up with "newer" and the take.
  await expect(preview).toContainText('Kaltes Ufer lacks a take that only this device had')
  await expectAccessible(page)
  await preview.getByRole('button', { name: 'Add 1 take' }).click()
  await expect(preview).toHaveCount(0)
  expect((await readEverything(page)).projects[0]).toMatchObject({ notes: 'newer', cameraLogs: [take] })

  const copy = page.getByRole('listitem').filter({ hasText: 'Copy from before an import' })
  await copy.getByRole('button', { name: 'Restore' }).click()
  await page.getByRole('alertdialog').getByRole('button', { name: 'Restore' }).click()
  await expect(page.getByText('Backup restored')).toBeVisible()
  // The copy dates from before the import, so the notes go back to "older". The take was part of
  // that state as well.
  expect((await readEverything(page)).projects[0]).toMatchObject({ notes: 'older', cameraLogs: [take] })
})

test('a file that cannot be imported says why and changes nothing', async ({ page }) => {
  await openSettings(page, 'backup')
  const before = await readEverything(page)
  const message = page.locator('#backup-file').getByRole('alert')
  // Starts like a zip file and then breaks off, so a look at the first bytes alone would not be
  // enough to refuse it.
  await chooseBackup(page, 'cut.zip', 'PK\u0003\u0004 and nothing else')
  await expect(message).toContainText('cut.zip: This file is not a Kelvora backup, or it is damaged')
  // Apart from the version this is the device's own, valid data. The high number is then the only
  // reason to refuse it, and the message has to say just that.
  await chooseBackup(page, 'new.json', JSON.stringify({ ...before, version: 100_000 }))
  await expect(message).toContainText('new.json: This backup was made with a newer version')
  await expect(page.getByRole('dialog')).toHaveCount(0)
  // Compares the whole content again, since a message alone would not show that a refused file
  // left no traces.
  expect(await readEverything(page)).toEqual(before)
})

test('damage is found, explained and repaired', async ({ page }) => {
  const state = sampleState(1)
  const [project] = state.projects ?? []
  // The crew member points to the contact "gone", which the check has to report as a link that
  // leads nowhere.
  await seedState(page, {
    ...state,
    projects: project ? [{ ...project, crew: [{ id: 'm', name: 'Mia', contactId: 'gone' }] }] : [],
  })
  await page.goto('/settings#data-check')
  const card = page.locator('#data-check')
  await expect(card).toBeInViewport()
  await card.getByRole('button', { name: 'Check' }).click()
  // The count in the heading has to be 1. The click opens the group, so that the name of the crew
  // member can be read.
  await card.getByText('Links that lead nowhere (1)').click()
  await expect(card).toContainText('Crew member "Mia"')
  await expectAccessible(page)
  await card.getByRole('button', { name: 'Repair' }).click()
  await expect(card).toContainText('All in order')
})

test.describe('on a German phone', () => {
  // Holds for this group only. The German locale brings the German names used below, and touch is
  // needed for tap().
  test.use({ locale: 'de-DE', viewport: { width: 390, height: 844 }, hasTouch: true, isMobile: true })

  test('the sections are a list, and the arrow leads back to it', async ({ page }) => {
    // With an empty section the narrow page shows the list of sections in place of any one of
    // them.
    await openSettings(page, '')
    await expectAccessible(page)
    await page.getByRole('link', { name: 'Backup & Daten' }).tap()
    await expect(page.getByRole('heading', { level: 1 })).toHaveText('Backup & Daten')
    await expectAccessible(page)
    const width = await page.evaluate(() => document.documentElement.scrollWidth)
    // The page may be no wider than the screen. A single element that sticks out would raise the
    // number above 390 and let the page slide sideways.
    expect(width).toBe(390)
    await page.getByRole('link', { name: 'Zurück' }).tap()
    await page.getByRole('link', { name: 'Darstellung' }).tap()
    await page.getByText('Pink', { exact: true }).first().tap()
    await expect(page.locator('html')).toHaveAttribute('data-theme', 'pink')
  })

  test('a thumb pulls a category to its place without waiting', async ({ page, context }) => {
    await openSettings(page, 'auto-gear')
    const rows = page.locator('.ui-order-row')
    // The positions read below are relative to the visible area, so any scrolling has to be over
    // before they are measured.
    await rows.first().scrollIntoViewIfNeeded()
    const [from, to] = await Promise.all([0, 2].map((row) => rows.nth(row).getByRole('button').boundingBox()))
    if (!from || !to) throw new Error('The grips have no place on screen')
    // Playwright's own touch screen can tap but not drag, so the touches are sent through the
    // DevTools protocol, which ties this test to Chromium.
    const thumb = await context.newCDPSession(page)
    const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', points: { x: number; y: number }[]) =>
      thumb.send('Input.dispatchTouchEvent', { type, touchPoints: points })
    const x = from.x + 20
    await touch('touchStart', [{ x, y: from.y + 20 }])
    // Moves in steps of 8 pixels, as a drag consists of many small movements. With grips at 100
    // and 220, it runs from 120 to 256 in 18 moves and ends below the top of the third row.
    for (let y = from.y + 20; y < to.y + 40; y += 8) await touch('touchMove', [{ x, y }])
    // Checked while the thumb is still down: the rows have to make room during the drag. The check
    // after lifting shows that the new order stays.
    await expect(rows.nth(2)).toContainText('Kamera')
    // The protocol wants an empty list of points at the end of a touch.
    await touch('touchEnd', [])
    await expect(rows.nth(2)).toHaveText(/^3Kamera$/)
  })
})

test('keeps a signature, but no file that is no picture', async ({ page }) => {
  await openSettings(page, 'general')
  const field = page.getByRole('group', { name: 'Your signature' })
  const choose = (buffer: Buffer) =>
    field.locator('input').setInputFiles({ name: 'name.png', mimeType: 'image/png', buffer })
  // Name and type both claim a PNG, so the refusal has to come from the content.
  await choose(Buffer.from('no picture'))
  await expect(field.getByRole('alert')).toContainText('name.png can’t be read here')
  // A screenshot of the empty drawing field is a real PNG and saves the test from carrying a
  // picture of its own. It also has to clear the message from the failed try.
  await choose(await field.locator('canvas').screenshot())
  await expect(field.getByRole('alert')).toHaveCount(0)
  // Wait for the notice before reloading, or the page could be gone before the signature is
  // stored.
  await expect(page.getByText('Saved', { exact: true })).toBeVisible()
  await page.reload()
  const signature = field.getByRole('img', { name: 'Your signature' })
  await expect(signature).toBeVisible()
  // No PDF could hold it as it is.
  const webp = 'UklGRhoAAABXRUJQVlA4TA0AAAAvAAAAEAcQERGIiP4HAA=='
  await choose(Buffer.from(webp, 'base64'))
  // The picture must not be kept in the form it came in: the stored address has to begin as a
  // JPEG.
  await expect(signature).toHaveAttribute('src', /^data:image\/jpeg/)
})

test('names whose work is part of the application', async ({ page }) => {
  await page.goto('/settings')
  // The link opens a page of its own. The wait for it has to begin before the click, and its text
  // is then read from the new page and not from the settings.
  const opened = page.waitForEvent('popup')
  await page.getByRole('link', { name: 'Open-source licenses' }).click()
  const text = (await opened).locator('body')
  for (const name of ['react-router', 'SIL OPEN FONT LICENSE', 'UBUNTU FONT LICENCE', 'DejaVu Sans'])
    await expect(text).toContainText(name)
})
