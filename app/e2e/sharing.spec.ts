/*
 * Plays several people and devices against each other and checks that a shared project ends up the
 * same for those who may see it. `arrive` opens a page for a person, and passing the same account
 * twice gives that person a second device. The usual path is to bring a project, open it, invite
 * by email and accept, after which edits on one page are awaited on another. Taking a browser
 * context offline and back creates edits that have to be merged later. Roles, the end of sharing,
 * deletion and withdrawn consent are then changed on one side and checked on the other.
 */
import { createAccount } from './support/account'
import { row, setQuantity } from './support/gearRows'
import { accept, arrive, bringProject, invite } from './support/people'
import { expect, type Page, test } from './support/test'

/**
 * Expects the sharing dialog to be open already. The first click turns the button into a question
 * under the same name, and the second one confirms it.
 */
async function stopSharing(owner: Page) {
  await owner.getByRole('button', { name: 'Stop sharing' }).click()
  await owner.getByRole('button', { name: 'Stop sharing' }).click()
  await expect(owner.getByText('is yours alone again')).toBeVisible()
}

test('two people plan one project, also a day offline, until one of them is removed', async ({
  browser,
  baseURL,
}) => {
  test.slow() // several people, each with a device or two
  const { page: mira } = await arrive(browser, baseURL)
  const { page: ivo, email } = await arrive(browser, baseURL)
  const gearList = `${await bringProject(mira)}?tab=gear-list`
  await mira.goto(gearList)
  await invite(mira, email)
  await accept(ivo, gearList)
  const people = [mira, ivo]
  for (const person of people) await expect(row(person, 'RED KOMODO-X 6K')).toBeVisible()

  // The house stands in her address book alone.
  await expect(row(ivo, 'ARRI ALEXA Mini LF')).toContainText('Kranich Verleih')

  // An edit goes in each direction, and the other person's page is what gets checked, so both ways
  // of syncing are covered.
  await setQuantity(mira, 'RED KOMODO-X 6K', 4)
  await expect(row(ivo, 'RED KOMODO-X 6K')).toContainText('4×')
  await setQuantity(ivo, 'RED KOMODO-X 6K', 5)
  await expect(row(mira, 'RED KOMODO-X 6K')).toContainText('5×')

  // What is a part of the project stays with its owner, and is written by both.
  const scenes = gearList.replace('gear-list', 'preproduction')
  for (const person of people) await person.goto(scenes)
  await ivo.getByRole('button', { name: 'Add empty scene' }).click()
  await ivo.getByRole('dialog').getByLabel('Heading').fill('EXT. SLIPWAY - DAY')
  await ivo.getByRole('dialog').getByRole('button', { name: 'Add scene' }).click()
  await expect(mira.getByRole('heading', { name: 'Scenes (1)' })).toBeVisible()
  for (const person of people) await person.goto(gearList.replace('gear-list', 'documents'))
  await mira.getByRole('button', { name: 'Add document' }).click()
  const script = { name: 'Script.txt', mimeType: 'text/plain', buffer: Buffer.from('Night.') }
  await mira.getByRole('dialog').locator('input[type=file]').setInputFiles(script)
  // The whole block is repeated until a download starts, because the document may be listed for
  // him before it can be fetched. The wait for the download begins together with the click, so a
  // quick one is not missed.
  await expect(async () => {
    await ivo.getByRole('button', { name: 'Actions for Script.txt' }).click()
    await Promise.all([
      ivo.waitForEvent('download', { timeout: 4000 }),
      ivo.getByRole('menuitem', { name: 'Download' }).click(),
    ])
  }).toPass()
  for (const person of people) await person.goto(gearList)

  // Both are offline and edit different rows, so neither edit may replace the other: in the end
  // both pages must show 7 and 8.
  for (const person of people) await person.context().setOffline(true)
  await setQuantity(mira, 'ARRI ALEXA Mini LF', 7)
  await setQuantity(ivo, 'RED KOMODO-X 6K', 8)
  // Shows that his edit is waiting on the device. Without this check the connection might return
  // before there is anything to merge.
  await expect(ivo.getByTestId('sync-status-badge')).toHaveAttribute('title', /1 pending/)
  for (const person of people) await person.context().setOffline(false)
  for (const person of people) {
    await expect(row(person, 'ARRI ALEXA Mini LF')).toContainText('7×')
    await expect(row(person, 'RED KOMODO-X 6K')).toContainText('8×')
  }

  // Demoted, he reads on; removed, the project is gone at once.
  await mira.getByRole('button', { name: 'Share', exact: true }).click()
  await mira.getByRole('button', { name: `${email}: Editor` }).click()
  await mira.getByRole('menuitemcheckbox', { name: 'Viewer' }).click()
  await expect(ivo.getByText('You can read this project', { exact: true })).toBeVisible()
  // As a viewer he tries to set 2, and the row has to stay at 8.
  await setQuantity(ivo, 'RED KOMODO-X 6K', 2)
  await expect(row(ivo, 'RED KOMODO-X 6K')).toContainText('8×')
  await expect(ivo.getByRole('button', { name: 'Generate gear' })).toHaveCount(0)
  await ivo.getByRole('button', { name: 'Export gear list' }).click()
  // Seeing this box proves that the dialog is drawn. Otherwise the count of zero on the next line
  // could pass before anything had appeared.
  await expect(ivo.getByRole('checkbox', { name: 'Project notes' })).toBeVisible()
  await expect(ivo.getByRole('checkbox', { name: /^Keep as version/ })).toHaveCount(0)
  await ivo.keyboard.press('Escape')
  await ivo.goto(gearList.replace('gear-list', 'camera-logs'))
  await expect(ivo.getByText('No takes yet')).toBeVisible()
  await expect(ivo.getByRole('button', { name: 'Log first take' })).toHaveCount(0)
  // The button's name carries the role, so finding it as Viewer also confirms that the demotion
  // went through.
  await mira.getByRole('button', { name: `${email}: Viewer` }).click()
  await mira.getByRole('menuitem', { name: 'Remove' }).click()
  await mira.getByRole('menuitem', { name: 'Remove?' }).click()
  await expect(ivo.getByText('This project is not on this device')).toBeVisible()
  await stopSharing(mira)
  await setQuantity(mira, 'RED KOMODO-X 6K', 9)
  // The reload shows that the 9 was stored and not just displayed after the project went back to a
  // single owner.
  await mira.reload()
  await expect(row(mira, 'RED KOMODO-X 6K')).toContainText('9×')
})

