/*
 * Takes one rental from quote to invoice and checks its papers by reading the PDFs back. Gear and
 * rental are seeded, the quote is made online, and the network stays off from the handover to the
 * end. Units go out by scan or tick, are signed for, get an extension and a late line, and come
 * back in two steps with one part damaged and one missing. The signed delivery note must stay as
 * it was through all of this. Quote and invoice must add up to the cent, from their lines to the
 * total.
 */
import { readPdf } from './support/readPdf'
import { scan } from './support/scan'
import { seedState } from './support/seed'
import { expect, test } from './support/test'
import { waitForServiceWorker } from './support/waitForServiceWorker'

test.use({ serviceWorkers: 'allow' })

const part = (id: string, name: string) => ({ id, name, quantity: 1, photos: [] })
const ownedGear = [
  {
    id: 'mon',
    label: 'Skerra 7',
    quantity: 2,
    serial_numbers: ['SK-1', 'SK-2'],
    components: [part('hood', 'Sun hood'), part('cable', 'Power cable')],
  },
  { id: 'cam', label: 'Tarn K6', quantity: 1, serial_number: 'K6-1', components: [part('grip', 'Handle')] },
  { id: 'lens', label: 'Velden S 35', quantity: 1, serial_number: 'V-35', components: [part('cap', 'Cap')] },
]
/**
 * gear_id ties a line to the owned item with its serial numbers, which is what the scans below go
 * by.
 */
const own = ownedGear.map(({ id, label, quantity, components }, index) => ({
  id: `own${index}`,
  gear_id: id,
  name: label,
  quantity,
  components,
  price: [45.5, 480, 60][index] ?? 0,
}))
// Prices at which rounding each line by itself misses the total.
const others = Array.from({ length: 9 }, (_, index) => ({
  id: `other${index}`,
  name: `Clamp ${index + 1}`,
  quantity: 1,
  price: 12.5,
  discount: 5,
}))
const rental = {
  id: 'r',
  status: 'draft' as const,
  renter_name: 'Fjordlys Film',
  renter_address: 'Lagerstraße 1\n22767 Hamburg',
  tax_rate: 19,
  start_date: '2026-10-24',
  end_date: '2026-10-26',
  return_at: '2026-10-26T20:00',
  items: [...own, ...others],
}

/**
 * Works with whole cents to keep fractions out of the comparison: "2.213,63" becomes 221363. It
 * needs two decimals in the text, and a missing amount counts as 0.
 */
const centsOf = (amount = '') => Number(amount.replace(/[.,]/g, ''))

/** What stands at the end of each line, and what the paper says that it comes to. In cents. */
function sumsOf(paper: string) {
  // A line starts with its number and ends with an amount, which tells it from the sums below, as
  // those start with a word.
  const lines = [...paper.matchAll(/^\d+ .* (\d[\d.]*,\d\d)$/gm)].map(([, amount]) => centsOf(amount))
  const [, net] = /^Netto (\S+)$/m.exec(paper) ?? []
  const [, tax] = /^Umsatzsteuer 19 % (\S+)$/m.exec(paper) ?? []
  const [, total] = /^Gesamtbetrag EUR (\S+)$/m.exec(paper) ?? []
  return { count: lines.length, sum: lines.reduce((all, one) => all + one, 0), net, tax, total }
}

/**
 * Lines must sum to the net, and net plus tax to the total. The net is returned as printed, so
 * callers can compare it with a known figure.
 */
function expectToAddUp(paper: string, count: number) {
  const { sum, net, tax, total, ...found } = sumsOf(paper)
  expect(found.count).toBe(count)
  expect(sum).toBe(centsOf(net))
  expect(centsOf(total)).toBe(centsOf(net) + centsOf(tax))
  return net
}

