import AxeBuilder from '@axe-core/playwright'
import { expect, type Page } from '@playwright/test'

/** Fails on any fault that the checker finds on the page as it stands. */
export async function expectAccessible(page: Page): Promise<void> {
  // Without it the page is still loading.
  await expect(page.locator('h1').first(), 'The page needs a main heading').toBeAttached()
  await page.waitForFunction(() => document.getAnimations().every(({ playState }) => playState !== 'running'))
  // The other mode opens a second page for the result, which doubles the time. It is for frames of other sites.
  const { violations } = await new AxeBuilder({ page }).setLegacyMode().analyze()
  expect(violations.map(({ id, nodes }) => `${id}: ${nodes.map(({ html }) => html).join(' ')}`)).toEqual([])
}
