import { expect, test } from '@playwright/test'
import { waitForServiceWorker } from './support/waitForServiceWorker'

test('opens on the dashboard, and calls nothing that nobody named', async ({ page, baseURL }) => {
  const answer = await page.goto('/')
  await expect(page).toHaveTitle(/Kelvora/)
  await expect(page.getByRole('heading', { level: 1 })).toBeVisible()
  expect(answer?.headers()['content-security-policy']).toContain("frame-ancestors 'self'")
  const canCall = (address: string) =>
    page.evaluate(
      (url) =>
        fetch(url, { mode: 'no-cors' }).then(
          () => true,
          () => false,
        ),
      address,
    )
  expect(await canCall(`${baseURL}version.json`)).toBe(true)
  // The same server under another name.
  expect(await canCall(`${baseURL?.replace('127.0.0.1', 'localhost')}version.json`)).toBe(false)
})

test.describe('in German', () => {
  test.use({ locale: 'de-DE', serviceWorkers: 'allow' })

  test('never shows English first, on a slow network or on none', async ({ page, context }) => {
    await page.addInitScript(() => {
      const watch = () => {
        if (document.body?.textContent.includes('Device Library'))
          document.documentElement.dataset.english = ''
        else requestAnimationFrame(watch)
      }
      watch()
    })
    const expectGerman = async () => {
      await expect(page.getByRole('heading', { level: 1 })).toHaveText(/Gerätebibliothek/)
      await expect(page.locator('html[data-english]')).toHaveCount(0)
    }
    await page.route('**/assets/de-*.json', async (route) => {
      await new Promise((resolve) => setTimeout(resolve, 700))
      await route.continue()
    })
    await page.goto('/device-library')
    await expectGerman()
    await waitForServiceWorker(page)
    await context.setOffline(true)
    await page.reload()
    await expectGerman()
  })
})
