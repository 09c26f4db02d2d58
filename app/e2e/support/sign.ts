import type { Page } from '@playwright/test'

/** A stroke, as a finger draws it. */
export async function sign(page: Page, name: string) {
  const pad = page.getByRole('img', { name: `Sign here: ${name}` })
  await pad.hover({ position: { x: 30, y: 30 } }) // Waits until nothing above it moves it any more.
  const { x, y } = (await pad.boundingBox()) ?? { x: 0, y: 0 }
  await page.mouse.down()
  await page.mouse.move(x + 130, y + 60, { steps: 4 })
  await page.mouse.up()
}
