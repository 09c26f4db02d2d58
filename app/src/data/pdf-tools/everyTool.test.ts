import { fileURLToPath } from 'node:url'
import { PDFArray, PDFDict, PDFName } from '@cantoo/pdf-lib'
import { expect, it, vi } from 'vitest'
import { openQpdf } from './qpdf/openQpdf'
import { openPdf } from './qpdf/structure'
import { asFile, makeOddPdf, makePdf, readTexts, runTool, smallestJpeg } from './testing/testPdfs'

vi.mock('@neslinesli93/qpdf-wasm/dist/qpdf.wasm?url', () => ({
  default: fileURLToPath(import.meta.resolve('@neslinesli93/qpdf-wasm/dist/qpdf.wasm')),
}))
vi.mock('@embedpdf/pdfium/pdfium.wasm?url', () => ({
  default: fileURLToPath(import.meta.resolve('@embedpdf/pdfium/pdfium.wasm')),
}))
// Only browsers pack pictures.
vi.mock('./pdfium/encodePixels', () => ({ encodePixels: async () => smallestJpeg }))

const size = (text: string) => text.split('x').map(Number)

/** What becomes of three pages: turned, cropped and with all kinds of notes, a form and a layer. Sizes as people see them. */
it.each([
  ['add-blank-page', { place: 'after', page: 1, count: 2 }, 5, '300x200'],
  ['change-permissions', { print: 'none' }, 3, '300x200'],
  ['combine-single-page', {}, 1, '300x800'],
  ['divide-pages', { range: '1' }, 4, '150x200'],
  ['fix-page-size', { paper: 'A4' }, 3, '842x595'],
  ['flatten-pdf', {}, 3, '300x200'],
  ['linearize-pdf', {}, 3, '300x200'],
  ['n-up-pdf', { perSheet: '2' }, 2, '595x842'],
  ['posterize-pdf', {}, 12, '842x595'],
  ['remove-annotations', {}, 3, '300x200'],
  ['remove-blank-pages', { range: '2' }, 2, '300x200'],
  ['remove-restrictions', {}, 3, '300x200'],
  ['repair-pdf', {}, 3, '300x200'],
  ['rotate-custom', { angle: 90, range: '1' }, 3, '200x300'],
  ['sanitize-pdf', {}, 3, '300x200'],
  ['alternate-merge', {}, 6, '300x200'],
  ['grid-combine', { columns: 2, rows: 1 }, 3, '842x595'],
])('%s answers a sound file with the pages that it promises', async (slug, options, pages, firstSize) => {
  const file = await makeOddPdf()
  const isPair = slug === 'alternate-merge' || slug === 'grid-combine'
  const { bytes } = await runTool(slug, isPair ? [file, file] : [file], options)
  const qpdf = await openQpdf([asFile(bytes)])
  expect(qpdf.run(['--check', '/1.pdf'])).toContain('No syntax or stream encoding errors')
  qpdf.run(['/1.pdf', '--decrypt', '/plain.pdf'])
  const document = await openPdf(qpdf.take('/plain.pdf'))
  expect(document.getPageCount()).toBe(pages)
  const page = document.getPage(0)
  const { width, height } = page.getCropBox()
  const seen = page.getRotation().angle % 180 ? [height, width] : [width, height]
  expect(seen.map(Math.round)).toEqual(size(firstSize))
})

it('weaves backs that were scanned from the last one on', async () => {
  const fronts = await makePdf('fronts.pdf', ['1', '3', '5'])
  const backs = await makePdf('backs.pdf', ['6', '4', '2'])
  const { result } = await runTool('alternate-merge', [fronts, backs], { isReversed: true })
  expect(await readTexts(result)).toEqual(['1', '2', '3', '4', '5', '6'])
})

