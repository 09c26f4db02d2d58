import { readFile } from 'node:fs/promises'
import { sampleState } from '../test/sampleState'
import { expectAccessible } from './support/expectAccessible'
import { seedState } from './support/seed'
import { expect, type Page, test } from './support/test'

async function openRules(page: Page) {
  await seedState(page, sampleState(1))
  await page.goto('/project/kaltes-ufer?tab=auto-gear')
  await expect(page.getByRole('heading', { name: /^Power & Charging/ })).toBeVisible()
}

test('rules add what the cameras imply: chosen gear only, in one step, never twice', async ({ page }) => {
  await openRules(page)
  await expectAccessible(page)
  const generate = page.getByRole('button', { name: 'Generate gear' })
  const dialog = page.getByRole('dialog', { name: 'Generate gear' })
  await generate.click()
  await expect(dialog.getByText('10× Ultraslim BNC Cable 0.5 m')).toBeVisible()
  await expectAccessible(page)
  await dialog.getByRole('checkbox', { name: /Sun Hood/ }).uncheck()
  await dialog.getByRole('button', { name: /^Add \d+ items$/ }).click()

  await page.getByRole('tab', { name: 'Gear List' }).click()
  await expect(page.getByText('Ultraslim BNC Cable 0.5 m')).toBeVisible()
  await expect(page.getByText('Sun Hood', { exact: true })).toHaveCount(0)
  await page.getByRole('button', { name: 'Undo' }).first().click()
  await expect(page.getByText('Ultraslim BNC Cable 0.5 m')).toHaveCount(0)
  await page.getByRole('button', { name: 'Redo' }).first().click()
  await expect(page.getByText('Ultraslim BNC Cable 0.5 m')).toBeVisible()
  await expect(page.getByText('Saved', { exact: true })).toBeVisible()

  await page.goto('/project/kaltes-ufer?tab=auto-gear')
  await generate.click()
  await expect(dialog.getByRole('listitem')).toHaveCount(1)
  await dialog.getByRole('button', { name: 'Never suggest Sun Hood in this project' }).click()
  await expect(dialog.getByText('Nothing is missing')).toBeVisible()
})

test('a rule is made by keyboard, and travels as a file', async ({ page }) => {
  await page.addInitScript(() => Reflect.deleteProperty(window, 'showSaveFilePicker'))
  await openRules(page)
  await page.getByRole('button', { name: 'New rule' }).press('Enter')
  const dialog = page.getByRole('dialog', { name: 'New rule' })
  await dialog.getByRole('textbox', { name: 'Name' }).fill('Rain')
  await dialog.getByRole('combobox', { name: 'Gear' }).pressSequentially('Umbrella')
  await expectAccessible(page)
  await page.keyboard.press('Enter')
  await expect(dialog).toHaveCount(0)
  const rule = page.getByRole('button', { name: 'Rain', exact: true })
  await expect(rule).toBeVisible()

  const download = page.waitForEvent('download')
  await page.getByRole('button', { name: 'Actions for Rain' }).click()
  await page.getByRole('menuitem', { name: 'Export rule' }).click()
  const path = await (await download).path()
  expect(JSON.parse(await readFile(path, 'utf8'))).toMatchObject({ type: 'autoGearRule', version: 1 })

  // Dropped in another section, it stays in its own, and can still be deleted.
  await page.getByRole('button', { name: 'Move Rain' }).press('Space')
  await page.keyboard.press('ArrowUp')
  await expect(page.getByText(/^Position \d+$/)).toBeAttached()
  await page.keyboard.press('Space')
  await expect(page.locator('[data-dnd-placeholder]')).toHaveCount(0)
  await page.getByRole('button', { name: 'Actions for Rain' }).click()
  await page.getByRole('menuitem', { name: 'Delete rule' }).click()
  await expect(rule).toHaveCount(0)
  await page.getByLabel('File with rules').setInputFiles(path)
  await expect(rule).toBeVisible()
})
