/*
 * Runs the `pdf-to-svg` tool on small documents made on the spot, then counts the shapes and
 * pictures in the SVG text. The engine is the real one; only the packing of pictures is replaced,
 * so the tests can check where pictures lie but not what they show.
 */
import { fileURLToPath } from 'node:url'
import { PDFDocument, rgb } from '@cantoo/pdf-lib'
import { expect, it, vi } from 'vitest'
import { embedFont } from '../draw/embedContent'
import { asFile, runTool, smallestJpeg } from '../testing/testPdfs'

// The `?url` import is a bundler's; here the engine gets the path of the installed file instead.
vi.mock('@embedpdf/pdfium/pdfium.wasm?url', () => ({
  default: fileURLToPath(import.meta.resolve('@embedpdf/pdfium/pdfium.wasm')),
}))
// Only browsers pack pictures.
vi.mock('./encodePixels', () => ({ encodePixels: async () => smallestJpeg }))
vi.mock('@/shared/utils/io/readBlobAsDataUrl', () => ({ readBlobAsDataUrl: async () => 'data:' }))

it('shows joined letters as pictures at their place, and all others as shapes', async () => {
  const document = await PDFDocument.create()
  const page = document.addPage([300, 200])
  const font = await embedFont(document, '')
  page.drawText('Größe 0123, © Łódź', { x: 10, y: 150, size: 9, font })
  page.drawText('Scene with fluid', { x: 10, y: 50, size: 9, font })
  // Too little else is in it.
  page.drawText('flfi', { x: 10, y: 20, size: 9, font })
  const { bytes } = await runTool('pdf-to-svg', [asFile(await document.save())])
  const svg = new TextDecoder().decode(bytes)
  const pictures = [...svg.matchAll(/<image x="([\d.]+)" y="([\d.]+)" width="([\d.]+)"/g)]
  const places = pictures.map(([, ...numbers]) => numbers.map((number) => Math.round(Number(number))))
  // SVG counts y from the top: the baseline at 50 lies at 150, and the picture of "fl" starts 7
  // above it.
  expect(places).toEqual([
    [57, 143, 6],
    [10, 173, 11],
  ])
  // 27 shapes: spaces have none, and the "fl" of "fluid" and all of "flfi" are pictures.
  expect(svg.match(/<use /g)).toHaveLength('Größe0123,©ŁódźScenewithuid'.length)
})

it('keeps a text that lies on its own shadow, which the engine reads only once', async () => {
  const document = await PDFDocument.create()
  const page = document.addPage([300, 200])
  page.drawText('Shadow', { x: 22, y: 98, size: 24, color: rgb(1, 0, 0) })
  page.drawText('Shadow', { x: 20, y: 100, size: 24 })
  const { bytes } = await runTool('pdf-to-svg', [asFile(await document.save())])
  const svg = new TextDecoder().decode(bytes)
  // Twelve letters are drawn, but six become shapes.
  expect(svg.match(/<use /g)).toHaveLength('Shadow'.length)
  expect(svg.match(/<image /g)).toHaveLength(1)
})
