/*
 * Measures an address book of 2,000 people in one browser page: typing into the search, ticking
 * rows, and importing 1,000 cards from a file. An observer put in before the page loads gathers
 * long tasks in a list on the window, and each reading empties that list, so a figure covers just
 * the step before it. The steps build on one another on the same page, and the import comes last
 * because it makes the book larger. Times of the import are taken inside the page, which leaves
 * out the way between the test process and the browser.
 */
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { dirname, join } from 'node:path'
import type { Page } from '@playwright/test'
import { seedState } from '../e2e/support/seed'
import { manyPeople } from '../test/samplePeople'
import { sampleState } from '../test/sampleState'
import { measureChange } from './support/measureChange'
import { address, type Figure, median, withBuiltApp } from './support/serve'

const queries = ['nuri kohl', 'gaffer', '0171 10']

/** A card as phones export it, with a picture of 40 KB. */
const card = (index: number) => `BEGIN:VCARD\r
VERSION:3.0\r
N:Müller ${index};Jörg;;;\r
FN:Jörg Müller ${index}\r
item1.EMAIL;type=INTERNET:joerg${index}@mueller.example\r
TEL;type=CELL:+49 171 ${1_000_000 + index}\r
PHOTO;ENCODING=b;TYPE=JPEG:${Array.from({ length: 540 }, () => 'A'.repeat(74)).join('\r\n ')}\r
END:VCARD\r
`

/** The address book with 2,000 people: searching, ticking, merging, and 1,000 who come from a phone. */
export const run = (): Promise<Figure[]> =>
  withBuiltApp(async (browser) => {
    const context = await browser.newContext({ baseURL: address, locale: 'en-US', serviceWorkers: 'block' })
    const page = await context.newPage()
    await seedState(page, { ...sampleState(50), contacts: manyPeople(2000) })
    // Must be registered before the page is opened, as such a script runs ahead of the scripts of
    // the page. Registered later, it would miss the load, and there would be no list to read.
    await page.addInitScript(() => {
      Object.assign(window, { tasks: [] })
      new PerformanceObserver((list) => {
        const { tasks } = window as unknown as { tasks: number[] }
        tasks.push(...list.getEntries().map(({ duration }) => duration))
      }).observe({ type: 'longtask' })
    })
    await page.goto('/contacts')
    await page.getByRole('row').first().waitFor()
    await page.waitForTimeout(3000) // until doubles were looked for
    const longestTask = () =>
      page.evaluate(() => {
        const { tasks } = window as unknown as { tasks: number[] }
        // Taking everything out of the list starts the next stretch at nothing. The leading 0 is
        // the answer when there was no long task, where the maximum of an empty list would be
        // -Infinity.
        return Math.max(0, ...tasks.splice(0))
      })
    await longestTask() // the start has a figure of its own

    const search = page.getByRole('searchbox')
    const keys: number[] = []
    for (let round = 0; round < 3; round++) {
      // The three queries have 9, 6 and 7 letters, so three rounds give 66 keystrokes for the
      // median.
      for (const query of queries) {
        await search.fill('')
        // Lets the list settle after clearing, so that its redrawing is not counted with the first
        // letter.
        await page.waitForTimeout(300)
        for (const letter of query) keys.push(await measureChange(page, () => page.keyboard.type(letter)))
      }
    }
    const searchTask = await longestTask()
    await search.fill('')
    await page.waitForTimeout(500)
    const ticks: number[] = []
    // Six different rows are ticked, one after another, and the worst of them becomes the figure.
    for (let index = 2; index < 8; index++) ticks.push(await tick(page, index))
    const tickTask = await longestTask()
    // The import runs while this list is being built, after the figures for typing and ticking
    // have been taken.
    return [
      { name: 'a keystroke shows its result', value: median(keys), unit: 'ms', target: 50 },
      { name: 'the slowest of them', value: Math.max(...keys), unit: 'ms' },
      { name: 'the longest task while typing', value: searchTask, unit: 'ms', target: 50 },
      { name: 'rows drawn anew by a tick', value: Math.max(...ticks), unit: 'rows', target: 1 },
      { name: 'the longest task while ticking', value: tickTask, unit: 'ms', target: 50 },
      {
        name: '1,000 cards with pictures are in the address book',
        value: await importCards(page),
        unit: 'ms',
        target: 2000,
      },
    ]
  })

