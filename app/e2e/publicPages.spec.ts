import { expectAccessible } from './support/expectAccessible'
import { expect, test } from './support/test'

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

test.describe('on a phone', () => {
  test.use({ viewport: { width: 390, height: 844 }, hasTouch: true, isMobile: true })

  test('a stranger reads what Kelvora is, and begins without an account', async ({ page }) => {
    await page.goto('/landing')
    await page.locator('html[data-mounted="true"]').waitFor()
    const begin = page.getByRole('link', { name: 'Plan a shoot' })
    for (const part of [page.getByRole('heading', { level: 1 }), begin.first()])
      await expect(part).toBeInViewport({ ratio: 1 })
    await expectAccessible(page)
    await page.keyboard.press('Tab')
    await page.keyboard.press('Enter')
    await expect(page.getByRole('main')).toBeFocused()
    await expect(page).toHaveURL(/\/landing#main$/)
    for (const picture of await page.locator('.landing-picture:not(.landing-app) .light img').all()) {
      await picture.scrollIntoViewIfNeeded()
      await expect(picture).toHaveJSProperty('complete', true)
      expect(await picture.evaluate((image: HTMLImageElement) => image.naturalWidth)).toBeGreaterThan(0)
    }
    await begin.last().click()
    await expect(page.getByRole('button', { name: 'New Project' }).first()).toBeVisible()
  })
})