test('a rental of twelve lines goes out and comes back without a network, and each paper adds up', async ({
  page,
  context,
}) => {
  // Without this picker in the window, files arrive as downloads, which is what the test waits
  // for.
  await page.addInitScript(() => Reflect.deleteProperty(window, 'showSaveFilePicker'))
  await seedState(page, { ownedGear, rentalTransactions: [rental] })
  await page.goto('/subrentals')
  // The worker must be in control before the network goes, or the app would have nothing to load
  // from.
  await waitForServiceWorker(page)
  await page.getByRole('row', { name: /Fjordlys/ }).click()
  const panel = page.locator('aside.panel')
  const dialog = page.getByRole('dialog')
  const make = async (name: string, place = panel) => {
    const download = page.waitForEvent('download')
    await place.getByRole('button', { name }).first().click()
    return readPdf(await download)
  }
  // Three days: (2 × 45.5 + 480 + 60) × 3 = 1,893, and 320.625 for the clamps, rounded to
  // 2,213.63.
  expect(expectToAddUp(await make('Quote'), 12)).toBe('2.213,63')
  await panel.getByRole('button', { name: /^Status/ }).click()
  await page.getByRole('menuitemcheckbox', { name: 'Accepted' }).click()
  await panel.getByRole('button', { name: 'Hand over' }).click()
  await make('PDF', dialog) // loads what makes papers
  await context.setOffline(true)

  await scan(page, 'SK-1')
  await scan(page, 'SK-2')
  await scan(page, 'K6-1')
  await scan(page, 'V-35')
  // Clamps have no serial number to scan, so they are ticked. Four scanned units and nine clamps
  // make the 13, spread over twelve lines.
  for (const { name } of others) await dialog.getByRole('checkbox', { name, exact: true }).check()
  await expect(dialog).toContainText('13 of 13')
  await dialog.getByRole('img', { name: /^Sign here: Picked up by/ }).click({ position: { x: 60, y: 40 } })
  await dialog.getByRole('button', { name: 'Finalize delivery' }).click()
  const signed = await make('Delivery note as PDF')
  expect(signed).toContain('SK-1, SK-2')
  await panel.getByRole('button', { name: 'Delivery note', exact: true }).click()
  // Compares the whole text, so a note opened later has to match the signed one in full.
  expect(await make('PDF', dialog)).toBe(signed)
  await dialog.getByRole('button', { name: 'Close' }).click()

  await panel.getByRole('button', { name: 'Extend' }).click()
  await dialog.getByLabel('Last day').fill('2026-10-27')
  await dialog.getByRole('button', { name: 'Extend' }).click()

  await panel.getByRole('button', { name: 'Edit' }).click()
  await dialog.getByRole('button', { name: /Gear/ }).first().click()
  await dialog.getByRole('combobox', { name: /^Add gear/ }).fill('Late cable')
  await page.keyboard.press('Enter')
  await dialog.getByRole('textbox', { name: 'Price a day, Late cable' }).fill('7')
  await dialog.getByRole('button', { name: 'Save sub-rental' }).click()
  // It doesn't say that it has changed.
  await panel.getByRole('listitem').getByRole('button', { name: 'Delivery note', exact: true }).click()
  expect(await make('PDF', dialog), 'what was signed stays').toBe(signed)
  await dialog.getByRole('button', { name: 'Close' }).click()

  // A locator is looked up when it is used, so this one serves both returns.
  const finalize = dialog.getByRole('button', { name: 'Finalize return' })
  await panel.getByRole('button', { name: 'Take back' }).click()
  await dialog.getByRole('button', { name: 'Partial return' }).click()
  // Two dialogs are open at this point; the text picks the one in which the gear is chosen.
  const choice = dialog.filter({ hasText: 'Add note' })
  // Keeps both Skerra units and the Tarn for the second return; the rest comes back now.
  await choice.getByRole('checkbox', { name: 'Skerra 7' }).uncheck()
  await choice.getByRole('checkbox', { name: 'Tarn K6' }).uncheck()
  await choice.getByRole('button', { name: 'Add note' }).click()
  await finalize.click()
  await panel.getByRole('button', { name: 'Take back' }).click()
  const note = async (row: string, unit: string, condition: string) => {
    await dialog.getByRole('button', { name: new RegExp(row) }).click()
    await dialog.getByRole('group', { name: unit }).getByRole('button', { name: condition }).click()
  }
  await note('Tarn K6', 'K6-1, Handle', 'Damaged')
  await note('Skerra 7', 'SK-2, Power cable', 'Missing')
  await finalize.click()
  const question = page.getByRole('alertdialog')
  // Of the three units left, K6-1 and SK-2 got a note above, which leaves SK-1.
  await expect(question).toContainText('1 unit is not ticked')
  await question.getByRole('button', { name: 'Finalize return' }).click()
  await dialog.getByRole('button', { name: 'Save' }).click()
  await panel.getByRole('button', { name: 'Set to “Returned”' }).click()
  await panel.getByRole('button', { name: 'Return note', exact: true }).click()
  await expect(dialog).toContainText('1 unit was not ticked, and counts as back.')
  const back = await make('PDF', dialog)
  // The papers are in German, although the conditions were chosen in English.
  expect(back).toContain('Handle: Beschädigt')
  expect(back).toContain('Power cable: Fehlt')
  await dialog.getByRole('button', { name: 'Close' }).click()
  await expect(page.getByRole('radio', { name: /^Completed/ })).toBeChecked()
  await page.getByRole('button', { name: '1 missing' }).first().click()
  await expect(dialog.getByText('Power cable: Missing')).toBeVisible()
  await dialog.getByRole('button', { name: 'Close' }).click()

  // Four days, and the line that came later.
  expect(expectToAddUp(await make('Invoice'), 13)).toBe('2.979,50')
})
