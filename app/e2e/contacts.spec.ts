import { expect, test } from '@playwright/test'
import { samplePeople } from '../test/samplePeople'
import { sampleProject } from '../test/sampleState'
import { expectAccessible } from './support/expectAccessible'
import { seedState } from './support/seed'

test('somebody is found, entered, corrected and deleted, and projects follow', async ({ page }) => {
  const project = {
    ...sampleProject(),
    crew: [{ id: 'row', contactId: 'contact-5', name: 'Bosse Hinrichsen' }],
  }
  await seedState(page, { version: 253, contacts: samplePeople(), projects: [project] })
  await page.goto('/contacts')
  await expectAccessible(page)
  const list = page.getByRole('grid', { name: 'Contacts' })
  const panel = page.locator('aside.panel')

  await page.getByRole('searchbox').fill('0171 3920041')
  await expect(list.getByRole('row')).toHaveCount(1)
  await page.getByRole('searchbox').press('ArrowDown')
  await page.keyboard.press('Enter')
  await expect(panel).toContainText('€520')
  await expect(panel.getByRole('link', { name: 'Kaltes Ufer' })).toBeVisible()
  await expectAccessible(page)
  await panel.getByRole('button', { name: 'Edit', exact: true }).press('Enter')
  await expectAccessible(page)
  await page.getByRole('textbox', { name: 'Name', exact: true }).fill('Bosse Hinrichs')
  await page.keyboard.press('Enter')
  await expect(panel.getByRole('heading', { name: 'Bosse Hinrichs' })).toBeVisible()

  await panel.getByRole('button', { name: 'More actions' }).press('Enter')
  await page.getByRole('menuitem', { name: 'Delete' }).press('Enter')
  await expect(page.getByRole('alertdialog')).toContainText('Needed in Kaltes Ufer')
  await page.getByRole('button', { name: 'Delete', exact: true }).click()
  await expect(panel).toHaveCount(0)
  await page.getByRole('button', { name: 'Undo' }).click()
  await expect(list).toContainText('Bosse Hinrichs')

  await page.getByRole('searchbox').fill('Neele Paulsen')
  await page.getByTestId('empty-state-action').click()
  await page.getByRole('textbox', { name: 'Phone' }).fill('0171 39200 35')
  await expect(page.getByRole('dialog')).toContainText('Nuri Aydin is in your contacts')
  await page.getByRole('textbox', { name: 'Phone' }).fill('0171 555 01 02')
  await page.getByRole('combobox', { name: 'Roles' }).fill('2nd AC,')
  await page.getByRole('button', { name: 'Save' }).click()
  await expect(panel).toContainText('2nd AC · Camera')
  await page.reload()
  await expect(panel.getByRole('link', { name: '0171 555 01 02' })).toBeVisible()
})
