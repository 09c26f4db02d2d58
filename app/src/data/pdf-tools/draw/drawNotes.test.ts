/*
 * Runs PDF tools on small documents built in memory and checks what becomes of their annotations.
 * Some tests read the rendered pixel in the middle of each note's field or the colors of SVG
 * paths; the last one looks at the annotations that the output still holds. The table `notes`
 * feeds both the built PDF and the expected colors, and the index of a row decides where its note
 * lies, so the coordinates within a row depend on its position.
 */
import { fileURLToPath } from 'node:url'
import { PDFDocument, PDFString, rgb } from '@cantoo/pdf-lib'
import { expect, it, vi } from 'vitest'
import { openPdfium } from '../pdfium/openPdfium'
import { asFile, readTexts, runTool } from '../testing/testPdfs'

// Both mocks replace the bundler's address of a wasm file with its path on disk, from which Node
// can read it.
vi.mock('@neslinesli93/qpdf-wasm/dist/qpdf.wasm?url', () => ({
  default: fileURLToPath(import.meta.resolve('@neslinesli93/qpdf-wasm/dist/qpdf.wasm')),
}))
vi.mock('@embedpdf/pdfium/pdfium.wasm?url', () => ({
  default: fileURLToPath(import.meta.resolve('@embedpdf/pdfium/pdfium.wasm')),
}))

const red = [1, 0, 0]
const green = [0, 1, 0]
const blue = [0, 0, 1]
const thick = { BS: { W: 6 } }

/** Each note lies in a field of its own, 40 points wide and high, counted from the lower left; none has a drawing. */
const notes: readonly [kind: string, more: object, seen: string][] = [
  // The corners in the order of most programs, and as they follow each other.
  ['Highlight', { C: [1, 1, 0], QuadPoints: [0, 40, 40, 40, 0, 0, 40, 0] }, 'ffff00'],
  ['Highlight', { C: [1, 1, 0], QuadPoints: [40, 0, 80, 0, 80, 40, 40, 40] }, 'ffff00'],
  ['StrikeOut', { C: red, QuadPoints: [80, 100, 120, 100, 80, -40, 120, -40] }, 'ff0000'],
  ['Ink', { C: blue, ...thick, InkList: [[125, 20, 155, 20]] }, '0000ff'],
  ['Square', { C: red, IC: green }, '00ff00'],
  ['Circle', { IC: blue, CA: 0.5 }, '8080ff'],
  ['Line', { C: red, L: [245, 20, 275, 20], LE: ['None', 'OpenArrow'], ...thick }, 'ff0000'],
  ['Polygon', { IC: green, Vertices: [281, 1, 319, 1, 319, 39, 281, 39] }, '00ff00'],
  ['PolyLine', { C: blue, IC: green, Vertices: [325, 20, 340, 20, 355, 20], ...thick }, '0000ff'],
  ['Square', { IC: red, F: 2 }, 'ffffff'],
  ['Square', { IC: red, F: 32 }, 'ffffff'],
  ['Line', { C: red, IC: blue, L: [460, 39, 460, 20], LE: ['None', 'Diamond'] }, '0000ff'],
]

/**
 * Twelve rows give a page 480 points wide and 100 high. The notes of the table fill the lowest 40
 * points; the free text and the stamp stand above them, from 50 to 90, so they do not touch the
 * sampled pixels.
 */
async function makeMarkedPdf(): Promise<File> {
  const document = await PDFDocument.create()
  const page = document.addPage([notes.length * 40, 100])
  page.drawText('Call', { x: 400, y: 80 })
  const add = (note: object) =>
    page.node.addAnnot(document.context.register(document.context.obj({ Type: 'Annot', ...note })))
  for (const [index, [Subtype, more]] of notes.entries())
    add({ Subtype, Rect: [index * 40, 0, index * 40 + 40, 40], ...more })
  // These have to be PDFString, since context.obj turns plain strings into names, as is wanted for
  // Type and Subtype.
  const text = { Contents: PDFString.of('Moved to 7 am'), DA: PDFString.of('1 0 0 rg /Helv 10 Tf') }
  add({ Subtype: 'FreeText', Rect: [0, 50, 200, 90], ...text })
  add({ Subtype: 'Stamp', Name: 'NotApproved', Rect: [200, 50, 360, 90] })
  return asFile(await document.save())
}

