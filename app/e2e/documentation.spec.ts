import { expect, test } from '@playwright/test'
import { expectAccessible } from './support/expectAccessible'
import { waitForServiceWorker } from './support/waitForServiceWorker'

test.use({ serviceWorkers: 'allow' })

test('documents are found by their headings, and open without a network', async ({ page, context }) => {
  await page.goto('/documentation')
  await expect(page.getByRole('article').getByRole('heading', { level: 1 })).toHaveText('Documentation')
  await page.getByRole('searchbox', { name: 'Search headings' }).fill('keep it')
  await page.getByRole('link', { name: /Keep it safe/ }).click()
  await expect(page).toHaveURL(/\/documentation\/user\/quickstart#keep-it-safe$/)
  await expect(page.getByRole('heading', { name: 'Keep it safe' })).toBeInViewport()
  await expectAccessible(page)

  // What nobody has opened yet comes along: guides with the application, the others with the viewer.
  await waitForServiceWorker(page)
  await page.reload()
  await expect
    .poll(() =>
      page.evaluate(async () => {
        const copy = await caches.open('kvr-pages')
        return (await copy.keys()).filter(({ url }) => /documents\.json|quickstart/.test(url)).length
      }),
    )
    .toBe(2)
  await context.setOffline(true)
  await page.goto('/documentation/dev/architecture#the-rooms')
  await expect(page.getByRole('heading', { name: 'The rooms' })).toBeInViewport()
})
