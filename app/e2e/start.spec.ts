import { expect, test } from '@playwright/test'

test('opens on the dashboard', async ({ page }) => {
  await page.goto('/')
  await expect(page).toHaveTitle(/Kelvora/)
  await expect(page.getByRole('heading', { level: 1 })).toBeVisible()
})
