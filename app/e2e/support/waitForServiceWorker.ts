import { expect, type Page } from '@playwright/test'

/** Settles once the whole application is on the device and the worker answers for the page; its file needs `test.use({ serviceWorkers: 'allow' })`. */
export async function waitForServiceWorker(page: Page): Promise<void> {
  await page.evaluate(() => navigator.serviceWorker.ready) // takes as long as fetching every file
  await expect.poll(() => page.evaluate(() => navigator.serviceWorker.controller?.state)).toBe('activated')
}
