import { expectAccessible } from './support/expectAccessible'
import { expect, test } from './support/test'
import { waitForServiceWorker } from './support/waitForServiceWorker'

test.use({ serviceWorkers: 'allow' })

test('of the long device list only what comes near is drawn', async ({ page }) => {
  await page.goto('/documentation/features/device-library--master-stock-device-library#arri-alexa-mini-lf')
  await expect(page.getByRole('heading', { name: 'ARRI ALEXA Mini LF', exact: true })).toBeInViewport()
  await expect(page.getByText('requiredImageCircleMm: 44.71')).toBeVisible()
  expect(await page.getByText(/^requiredImageCircleMm: /).count()).toBeLessThan(20)
})

test('documents are found by their headings, and open without a network', async ({ page, context }) => {
  await page.goto('/documentation')
  await expect(page.getByRole('article').getByRole('heading', { level: 1 })).toHaveText('User Documentation')
  await page.getByRole('searchbox', { name: 'Search documents' }).fill('step 4: export')
  await page
    .getByRole('link', { name: /Step 4: Export to PDF/ })
    .first()
    .click()
  await expect(page).toHaveURL(/\/documentation\/user\/quickstart#step-4-export-to-pdf$/)
  await expect(page.getByRole('heading', { name: 'Step 4: Export to PDF' })).toBeInViewport()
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
