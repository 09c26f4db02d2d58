import { expect, test } from '@playwright/test'
import { expectAccessible } from './support/expectAccessible'

test.describe('without scripts', () => {
  test.use({ javaScriptEnabled: false })

  test('legal pages are read in the language of the browser, or the one that was chosen', async ({
    page,
  }) => {
    await page.goto('/privacy-policy')
    await expect(page).toHaveTitle('Privacy Policy | Kelvora')
    await expect(page.getByRole('heading', { name: 'Your rights' })).toBeVisible()
    await expect(page.getByText('This installation names no operator.').first()).toBeVisible()
    await page.getByRole('link', { name: 'Deutsch' }).click()
    await expect(page).toHaveTitle('Datenschutzerklärung | Kelvora')
    await expect(page.getByRole('heading', { name: 'Deine Rechte' })).toBeVisible()
    await page.goto('/')
    await page.getByRole('link', { name: 'Terms of Service' }).click()
    await expect(page.getByRole('heading', { name: 'Right of withdrawal' })).toBeVisible()
  })
})

test('whoever signs up can read what they agree to, in both languages, and comes back', async ({ page }) => {
  await page.goto('/signup')
  const opened = page.waitForEvent('popup')
  await page.locator('form').getByRole('link', { name: 'Terms of Service' }).click()
  const terms = await opened
  await terms.locator('html[data-mounted="true"]').waitFor()
  await terms.getByRole('link', { name: 'Right of withdrawal' }).click()
  await expect(terms.locator('#withdrawal')).toBeFocused()
  await expectAccessible(terms)
  await terms.getByRole('link', { name: 'Deutsch' }).click()
  await expect(terms.getByRole('heading', { name: 'Widerrufsrecht' })).toBeInViewport()
  await terms.getByRole('link', { name: 'Impressum' }).first().click()
  await expect(terms.getByRole('heading', { level: 1 })).toHaveText('Impressum')
  await expectAccessible(terms)
})
