import { expect, type Locator, type Page } from '@playwright/test'

/** The row of a table or list that has this text alone in one place. */
export const row = (page: Page, name: string): Locator =>
  page.getByRole('row').filter({ has: page.getByText(name, { exact: true }) })

/** Writes a quantity by keys, as fast as a person types and not as a hand scanner does. */
export async function setQuantity(page: Page, name: string, quantity: number) {
  await expect(row(page, name).locator('[data-locked]')).toHaveCount(0) // somebody else may still be in the row
  await row(page, name).press(String(quantity), { delay: 70 })
  await page.keyboard.press('Enter')
}
