import { fileURLToPath } from 'node:url'
import { degrees, PDFDocument, StandardFonts } from '@cantoo/pdf-lib'
import { strFromU8, unzipSync } from 'fflate'
import { expect, it, vi } from 'vitest'
import { findPdfTool } from '../catalogue'
import { embedFont } from '../draw/embedContent'
import { asFile, makeOddPdf, runTool } from '../testing/testPdfs'
import { answerWorkbooks } from '../worker/answerExports'
import { readCellValue } from './readCellValue'
import { writeSlides } from './writeSlides'

vi.mock('@neslinesli93/qpdf-wasm/dist/qpdf.wasm?url', () => ({
  default: fileURLToPath(import.meta.resolve('@neslinesli93/qpdf-wasm/dist/qpdf.wasm')),
}))
vi.mock('@embedpdf/pdfium/pdfium.wasm?url', () => ({
  default: fileURLToPath(import.meta.resolve('@embedpdf/pdfium/pdfium.wasm')),
}))

const unpack = (bytes: Uint8Array) => {
  const parts = unzipSync(bytes)
  return (name: string) => strFromU8(parts[name] ?? new Uint8Array())
}

/** Texts at their places, in points from the upper left corner. */
type Line = readonly [x: number, y: number, text: string]

async function makePages(pages: readonly (readonly Line[])[]): Promise<File> {
  const document = await PDFDocument.create()
  const font = await document.embedFont(StandardFonts.Helvetica)
  for (const lines of pages) {
    const page = document.addPage([595, 842])
    for (const [x, y, text] of lines) page.drawText(text, { x, y: 842 - y, size: 10, font })
  }
  return asFile(await document.save(), 'Terms.PDF')
}

/** Paragraphs, and tables as lines of cells. */
const readWords = (xml: string) =>
  [...xml.matchAll(/<w:tbl>.*?<\/w:tbl>|<w:p[ >].*?<\/w:p>/gs)]
    .map(([part]) => {
      const text = (own: string) =>
        [...own.matchAll(/<w:t[ >][^<]*|<w:tab\/>/g)].map(([t]) => t.replace(/<[^>]*>/, '')).join('')
      const rows = [...part.matchAll(/<w:tr>.*?<\/w:tr>/gs)]
      return rows.length
        ? rows.map(([row]) => [...row.matchAll(/<w:tc>.*?<\/w:tc>/gs)].map(([cell]) => text(cell)))
        : text(part)
    })
    .filter((part) => part.length)

it('writes a Word file with whole paragraphs, one table over two pages, and heads and feet once', async () => {
  const row = (y: number, count: string, item: string): Line[] => [
    [50, y, count],
    [120, y, item],
  ]
  const file = await makePages([
    [
      [50, 40, 'Rental terms'],
      [
        50,
        120,
        'The gear is handed out at the counter of the rental house on the day before the shoot. The camera',
      ],
      [
        50,
        132,
        'assistant checks all of it there, and says at once what is missing, since later nobody can tell, and pho-',
      ],
      [50, 144, 'tos help. Whatever breaks is paid.'],
      ...row(600, 'Count', 'Item'),
      ...row(615, '2', 'Tarn K6'),
      [50, 810, 'Page 1 of 2'],
    ],
    [
      [50, 40, 'Rental terms'],
      ...row(90, 'Count', 'Item'),
      ...row(105, '4', 'Velden S 25 mm'),
      ...row(120, '1', 'Case'),
      [50, 810, 'Page 2 of 2'],
    ],
  ])
  const { bytes, filename } = await runTool('pdf-to-docx', [file])
  expect(filename).toBe('Terms.docx')
  const read = unpack(bytes)
  expect(readWords(read('word/document.xml'))).toEqual([
    'The gear is handed out at the counter of the rental house on the day before the shoot. The camera assistant checks all of it there, and says at once what is missing, since later nobody can tell, and photos help. Whatever breaks is paid.',
    [
      ['Count', 'Item'],
      ['2', 'Tarn K6'],
      ['4', 'Velden S 25 mm'],
      ['1', 'Case'],
    ],
  ])
  expect(readWords(read('word/header1.xml'))).toEqual(['Rental terms'])
  expect(read('word/footer1.xml')).toContain('NUMPAGES')
})

it('keeps the lines of a short list apart', async () => {
  const file = await makePages([
    [
      [50, 100, 'Camera A'],
      [50, 115, 'Tripod'],
    ],
  ])
  const { bytes } = await runTool('pdf-to-docx', [file])
  expect(readWords(unpack(bytes)('word/document.xml'))).toEqual(['Camera A', 'Tripod'])
})

it('begins a list below the full line that announces it', async () => {
  const announced =
    'On Monday we take these things along, and leave whatever else there is in the van at home:'
  const file = await makePages([
    [
      [50, 100, announced],
      [60, 115, '• Battery'],
      [60, 130, '• Cable'],
    ],
  ])
  const { bytes } = await runTool('pdf-to-docx', [file])
  const words = readWords(unpack(bytes)('word/document.xml'))
  expect(words).toEqual([announced, '• Battery', '• Cable'])
})

