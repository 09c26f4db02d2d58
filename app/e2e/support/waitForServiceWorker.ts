import { expect, type Page } from '@playwright/test'

/**
 * Settles once the whole application is on the device and the worker answers for the page.
 * Its file needs `test.use({ serviceWorkers: 'allow' })`.
 */
export async function waitForServiceWorker(page: Page): Promise<void> {
  await page.evaluate(async () => {
    const { active } = await navigator.serviceWorker.ready
    const { port1, port2 } = new MessageChannel()
    const isComplete = new Promise((resolve) => {
      port1.onmessage = resolve
    })
    active?.postMessage({ loaded: [] }, [port2])
    await isComplete
  })
  await expect.poll(() => page.evaluate(() => navigator.serviceWorker.controller?.state)).toBe('activated')
}
