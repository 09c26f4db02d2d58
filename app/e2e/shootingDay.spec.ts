/*
 * Copies three camera cards to two drives in a real browser, lets one drive run full during the
 * second card and kills the browser during the third. The cards and drives are folders that the
 * test plugs in itself, and the path of each filled card is kept in `cards` for a comparison at
 * the end. The steps depend on their order, since a copy starts from what the one before left in
 * the application and on the drives.
 */
import { readdirSync } from 'node:fs'
import { basename, dirname, join } from 'node:path'
import { manyCopiedCards } from '../test/copiedCards'
import { answerPicker, headlessShell, startCardReader } from './support/cardReader'
import { canMount, checkList, fillCard, findDifferences, mountSmallDrive } from './support/cards'
import { seedState } from './support/seed'
import { expect, type Page, test } from './support/test'

test.skip(!headlessShell, 'needs Chromium’s headless shell (Debian: chromium-headless-shell)')
test.skip(!canMount, 'only root can mount a small drive')

/** A first day with three cameras, whose drives somebody picked on another computer. */
function firstDay() {
  const state = manyCopiedCards(1, 1)
  const cameraPackages = ['A', 'B', 'C'].map((letter) => ({ id: letter, letter, name: `Body ${letter}` }))
  // The three packages replace whatever cameras the days had, so the letters A, B and C match the
  // first letters of the card labels used below.
  return { ...state, shootingDays: state.shootingDays?.map((day) => ({ ...day, cameraPackages })) }
}

test('the cards of a second day arrive whole, though a drive fills up and the browser is killed', async ({
  baseURL,
}) => {
  const address = baseURL ?? ''
  const reader = await startCardReader(address)
  const drives = [reader.plug('Shuttle'), reader.plug('Archive')]
  // The limit of 100 holds the first card but not the second one as well. That is what stops B001
  // on Archive while Shuttle still has room, until `resize(600)` makes space.
  const small = mountSmallDrive(drives[1] ?? '', 100)
  try {
    let page: Page = await reader.openPage()
    await seedState(page, firstDay(), new URL(address).origin)
    await page.goto(`${address}data-management`)
    await page.getByRole('button', { name: 'Copy card' }).click()
    await page.getByRole('button', { name: 'Choose drives' }).click()
    await answerPicker(page, drives)
    const lost = page.getByRole('button', { name: 'Choose again' })
    // There is one such button for each of the two drives. The count is awaited after a click, 1
    // and then 0, or the next `first()` could hit the button that is about to vanish.
    for (const left of [1, 0]) {
      await lost.first().click()
      await expect(lost).toHaveCount(left)
    }
    await page.getByRole('button', { name: 'Next' }).click()
    await page.getByRole('button', { name: /^Create \d+ folders$/ }).click()

    const copy = async (label: string, content: { clips: number; small: number }) => {
      const card = fillCard(reader.plug(label), content)
      // The picker's answer is laid ready before the click that opens it.
      await answerPicker(page, [card])
      await page.getByRole('button', { name: 'Choose card' }).click()
      await page.getByRole('button', { name: 'Copy to 2 drives' }).click()
      return card
    }
    const isSafe = (label: string) =>
      expect(page.getByRole('heading', { name: `${label} can be formatted` })).toBeVisible()
    const goOn = () => page.getByRole('button', { name: /^Go on|^Try/ }).click()
    const next = () => page.getByRole('button', { name: 'Next card' }).click()

    const cards = [await copy('A002', { clips: 1, small: 40 })]
    await isSafe('A002')
    await next()

    cards.push(await copy('B001', { clips: 2, small: 40 }))
    await expect(page.getByRole('heading', { name: 'Don’t format B001' })).toBeVisible()
    // Either wording will do, as the full drive may be noticed as such or show up as a failed
    // write.
    await expect(page.getByText(/^Archive is full\.$|could not be written to Archive/)).toBeVisible()
    small.resize(600)
    await goOn()
    await isSafe('B001')
    await next()

    // Two hundred small files instead of forty keep this copy going longer, so that there is
    // something left to interrupt.
    cards.push(await copy('C001', { clips: 3, small: 200 }))
    // A fast drive copies the card in a moment, so each frame is looked at.
    await page.waitForFunction(() => /Copying, /.test(document.body.textContent))
    // The address is read before the kill, because the old page can't be asked afterwards. `page`
    // is then replaced by the new one, and `goOn` and `isSafe` follow, as they read the variable
    // when they are called.
    const place = page.url()
    page = await reader.kill(page)
    await page.goto(place)
    await expect(page.getByText('The page was closed while it copied.')).toBeVisible()
    await goOn()
    await isSafe('C001')

    for (const [index, card] of cards.entries()) {
      for (const drive of drives) {
        const clips = readdirSync(drive, { recursive: true, encoding: 'utf8' }).find((path) =>
          path.endsWith(`${basename(card)}/Clips`),
        )
        // The search finds a path that ends in `A002/Clips`, and `dirname` takes the last part off
        // again. What remains is the copied card's folder, with its `.mhl` list lying beside it.
        const folder = dirname(join(drive, clips ?? ''))
        expect(findDifferences(card, folder)).toEqual([])
        // The list holds three entries more than the clips and small files asked for: 1 + 40 + 3 =
        // 44, 2 + 40 + 3 = 45 and 3 + 200 + 3 = 206.
        expect(checkList(`${folder}.mhl`)).toBe([44, 45, 206][index])
      }
    }
  } finally {
    // This runs after a failed expectation too, otherwise the mounted drive would outlive the
    // test.
    small.unmount()
    await reader.stop()
  }
})