it('attaches files to the document and to pages, lists them, takes out one and gives back all others', async () => {
  const sheet = new File(['sheet'], 'Übersicht.txt')
  const plan = new File(['plan'], '../../plan.txt')
  const source = await makePdf('Report.PDF', ['A', 'B', 'C'])
  const first = await runTool('add-attachments', [source], { attachments: [sheet, plan] })
  const both = await runTool('add-attachments', [asFile(first.bytes)], {
    attachments: [plan],
    level: 'page',
    range: '1,3',
  })
  const listed = await runTool('edit-attachments', [asFile(both.bytes)], { isListing: true })
  expect(listed.metadata?.table).toEqual([
    ['plan.txt', '0'],
    ['Übersicht.txt', '0'],
    ['plan.txt', '1'],
    ['plan.txt', '3'],
  ])
  const fewer = await runTool('edit-attachments', [asFile(both.bytes)], { remove: '0,2' })
  const zip = await runTool('extract-attachments', [asFile(fewer.bytes, 'Report.PDF')])
  const { unzipSync, strFromU8 } = await import('fflate')
  const files = Object.entries(unzipSync(zip.bytes)).map(([name, bytes]) => [name, strFromU8(bytes)])
  expect(files).toEqual([
    ['Report_Übersicht.txt', 'sheet'],
    ['Report_page3_plan.txt', 'plan'],
  ])
})

it('keeps files that are pinned to a page when its notes become part of it, unless what lay there goes', async () => {
  const pinned = { attachments: [new File(['plan'], 'plan.txt')], level: 'page', range: '1' }
  const { bytes } = await runTool('add-attachments', [await makePdf('a.pdf', ['A'])], pinned)
  const document = await openPdf(bytes)
  const pin = document.getPage(0).node.Annots()?.lookup(1, PDFDict)
  const drawing = document.context.stream('', { Type: 'XObject', Subtype: 'Form', BBox: [0, 0, 20, 20] })
  pin?.set(PDFName.of('AP'), document.context.obj({ N: document.context.register(drawing) }))
  const file = asFile(await document.save())
  const list = async (slug: string, options = {}) => {
    const result = await runTool(slug, [file], options)
    return (await runTool('edit-attachments', [asFile(result.bytes)], { isListing: true })).metadata?.table
  }
  expect(await list('flatten-pdf')).toEqual([['plan.txt', '0']])
  expect(await list('n-up-pdf')).toEqual([['plan.txt', '0']])
  expect(await list('crop-pdf', { top: 20, isRemoved: true })).toEqual([])
})

it('merges files whose list holds the attachments themselves', async () => {
  const source = await runTool('add-attachments', [await makePdf('a.pdf', ['A'])], {
    attachments: [new File(['plan'], 'plan.txt')],
  })
  const document = await openPdf(source.bytes)
  const files = document.catalog
    .lookup(PDFName.of('Names'), PDFDict)
    .lookup(PDFName.of('EmbeddedFiles'), PDFDict)
  const list = files.lookup(PDFName.of('Names'), PDFArray)
  list.set(1, list.lookup(1, PDFDict))
  const merged = await runTool('merge-pdf', [asFile(await document.save()), await makePdf('b.pdf', ['B'])])
  const listed = await runTool('edit-attachments', [asFile(merged.bytes)], { isListing: true })
  expect(listed.metadata?.table).toEqual([['plan.txt', '0']])
})

it('lets only the owner change permissions', async () => {
  const locked = await runTool('change-permissions', [await makePdf('a.pdf', ['A'])], {
    owner: 'chef',
    password: 'gast',
    copy: false,
  })
  const file = asFile(locked.bytes)
  await expect(runTool('change-permissions', [file], { owner: 'gast' })).rejects.toThrow('Only the owner')
  const { bytes } = await runTool('change-permissions', [file], { owner: 'chef', password: 'neu' })
  const qpdf = await openQpdf([asFile(bytes)])
  expect(qpdf.run(['--password=neu', '--show-encryption', '/1.pdf'])).toContain(
    'extract for any purpose: allowed',
  )
})
