/*
 * Puts two signed-in people into one project and checks on ivo's page what mira does on hers:
 * presence, field locks and the live pointer. Locks are followed through their whole life: taken
 * on focus, given up on moving on, on idling and on a closed page. Most steps first wait for a
 * sign to appear and then for it to go.
 */
import { accept, arrive, bringProject, invite } from './support/people'
import { expect, test } from './support/test'

test('two people see each other, where the other points, and who edits a field', async ({
  browser,
  baseURL,
}) => {
  test.slow()
  const { page: mira } = await arrive(browser, baseURL)
  const { page: ivo, email } = await arrive(browser, baseURL)
  await ivo.emulateMedia({ reducedMotion: 'no-preference' }) // Without motion nobody's pointer is shown.
  const general = `${await bringProject(mira)}?tab=general`
  await mira.goto(general)
  await expect(mira.getByRole('textbox', { name: 'Notes' })).toBeVisible()
  await invite(mira, email)
  await accept(ivo, general)
  // Each list holds one entry, the other person, so nobody is listed for themselves.
  for (const person of [mira, ivo]) {
    await expect(
      person.getByRole('list', { name: 'Active collaborators' }).getByRole('listitem'),
    ).toHaveCount(1)
  }

  const notes = ivo.getByLabel('Notes', { exact: true })
  const badge = ivo.getByTestId('locked-field-badge')
  await mira.getByLabel('Notes', { exact: true }).focus()
  await expect(badge).toHaveText(/ is editing$/)
  // An inert element can't be focused or edited, so the lock is real and not just a label.
  await expect(ivo.locator('[inert]').filter({ has: notes })).toHaveCount(1)
  await mira.getByLabel('Location', { exact: true }).first().focus()
  await expect(ivo.locator('[inert]').filter({ has: notes })).toHaveCount(0)
  await notes.fill('Bring the long cables.')
  await expect(mira.getByLabel('Notes', { exact: true })).toHaveValue('Bring the long cables.')

  // Whoever points at a field is seen there, as long as the pointer moves.
  const cursor = ivo.locator('.live-cursor')
  await mira.getByLabel('Notes', { exact: true }).hover()
  await expect(cursor).toBeVisible()
  const box = await notes.boundingBox()
  const at = await cursor.boundingBox()
  // Both boxes are measured on ivo's page, so the pointer must fit that layout whatever the layout
  // on the sender's side.
  expect(at && box && at.x >= box.x && at.x <= box.x + box.width && at.y >= box.y).toBe(true)
  await mira.getByRole('tab', { name: 'General' }).hover()
  await expect(cursor).toHaveCount(0)

  // After a while without typing the field is free again, but she is still seen there.
  const present = ivo.getByText(/ is here$/)
  await mira.getByLabel('Location', { exact: true }).first().pressSequentially('Husum')
  // The badge has to be seen first, or the count of 0 below could pass before the lock arrived.
  await expect(badge).toHaveCount(1)
  await expect(badge).toHaveCount(0)
  await expect(present).toHaveCount(1)

  // The dates of one period are locked together.
  await mira.getByLabel('Shooting period: Start').first().focus()
  // One badge stands for both dates, though only Start has the focus.
  await expect(badge).toHaveCount(1)
  for (const side of ['Start', 'End']) {
    await expect(
      ivo.locator('[inert]').filter({ has: ivo.getByLabel(`Shooting period: ${side}`).first() }),
    ).toHaveCount(1)
  }
  await mira.getByLabel('Notes', { exact: true }).hover()
  await expect(cursor).toBeVisible()
  await mira.close() // Whoever leaves without a goodbye is missed after a while.
  await expect(badge).toHaveCount(0, { timeout: 60_000 })
  await expect(cursor).toHaveCount(0)
  await expect(ivo.getByRole('list', { name: 'Active collaborators' })).toHaveCount(0, { timeout: 100_000 })
  await expect(present).toHaveCount(0)
})
