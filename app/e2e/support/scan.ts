import type { Page } from '@playwright/test'

/** A hand scanner types faster than people: no key waits for the answer to the one before. */
export const scan = (page: Page, code: string) =>
  Promise.all([...code, 'Enter'].map((key) => page.keyboard.press(key)))
