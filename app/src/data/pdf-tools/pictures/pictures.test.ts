/*
 * Checks the ways between pictures and PDFs: PNG, TIFF and SVG going in, JSON and SVG coming out,
 * and the way a photo was held. Small files are built byte by byte, so that the expected colours,
 * sizes and corners are known exactly. Many tests run a whole tool through `runTool`, while others
 * call a single reader such as `readTiff` or `sizeOfSvg`.
 */
import { fileURLToPath } from 'node:url'
import { crc32, deflateSync } from 'node:zlib'
import { expect, it, vi } from 'vitest'
import { openPdfium } from '../pdfium/openPdfium'
import { asFile, makeOddPdf, makePdf, readTexts, runTool } from '../testing/testPdfs'
import { sizeOfSvg } from './drawingsToPdf'
import { readOrientation, uprightBy } from './readOrientation'
import { readTiff } from './readTiff'

// Under Node the engines are loaded from disk, so the addresses that the bundler would give are
// replaced by file paths.
vi.mock('@embedpdf/pdfium/pdfium.wasm?url', () => ({
  default: fileURLToPath(import.meta.resolve('@embedpdf/pdfium/pdfium.wasm')),
}))
vi.mock('@neslinesli93/qpdf-wasm/dist/qpdf.wasm?url', () => ({
  default: fileURLToPath(import.meta.resolve('@neslinesli93/qpdf-wasm/dist/qpdf.wasm')),
}))

/** 2 by 1 pixels: red and blue, as colours or from a palette. */
function makePng(hasPalette: boolean): File {
  // A PNG chunk is the length of its data, its kind, the data and a checksum. The checksum covers
  // kind and data, but the length counts the data alone.
  const part = (kind: string, data: Uint8Array) => {
    const body = Buffer.concat([Buffer.from(kind), data])
    const length = Buffer.alloc(4)
    const sum = Buffer.alloc(4)
    length.writeUInt32BE(data.length)
    sum.writeUInt32BE(crc32(body))
    return Buffer.concat([length, body, sum])
  }
  const colors = Buffer.from([255, 0, 0, 0, 0, 255])
  // The same six bytes serve as two pixels or as a palette of two colours. In the header, 8 is the
  // bits for a part, and 3 or 2 says palette or plain colours. The 0 that leads the packed row
  // means that it has no filter.
  const bytes = Buffer.concat([
    Buffer.from('\u0089PNG\r\n\u001a\n', 'latin1'),
    part('IHDR', Buffer.from([0, 0, 0, 2, 0, 0, 0, 1, 8, hasPalette ? 3 : 2, 0, 0, 0])),
    ...(hasPalette ? [part('PLTE', colors)] : []),
    part('IDAT', deflateSync(Buffer.from([0, ...(hasPalette ? [0, 1] : colors)]))),
    part('IEND', Buffer.alloc(0)),
  ])
  return asFile(bytes, 'a.png')
}

it.each([false, true])('puts a PNG on a page with its own colours, palette: %s', async (hasPalette) => {
  const { bytes } = await runTool('png-to-pdf', [makePng(hasPalette)])
  const pdfium = await openPdfium(asFile(bytes))
  const { width, height, data } = pdfium.withPage(0, (page) => pdfium.draw(page, 0.1))
  expect(width).toBeGreaterThan(height)
  // Takes the colour in the middle row. Both samples below lie a little inside the left and right
  // edges, away from any blending there.
  const colorAt = (x: number) => [...data.subarray(((height >> 1) * width + x) * 4).subarray(0, 3)]
  expect([colorAt(2), colorAt(width - 3)]).toEqual([
    [255, 0, 0],
    [0, 0, 255],
  ])
})

it('names the file that is no picture', async () => {
  const junk = new File(['no picture'], 'junk.jpg')
  await expect(runTool('image-to-pdf', [makePng(false), junk])).rejects.toMatchObject({
    reason: { code: 'PICTURE_UNREADABLE', details: { file: 'junk.jpg' } },
  })
})

/** Pages of two dots in printing inks. */
function makeTiff(...pages: readonly (readonly number[])[]): Uint8Array<ArrayBuffer> {
  const numbers = (...list: number[]) => Buffer.from(new Uint16Array(list).buffer)
  // The bytes of one page: 2 for the number of entries, 9 entries of 12 bytes, 4 for the place of
  // the next page and 8 for the inks, so 2 + 108 + 4 + 8 = 122. A page therefore has to have eight
  // ink values, four for each dot.
  const length = 122
  const parts = pages.map((inks, index) => {
    const start = 8 + index * length
    const data = start + length - inks.length
    // Tags and their values; 262 with 5 says printing inks, and 273 tells where they start. Keys
    // that are whole numbers are listed in rising order, which is the order that TIFF asks of its
    // tags.
    const facts = { 256: 2, 257: 1, 258: 8, 259: 1, 262: 5, 273: data, 277: 4, 278: 1, 279: inks.length }
    return Buffer.concat([
      numbers(Object.keys(facts).length),
      ...Object.entries(facts).map(([tag, value]) => numbers(Number(tag), 3, 1, 0, value, 0)),
      numbers(index < pages.length - 1 ? start + length : 0, 0),
      Buffer.from(inks),
    ])
  })
  return new Uint8Array(Buffer.concat([Buffer.from('II*\0'), numbers(8, 0), ...parts]))
}

