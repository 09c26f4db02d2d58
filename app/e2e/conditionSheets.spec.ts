import { expect, test } from '@playwright/test'
import { createAccount } from './support/account'
import { readPdf } from './support/readPdf'
import { seedState } from './support/seed'

test('scratches of a lens are marked, signed for, compared and approved', async ({
  page,
  context,
  baseURL,
}) => {
  await page.addInitScript(() => Reflect.deleteProperty(window, 'showSaveFilePicker'))
  await (await createAccount(new URL(baseURL ?? '').origin)).signIn(context)
  const lens = {
    id: 'lens-1',
    label: 'Summicron 35 mm',
    category_override: 'lenses',
    serial_numbers: ['SU-35'],
  }
  await seedState(page, { ownedGear: [lens] })
  await page.goto('/owned-gear?item=lens-1')
  const button = (name: string) => page.getByRole('button', { name, exact: true })
  const drawing = page.locator('.scratch-sheet.is-edited')
  const press = async (x: number, y: number) => {
    const box = (await drawing.boundingBox()) ?? { width: 0, height: 0 }
    await drawing.click({ position: { x: box.width * x, y: box.height * y } })
  }

  await button('Edit').click()
  await button('Mark damage').click()
  await press(0.2, 0.5)
  await page.getByRole('textbox', { name: 'What mark 1 shows' }).fill('Scratch, 4 mm')
  await button('Save baseline').click()
  await expect(page.getByText(/^Baseline of .*: 1 mark$/)).toBeVisible()

  await button('Mark damage').click()
  await press(0.8, 0.4)
  await button('Submit sheet').click()
  await expect(page.getByRole('alert')).toHaveText('Sign the sheet: it says who has looked.')
  const pad = page.getByRole('img', { name: 'Sign here: Signature of who looked' })
  await pad.scrollIntoViewIfNeeded()
  await pad.click()
  await button('Submit sheet').click()

  await button('Review sheet').click()
  await expect(page.getByText('1 new, 0 changed, 0 gone')).toBeVisible()
  const paper = page.waitForEvent('download')
  await button('Export PDF').click()
  expect(await readPdf(await paper)).toContain('SU-35')
  await button('Approve').click()
  await button('Close').last().click()
  await expect(page.getByText(/^Baseline of .*: 2 marks$/)).toBeVisible()
})
