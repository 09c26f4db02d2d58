import { fileURLToPath } from 'node:url'
import { degrees, PDFDocument } from '@cantoo/pdf-lib'
import { getDocument } from 'pdfjs-dist/legacy/build/pdf.mjs'
import { expect, it, vi } from 'vitest'
import { asFile, makePdf, readTexts, runTool, unpack } from '../testing/testPdfs'

vi.mock('@neslinesli93/qpdf-wasm/dist/qpdf.wasm?url', () => ({
  default: fileURLToPath(import.meta.resolve('@neslinesli93/qpdf-wasm/dist/qpdf.wasm')),
}))
vi.mock('@embedpdf/pdfium/pdfium.wasm?url', () => ({
  default: fileURLToPath(import.meta.resolve('@embedpdf/pdfium/pdfium.wasm')),
}))

/** Four pages alike, each turned another way, whose visible part begins at 60, 90. */
async function makeTurnedPages(): Promise<File> {
  const document = await PDFDocument.create()
  for (const angle of [0, 90, 180, 270]) {
    const page = document.addPage([500, 700])
    page.setCropBox(60, 90, 300, 400)
    page.setRotation(degrees(angle))
  }
  return asFile(await document.save(), 'Plan.PDF')
}

/** What is to be read on each page, and where it begins: from the upper left of what people see. */
async function readPlaces(bytes: Uint8Array) {
  const document = await getDocument({ data: bytes.slice(), verbosity: 0 }).promise
  const pages = []
  for (let number = 1; number <= document.numPages; number++) {
    const page = await document.getPage(number)
    const viewport = page.getViewport({ scale: 1 })
    const { items } = await page.getTextContent()
    pages.push(
      items.flatMap((item) => {
        if (!('str' in item) || !item.str.trim()) return []
        const [x = 0, y = 0] = viewport.convertToViewportPoint(item.transform[4], item.transform[5])
        return [{ text: item.str, x: Math.round(x), y: Math.round(y), right: viewport.width - x }]
      }),
    )
  }
  return pages
}

it('numbers pages at the edge that people see, however they lie', async () => {
  const { bytes } = await runTool('page-numbers', [await makeTurnedPages()], {
    place: 'topLeft',
    style: 'count',
    first: 0,
  })
  const pages = await readPlaces(bytes)
  expect(pages.map(([line]) => line?.text)).toEqual([undefined, '1 / 3', '2 / 3', '3 / 3'])
  for (const [line] of pages.slice(1)) expect(line).toMatchObject({ x: 28, y: 35 })
})

it('fills header and footer in, and shrinks what would overlap', async () => {
  const { bytes } = await runTool('header-footer', [await makeTurnedPages()], {
    topLeft: '[Datei] '.repeat(9),
    topRight: '[file], Łódź',
    bottomMiddle: 'Seite [page] von [Seiten]',
  })
  const [first = [], second] = await readPlaces(bytes)
  expect(first.map(({ text }) => text)).toEqual(['Plan '.repeat(9).trim(), 'Plan, Łódź', 'Seite 1 von 4'])
  expect(second?.at(-1)?.text).toBe('Seite 2 von 4')
})

it.each(['background-color', 'invert-colors', 'pdf-to-greyscale'])('%s leaves text text', async (slug) => {
  const { result } = await runTool(slug, [await makePdf('a.pdf', ['One', 'Two'])], { range: '2' })
  expect(await readTexts(result)).toEqual(['One', 'Two'])
})

it('lists the bookmarks on pages in front, each with its later number, and leads there', async () => {
  const titles = Array.from({ length: 31 }, (_, index) => `Szene ${index + 1} Łódź`)
  titles[1] = 'Ein sehr langer Titel '.repeat(9)
  const { bytes, metadata } = await runTool('table-of-contents', [await makePdf('a.pdf', titles)], {
    fontFamily: 'helv',
    title: 'Übersicht',
  })
  expect(metadata?.pages).toBe(33)
  const [first = [], second = []] = await readPlaces(bytes)
  const wordsOf = (page: typeof first) => page.map(({ text }) => text.replaceAll(' ', '')).join('')
  expect(wordsOf(first)).toMatch(/^ÜbersichtSzene1Łódź3EinsehrlangerTitel.*…4Szene3Łódź5/)
  expect(wordsOf(second)).toBe('Szene31Łódź33')
  const document = await getDocument({ data: bytes, verbosity: 0 }).promise
  const outline = await document.getOutline()
  expect(outline.slice(0, 2).map(({ title }) => title)).toEqual(['Übersicht', 'Szene 1 Łódź'])
  const [, , link] = await (await document.getPage(1)).getAnnotations()
  expect(await document.getPageIndex(link.dest[0])).toBe(4)
})

it('says where bookmarks come from when there are none', async () => {
  await expect(runTool('table-of-contents', [await makeTurnedPages()])).rejects.toMatchObject({
    reason: { code: 'NO_BOOKMARKS' },
  })
})

it.each([
  [
    'edit-pdf',
    {
      marks: [1, 2, 3, 4].map((page) => ({
        ...{ id: `${page}`, page, kind: 'text', text: 'Größe Ł', size: 10, color: '#001589' },
        ...{ x: 30, y: 50, width: 40, height: 11.49 },
      })),
    },
    { text: 'Größe Ł', x: 30, y: 59 },
  ],
  ['add-stamps', { text: 'BEZAHLT', x: 10, y: 0, width: 40 }, { text: 'BEZAHLT' }],
])('%s puts marks where people saw them, however the page lies', async (slug, options, expected) => {
  const { bytes } = await runTool(slug, [await makeTurnedPages()], options)
  const pages = await readPlaces(bytes)
  expect(pages).toHaveLength(4)
  for (const [mark] of pages) expect(mark).toMatchObject(expected)
})

it('crops the edges that people see, however the page lies', async () => {
  const edges = { left: 10, top: 20, right: 30, bottom: 0 }
  const { bytes } = await runTool('crop-pdf', [await makeTurnedPages()], edges)
  const boxes = (await PDFDocument.load(bytes)).getPages().map((page) => page.getCropBox())
  expect(boxes).toEqual([
    { x: 90, y: 90, width: 180, height: 320 },
    { x: 120, y: 130, width: 240, height: 240 },
    { x: 150, y: 170, width: 180, height: 320 },
    { x: 60, y: 210, width: 240, height: 240 },
  ])
})

it('colors the text of some pages, which stays text', async () => {
  const options = { color: '#ff0000', range: '2' }
  const { bytes, result } = await runTool('text-color', [await makePdf('a.pdf', ['One', 'Two'])], options)
  expect(await readTexts(result)).toEqual(['One', 'Two'])
  expect((await unpack(bytes)).match(/^1 0 0 rg/gm)).toHaveLength(1)
})
