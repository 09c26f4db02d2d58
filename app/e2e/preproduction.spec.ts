/*
 * Builds a shot list from nothing and checks it after each kind of change: typing rows, dragging,
 * undoing, editing details and adding gear. The steps lean on one another, as later ones address
 * the rows by the order that the undo restored. A reload at the end shows that the result was
 * stored.
 */
import { expect, test } from '@playwright/test'
import { samplePreproduction } from '../test/samplePreproduction'
import { expectAccessible } from './support/expectAccessible'
import { seedState } from './support/seed'

test('a shot list grows from its first scene, line by line', async ({ page }) => {
  // The empty lists replace those of the sample, while the project and its other data stay.
  await seedState(page, { ...samplePreproduction(), scenes: [], shots: [], characters: [] })
  await page.goto('/project/kaltes-ufer?tab=preproduction')
  await expect(page.getByRole('button', { name: 'Add scene' })).toBeVisible()
  await expectAccessible(page)
  await page.getByRole('button', { name: 'Add scene' }).click()
  // Locators are looked up anew on each use, so this one also serves the shot's dialog further
  // down.
  const form = page.getByRole('dialog')
  await form.getByLabel('Heading').fill('EXT. SLIPWAY - DAY')
  await form.getByRole('button', { name: 'Add scene' }).click()
  await expect(form).toHaveCount(0)

  const list = page.locator('.shot-grid')
  const next = list.getByLabel('Add a shot to 1')
  for (const text of ['Rain on tin', 'The brush', 'Her hand']) {
    await next.fill(text)
    await next.press('Enter')
  }
  const shots = list.locator('.shot-row')
  const texts = () => shots.evaluateAll((rows) => rows.map((row) => row.querySelector('textarea')?.value))
  await expect(shots).toHaveCount(3)
  await expect(shots.last().locator('.no')).toHaveText('3')

  const grip = await shots.last().locator('.grip').boundingBox()
  const first = await shots.first().boundingBox()
  if (!grip || !first) throw new Error('The rows are not there')
  await page.mouse.move(grip.x + 5, grip.y + 10)
  await page.mouse.down()
  // 8 px below the top edge of the first row means a drop above it. The steps send moves in
  // between, as a real drag does.
  await page.mouse.move(first.x + 200, first.y + 8, { steps: 5 })
  await expect(page.locator('.ui-drop-line')).toBeVisible()
  await page.mouse.up()
  // evaluateAll reads once and does not wait, so the order is polled.
  await expect.poll(texts).toEqual(['Her hand', 'Rain on tin', 'The brush'])
  await page.keyboard.press('Control+z')
  await expect.poll(texts).toEqual(['Rain on tin', 'The brush', 'Her hand'])

  await shots
    .first()
    .getByRole('button', { name: /^Status/ })
    .click()
  await expect(shots.first()).toContainText('Shot')
  await shots.nth(1).getByRole('button', { name: 'Size, angle, movement' }).click()
  // A decimal comma is accepted: 12,5 shows as 12.5 in the row.
  await form.getByLabel('Duration').fill('12,5')
  await form.getByLabel('Further gear').fill('Jib arm 3 m')
  await form.getByRole('button', { name: 'Add gear' }).click()
  await expectAccessible(page)
  await form.getByRole('button', { name: 'Save shot' }).click()
  await expect(shots.nth(1)).toContainText('12.5')
  await shots.nth(1).getByRole('button', { name: 'Not on gear list' }).click()
  await page.getByRole('menuitem', { name: 'Add Jib arm 3 m to the gear list' }).click()
  await expect(list.getByRole('button', { name: 'Not on gear list' })).toHaveCount(0)
  await page.reload()
  await expect(shots).toHaveCount(3)
  await expect(shots.first()).toContainText('Shot')
  await expectAccessible(page)
})
