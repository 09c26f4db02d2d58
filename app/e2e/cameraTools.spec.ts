/*
 * Opens the diopter calculator without a network and checks a result, its units, its accessibility
 * and the way it is remembered. The page is loaded online first, so that the service worker can
 * serve the rest offline. The link is copied before the last change, which lets the end of the
 * test tell what the link carries from what the device has kept.
 */
import { expectAccessible } from './support/expectAccessible'
import { expect, type Page, test } from './support/test'
import { waitForServiceWorker } from './support/waitForServiceWorker'

test.use({
  serviceWorkers: 'allow',
  viewport: { width: 390, height: 844 },
  hasTouch: true,
  permissions: ['clipboard-read', 'clipboard-write'],
})

/**
 * Takes the page as an argument because the same result is read on two pages, the original and the
 * one opened from the link.
 */
const answer = (page: Page) => page.getByRole('region', { name: 'Result' }).getByRole('status')

test('tools answer without a network, keep their last result, and a link opens it elsewhere', async ({
  page,
  context,
  browser,
}) => {
  await page.goto('/tools/camera-simulators')
  await waitForServiceWorker(page)
  await context.setOffline(true)
  await expectAccessible(page)

  await page.getByRole('link', { name: /^Diopters/ }).click()
  await page.getByRole('combobox', { name: 'Lens' }).fill('alura 45-250')
  await page.getByRole('option', { name: /Alura 45-250mm/ }).click()
  await page.getByRole('radio', { name: '+2' }).press('Enter')
  await expect(answer(page)).toHaveText(/0\.64 – 0\.83 m/)
  await expect(answer(page)).toBeInViewport()
  await page.getByRole('radio', { name: 'ft' }).click()
  // The feet are not converted from the rounded metres: 0.64 m would be 2′ 1.2″, while 2′ 1.4″ is
  // about 0.644 m.
  await expect(answer(page)).toHaveText(/2′ 1\.4″ – 2′ 8\.6″/)
  await expectAccessible(page)
  await page.getByRole('button', { name: 'Copy link' }).click()
  const link = await page.evaluate(() => navigator.clipboard.readText())

  // Right after a change, before anything had time to be kept.
  await page.getByRole('radio', { name: '+4' }).press('Enter')
  await page.getByRole('link', { name: 'Back' }).click()
  await expect(page.getByRole('link', { name: /^Diopters/ })).toContainText(/250 mm with \+4.*1′/)

  // A page made by the browser has a context of its own, with a network and without the first
  // page's storage, so what it shows must come from the link. That was copied at +2, hence the old
  // range and not the one for +4.
  const other = await browser.newPage()
  await other.goto(link)
  await expect(answer(other)).toHaveText(/0\.64 – 0\.83 m/)
  await expect(other.getByRole('combobox', { name: 'Lens' })).toHaveValue(/Alura 45-250mm/)
  await other.close()
})
