import { expect, test } from '@playwright/test'
import { sampleState } from '../test/sampleState'
import { expectAccessible } from './support/expectAccessible'
import { seedState } from './support/seed'

test.use({ viewport: { width: 390, height: 844 }, hasTouch: true, isMobile: true })

test('a phone says on every tab what never came back, and leads to the checklist', async ({ page }) => {
  await seedState(page, sampleState(1))
  await page.goto('/project/kaltes-ufer?tab=budget')
  const checklist = page.locator('.tab-page', { hasText: 'Gear Return Checklist' })
  await checklist.getByRole('button', { name: 'Missing' }).first().click()
  await checklist.getByRole('button', { name: 'Finalize return' }).click()
  await page.getByRole('alertdialog').getByRole('button', { name: 'Finalize return' }).click()
  await page.getByRole('link', { name: 'Gear List' }).click()
  await expectAccessible(page)
  await page.getByRole('link', { name: '1 missing' }).click()
  await expect(checklist.getByRole('heading', { name: 'Gear Return Checklist' })).toBeInViewport()
})
