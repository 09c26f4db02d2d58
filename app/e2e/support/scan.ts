import type { Page } from '@playwright/test'

const gap = 0.01

/**
 * A hand scanner types faster than people: a key each 10 ms. Each key brings its time along, as those of real keyboards
 * do; a machine with much other work would send them too slowly for a scanner.
 */
export async function scan(page: Page, code: string): Promise<void> {
  const keyboard = await page.context().newCDPSession(page)
  const start = Date.now() / 1000
  const press = async (key: string, index: number) => {
    const timestamp = start + index * gap
    const text = key === 'Enter' ? '\r' : key
    await Promise.all([
      keyboard.send('Input.dispatchKeyEvent', { type: 'keyDown', key, text, timestamp }),
      keyboard.send('Input.dispatchKeyEvent', { type: 'keyUp', key, timestamp }),
    ])
  }
  await Promise.all([...code, 'Enter'].map(press))
  await keyboard.detach()
}
