/*
 * Makes one large photo in the browser and uses it for two measurements: shrinking it with a PDF
 * tool page, and taking it as a page of a scan. Shrinking is timed by timePdfTool. For the scan,
 * noteSheets is installed before the page loads and collects times in two arrays on window, which
 * the test waits on and finally reads.
 */
import type { Page } from '@playwright/test'
import { address, type Figure, median, withBuiltApp } from './support/serve'
import { timePdfTool } from './support/timePdfTool'

/** A photo of 12 megapixels with as much grain as makes it weigh 5 MB or more. */
const takePhoto = (page: Page): Promise<string> =>
  page.evaluate(async () => {
    const canvas = new OffscreenCanvas(4000, 3000)
    const context = canvas.getContext('2d')
    if (!context) throw new Error('No canvas')
    const grain = context.createImageData(4000, 3000)
    let chance = 1
    for (let index = 0; index < grain.data.length; index++) {
      // A fixed start value gives the same grain on each run. The product stays far below 2^53, so
      // the remainder is exact, and it does not reach zero because the modulus is prime.
      chance = (chance * 48_271) % 2_147_483_647
      // Each fourth byte is the opacity and stays full. The others lie between 150 and 150 + 59 +
      // 35 = 244, so no value is clipped; the first is 150 + 0 + 31 = 181.
      grain.data[index] = index % 4 === 3 ? 255 : 150 + ((index >> 12) % 60) + (chance % 36)
    }
    context.putImageData(grain, 0, 0)
    const photo = await canvas.convertToBlob({ type: 'image/jpeg', quality: 0.92 })
    const bytes = new Uint8Array(await photo.arrayBuffer())
    let text = ''
    // Passed in pieces because a call takes only a limited number of arguments. The text has one
    // character per byte, as btoa requires.
    for (let start = 0; start < bytes.length; start += 8192)
      text += String.fromCharCode(...bytes.subarray(start, start + 8192))
    return btoa(text)
  })

/** From the choice of a photo until it is seen, and then until its sheet takes its place. */
const noteSheets = () => {
  const seen: number[] = []
  const sheets: number[] = []
  let chosen = 0
  document.addEventListener('change', () => (chosen = performance.now()), true)
  // Load events do not bubble, so the document hears those of images only in the capture phase.
  document.addEventListener(
    'load',
    ({ target }) => {
      if (chosen && (target as Element).closest('.scan-page')) {
        // Two loads follow a choice. With both lists equally long the first goes to seen; now seen
        // is longer, so the second goes to sheets. Setting chosen to 0 then ignores further loads
        // until the next choice. Both times count from the choice.
        const isSheet = seen.length > sheets.length
        ;(isSheet ? sheets : seen).push(performance.now() - chosen)
        if (isSheet) chosen = 0
      }
    },
    true,
  )
  Object.assign(window, { seen, sheets })
}

/** Photos of a phone: made smaller, and taken as pages of a scan. */
export const run = (): Promise<Figure[]> =>
  withBuiltApp(async (browser) => {
    const page = await browser.newPage({ baseURL: address, serviceWorkers: 'block' })
    await page.goto('/pdf-tools/compress-image')
    const photo = {
      name: 'photo.jpg',
      mimeType: 'image/jpeg',
      buffer: Buffer.from(await takePhoto(page), 'base64'),
    }
    await page.locator('.pdf-tool input[type=file]').first().setInputFiles(photo)
    await page.waitForTimeout(2000)
    const times: number[] = []
    for (let round = 0; round < 5; round++) {
      times.push(await page.evaluate(timePdfTool))
      await page.locator('.tool-result .quiet').click()
      await page.waitForTimeout(500)
    }

    const scanner = await browser.newPage({ baseURL: address, serviceWorkers: 'block' })
    await scanner.addInitScript(noteSheets)
    await scanner.goto('/pdf-tools/scan-document')
    for (let round = 0; round < 5; round++) {
      if (round) await scanner.getByRole('button', { name: 'Scan another page' }).click()
      await scanner.locator('input[type=file]').first().setInputFiles(photo)
      // Round 0 waits for the first sheet, round 1 for the second. Choosing again earlier would
      // restart the clock and mix up the pairs.
      await scanner.waitForFunction(
        (count) => (window as unknown as { sheets: number[] }).sheets.length > count,
        round,
      )
      await scanner.waitForTimeout(1000)
    }
    const { seen, sheets } = await scanner.evaluate(() => {
      const { seen, sheets } = window as unknown as Record<'seen' | 'sheets', number[]>
      return { seen, sheets }
    })
    const megabytes = photo.buffer.length / 1_000_000
    return [
      { name: 'the photo', value: megabytes, unit: 'MB' },
      { name: 'it is made smaller', value: median(times) / 1000, unit: 's', target: 3 },
      { name: 'it is seen in a scan', value: median(seen), unit: 'ms', target: 800 },
      // The first one also fetches what finds the paper.
      { name: 'its paper is cut out', value: median(sheets.slice(1)), unit: 'ms' },
    ]
  })