/** The filled cells of the first sheet, by their places. */
function readSheet(bytes: Uint8Array): Record<string, string | number> {
  const read = unpack(bytes)
  const texts = [...read('xl/sharedStrings.xml').matchAll(/<t[^>]*>([^<]*)/g)].map(([, text = '']) => text)
  const cells = [...read('xl/worksheets/sheet1.xml').matchAll(/<c r="(\w+)"([^>]*)><v>([^<]*)/g)]
  return Object.fromEntries(
    cells.map(([, place = '', kind = '', value]) => [
      place,
      kind.includes('t="s"') ? (texts[Number(value)] ?? '') : Number(value),
    ]),
  )
}

it('writes tables to a sheet for each page, with numbers that add up', async () => {
  const rows = (y: number, ...lines: string[][]): Line[] =>
    lines.flatMap((cells, row) => cells.map((text, column): Line => [50 + column * 120, y + row * 15, text]))
  const file = await makePages([
    rows(100, ['Text without a table']),
    [
      ...rows(100, ['Count', 'Price', 'No.'], ['2×', '1.234,50 €', '0049'], ['3×', '80,00 €', '03/04/2026']),
      ...rows(300, ['Name', 'Day'], ['Case', '24.12.2026']),
    ],
  ])
  const { bytes } = await runTool('pdf-to-excel', [file])
  expect(unpack(bytes)('xl/workbook.xml').match(/(?<=<sheet [^>]*name=")[^"]*/g)).toEqual(['Page 2'])
  expect(readSheet(bytes)).toEqual({
    A1: 'Count',
    B1: 'Price',
    C1: 'No.',
    A2: 2,
    B2: 1234.5,
    C2: '0049',
    A3: 3,
    B3: 80,
    C3: '03/04/2026',
    A5: 'Name',
    B5: 'Day',
    A6: 'Case',
    B6: 46_380,
  })
})

it.each<[string, Line[], Record<string, string | number>]>([
  [
    'figures beside the last line of a long text',
    [
      [50, 100, 'Item'],
      [240, 100, 'Price'],
      [50, 117, 'A camera with lenses, monitors and all its'],
      [50, 129, 'batteries'],
      [245, 129, '120'],
      [50, 144, 'Tripod'],
      [245, 144, '80'],
      [50, 161, 'A radio link with two receivers and many'],
      [50, 173, 'antennas'],
      [245, 173, '60'],
    ],
    {
      A1: 'Item',
      B1: 'Price',
      A2: 'A camera with lenses, monitors and all its batteries',
      B2: 120,
      A3: 'Tripod',
      B3: 80,
      A4: 'A radio link with two receivers and many antennas',
      B4: 60,
    },
  ],
  [
    'names of parts',
    [
      [50, 100, 'Crew'],
      [300, 100, 'Days'],
      [50, 115, 'Camera'],
      [50, 130, 'DoP'],
      [300, 130, '12'],
      [50, 145, 'Night unit with people of its own, who come by the last train'],
      [50, 160, 'Gaffer'],
      [300, 160, '10'],
    ],
    {
      A1: 'Crew',
      B1: 'Days',
      A2: 'Camera',
      A3: 'DoP',
      B3: 12,
      A4: 'Night unit with people of its own, who come by the last train',
      A5: 'Gaffer',
      B5: 10,
    },
  ],
  [
    'columns that nearly touch, and figures on the right below their heading',
    [
      [50, 100, 'No.'],
      [70, 100, 'Item'],
      [200, 100, 'Count'],
      [63, 115, '1'],
      [70, 115, 'Case of lenses'],
      [232, 115, '2'],
      [240, 115, 'in all'],
      [63, 130, '2'],
      [70, 130, 'Case of filters'],
      [226, 130, '10'],
      [240, 130, 'in all'],
      [63, 145, '3'],
      [70, 145, 'Box of old tape'],
      [232, 145, '4'],
      [240, 145, 'in all'],
    ],
    {
      A1: 'No.',
      B1: 'Item',
      C1: 'Count',
      A2: 1,
      B2: 'Case of lenses',
      C2: 2,
      D2: 'in all',
      A3: 2,
      B3: 'Case of filters',
      C3: 10,
      D3: 'in all',
      A4: 3,
      B4: 'Box of old tape',
      C4: 4,
      D4: 'in all',
    },
  ],
  [
    'figures beside each other, whose left edges differ',
    [
      [50, 100, 'Item of a list'],
      [200, 100, 'Days'],
      [245, 100, 'Price'],
      [50, 115, 'Case of lenses'],
      [216, 115, '3'],
      [224, 115, '380.00 €'],
      [50, 130, 'Box of old tape'],
      [216, 130, '3'],
      [230, 130, '35.00 €'],
      [50, 145, 'Bag of clamps'],
      [216, 145, '3'],
      [235, 145, '5.00 €'],
    ],
    {
      A1: 'Item of a list',
      B1: 'Days',
      C1: 'Price',
      A2: 'Case of lenses',
      B2: 3,
      C2: 380,
      A3: 'Box of old tape',
      B3: 3,
      C3: 35,
      A4: 'Bag of clamps',
      B4: 3,
      C4: 5,
    },
  ],
])('reads tables of spreadsheets without lines: %s', async (_, lines, cells) => {
  const { bytes } = await runTool('pdf-to-excel', [await makePages([lines])])
  expect(readSheet(bytes)).toEqual(cells)
})