it('shows a TIFF of printing inks in their colours', async () => {
  const tiff = makeTiff([0, 255, 255, 0, 0, 0, 0, 255]) // red, then black
  expect([...(await readTiff(tiff)).pixels]).toEqual([255, 0, 0, 255, 0, 0, 0, 255])
})

it('makes a page of each page of a fax, which comes as a TIFF', async () => {
  const dots = [0, 255, 255, 0, 0, 0, 0, 255]
  const { metadata } = await runTool('image-to-pdf', [new File([makeTiff(dots, dots, dots)], 'fax.tif')])
  expect(metadata?.pages).toBe(3)
})

/** Where the stored upper corners, left and right, belong. */
it.each([
  [2, 'right top', 'left top'],
  [3, 'right bottom', 'left bottom'],
  [4, 'left bottom', 'right bottom'],
  [5, 'left top', 'left bottom'],
  [6, 'right top', 'right bottom'],
  [7, 'right bottom', 'right top'],
  [8, 'left bottom', 'left top'],
])('turns a photo that was held in way %i', (orientation, left, right) => {
  const [a = 0, b = 0, c = 0, d = 0, e = 0, f = 0] = uprightBy[orientation] ?? []
  // Corners are those of a square of size 1 that counts upwards, so 0, 1 is the stored upper left
  // one. A result of 0 means left or bottom, and 1 means right or top.
  const corner = (x: number, y: number) =>
    `${a * x + c * y + e ? 'right' : 'left'} ${b * x + d * y + f ? 'top' : 'bottom'}`
  expect([corner(0, 1), corner(1, 1)]).toEqual([left, right])
})

it('reads how a photo was held, in both orders of bytes', () => {
  // Builds the start of a JPEG: its opening mark, a segment with the Exif note, then the mark
  // where picture data begins. The segment's length includes its own two bytes, hence the 2.
  const photo = (tiff: string) => {
    const note = Buffer.concat([Buffer.from('Exif\0\0'), Buffer.from(tiff, 'hex')])
    return Buffer.concat([
      Buffer.from([0xff, 0xd8, 0xff, 0xe1, 0, note.length + 2]),
      note,
      Buffer.from('ffda00020000000000000000000000000000', 'hex'),
    ])
  }
  // "4d4d" puts the high byte first, so the tag reads 0112 and its value 0006. "4949" below puts
  // the low byte first: 1201 is the same tag, and 0800 means 8. The last note points to place
  // 65,535, far behind its end, and counts as upright.
  expect(readOrientation(photo('4d4d002a00000008000101120003000000010006000000000000'))).toBe(6)
  expect(readOrientation(photo('49492a0008000000010012010300010000000800000000000000'))).toBe(8)
  expect(readOrientation(photo('4d4d002a0000ffff'))).toBe(1)
})

it.each([
  ['width="10mm" height="20mm"', 10 * (72 / 25.4), 20 * (72 / 25.4)],
  ['viewBox="0 0 400 200"', 300, 150],
  ['width="200" viewBox="0,0,400,200"', 150, 75],
  ['width="100%"', 225, 112.5],
])('takes the size of a drawing from %s', (attributes, width, height) => {
  // In the third case 200 pixels are 150 points, and the view box has a ratio of 200 / 400 = 0.5,
  // which gives a height of 75.
  const size = sizeOfSvg(`<?xml version="1.0"?><svg ${attributes}>`)
  expect([size.width, size.height]).toEqual([expect.closeTo(width), expect.closeTo(height)])
})

it('writes text, sizes and bookmarks of a PDF as JSON, and sets them again', async () => {
  const { bytes } = await runTool('pdf-to-json', [await makePdf('a.pdf', ['Grüße', 'Two'])])
  const described = JSON.parse(new TextDecoder().decode(bytes))
  expect(described.pages[1]).toEqual({ number: 2, width: 300, height: 400, text: 'Two' })
  expect(described.outline[0]).toEqual({ title: 'Grüße', page: 1, children: [] })
  // The JSON goes back in as it came out, so this also shows that the one tool can read what the
  // other writes.
  const { result } = await runTool('json-to-pdf', [new File([bytes as Uint8Array<ArrayBuffer>], 'a.json')])
  expect(await readTexts(result)).toEqual(['Grüße', 'Two'])
})

it('draws a turned and cropped page with shapes where people see them', async () => {
  const { bytes } = await runTool('pdf-to-svg', [await makeOddPdf()], { range: '1' })
  const svg = new TextDecoder().decode(bytes)
  expect(svg).toContain('viewBox="0 0 300 200"')
  expect(svg).not.toContain('<image')
  // The factor 0.012 is a font size of 12 in thousandths. It stands in the second and third place
  // because the page is turned by a quarter, which swaps x and y.
  expect(svg).toMatch(/<use href="#g0" transform="matrix\(0 0\.012 0\.012 0 40 10\)"/)
})
