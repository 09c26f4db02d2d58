/*
 * Holds a printed code in front of a filmed camera and expects the hand-over dialog to tick the
 * right piece. The label is drawn on a page of its own, photographed and given to the camera
 * before the dialog starts it.
 */
import { renderSVG } from 'uqr'
import { createFilmedCamera } from './support/filmedCamera'
import { seedState } from './support/seed'
import { expect, test } from './support/test'

const camera = createFilmedCamera()
test.use({
  ...camera.options,
})
test.afterAll(camera.remove)

test('a label before the camera is read by a browser that reads no codes itself', async ({
  page,
  browser,
}) => {
  const studio = await browser.newPage({ viewport: { width: 640, height: 480 } })
  const label = renderSVG('https://kelvora.example/owned-gear?item=mon&unit=SK-3')
  // The label is tilted by 12 degrees, so the reader has to cope with a code that is not upright.
  await studio.setContent(`<div style="width: 220px; margin: 120px; rotate: 12deg">${label}</div>`)
  const frame = await studio.screenshot({ type: 'jpeg' })
  camera.show(frame)
  await studio.close()

  // An init script runs before the scripts of the page, but only for later navigations, so it has
  // to stand above goto().
  await page.addInitScript(() => Reflect.deleteProperty(window, 'BarcodeDetector'))
  // The label names item "mon" and unit "SK-3". The rental asks for one of three pieces, so the
  // dialog has to take the unit from the code: falling back to the first serial number would show
  // SK-1.
  await seedState(page, {
    ownedGear: [{ id: 'mon', label: 'Skerra 7', quantity: 3, serial_numbers: ['SK-1', 'SK-2', 'SK-3'] }],
    rentalTransactions: [
      {
        id: 'r',
        status: 'accepted',
        renter_name: 'Fjordlys Film',
        start_date: '2026-10-24',
        end_date: '2026-10-26',
        items: [{ id: 'a', gear_id: 'mon', name: 'Skerra 7', quantity: 1, price: 60 }],
      },
    ],
  })
  await page.goto('/subrentals')
  await page.getByRole('row', { name: /Fjordlys/ }).click()
  await page.locator('aside.panel').getByRole('button', { name: 'Hand over' }).click()
  const dialog = page.getByRole('dialog')
  await dialog.getByRole('button', { name: 'Use the camera' }).click()
  await expect(dialog.getByRole('checkbox', { name: 'Skerra 7' })).toBeChecked()
  await expect(dialog).toContainText('SK-3')
})
