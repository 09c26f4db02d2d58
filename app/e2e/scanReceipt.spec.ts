/*
 * Photographs a printed receipt, shows it to a filmed camera and follows it through reading,
 * cropping, added pages and filing. The printed receipt also supplies the expected total, vendor
 * and date. The reading tools have to be in the cache before the network is cut, since everything
 * from the first photo on happens offline.
 */
import { photographReceipt } from '../bench/support/receipts/photographReceipt'
import { printReceipts } from '../bench/support/receipts/printReceipts'
import { expectAccessible } from './support/expectAccessible'
import { createFilmedCamera } from './support/filmedCamera'
import { expect, test } from './support/test'
import { waitForServiceWorker } from './support/waitForServiceWorker'

const camera = createFilmedCamera()
test.use({
  serviceWorkers: 'allow',
  viewport: { width: 390, height: 844 },
  hasTouch: true,
  ...camera.options,
})
test.afterAll(camera.remove)

test('a receipt before the camera is cut out, read and filed without a network', async ({
  page,
  context,
  browser,
}) => {
  const [receipt] = printReceipts(1)
  if (!receipt) throw new Error('No receipt was printed')
  // The studio page is 1920 by 1440 device pixels (1280 and 960 times 1.5). It is wider than high,
  // which the checks on the picture's shape below rely on.
  const studio = await browser.newPage({ viewport: { width: 1280, height: 960 }, deviceScaleFactor: 1.5 })
  const frame = await photographReceipt(studio, receipt)
  // The camera has to hold its picture before the application opens it.
  camera.show(frame)
  await studio.close()

  await page.goto('/accounting/expenses')
  await waitForServiceWorker(page)
  // What reads receipts comes with the first look at the expenses.
  await page.reload()
  // ignoreSearch finds the file even if it was stored with a query behind its name. The double
  // negation turns the response into a plain boolean, which can be handed back from the page.
  const isHere = () =>
    page.evaluate(async () => !!(await caches.match('/tools/reading/opencv.js', { ignoreSearch: true })))
  await expect.poll(isHere).toBe(true)
  // Going offline before the poll has succeeded would leave the reader without its tools.
  await context.setOffline(true)

  await page.getByRole('button', { name: 'Add receipt' }).first().click()
  await expect(page.getByText('The paper is in view')).toBeVisible()
  await expectAccessible(page)
  await page.getByRole('button', { name: 'Take photo' }).click()
  // The field holds text with two decimals, so a total of 12.5 is compared as "12.50".
  await expect(page.getByLabel('Total with VAT')).toHaveValue(receipt.total.toFixed(2))
  await expect(page.getByLabel('Vendor')).toHaveValue(receipt.vendor)
  await expect(page.getByLabel('Date')).toHaveValue(receipt.date)

  // The photo around the receipt is one press away.
  const picture = page.getByRole('img', { name: 'Receipt' })
  // Width divided by height: the upright receipt gives less than 1, the whole photo more than 1. A
  // picture that has not loaded yet gives 0 / 0, which is NaN and meets neither condition, so
  // polling tries again.
  const widthOf = () =>
    picture.evaluate((image: HTMLImageElement) => image.naturalWidth / image.naturalHeight)
  expect(await widthOf()).toBeLessThan(1)
  await page.getByRole('button', { name: 'Whole photo' }).click()
  await expect.poll(widthOf).toBeGreaterThan(1)
  await page.getByRole('button', { name: 'Only the receipt' }).click()
  await expect.poll(widthOf).toBeLessThan(1)

  // The bill has a second page.
  await page.getByRole('button', { name: 'Add pages' }).click()
  await page.getByRole('button', { name: 'Take photo' }).click()
  // The number counts the pages of this round alone. Together with the first photo there are two,
  // as the next check says.
  await page.getByRole('button', { name: 'Done (1)' }).click()
  const pages = page.getByRole('region', { name: 'Receipt' }).getByRole('img')
  await expect(pages).toHaveCount(2)
  // The second page shows the same receipt again. The total must stay as it was and not be
  // doubled.
  await expect(page.getByLabel('Total with VAT')).toHaveValue(receipt.total.toFixed(2))

  // That was one too many, or was it?
  await page.getByRole('button', { name: 'Arrange pages' }).click()
  await page.getByRole('button', { name: 'Leave out page 2' }).click()
  await expectAccessible(page)
  await page.getByRole('dialog').getByRole('button', { name: 'Save' }).click()
  await expect(pages).toHaveCount(1)
  // Leaving out a page can be undone even after saving. last() picks one button in case several
  // notices offer an Undo.
  await page.getByRole('button', { name: 'Undo' }).last().click()
  await expect(pages).toHaveCount(2)

  await page.getByRole('button', { name: 'Finalize' }).click()
  await expect(page.getByText(receipt.vendor).first()).toBeVisible()
})
