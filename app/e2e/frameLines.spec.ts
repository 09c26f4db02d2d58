import { readFile } from 'node:fs/promises'
import { expectAccessible } from './support/expectAccessible'
import { expect, type Page, test } from './support/test'

test.use({ permissions: ['clipboard-read', 'clipboard-write'] })

async function save(page: Page, button: string): Promise<Buffer> {
  const [download] = await Promise.all([
    page.waitForEvent('download'),
    page.getByRole('dialog').getByRole('button', { name: button }).click(),
  ])
  return readFile(await download.path())
}

/** Its size, and its colours at some places: red, green, blue and opacity. */
const look = (page: Page, file: Buffer, type: string, places: [x: number, y: number][]) =>
  page.evaluate(
    async ({ address, places }) => {
      const image = new Image()
      image.src = address
      await image.decode()
      const { naturalWidth: width, naturalHeight: height } = image
      const surface = new OffscreenCanvas(width, height).getContext('2d', { willReadFrequently: true })
      surface?.drawImage(image, 0, 0)
      return {
        size: `${width}x${height}`,
        colors: places.map(([x, y]) => [...(surface?.getImageData(x, y, 1, 1).data ?? [])].join(' ')),
      }
    },
    { address: `data:${type};base64,${file.toString('base64')}`, places },
  )

const white = '255 255 255 255'

test('the same lines are in every file, and in a link opened elsewhere', async ({ page, browser }) => {
  await page.goto('/tools/frame-line-composer')
  await page.getByRole('button', { name: 'Line', exact: true }).click()
  await page.getByRole('menuitem', { name: '9:16' }).click()
  await page.getByRole('textbox', { name: 'Name' }).fill('<b>& phones')
  await page.getByRole('textbox', { name: 'Aspect ratio' }).fill('wide')
  await expect(page.getByText('This is not a number')).toBeVisible()
  await page.getByRole('textbox', { name: 'Aspect ratio' }).fill('4:5')
  await expect(page.getByRole('button', { name: '<b>& phones 2476 × 3096' })).toBeVisible()
  await expectAccessible(page)

  await page.getByRole('button', { name: 'Export' }).click()
  await expectAccessible(page)
  // On the left edge of the wide line, inside it, outside it, and on the left edge of the tall one.
  const places: [number, number][] = [
    [111, 1500],
    [500, 1500],
    [50, 50],
    [986, 1000],
  ]
  const yellow = '255 212 0 255'
  expect(await look(page, await save(page, 'Lines as PNG'), 'image/png', places)).toEqual({
    size: '4448x3096',
    colors: [white, '0 0 0 0', '0 0 0 128', yellow],
  })
  const svg = await look(page, await save(page, 'Lines as SVG'), 'image/svg+xml', places)
  expect(svg).toEqual({ size: '4448x3096', colors: [white, '128 128 128 255', '64 64 64 255', yellow] })
  const tops = await page.evaluate(
    (xml) =>
      [...new DOMParser().parseFromString(xml, 'text/xml').querySelectorAll('line > top')].map((top) =>
        Math.round(Number(top.textContent) * 3096),
      ),
    (await save(page, 'Camera XML')).toString(),
  )
  expect(tops.slice(0, 2)).toEqual([664, 2432])

  await page.getByRole('dialog').getByRole('button', { name: 'Copy Setup URL' }).click()
  const other = await (await browser.newContext()).newPage()
  await other.goto(await page.evaluate(() => navigator.clipboard.readText()))
  await expect(other.getByRole('button', { name: '<b>& phones 2476 × 3096' })).toBeVisible()
  await other.context().close()
})

test('a leader keeps its logo on the device, and refuses what is no picture', async ({ page }) => {
  await page.goto('/tools/frame-line-composer')
  await page.getByRole('radio', { name: 'Leader' }).click()
  await page.getByRole('textbox', { name: 'Title' }).fill('Kaltes Ufer')
  await page.getByRole('slider', { name: 'Text size' }).press('ArrowLeft')
  await expect(page.getByRole('slider', { name: 'Text size' })).toHaveAttribute('aria-valuetext', '59px')

  const choose = (name: string, mimeType: string, text: string) =>
    page.getByLabel('Logo', { exact: true }).setInputFiles({ name, mimeType, buffer: Buffer.from(text) })
  await choose('notes.png', 'image/png', 'not a picture')
  await expect(page.getByText('This file is no picture that can be read')).toBeVisible()
  await choose(
    'logo.svg',
    'image/svg+xml',
    '<svg xmlns="http://www.w3.org/2000/svg" width="400" height="400"><rect width="400" height="400" fill="#f00"/></svg>',
  )
  await expect(page.getByRole('button', { name: 'Remove Logo' })).toBeVisible()
  await expectAccessible(page)
  await page.reload()
  await expect(page.getByRole('button', { name: 'Remove Logo' })).toBeVisible()

  await page.getByRole('button', { name: 'Export' }).click()
  const leader = await look(page, await save(page, 'Leader as PNG'), 'image/png', [
    [2224, 1548], // the dot in the middle of the star
    [200, 332], // the logo, left of the title
  ])
  expect(leader).toEqual({ size: '4448x3096', colors: ['0 0 0 255', '255 0 0 255'] })
})

test('half the size is offered where the browser draws no picture that large', async ({ page }) => {
  await page.addInitScript(() => {
    Reflect.deleteProperty(window, 'OffscreenCanvas') // older browsers draw on the page
    const { getImageData } = CanvasRenderingContext2D.prototype
    CanvasRenderingContext2D.prototype.getImageData = function (
      x: number,
      y: number,
      width: number,
      height: number,
    ) {
      return this.canvas.width > 4096
        ? new ImageData(width, height)
        : getImageData.call(this, x, y, width, height)
    }
  })
  await page.goto('/tools/frame-line-composer')
  await page.getByRole('button', { name: 'Export' }).click()
  await page.getByRole('button', { name: 'Leader as PNG' }).click()
  await expect(page.getByText('This browser can’t draw so large a picture')).toBeVisible()
  const png = await save(page, 'Save at half the size')
  expect(png.readUInt32BE(16)).toBe(2224) // its width
})