test('what the owner edits offline survives that sharing begins and ends meanwhile', async ({
  browser,
  baseURL,
}) => {
  test.slow() // several people, each with a device or two
  // The account is made up front so that the phone and the laptop can both arrive with it.
  const mira = createAccount(new URL(baseURL ?? '').origin)
  const { page: phone } = await arrive(browser, baseURL, mira)
  const { page: ivo, email } = await arrive(browser, baseURL)
  const address = `${await bringProject(phone)}?tab=gear-list`
  await phone.goto(address)
  // The project must have reached the server before the laptop arrives, or there would be nothing
  // for it to load.
  await expect(phone.locator('.ui-sync')).toContainText('Synced')
  const { page: laptop } = await arrive(browser, baseURL, mira)
  await laptop.goto('/')
  await laptop
    .getByRole('link', { name: /Kaltes Ufer/ })
    .first()
    .click()
  await laptop.goto(address)
  await expect(row(laptop, 'RED KOMODO-X 6K')).toBeVisible()

  // The laptop's edit is made while the project is still private, and is sent only after sharing
  // has begun. Both the 6 and the phone's 3 must then show on all three pages.
  await laptop.context().setOffline(true)
  await setQuantity(laptop, 'RED KOMODO-X 6K', 6)
  await invite(phone, email)
  await setQuantity(phone, 'ARRI ALEXA Mini LF', 3)
  await accept(ivo, address)
  await laptop.context().setOffline(false)
  for (const page of [phone, laptop, ivo]) {
    await expect(row(page, 'RED KOMODO-X 6K')).toContainText('6×')
    await expect(row(page, 'ARRI ALEXA Mini LF')).toContainText('3×')
  }

  // Now the other way round: the edit is made while the project is shared and arrives after
  // sharing has ended.
  await laptop.context().setOffline(true)
  await setQuantity(laptop, 'RED KOMODO-X 6K', 8)
  await expect(row(laptop, 'RED KOMODO-X 6K')).toContainText('8×')
  await setQuantity(ivo, 'ARRI ALEXA Mini LF', 9)
  // His 9 must be on the owner's phone before sharing stops, because after that he no longer has
  // the project.
  await expect(row(phone, 'ARRI ALEXA Mini LF')).toContainText('9×')
  await phone.getByRole('button', { name: 'Share', exact: true }).click()
  await stopSharing(phone)
  await expect(ivo.getByText('This project is not on this device')).toBeVisible()
  await laptop.context().setOffline(false)
  for (const page of [phone, laptop]) {
    await expect(row(page, 'RED KOMODO-X 6K')).toContainText('8×')
    await expect(row(page, 'ARRI ALEXA Mini LF')).toContainText('9×')
    // The two edits touched different rows, so no conflict may be reported. This is checked after
    // both values have arrived, when a conflict would already have had its cause.
    await expect(page.getByRole('button', { name: /changed on two devices/ })).toHaveCount(0)
  }
})

