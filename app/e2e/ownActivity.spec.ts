/*
 * Plays two people on separate devices: ivo joins a project that mira brought and changes one
 * quantity in it, then reads that in his account's activity log. The steps build on each other,
 * since the filter, the CSV and the final look at mira's own log all rest on the two entries, the
 * join and the edit, made at the start.
 */
import { readFile } from 'node:fs/promises'
import { expectAccessible } from './support/expectAccessible'
import { row, setQuantity } from './support/gearRows'
import { accept, arrive, bringProject, invite } from './support/people'
import { expect, test } from './support/test'

test('somebody reads what they did in shared projects, narrows it down and takes it along', async ({
  browser,
  baseURL,
}) => {
  test.slow() // two people with a device each
  const { page: mira } = await arrive(browser, baseURL)
  const { page: ivo, email } = await arrive(browser, baseURL)
  const gearList = `${await bringProject(mira)}?tab=gear-list`
  await mira.goto(gearList)
  await invite(mira, email)
  await accept(ivo, gearList)
  await ivo.waitForLoadState('networkidle') // what notes edits comes after the first screen
  await setQuantity(ivo, 'RED KOMODO-X 6K', 7)
  await expect(row(ivo, 'RED KOMODO-X 6K')).toContainText('7×')
  await ivo.waitForTimeout(2500) // as long as an edit takes to count as finished

  const log = ivo.getByRole('list', { name: 'Activity log' })
  const change = log.getByText('changed RED KOMODO-X 6K')
  await ivo.goto('/settings?section=account')
  await ivo.getByRole('link', { name: 'View activity log' }).click()
  // Entries can reach the log after the page has loaded, so each attempt reloads and looks for
  // three seconds before toPass tries again.
  await expect(async () => {
    await ivo.reload()
    await expect(change).toBeVisible({ timeout: 3000 })
  }).toPass()
  await expect(log.getByText('joined the project')).toBeVisible()
  await expectAccessible(ivo)

  await ivo.getByRole('button', { name: 'All changes' }).click()
  await ivo.getByRole('menuitemcheckbox', { name: 'Members' }).click()
  await ivo.keyboard.press('Escape')
  await expect(change).toBeHidden()
  await expect(log.getByRole('listitem')).toHaveCount(1)

  await ivo.getByRole('button', { name: 'Export filtered activity' }).click()
  const [file] = await Promise.all([
    ivo.waitForEvent('download'),
    ivo.getByRole('menuitem', { name: 'CSV' }).click(),
  ])
  expect(file.suggestedFilename()).toMatch(/^activity-log-\d{4}-\d\d-\d\d\.csv$/)
  const lines = (await readFile(await file.path(), 'utf8')).trim().split('\r\n')
  // One header line and one row: the export follows the Members filter, so the quantity change
  // stays out.
  expect(lines).toHaveLength(2)
  expect(lines[1]).toContain('member_add,joined the project')

  await mira.goto('/settings?section=account&view=activity')
  // toBeHidden also passes while nothing has rendered, so the heading has to be there first.
  await expect(mira.getByRole('heading', { name: 'Activity log' })).toBeVisible()
  await expect(mira.getByText('changed RED KOMODO-X 6K')).toBeHidden()
})
