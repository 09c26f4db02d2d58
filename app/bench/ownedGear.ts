/*
 * Measures the register of owned gear in two independent parts. One opens the list in the built
 * app, types searches and counts the rows an edit touches; the other makes the PDF on a bench page
 * and compares it with the bare generator. The parts run one after the other, so neither takes
 * computing time from the other. Their figures are joined into one list.
 */
import type { Page } from '@playwright/test'
import { seedState } from '../e2e/support/seed'
import type { OwnedGearItem } from '../src/data/records/ownedGear'
import { sampleState } from '../test/sampleState'
import { withBenchPage } from './support/benchPage'
import { measureChange } from './support/measureChange'
import { address, type Figure, median, withBuiltApp } from './support/serve'

const categories = ['cameras', 'lenses', 'monitors', 'batteries', 'fiz']

/**
 * The same remainder picks label and category, so each of the five categories gets 200 items under
 * one name. Item 7 is Skerra 7 in monitors, with quantity 4, serial number SN-7 and value 107.
 */
const manyItems = (count: number): OwnedGearItem[] =>
  Array.from({ length: count }, (_, index) => ({
    id: `gear-${index}`,
    label: `${['Tarn', 'Velden', 'Skerra', 'Orlo', 'Brink'][index % 5]} ${index}`,
    category_override: categories[index % 5],
    quantity: 1 + (index % 4),
    serial_numbers: [`SN-${index}`],
    replacement_value: 100 + index,
  }))

/** How many rows are drawn anew when there is one more of an item. */
const rowsOfAnEdit = async (page: Page): Promise<number> => {
  await page.getByRole('row').nth(4).click()
  await page.locator('aside.panel').getByRole('button', { name: 'Edit', exact: true }).click()
  const quantity = page.getByRole('dialog').getByRole('spinbutton', { name: 'Quantity', exact: true })
  await page.waitForTimeout(500)
  // The observer starts only after the dialog has opened, so that is not counted. The set lives on
  // window because a later evaluate call has to read it, and it counts a row once however many
  // changes it gets.
  await page.evaluate(() => {
    const changed = new Set<Element>()
    Object.assign(window, { changed })
    const observer = new MutationObserver((changes) => {
      for (const { target } of changes) {
        // A change of text is reported on the text node, which has no closest, so the search
        // starts at its parent. Changes outside a row are dropped.
        const row = (target instanceof Element ? target : target.parentElement)?.closest('[role="row"]')
        // The header of its group shows another sum.
        if (row && !row.querySelector('.is-head')) changed.add(row)
      }
    })
    const list = document.querySelector('[role="grid"]')
    if (list) observer.observe(list, { subtree: true, childList: true, characterData: true })
  })
  await quantity.press('ArrowUp')
  await page.waitForTimeout(1500)
  const count = await page.evaluate(() => (window as unknown as { changed: Set<Element> }).changed.size)
  // Zero would pass the target of one row, although it means that nothing was observed.
  if (!count) throw new Error('The edit does not show in the list')
  return count
}

/** The list of 1,000 items on paper, beside what the generator alone needs for it. */
const paper = (): Promise<Figure[]> =>
  withBenchPage('ownedGearPage', async (page) => {
    const whole: number[] = []
    const alone: number[] = []
    // Both ways alternate in the same page, so a slow spell of the machine is likely to touch
    // both. The ratio of the medians is what counts: 600 ms against 500 ms gives 1.2.
    for (let round = 0; round < 5; round++) {
      whole.push(await page.evaluate<number>('wholeExport()'))
      alone.push(await page.evaluate<number>('generatorAlone()'))
    }
    return [
      { name: '1,000 items as a PDF', value: median(whole), unit: 'ms' },
      {
        name: 'against the generator alone',
        value: median(whole) / median(alone),
        unit: 'times',
        target: 1.2,
      },
    ]
  })

/** The register with 1,000 items beside 200 projects. */
const register = (): Promise<Figure[]> =>
  withBuiltApp(async (browser) => {
    const context = await browser.newContext({ baseURL: address, locale: 'en-US', serviceWorkers: 'block' })
    const page = await context.newPage()
    await seedState(page, { ...sampleState(200), ownedGear: manyItems(1000) })
    await page.goto('/contacts')
    const link = page.getByRole('link', { name: 'Owned Gear' })
    const openings: number[] = []
    for (let round = 0; round < 5; round++) {
      await page.getByRole('link', { name: 'Dashboard' }).first().click()
      await page.waitForTimeout(700)
      // The group is pressed only while the link is hidden, since it may still be open from the
      // round before.
      if (!(await link.isVisible())) await page.getByRole('button', { name: 'Gear', exact: true }).click()
      // Hovering and waiting come before the clock starts, so work set off by the pointer is not
      // part of the opening.
      await link.hover()
      await page.waitForTimeout(300)
      openings.push(
        await link.evaluate(async (element: HTMLElement) => {
          // Clock and click are both inside the page, which leaves out the messages between test
          // and browser.
          const start = performance.now()
          element.click()
          while (!document.querySelector('.owned-gear [role="row"]'))
            await new Promise((resolve) => requestAnimationFrame(resolve))
          return performance.now() - start
        }),
      )
    }
    await page.waitForTimeout(1000)
    const search = page.getByRole('searchbox')
    const keys: number[] = []
    // A label with its number, a serial number and a word shared by 200 items: 20 keystrokes, put
    // into one median.
    for (const query of ['skerra 12', 'sn-40', 'velden']) {
      await search.fill('')
      await page.waitForTimeout(300)
      for (const letter of query) keys.push(await measureChange(page, () => page.keyboard.type(letter)))
    }
    // Brings back the unfiltered list before rowsOfAnEdit opens its fifth row. The edit comes
    // last, so the searches are timed on unchanged items.
    await search.fill('')
    await page.waitForTimeout(500)
    return [
      // The first opening loads its code too.
      { name: 'the page shows its rows', value: median(openings.slice(1)), unit: 'ms', target: 200 },
      { name: 'a keystroke shows its result', value: median(keys), unit: 'ms', target: 50 },
      { name: 'rows drawn anew by an edit', value: await rowsOfAnEdit(page), unit: 'rows', target: 1 },
    ]
  })

/** The register of 1,000 items: one more unit, and all of them on paper. */
export const run = async (): Promise<Figure[]> => [...(await register()), ...(await paper())]
