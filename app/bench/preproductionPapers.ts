/*
 * Times the way of a film script through the application and then the way of a shot list out of
 * it. The steps share one page and depend on their order: the first draft is previewed as PDF and
 * as text, then imported, and only then can a second draft be compared with it and applied. After
 * that the page is seeded anew with 1,000 shots, which are renumbered and exported. Durations are
 * taken in Node.js around each action, while a helper inside the page records its pauses.
 */
import { mkdtempSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import type { Page } from '@playwright/test'
import { seedState } from '../e2e/support/seed'
import { manyShots } from '../test/samplePreproduction'
import { measureChange } from './support/measureChange'
import { address, type Figure, median, withBuiltApp } from './support/serve'
import { watchPauses } from './support/watchPauses'

const scenes = 125
const linesOfScene = 44

/**
 * Sixteen words, to match the remainder by 16 with which they are picked; a longer list would need
 * that number changed too.
 */
const words = 'the boat rain shed varnish tide lamp harbor wet door hand slow cold light Piet waits'.split(
  ' ',
)

/** 120 pages. A draft differs from the one before by a word in most lines. */
function writeScript(draft: number): string {
  const line = (scene: number, number: number) =>
    Array.from(
      { length: 9 },
      (_, place) => words[(scene * 7 + number * 3 + place * (scene % 5) + place) % 16],
    )
      .join(' ')
      .concat(number % 3 ? '.' : ` ${draft}.`)
  return Array.from({ length: scenes }, (_, scene) =>
    [
      `${scene + 1} ${scene % 2 ? 'INT. BOAT SHED' : 'EXT. SLIPWAY'} ${scene} - DAY`,
      '',
      ...Array.from({ length: linesOfScene / 4 }, (_, part) => [
        line(scene, part * 2),
        '',
        part % 2 ? 'EBBA' : 'PIET',
        line(scene, part * 2 + 1),
        '',
      ]).flat(),
    ].join('\n'),
  ).join('\n\n')
}

/** Answers how long some work took, and the longest time meanwhile in which the page stood still. */
async function watch(page: Page, act: () => Promise<void>, until: () => Promise<void>) {
  // The function travels as source text and runs in the page, so it can't use anything from its
  // surroundings here. Its result stays on window until stop() is called, so neither act nor until
  // may load another page.
  await page.evaluate(`window.pauses = (${watchPauses.toString()})()`)
  const start = Date.now()
  await act()
  await until()
  // Taken before the pauses are fetched, so that this extra call to the page doesn't count.
  const duration = Date.now() - start
  return { duration, pause: await page.evaluate<number>('window.pauses.stop()') }
}

async function paste(page: Page, text: string) {
  // Goes through the real clipboard, which needs the permissions granted to the context
  // beforehand. It replaces typing, which would send thousands of keys.
  await page.evaluate((pasted) => navigator.clipboard.writeText(pasted), text)
  await page.getByLabel('Or paste its text').focus()
  await page.keyboard.press('Control+v')
}

/** What the papers of preproduction cost: scripts that come in, and lists that go out. */
export const run = (): Promise<Figure[]> =>
  withBuiltApp(async (browser) => {
    const page = await browser.newPage({ viewport: { width: 1440, height: 900 }, baseURL: address })
    await page.context().grantPermissions(['clipboard-read', 'clipboard-write'])
    // The project starts without scenes and shots, so that the first import has nothing to compare
    // with.
    await seedState(page, { ...manyShots(0), scenes: [], shots: [] })
    const printer = await browser.newPage()
    // A second page prints the script, so the PDF has real text in a fixed-width font with the
    // wide left margin of a script. It is closed before anything is timed.
    await printer.setContent(`<pre style="font: 12pt/1 'Courier New', monospace">${writeScript(1)}</pre>`)
    const pdf = await printer.pdf({ format: 'A4', margin: { top: '25mm', left: '35mm', bottom: '25mm' } })
    await printer.close()

    const form = page.getByRole('dialog')
    const apply = (name: RegExp) => form.getByRole('button', { name })
    // Looking for roles and handing over bytes would take the page longer than its own work.
    const lastScene = page.locator('.script-preview :is(li, details)').nth(scenes - 1)
    const file = join(mkdtempSync(join(tmpdir(), 'bench-')), 'script.pdf')
    writeFileSync(file, pdf)
    await page.goto('/project/kaltes-ufer?tab=preproduction&view=script')
    await page.getByRole('button', { name: 'Import script' }).first().click()
    const asPdf = await watch(
      page,
      () => page.locator('.script-import input[type=file]').setInputFiles(file),
      () => lastScene.waitFor({ state: 'attached' }),
    )
    // Leaves the preview of the PDF. The locator of the last scene would match there as well and
    // end the next wait too early.
    await form.getByRole('button', { name: 'Other script' }).click()
    await paste(page, writeScript(1))
    // The button is found and focused before the clock starts; what remains to be timed is one
    // press of a key and the work behind it. The later steps do the same.
    await form.getByRole('button', { name: 'Read text' }).focus()
    const asText = await watch(
      page,
      () => page.keyboard.press('Enter'),
      () => lastScene.waitFor({ state: 'attached' }),
    )
    await apply(/^Import \d+ scenes/).focus()
    // This duration isn't reported. The import is watched for its pause, and because the
    // comparison below needs an imported script.
    const imported = await watch(
      page,
      () => page.keyboard.press('Enter'),
      () =>
        page
          .locator('.script-scene')
          .nth(scenes - 1)
          .waitFor({ state: 'attached' }),
    )
    await page.getByRole('button', { name: 'New version…' }).click()
    await paste(page, writeScript(2))
    await form.getByRole('button', { name: 'Read text' }).focus()
    const compared = await watch(
      page,
      () => page.keyboard.press('Enter'),
      () => lastScene.waitFor({ state: 'attached' }),
    )
    await apply(/^Apply new version/).focus()
    // The scenes are already on the page, so waiting for their number would end at once. The text
    // " 2." in the last scene shows that the second draft has arrived there, since the first ends
    // those lines in " 1.". The empty then drops the handle, as watch expects no value.
    const applied = await watch(
      page,
      () => page.keyboard.press('Enter'),
      () =>
        page
          .waitForFunction(() =>
            document.querySelector('.script-scene:last-child')?.textContent?.includes(' 2.'),
          )
          .then(() => {}),
    )

    await seedState(page, manyShots(1000))
    await page.goto('/project/kaltes-ufer?tab=preproduction&view=shotlist')
    await page.locator('.shot-row').first().waitFor()
    const numbered: number[] = []
    // Neighbouring entries differ, so the second and third choice each have to change the numbers
    // again.
    for (const name of ['A, B, C', '1, 2, 3', 'A, B, C']) {
      await page.locator('.view-tools').getByRole('button', { name: 'More' }).click()
      // By keys: a pointer that arrives before the menu has found its place closes it.
      await page.getByRole('menuitem', { name: 'Renumber' }).press('ArrowRight')
      numbered.push(await measureChange(page, () => page.getByRole('menuitem', { name }).press('Enter')))
    }
    // The dialog's locator is looked up anew with each use, so it finds the export dialog here as
    // it found the import dialog before. The first canvas in it ends the time.
    const printed = await watch(
      page,
      () => page.getByRole('button', { name: 'Export shot list' }).click(),
      () => form.locator('canvas').first().waitFor(),
    )
    const seconds = (duration: number) => duration / 1000
    // The pause of the script is the worst of all five steps, so one slow step is enough to miss
    // the target. The export of the shots has its own pause below.
    return [
      { name: 'a script of 120 pages read as PDF', value: seconds(asPdf.duration), unit: 's', target: 3 },
      { name: 'read as text', value: seconds(asText.duration), unit: 's', target: 1 },
      { name: 'compared with its predecessor', value: seconds(compared.duration), unit: 's', target: 1 },
      {
        name: 'longest pause while a script is read, compared or applied',
        value: Math.max(...[asPdf, asText, imported, compared, applied].map(({ pause }) => pause)),
        unit: 'ms',
        target: 50,
      },
      { name: '1,000 shots numbered anew', value: median(numbered), unit: 'ms', target: 100 },
      { name: 'a PDF of 1,000 shots', value: seconds(printed.duration), unit: 's' },
      { name: 'longest pause of the page meanwhile', value: printed.pause, unit: 'ms', target: 100 },
    ]
  })
