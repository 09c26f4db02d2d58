/*
 * Checks that whatever stands on a hidden layer stays hidden once a tool has rewritten its page,
 * and that its text isn't read either. One builder makes a page with four squares in a row, by
 * turns on the layer that shows and on the one that doesn't. The first test sends it through
 * several tools, draws the result with pdfium and looks at one pixel in each square; the second
 * asks for the text alone.
 */
import { fileURLToPath } from 'node:url'
import { PDFDocument, PDFName, PDFString } from '@cantoo/pdf-lib'
import { unzipSync } from 'fflate'
import { expect, it, vi } from 'vitest'
import { withNotesDrawn } from '../draw/withNotesDrawn'
import { openPdfium } from '../pdfium/openPdfium'
import { asFile, makePdf, runTool } from '../testing/testPdfs'

vi.mock('@neslinesli93/qpdf-wasm/dist/qpdf.wasm?url', () => ({
  default: fileURLToPath(import.meta.resolve('@neslinesli93/qpdf-wasm/dist/qpdf.wasm')),
}))
vi.mock('@embedpdf/pdfium/pdfium.wasm?url', () => ({
  default: fileURLToPath(import.meta.resolve('@embedpdf/pdfium/pdfium.wasm')),
}))

/** A layer that shows and one that doesn't: each draws a square with its name on the page, and has a note beside it. */
async function makeLayeredPdf(): Promise<File> {
  const document = await PDFDocument.create()
  const { context, catalog } = document
  const page = document.addPage([80, 20])
  const layers = ['Lights', 'Rigging'].map((title) =>
    context.register(context.obj({ Type: 'OCG', Name: PDFString.of(title) })),
  )
  // Only the second layer is listed as off; the first shows because nothing says otherwise.
  catalog.set(PDFName.of('OCProperties'), context.obj({ OCGs: layers, D: { OFF: [layers[1]] } }))
  const font = { Type: 'Font', Subtype: 'Type1', BaseFont: 'Helvetica' }
  const resources = context.obj({ Properties: { L0: layers[0], L1: layers[1] }, Font: { F: font } })
  page.node.set(PDFName.of('Resources'), resources)
  // The letters are as black as their square, so they can be read as text without changing the
  // picture.
  const square = (x: number, text: string) => `${x} 0 20 20 re f BT /F 4 Tf ${x} 9 Td (${text}) Tj ET`
  const content = `/OC /L0 BDC ${square(0, 'Lights')} EMC /OC /L1 BDC ${square(20, 'Rigging')} EMC`
  page.node.set(PDFName.of('Contents'), context.register(context.stream(content)))
  // Notes of both layers share a drawing.
  const drawing = context.stream('0 0 20 20 re f', { Type: 'XObject', Subtype: 'Form', BBox: [0, 0, 20, 20] })
  const N = context.register(drawing)
  for (const [index, OC] of layers.entries()) {
    const left = 40 + index * 20
    const note = { Type: 'Annot', Subtype: 'Stamp', F: 4, Rect: [left, 0, left + 20, 20], OC, AP: { N } }
    page.node.addAnnot(context.register(context.obj(note)))
  }
  return asFile(await document.save())
}

it.each(['flatten-pdf', 'merge-pdf', 'split-pdf', 'sanitize-pdf'])(
  '%s shows nothing of a layer that is off',
  async (slug) => {
    const file = await makeLayeredPdf()
    const files: [File, ...File[]] = /merge|split/.test(slug) ? [file, await makePdf('b.pdf', ['B'])] : [file]
    const [first] = files
    // Splitting starts from a merged file, so the layers have to outlast both moves.
    const source = slug === 'split-pdf' ? asFile((await runTool('merge-pdf', files)).bytes) : first
    const { bytes } = await runTool(slug, slug === 'merge-pdf' ? files : [source])
    const [part = bytes] = slug === 'split-pdf' ? Object.values(unzipSync(bytes)) : []
    const pdfium = await openPdfium(await withNotesDrawn(asFile(part)))
    const { width, data } = pdfium.withPage(0, (page) => pdfium.draw(page, 1))
    // Four bytes make a pixel, and each x is the middle of a square: with a width of 80, x = 30
    // looks at byte (800 + 30) * 4 = 3320. A missing byte counts as drawn, so an empty picture
    // fails.
    const isDrawn = [10, 30, 50, 70].map((x) => (data[(10 * width + x) * 4] ?? 0) < 128)
    expect(isDrawn).toEqual([true, false, true, false])
  },
)

it('reads nothing of a layer that is off', async () => {
  const { bytes } = await runTool('pdf-to-json', [await makeLayeredPdf()])
  const { pages } = JSON.parse(new TextDecoder().decode(bytes))
  expect(pages).toMatchObject([{ text: 'Lights' }])
})
