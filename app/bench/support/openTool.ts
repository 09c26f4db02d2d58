import { gzipSync } from 'node:zlib'
import type { Page } from '@playwright/test'
import { address } from './serve'

/** What these show too, such as lists of devices or the generator of all papers, is not the tool's own; the hub last. */
const others = ['/tools/power-calculator', '/documentation', '/calendar', '/tools/camera-simulators']

/** From the end of the press on its card until its answer stands, and the kB of code that only this tool needs. */
export async function openTool(page: Page, path: string) {
  const known = new Set<string>()
  const sizes: Promise<number>[] = []
  let isMeasured = false
  page.on('response', (response) => {
    const url = response.url()
    if (!/\/assets\/.*\.(js|css)$/.test(url) || known.has(url)) return
    known.add(url)
    if (isMeasured) sizes.push(response.body().then((body) => gzipSync(body).length))
  })
  for (const other of others) {
    await page.goto(`${address}${other}`)
    await page.waitForTimeout(1500) // the catalogue comes after the first screen
  }
  isMeasured = true
  const card = page.locator(`.camera-tool-card[href="${path}"]`)
  const opened = card.evaluate(async (element) => {
    const start = await new Promise<number>((resolve) =>
      element.addEventListener('click', () => resolve(performance.now()), { once: true }),
    )
    while (!document.querySelector('.tool-page')) await new Promise(requestAnimationFrame)
    return performance.now() - start
  })
  await card.click({ delay: 80 }) // as long as a thumb rests
  const time = await opened
  await page.waitForTimeout(500)
  const bytes = (await Promise.all(sizes)).reduce((sum, size) => sum + size, 0)
  return { time, kilobytes: bytes / 1000 }
}
