import { createAccount } from './support/account'
import { expectAccessible } from './support/expectAccessible'
import { arrive } from './support/people'
import { readPdf } from './support/readPdf'
import { scan } from './support/scan'
import { seedState } from './support/seed'
import { expect, test } from './support/test'

const hood = [{ id: 'hood', name: 'Sun hood', quantity: 1, photos: [] }]
const ownedGear = [
  { id: 'mon', label: 'Skerra 7', quantity: 3, serial_numbers: ['SK-1', 'SK-2', 'SK-3'], components: hood },
]
const rental = {
  id: 'r',
  status: 'accepted' as const,
  renter_name: 'Fjordlys Film',
  start_date: '2026-10-24',
  end_date: '2026-10-26',
  return_at: '2026-10-26T20:00',
  items: [
    { id: 'a', gear_id: 'mon', name: 'Skerra 7', quantity: 2, price: 60, components: hood },
    { id: 'b', name: 'Focus cart', price: 25 },
  ],
}

test('gear is scanned out, signed for, kept for longer and taken back in two parts, without a network', async ({
  page,
  context,
}) => {
  await page.addInitScript(() => Reflect.deleteProperty(window, 'showSaveFilePicker'))
  const other = { ...rental, id: 'o', status: 'active' as const, renter_name: 'Tidenhub' }
  await seedState(page, { ownedGear, rentalTransactions: [rental, other] })
  await page.goto('/subrentals')
  await page.getByRole('row', { name: /Fjordlys/ }).click()
  const panel = page.locator('aside.panel')
  const dialog = page.getByRole('dialog')
  await panel.getByRole('button', { name: 'Hand over' }).click()
  await expect(dialog).toContainText('0 of 3')
  await expect(dialog).toContainText('2 still with Tidenhub, due back 26.10.2026')
  await expectAccessible(page)
  const paper = async () => {
    const download = page.waitForEvent('download')
    await dialog.getByRole('button', { name: 'PDF' }).click()
    return readPdf(await download)
  }
  await paper() // loads what makes papers
  await context.setOffline(true)

  await scan(page, 'https://kelvora.example/owned-gear?item=mon&unit=SK-3') // what its printed label says
  await dialog.getByRole('textbox', { name: /^Scan/ }).pressSequentially('sk-1', { delay: 80 })
  await page.keyboard.press('Enter')
  await expect(dialog.getByRole('checkbox', { name: 'Skerra 7' })).toBeChecked()
  await dialog.getByRole('checkbox', { name: 'Focus cart' }).check()
  const pad = dialog.getByRole('img', { name: /^Sign here: Picked up by/ })
  await pad.click({ position: { x: 60, y: 40 } })
  await dialog.getByRole('button', { name: 'Finalize delivery' }).click()
  await panel.getByRole('button', { name: 'Delivery note', exact: true }).click()
  const signed = await paper()
  expect(signed).toContain('SK-1, SK-3')
  expect(signed).toContain('Unterschrieben:')
  await dialog.getByRole('button', { name: 'Close' }).click()

  await panel.getByRole('button', { name: 'Extend' }).click()
  await dialog.getByLabel('Last day').fill('2026-10-28')
  await expect(dialog.getByLabel('Return', { exact: true })).toHaveValue('Wed 28.10.2026')
  await expect(dialog.getByLabel('Return: time')).toHaveValue('20:00')
  await expect(dialog).toContainText('5 days')
  await dialog.getByRole('button', { name: 'Extend' }).click()

  await panel.getByRole('button', { name: 'Take back' }).click()
  await dialog.getByRole('button', { name: 'Partial return' }).click()
  const choice = dialog.filter({ hasText: 'Add note' })
  await choice.getByRole('checkbox', { name: 'Skerra 7' }).uncheck()
  await choice.getByRole('button', { name: 'Add note' }).click()
  await dialog.getByRole('checkbox', { name: 'Focus cart' }).check()
  const finalize = dialog.getByRole('button', { name: 'Finalize return' })
  await finalize.click()
  await panel.getByRole('button', { name: 'Take back' }).click()
  await expect(dialog).toContainText('1 of 3')
  await dialog.getByRole('button', { name: /Skerra 7/ }).click()
  await dialog.getByRole('group', { name: 'SK-1, Sun hood' }).getByRole('button', { name: 'Damaged' }).click()
  await dialog.getByRole('group', { name: 'SK-3', exact: true }).getByRole('button', { name: 'OK' }).click()
  await expectAccessible(page)
  await finalize.click()
  await dialog.getByRole('combobox', { name: 'Skerra 7' }).click()
  await page.getByRole('option', { name: 'Out of service' }).click()
  await dialog.getByRole('button', { name: 'Save' }).click()
  await panel.getByRole('button', { name: 'Set to “Returned”' }).click()
  await panel.getByRole('button', { name: 'Return note', exact: true }).click()
  expect(await paper()).toContain('SK-1, Sun hood: Beschädigt')
  await dialog.getByRole('button', { name: 'Close' }).click()
  await expect(panel.getByRole('button', { name: /^Status/ })).toHaveText('Returned')
})

test('two phones scan one note at once, one of them without a network, and no check is lost', async ({
  browser,
  baseURL,
}) => {
  test.slow() // two devices
  const account = createAccount(new URL(baseURL ?? '').origin)
  const phones = [await arrive(browser, baseURL, account), await arrive(browser, baseURL, account)]
  const lenses = Array.from({ length: 8 }, (_, index) => ({
    item: { id: `${index}`, gear_id: `lens${index}`, name: `Velden ${index}`, quantity: 1, price: 10 },
    own: { id: `lens${index}`, label: `Velden ${index}`, quantity: 1, serial_number: `V-${index}` },
  }))
  const [first] = phones
  if (first) {
    await seedState(first.page, {
      version: 253,
      ownedGear: lenses.map(({ own }) => own),
      rentalTransactions: [{ ...rental, items: lenses.map(({ item }) => item) }],
    })
  }
  for (const { page } of phones) {
    await page.goto('/subrentals')
    await page.getByRole('row', { name: /Fjordlys/ }).click()
    await page.locator('aside.panel').getByRole('button', { name: 'Hand over' }).click()
    await expect(page.getByRole('dialog')).toContainText('0 of 8')
  }
  const away = phones[1]?.page.context()
  await away?.setOffline(true)
  await Promise.all(
    phones.map(async ({ page }, phone) => {
      for (let lens = phone; lens < 8; lens += 2) await scan(page, `V-${lens}`)
      await expect(page.getByRole('dialog')).toContainText('4 of 8')
    }),
  )
  await away?.setOffline(false)
  for (const { page } of phones) await expect(page.getByRole('dialog')).toContainText('8 of 8')
})
