/*
 * Runs the whole conversion on small workbooks made in memory and compares the text read back from
 * the PDF; only the accounting formats are tested on `cellText` directly. `makeWorkbook` writes
 * the file and `convert` gives the text of each page with the losses. Where the library can't
 * write what a test needs, the test unzips the file, changes the sheet's XML and zips it again. In
 * the text of a page, the sheet's name comes after the cells, though it stands above them.
 */
import { readFile } from 'node:fs/promises'
import { fileURLToPath } from 'node:url'
import { utils, type WorkSheet, write } from '@e965/xlsx'
import { strFromU8, strToU8, unzipSync, zipSync } from 'fflate'
import { afterEach, expect, it, vi } from 'vitest'
import { setFormattingLocale } from '@/shared/utils/numberFormat'
import { readTexts, runTool } from '../../testing/testPdfs'
import { cellText } from './cellText'

// Locale and stubs are global and would otherwise reach into the next test.
afterEach(() => {
  setFormattingLocale(undefined)
  vi.unstubAllGlobals()
})

type Sheets = Readonly<Record<string, WorkSheet>>

/**
 * `hidden` holds names of sheets. `cellStyles` is needed for hidden rows and columns to be written
 * at all.
 */
function makeWorkbook(
  sheets: Sheets,
  hidden: readonly string[] = [],
  bookType: 'xlsx' | 'xls' = 'xlsx',
): File {
  const book = utils.book_new()
  for (const [name, sheet] of Object.entries(sheets)) utils.book_append_sheet(book, sheet, name)
  book.Workbook = { Sheets: Object.keys(sheets).map((name) => ({ Hidden: hidden.includes(name) ? 1 : 0 })) }
  return new File([write(book, { type: 'array', bookType, cellStyles: true })], `Budget.${bookType}`)
}

/**
 * Cells and lines come back with differing white space, so each run of it becomes one space before
 * comparing.
 */
const convert = async (file: File) => {
  const { result, metadata } = await runTool('excel-to-pdf', [file])
  const pages = await readTexts(result)
  return { pages: pages.map((page) => page.replace(/\s+/g, ' ').trim()), losses: metadata?.losses }
}

it.each(['xlsx', 'xls'] as const)('shows an %s as its formats say, without what is hidden', async (type) => {
  // Stays '' for .xls: the row is then left out for having no text, and both kinds can expect the
  // same page.
  setFormattingLocale('de-DE')
  // The library that writes them for this test can't hide rows of an .xls.
  const hiddenRow = type === 'xlsx' ? 'VERSTECKT' : ''
  const sheet = utils.aoa_to_sheet([['Posten', 'GEHEIM', 'Betrag'], [hiddenRow], ['Licht']])
  sheet.C3 = { t: 'n', v: 1234.5, z: '#,##0.00 "€"' }
  // A date as a count of days: 46023 is 1 January 2026, and 92 days later is 3 April. Its short
  // format follows the locale, hence 03.04.2026.
  sheet.D3 = { t: 'n', v: 46115, z: 'm/d/yy' }
  sheet.E3 = { t: 'n', v: 0.125, z: '0.0%' }
  // D3 and E3 were added by hand, outside the range that `aoa_to_sheet` worked out; without the
  // wider range they would not be written.
  sheet['!ref'] = 'A1:E3'
  sheet['!cols'] = [{ wch: 9 }, { hidden: true, wch: 9 }]
  sheet['!rows'] = [{ hpt: 12 }, { hidden: true, hpt: 12 }]
  const fees = utils.aoa_to_sheet([['GAGEN']])
  const { pages } = await convert(makeWorkbook({ Licht: sheet, Gagen: fees }, ['Gagen'], type))
  expect(pages).toEqual(['Posten Betrag Licht 1.234,50 € 03.04.2026 12,5% Licht'])
})

it.each([
  [1500, '1.500,00 €'],
  [-1500, '-1.500,00 €'],
  [true, 'WAHR'],
])('writes %s in the format for accounting as spreadsheets do', (v, text) => {
  // Four parts, for positive, negative, zero and text. The `_-` and `* ` in them only pad a cell
  // to its width, and nothing of that may remain in the text.
  const z = '_-* #,##0.00\\ "€"_-;\\-* #,##0.00\\ "€"_-;_-* "-"??\\ "€"_-;_-@_-'
  const cell = { t: typeof v === 'number' ? ('n' as const) : ('b' as const), v, z }
  expect(cellText(cell, { locale: 'de-DE', countsFrom1904: false })).toBe(text)
})

it('lets no column squeeze the others: those without room go on, beside the first one', async () => {
  const wide = Array.from({ length: 30 }, (_, column) => `Column${column}`)
  const sheet = utils.aoa_to_sheet([wide, wide.map((_, column) => `Value${column}`)])
  const { pages } = await convert(makeWorkbook({ Wide: sheet }))
  expect(pages.length).toBeGreaterThan(1)
  for (const page of pages) expect(page).toMatch(/^Column0 .*Value0 /)
  // `Value0` is repeated with the first column on each page, so the pattern passes over it, but
  // not over `Value10`. The other 29 must come once each and in order.
  expect(pages.join(' ').match(/Value(?!0\b)\d+/g)).toEqual(
    wide.slice(1).map((_, index) => `Value${index + 1}`),
  )
})