/** The color in the middle of each note's field. */
async function readColors(file: File): Promise<string[]> {
  const pdfium = await openPdfium(file)
  // At scale 1 a point is a pixel, so the places in the table can be used on the picture directly.
  const { width, data } = pdfium.withPage(0, (page) => pdfium.draw(page, 1))
  return notes.map((_, index) => {
    // Row 80 from the top is 20 points above the lower edge, and a pixel takes four bytes. For
    // index 2 the column is 100, which gives (80 * 480 + 100) * 4 = 154000.
    const start = (80 * width + index * 40 + 20) * 4
    return Buffer.from(data.slice(start, start + 3)).toString('hex')
  })
}

it.each(['flatten-pdf', 'sanitize-pdf', 'combine-single-page'])(
  '%s makes marks part of the page of which the file has no drawing, and leaves hidden ones hidden',
  async (slug) => {
    const { bytes, result } = await runTool(slug, [await makeMarkedPdf()])
    // The two hidden squares leave the bare page, ffffff. The blue circle at opacity 0.5 mixes
    // evenly with white to 8080ff.
    expect(await readColors(asFile(bytes))).toEqual(notes.map(([, , seen]) => seen))
    // The words must come out as text of the page, and the stamp's name as separate capital words
    // after the free text.
    expect((await readTexts(result))[0]).toMatch(/Moved to 7 am.*NOT APPROVED/)
  },
)

it('pdf-to-svg draws the same marks', async () => {
  const { bytes } = await runTool('pdf-to-svg', [await makeMarkedPdf()])
  const svg = new TextDecoder().decode(bytes)
  // The fill of areas, and the line of all else; an arrow has two. Then the frame of a stamp.
  const colors = [...svg.matchAll(/<path d=[^>]*? (?:fill|stroke)="#(\w+)"/g)].map(([, color]) => color)
  // The hidden squares add no entry here. The last color is the stamp's red: 0.72 * 255 is 183.6,
  // rounded to 184 or b8, and 0.11 * 255 is about 28 or 1c.
  expect(colors).toEqual([
    'ffff00',
    'ffff00',
    'ff0000',
    '0000ff',
    '00ff00',
    '0000ff',
    'ff0000',
    'ff0000',
    '00ff00',
    '0000ff',
    'ff0000',
    '0000ff',
    'b81c1c',
  ])
})

it('the picture of a page shows its fields', async () => {
  const document = await PDFDocument.create()
  const page = document.addPage([40, 40])
  const look = { x: 0, y: 0, width: 40, height: 40, backgroundColor: rgb(0, 0, 1) }
  document.getForm().createTextField('name').addToPage(page, look)
  const pdfium = await openPdfium(asFile(await document.save()))
  const { data } = pdfium.withPage(0, (opened) => pdfium.draw(opened, 1))
  // The pixel at column 20 of row 20 on a page 40 wide: number 820, so byte 3280.
  const middle = (20 * 40 + 20) * 4
  expect([...data.slice(middle, middle + 3)]).toEqual([0, 0, 255])
  pdfium.close()
})

it.each([
  'n-up-pdf',
  'grid-combine',
  'combine-single-page',
  'posterize-pdf',
  'rotate-custom',
  'invert-colors',
  'pdf-to-greyscale',
])('%s keeps sticky notes once, with their words, also where their sign has a drawing', async (slug) => {
  const document = await PDFDocument.create()
  const page = document.addPage([400, 400])
  page.drawText('Call')
  const { context } = document
  const sign = context.register(
    context.stream('0 0 20 20 re f', { Type: 'XObject', Subtype: 'Form', BBox: [0, 0, 20, 20] }),
  )
  // Only the second note has an appearance, so both ways through the tools are covered by one
  // document.
  const notes = { 'Ask Jorid': {}, 'Rain at 4': { AP: { N: sign } } }
  for (const [words, look] of Object.entries(notes)) {
    const note = { Type: 'Annot', Subtype: 'Text', Rect: [40, 340, 60, 360], Contents: PDFString.of(words) }
    page.node.addAnnot(context.register(context.obj({ ...note, ...look })))
  }
  const { bytes } = await runTool(slug, [asFile(await document.save())])
  const sheets = (await PDFDocument.load(bytes)).getPages()
  // The notes of all sheets go into one list, so a note repeated on another sheet makes it longer
  // and fails the comparison.
  const kept = sheets.flatMap(({ node, doc }) =>
    (node.Annots()?.asArray() ?? []).map((ref) => String(doc.context.lookup(ref))),
  )
  expect(kept).toEqual(Object.keys(notes).map((words) => expect.stringContaining(words)))
})