test('a shared project that was deleted for good does not come back from a device that was away', async ({
  browser,
  baseURL,
}) => {
  const mira = createAccount(new URL(baseURL ?? '').origin)
  const { page: laptop } = await arrive(browser, baseURL, mira)
  const { page: ivo, email } = await arrive(browser, baseURL)
  const address = await bringProject(laptop)
  await laptop.goto(address)
  await invite(laptop, email)
  await accept(ivo, address)
  const { page: phone } = await arrive(browser, baseURL, mira)
  await phone.goto('/')
  // The phone has to hold its own copy before it goes offline, since that old copy is what could
  // bring the project back.
  await expect(phone.getByRole('link', { name: /Kaltes Ufer/ }).first()).toBeVisible()
  await expect(phone.locator('.ui-sync')).toContainText('Synced')
  await phone.context().setOffline(true)

  await laptop.goto('/')
  await laptop.getByRole('button', { name: 'Actions for Kaltes Ufer' }).click()
  await laptop.getByRole('menuitem', { name: 'Delete' }).click()
  await laptop.getByRole('menuitem', { name: 'Delete?' }).click()
  // The first deletion only moves the project to the trash. Deleting for good is a second step
  // from there, with its own confirmation.
  await laptop.getByRole('radio', { name: /^Trash/ }).click()
  await laptop.getByRole('button', { name: 'Delete Kaltes Ufer permanently' }).click()
  await laptop.getByRole('alertdialog').getByRole('button', { name: 'Delete permanently' }).click()
  await expect(ivo.getByText('This project is not on this device')).toBeVisible()
  await phone.context().setOffline(false)
  // The phone comes first because it was away. By the time the laptop is checked, the phone has
  // reported that it is synced, so a project it had sent back could show up there.
  for (const page of [phone, laptop]) {
    await expect(page.getByText('Kaltes Ufer')).toHaveCount(0)
    await page.goto('/')
    await expect(page.locator('.ui-sync')).toContainText('Synced')
    await expect(page.getByText('Your first project starts here')).toBeVisible()
  }
})

test('whoever withdraws their consent leaves a shared project to the others, or takes it along', async ({
  browser,
  baseURL,
}) => {
  test.slow() // several people, each with a device or two
  const { page: mira } = await arrive(browser, baseURL)
  const { page: ivo, email } = await arrive(browser, baseURL)
  const gearList = `${await bringProject(mira)}?tab=gear-list`
  await mira.goto(gearList)
  await invite(mira, email)
  await accept(ivo, gearList)
  // Locators are looked up anew at each use, so these two serve both rounds of withdrawing.
  const question = mira.getByRole('alertdialog')
  const agree = mira.getByRole('button', { name: 'Agree' })

  await mira.goto('/settings?section=account')
  await mira.getByRole('button', { name: 'Withdraw' }).click()
  await question.getByRole('button', { name: 'Withdraw' }).click()
  await expect(agree).toBeVisible()
  // She has withdrawn and he still edits, which shows that the project stayed with him. His 6 must
  // reach her once she agrees again.
  await setQuantity(ivo, 'RED KOMODO-X 6K', 6)
  await agree.click()
  await expect(mira.getByRole('button', { name: 'Withdraw' })).toBeVisible() // The next page would stop the request.
  await mira.goto(gearList)
  await expect(row(mira, 'RED KOMODO-X 6K')).toContainText('6×')

  await mira.goto('/settings?section=account')
  await mira.getByRole('button', { name: 'Withdraw' }).click()
  // With this box ticked the project goes with her: he loses it, while she keeps it on her device
  // with the 6, without having agreed again.
  await question.getByRole('checkbox', { name: /^Stop sharing them/ }).check()
  await question.getByRole('button', { name: 'Withdraw' }).click()
  await expect(ivo.getByText('This project is not on this device')).toBeVisible()
  await expect(agree).toBeVisible()
  await mira.goto(gearList)
  await expect(row(mira, 'RED KOMODO-X 6K')).toContainText('6×')
})

test('whoever has no account is led to one', async ({ page }) => {
  // The project is brought in first, since its address is needed for the navigation.
  await page.goto(`${await bringProject(page)}?tab=gear-list`)
  await page.getByRole('button', { name: 'Share', exact: true }).click()
  await page.getByRole('dialog').getByRole('button', { name: 'Sign in' }).click()
  await expect(page).toHaveURL(/\/signin/)
  await expect(page.getByRole('dialog')).toHaveCount(0)
})
