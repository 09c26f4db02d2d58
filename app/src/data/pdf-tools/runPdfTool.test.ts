/*
 * Runs whole tools through `runPdfTool`, found by their slug, and looks at the output or the error
 * code that comes back. The files are built in memory: sound ones by `makePdf`, damaged ones by
 * hand or by changing a sound one.
 */
import { fileURLToPath } from 'node:url'
import { PDFDocument, PDFName, PDFNumber } from '@cantoo/pdf-lib'
import { expect, it, vi } from 'vitest'
import { setFormattingLocale } from '@/shared/utils/numberFormat'
import { findPdfTool } from './catalogue'
import type { PdfTool } from './pdfTool'
import { runPdfTool } from './runPdfTool'
import { asFile, makePdf, readTexts } from './testing/testPdfs'

// Under Node the engine is loaded from disk, so the address a bundler would give is replaced by a
// file path.
vi.mock('@neslinesli93/qpdf-wasm/dist/qpdf.wasm?url', () => ({
  default: fileURLToPath(import.meta.resolve('@neslinesli93/qpdf-wasm/dist/qpdf.wasm')),
}))

/**
 * Every tool gets the same options; progress is ignored.
 */
const run = (slug: string, ...files: File[]) =>
  runPdfTool(findPdfTool(slug) as PdfTool, files, { range: '1' }, () => {})

/** Its table names an object that stands elsewhere, as some programs write it when they leave out pages. */
async function makeMisplaced(content: 'lost' | 'whole') {
  // With 'lost' the page's content is object 6, which the file doesn't have, so mending could only
  // give a page without its text.
  const text = `%PDF-1.4
1 0 obj<</Type/Catalog/Pages 2 0 R/Spare 5 0 R>>endobj
2 0 obj<</Type/Pages/Count 1/Kids[3 0 R]>>endobj
3 0 obj<</Type/Page/Parent 2 0 R/MediaBox[0 0 99 99]/Contents ${content === 'lost' ? 6 : 4} 0 R/Resources<</Font<</F<</Type/Font/Subtype/Type1/BaseFont/Helvetica>>>>>>>>endobj
4 0 obj<</Length 31>>stream
BT /F 9 Tf 9 9 Td (Plan) Tj ET  endstream endobj
`
  // The search begins at the line break before an object, and 1 is added to step over it. Ten
  // digits, five digits and the ending make the 20 bytes a table row must have.
  const row = (number: number) =>
    `${String(text.indexOf(`\n${number} 0 obj`) + 1).padStart(10, '0')} 00000 n \n`
  // Object 5 gets the offset of object 4: this is the wrong entry, and `Spare` in the catalogue
  // refers to it.
  const rows = [1, 2, 3, 4, 4].map(row).join('')
  const end = `xref\n0 6\n0000000000 65535 f \n${rows}trailer<</Size 6/Root 1 0 R>>\nstartxref\n${text.length}\n%%EOF`
  return new File([text, end], 'plan.pdf')
}

it('mends a file whose table is wrong, in every tool, but never at the price of a page', async () => {
  const output = await run('extract-pages', await makeMisplaced('whole'))
  expect(output.success && (await readTexts(output.result))).toEqual(['Plan'])
  expect(await run('extract-pages', await makeMisplaced('lost'))).toMatchObject({
    error: { code: 'PDF_MALFORMED', details: { file: 'plan.pdf' } },
  })
})

// The blank text has a size above zero, so it passes the size check in `runPdfTool` and is refused
// further in.
it.each([
  ['merge-pdf', 'empty.pdf', '', { code: 'FILE_EMPTY' }],
  ['merge-pdf', 'notes.pdf', 'only text', { code: 'OTHER_KIND', details: { kind: 'text' } }],
  ['repair-pdf', 'notes.pdf', 'only text', { code: 'OTHER_KIND' }],
  ['txt-to-pdf', 'blank.txt', ' \r\n\f', { code: 'FILE_EMPTY' }],
  ['txt-to-pdf', 'script.txt', '%PDF-1.7', { code: 'OTHER_KIND', details: { kind: 'pdf' } }],
])('%s says what is wrong with %s', async (slug, name, text, error) => {
  // Merging gets a sound file first, so the error has to come from the second one; other tools get
  // the bad file alone.
  const files = [await makePdf('fine.pdf', ['A']), new File([text], name)]
  expect(await run(slug, ...(slug === 'merge-pdf' ? files : files.slice(1)))).toMatchObject({ error })
})

it.each(['reverse-pages', 'repair-pdf', 'compress-pdf'])(
  '%s counts the pages of a file that claims ten thousand million',
  async (slug) => {
    const document = await PDFDocument.load(await (await makePdf('a.pdf', ['A', 'B'])).arrayBuffer())
    // Only the stated count changes; the tree still holds two pages.
    document.catalog.Pages().set(PDFName.of('Count'), PDFNumber.of(1e10))
    const output = await run(slug, asFile(await document.save({ useObjectStreams: false })))
    expect(output).toMatchObject({ success: true, metadata: { pages: 2 } })
  },
)

it.each([
  ['en', 'Page,Size,'],
  ['de', 'Page;Size;'],
])('writes tables for spreadsheets in the language %s', async (locale, start) => {
  setFormattingLocale(locale)
  const output = await run('page-dimensions', await makePdf('plan.pdf', ['A']))
  // The locale outlasts a test, so it is put back before the next one.
  setFormattingLocale(undefined)
  expect(output.success && (await output.result.text())).toContain(start)
})
