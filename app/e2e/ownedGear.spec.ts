import { expect, test } from '@playwright/test'
import { expectAccessible } from './support/expectAccessible'
import { seedState } from './support/seed'

test('gear is entered with its parts, found by serial number, damaged, deleted and brought back', async ({
  page,
}) => {
  await page.goto('/owned-gear')
  await page.getByTestId('empty-state-action').click()
  const form = page.getByRole('dialog')
  await form.getByRole('combobox', { name: 'Name' }).fill('alexa mini lf')
  await page.getByRole('option', { name: /^ARRI ALEXA Mini LF/ }).click()
  await expectAccessible(page)
  await form.getByRole('button', { name: 'Save' }).click()
  const panel = page.locator('aside.panel')
  await expect(panel.getByRole('heading', { name: 'ARRI ALEXA Mini LF' })).toBeVisible()

  // Twenty numbers without a mouse: Enter leads on, several lines fill several units.
  await page.getByRole('button', { name: 'Add gear' }).click()
  await form.getByRole('combobox', { name: 'Name' }).fill('Own battery')
  await form.getByRole('spinbutton', { name: 'Quantity' }).fill('3')
  await form.getByRole('spinbutton', { name: 'Quantity' }).blur()
  await form.getByRole('textbox', { name: 'Serial number of unit 1' }).fill('B-1')
  await page.keyboard.press('Enter')
  await page.keyboard.type('B-2')
  await page.keyboard.press('Enter')
  await page.keyboard.type('B-3')
  await page.keyboard.press('Enter')
  await expect(form).toHaveCount(0)

  const list = page.getByRole('grid', { name: 'Owned Gear' })
  const search = page.getByRole('searchbox')
  await list.getByText('ARRI ALEXA Mini LF').click()
  await panel.getByRole('button', { name: 'Edit', exact: true }).click()
  await form.getByRole('combobox', { name: 'Link owned item' }).click()
  await page.getByRole('option', { name: /Own battery/ }).click()
  await form.getByRole('button', { name: 'Add component' }).click()
  await page.keyboard.type('Top handle')
  await form.getByRole('combobox', { name: 'Condition' }).click()
  await page.getByRole('option', { name: 'Damaged' }).click()
  await form.getByRole('textbox', { name: 'What happened' }).fill('Fell off the dolly')
  await expectAccessible(page)
  await form.getByRole('button', { name: 'Done' }).click()
  await expect(panel).toContainText('Damaged: Fell off the dolly')
  await expect(panel).toContainText('Top handle')
  await expect(list.getByRole('row', { name: /Own battery/ })).toContainText('in ARRI ALEXA Mini LF')

  await search.fill('b-2')
  await expect(list.getByRole('row')).toHaveCount(1)
  await list.getByText('Own battery').click()
  await panel.getByRole('button', { name: 'More actions' }).click()
  await page.getByRole('menuitem', { name: 'Delete' }).click()
  await expect(list).toHaveCount(0)
  await page.getByRole('button', { name: 'Undo' }).click()
  await expect(list).toContainText('Own battery')
  await page.reload()
  await expect(list).toContainText('Own battery')
  await expectAccessible(page)
})

test('a label opens its item, and a deleted one comes back from there', async ({ page }) => {
  const ownedGear = [
    { id: 'lens', label: 'Velden 50', serial_numbers: ['V-50'], deleted_at: '2026-01-01T00:00:00Z' },
    { id: 'other', label: 'Velden 35' },
  ]
  await seedState(page, { version: 253, ownedGear })
  await page.goto('/owned-gear?item=lens')
  const panel = page.locator('aside.panel')
  await panel.getByRole('button', { name: 'Restore' }).click()
  await expect(page.getByRole('grid', { name: 'Owned Gear' })).toContainText('Velden 50')
})