it('keeps each letter of a sign that shows several', async () => {
  const document = await PDFDocument.create()
  const font = await embedFont(document, 'Diffusion, office')
  document.addPage([595, 842]).drawText('Diffusion, office', { x: 50, y: 700, size: 10, font })
  const { bytes } = await runTool('pdf-to-docx', [asFile(await document.save())])
  expect(readWords(unpack(bytes)('word/document.xml'))).toEqual(['Diffusion, office'])
})

it('answers whoever starts the workbook’s script with bytes', async () => {
  const tool = findPdfTool('pdf-to-excel')
  const replies: Record<string, unknown>[] = []
  const answer = tool && answerWorkbooks(tool, (reply) => replies.push(reply))
  const file = await makePages([[[50, 100, 'Only a sentence']]])
  await answer?.({ type: 'init' })
  await answer?.({ type: 'convert', data: await file.arrayBuffer() })
  await answer?.({ type: 'convert', data: new Uint8Array(9) })
  expect(replies.map(({ type }) => type)).toEqual(['ready', 'status', 'complete', 'status', 'error'])
  expect(new Uint8Array(replies[2]?.data as ArrayBuffer).slice(0, 2)).toEqual(new Uint8Array([80, 75]))
})

it('says in the workbook that a file has no tables', async () => {
  const { bytes } = await runTool('pdf-to-excel', [await makePages([[[50, 100, 'Only a sentence']]])])
  expect(unpack(bytes)('xl/sharedStrings.xml')).toContain('No tables detected in this PDF.')
})

it('asks for text recognition where pages hold no text', async () => {
  await expect(runTool('pdf-to-docx', [await makePages([[]])])).rejects.toMatchObject({
    reason: { code: 'NO_TEXT' },
  })
})

it('gives slides the shape of most pages, and sets others whole into their middle', async () => {
  const upright = { width: 595, height: 842 }
  const wide = { width: 842, height: 595 }
  const slides = writeSlides(
    [upright, upright, wide].map((size) => ({ size, bytes: new Uint8Array(1), ending: 'jpg' })),
  )
  const read = unpack(new Uint8Array(await slides.arrayBuffer()))
  expect(read('ppt/presentation.xml')).toContain('<p:sldSz cx="9144000" cy="12939912"/>')
  expect(read('ppt/slides/slide2.xml')).toContain('<a:off x="0" y="0"/><a:ext cx="9144000" cy="12939912"/>')
  expect(read('ppt/slides/slide3.xml')).toContain(
    '<a:off x="0" y="3239148"/><a:ext cx="9144000" cy="6461615"/>',
  )
})

it('reads nothing beside the part of a page that is seen, also of text that lies on its side', async () => {
  const document = await PDFDocument.create()
  const font = await document.embedFont(StandardFonts.Helvetica)
  for (const angle of [0, 90]) {
    const page = document.addPage([600, 800])
    page.drawText('Only this paragraph in the middle can be seen.', { x: 100, y: 400, size: 10, font })
    page.drawText('Printer mark', { x: 100, y: 780, size: 10, font })
    page.setCropBox(50, 300, 400, 200)
    page.setRotation(degrees(angle))
  }
  const { bytes } = await runTool('pdf-to-docx', [asFile(await document.save())])
  const words = String(readWords(unpack(bytes)('word/document.xml')))
  expect([words.match(/paragraph/g)?.length, words.includes('Printer')]).toEqual([2, false])
})

it('reads what people have filled in', async () => {
  const { bytes } = await runTool('pdf-to-json', [await makeOddPdf()])
  const { pages } = JSON.parse(new TextDecoder().decode(bytes))
  expect(pages[0].text).toMatch(/Seen[\s\S]*Filled/)
})

it.each([
  ['1.234,50-', -1234.5],
  ['(1,234.50 €)', -1234.5],
  ['- 45,90', -45.9],
  ['+ 45,90', 45.9],
  ['45,90 S', -45.9],
  ['45,90 H', 45.9],
  ['(5)', undefined],
  ['12-14', undefined],
])('reads %s as books and banks mean it', (text, value) =>
  expect(readCellValue(text, null)?.value).toBe(value),
)