it('repeats the head on each page, and breaks only a row that is taller than a page', async () => {
  // 70 lines of 9 × 1.121 points come to about 706, more than the 510 between the table's top and
  // the lower margin, so this row has to be broken.
  const lines = Array.from({ length: 70 }, (_, line) => `line${line}.`)
  const rows = Array.from({ length: 40 }, (_, row) => [`Item${row}`, '→ ok'])
  const sheet = utils.aoa_to_sheet([['Thing', 'Note'], ...rows, ['Tall', lines.join('\n')], ['Last']])
  const { pages } = await convert(makeWorkbook({ Gear: sheet, Next: utils.aoa_to_sheet([['Second']]) }))
  // Three pages for the long sheet, and a fourth because the next sheet begins on its own.
  expect(pages).toHaveLength(4)
  for (const page of pages.slice(0, 3)) expect(page).toMatch(/^Thing Note .*Gear/)
  const text = pages.join(' ')
  expect(text.match(/Item\d+/g)).toEqual(rows.map(([item]) => item))
  expect(text.match(/line\d+\./g)).toEqual(lines)
  expect(text.match(/→ ok/g)).toHaveLength(40)
  expect(pages[2]).toContain('Last')
  expect(pages[3]).toBe('Second Next')
})

it('counts totals that were never worked out', async () => {
  const sheet = utils.aoa_to_sheet([['Total']])
  // A formula without a result: it must be counted as a loss and not shown as 0.
  sheet.B1 = { t: 'n', f: '1+1' }
  sheet['!ref'] = 'A1:B1'
  const file = makeWorkbook({ Sum: sheet })
  expect((await convert(file)).losses?.unsolvedCells).toBe(1)
  // As other programs write it.
  const parts = unzipSync(new Uint8Array(await file.arrayBuffer()))
  const path = 'xl/worksheets/sheet1.xml'
  // The same formula, now with a result that is there but empty. Both ways of writing it must
  // count once.
  const cell = strFromU8(parts[path] ?? new Uint8Array()).replace(
    /<c r="B1".*?<\/c>/,
    '<c r="B1"><f>1+1</f><v></v></c>',
  )
  const other = new File([zipSync({ ...parts, [path]: strToU8(cell) })], 'a.xlsx')
  expect((await convert(other)).losses?.unsolvedCells).toBe(1)
})

// Neither file is a zip package or an old binary workbook. The first must keep its amount as text,
// not as 1.2345; the second begins like XML but names neither HTML nor a spreadsheet, and is
// refused before it is opened.
it('reads amounts of a web page as they stand, and refuses XML that is no workbook', async () => {
  const page = `<html><table><tr><td>1.234,50</td></tr></table></html>`
  expect((await convert(new File([page], 'a.xls'))).pages[0]).toContain('1.234,50')
  const xml = new File(['<?xml version="1.0"?><invoice/>'], 'a.xls')
  await expect(runTool('excel-to-pdf', [xml])).rejects.toMatchObject({ reason: { code: 'OTHER_KIND' } })
})

it('writes the name of a sheet in its own signs, though its cells have none of them', async () => {
  const fonts = import.meta.resolve('@expo-google-fonts/noto-sans-sc/400Regular/NotoSansSC_400Regular.ttf')
  const font = await readFile(fileURLToPath(fonts))
  // Answers each request with the font from the installed package, so that the test needs no
  // network. A new `Response` each time, as a body can be read only once.
  vi.stubGlobal('fetch', async () => new Response(font))
  const { pages } = await convert(makeWorkbook({ 東京: utils.aoa_to_sheet([['Lens']]) }))
  expect(pages).toEqual(['Lens 東京'])
})

it('prints what stands above and below the pages of a sheet', async () => {
  const file = makeWorkbook({ Budget: utils.aoa_to_sheet([['Licht']]) })
  const parts = unzipSync(new Uint8Array(await file.arrayBuffer()))
  const path = 'xl/worksheets/sheet1.xml'
  // The codes for font and size vanish, and `&&` becomes one "&". On the right, `&A` gives
  // "Budget", which is dropped because the sheet's name stands above the page anyway, so it is
  // expected only once. The foot names no side and lands in the middle.
  const edges =
    '<headerFooter><oddHeader>&amp;L&amp;"Arial,Bold"&amp;12Muster &amp;&amp; Co&amp;R&amp;A</oddHeader><oddFooter>&amp;P/&amp;N</oddFooter></headerFooter>'
  parts[path] = strToU8(
    strFromU8(parts[path] ?? new Uint8Array()).replace('</worksheet>', `${edges}</worksheet>`),
  )
  const { pages } = await convert(new File([zipSync(parts) as Uint8Array<ArrayBuffer>], 'a.xlsx'))
  expect(pages).toEqual(['Licht Muster & Co Budget 1/1'])
})

it('says in the language of whoever reads that a sheet is empty', async () => {
  // One file for both conversions: the words depend on the locale at the time of converting, not
  // on the workbook.
  const file = makeWorkbook({ Plan: utils.aoa_to_sheet([]) })
  expect((await convert(file)).pages).toEqual(['(Empty sheet) Plan'])
  setFormattingLocale('de-DE')
  expect((await convert(file)).pages).toEqual(['(Leeres Blatt) Plan'])
})