/** How many rows change when one is ticked. */
const tick = (page: Page, index: number): Promise<number> =>
  page.evaluate(async (place) => {
    // A set, so a row counts once however many changes happen within it.
    const changed = new Set<Element>()
    const observer = new MutationObserver((changes) => {
      for (const { target } of changes) {
        // Changed text is reported on a text node, which has no closest(), so the search starts at
        // its parent. Changes outside a row, such as on the grid itself, are not counted.
        const row = (target instanceof Element ? target : target.parentElement)?.closest('[role="row"]')
        if (row) changed.add(row)
      }
    })
    const list = document.querySelector('[role="grid"]')
    if (list) {
      // Of the attributes only aria-selected counts; a new class or style does not make a row
      // count as drawn anew.
      observer.observe(list, {
        subtree: true,
        childList: true,
        characterData: true,
        attributes: true,
        attributeFilter: ['aria-selected'],
      })
    }
    document.querySelectorAll<HTMLElement>('.ui-list-row .ui-check')[place]?.click()
    // Gives the page time to redraw and the observer time to report, since disconnecting drops
    // whatever has not been delivered yet.
    await new Promise((resolve) => setTimeout(resolve, 200))
    observer.disconnect()
    return changed.size
  }, index)

/** The work of the page alone: reading the file, and adding those who are in it. */
async function importCards(page: Page): Promise<number> {
  await page.keyboard.press('Escape')
  await page.getByRole('button', { name: 'Import', exact: true }).click()
  const file = join(mkdtempSync(join(tmpdir(), 'kelvora-bench-')), 'phone.vcf')
  writeFileSync(file, Array.from({ length: 1000 }, (_, index) => card(index)).join(''))
  const dialog = page.getByRole('dialog')
  // Runs in the page, not here: its source is sent over as text, so it may use nothing from the
  // surrounding code. It looks once per frame and answers with the clock of the page, which the
  // starting times use as well.
  const isThere = async (words: string) => {
    while (!document.body.textContent?.includes(words)) await new Promise(requestAnimationFrame)
    return performance.now()
  }
  await page.evaluate(`window.isThere = ${isThere}`)
  await page.evaluate(() => {
    const times = { start: 0 }
    Object.assign(window, { reading: times })
    // Capturing on the window notes the time before handlers further down get the event, so their
    // work is included while handing over the file is not.
    addEventListener('change', () => (times.start = performance.now()), { capture: true, once: true })
  })
  await dialog.locator('input[type=file]').setInputFiles(file)
  const reading = await page.evaluate(async () => {
    const { isThere, reading: times } = window as unknown as {
      isThere: (words: string) => Promise<number>
      reading: { start: number }
    }
    return (await isThere('1,000 contacts found')) - times.start
  })
  // The steps between reading and adding lie outside both measurements; the sum holds just the two
  // stretches in which the page works.
  await dialog.getByRole('button', { name: 'Next' }).click()
  await dialog.getByRole('button', { name: 'Next' }).click()
  await dialog.getByRole('button', { name: 'Import 1,000 contacts' }).waitFor()
  const adding = await page.evaluate(async () => {
    const start = performance.now()
    // Clicked from within the page, so start and end come from the same clock without a round trip
    // in between.
    document.querySelector<HTMLElement>('[role="dialog"] button[type=submit]')?.click()
    const { isThere } = window as unknown as { isThere: (words: string) => Promise<number> }
    return (await isThere('1,000 contacts imported')) - start
  })
  rmSync(dirname(file), { recursive: true })
  return reading + adding
}
