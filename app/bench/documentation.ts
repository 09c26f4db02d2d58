import { readFileSync } from 'node:fs'
import type { Locator, Page } from '@playwright/test'
import { root } from '../../tools/setup.mjs'
import { address, type Figure, median, withBuiltApp } from './support/serve'

const rounds = 5
const deviceList = '/features/device-library/master-stock-device-library.md'

/** A document of about so many letters, made of a real one. */
function writeDocument(length: number): string {
  const text = readFileSync(`${root}/docs/dev/ARCHITECTURE.md`, 'utf8')
  return `# Long\n\n${text.repeat(Math.round(length / text.length))}\n\n[Devices](${deviceList})\n\n## The end\n`
}

/** From the press on a link until something stands on the page. */
const press = (link: Locator, awaited: string): Promise<number> =>
  link.evaluate(async (link: HTMLElement, awaited) => {
    const start = performance.now()
    link.click()
    const isThere = () => document.querySelector(awaited) || performance.now() - start > 10_000
    while (!isThere()) await new Promise(requestAnimationFrame)
    return performance.now() - start
  }, awaited)

/** From the press on its line until the last heading stands. */
async function openDocument(page: Page, name: string): Promise<number> {
  const times: number[] = []
  for (let round = 0; round < rounds; round++) {
    await page.goto(`${address}/documentation/user/quickstart`)
    await page.getByRole('heading', { name: 'Quick Start', level: 1 }).waitFor()
    // The documents for developers come when the page has nothing else to do.
    await page.waitForTimeout(1500)
    for (const group of ['About the documents', 'For developers'])
      await page.locator('summary', { hasText: group }).click()
    const line = page.getByRole('navigation', { name: 'Documents' }).getByRole('link', { name, exact: true })
    times.push(await press(line, '#the-end'))
  }
  return median(times)
}

/** Until the first device of the list stands with its data. */
async function openDeviceList(page: Page): Promise<number> {
  const times: number[] = []
  for (let round = 0; round < rounds; round++) {
    await page.goto(`${address}/documentation/readme`)
    times.push(await press(page.getByRole('link', { name: 'Devices', exact: true }), '#cameras ~ div li'))
  }
  return median(times)
}

/** How soon a document stands after the press, a long one and a usual one. */
export const run = (): Promise<Figure[]> =>
  withBuiltApp(async (browser) => {
    // The service worker would answer with what the build made.
    const page = await browser.newPage({ serviceWorkers: 'block' })
    await page.route('**/tools/documents.json', (route) =>
      route.fulfill({
        json: { 'dev/ARCHITECTURE.md': writeDocument(170_000), 'README.md': writeDocument(15_000) },
      }),
    )
    return [
      {
        name: 'a document of 170 kB stands',
        value: await openDocument(page, 'Architecture Overview'),
        unit: 'ms',
        target: 300,
      },
      {
        name: 'one of 15 kB',
        value: await openDocument(page, 'Documentation'),
        unit: 'ms',
        target: 100,
      },
      {
        name: 'the first section of the device list',
        value: await openDeviceList(page),
        unit: 'ms',
        target: 300,
      },
    ]
  })
