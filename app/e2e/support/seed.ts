import type { Page } from '@playwright/test'
import type { AppState } from '../../src/types'

/**
 * Puts a state into the page's database in the single-record layout of older versions, which every version reads.
 * Call it before the first page is opened, or reload afterwards.
 */
export async function seedState(page: Page, state: Partial<AppState>, origin = ''): Promise<void> {
  await page.goto(`${origin}/manifest.webmanifest`) // same origin, without the application running
  await page.evaluate(async (payload) => {
    for (const { name } of await indexedDB.databases()) {
      if (name === 'rigsheet-editor') indexedDB.deleteDatabase(name)
    }
    await new Promise<void>((resolve, reject) => {
      const request = indexedDB.open('rigsheet-editor', 2)
      request.onerror = () => reject(request.error)
      request.onupgradeneeded = () => {
        request.result.createObjectStore('state')
        request.result.createObjectStore('records')
      }
      request.onsuccess = () => {
        const transaction = request.result.transaction('state', 'readwrite')
        transaction.objectStore('state').put(payload, 'primary')
        transaction.onabort = () => reject(transaction.error)
        transaction.oncomplete = () => {
          request.result.close()
          resolve()
        }
      }
    })
  }, state)
}
