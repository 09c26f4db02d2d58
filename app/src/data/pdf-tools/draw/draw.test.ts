/*
 * Runs the PDF tools on small documents made on the spot and reads the results back: places, text
 * and bookmarks with pdf.js, boxes and form values with pdf-lib. Several tests share one pattern:
 * makeTurnedPages gives the same page turned four ways, a tool works on it, and readPlaces tells
 * where the text stands for a viewer, which should not depend on the turn.
 */
import { readFile } from 'node:fs/promises'
import { fileURLToPath } from 'node:url'
import { degrees, PDFDocument } from '@cantoo/pdf-lib'
import { getDocument } from 'pdfjs-dist/legacy/build/pdf.mjs'
import { expect, it, vi } from 'vitest'
import { asFile, makePdf, readTexts, runTool, smallestJpeg, unpack } from '../testing/testPdfs'

// Vitest lifts these mocks above the imports, so modules that import the address of a wasm file
// get a path on the disk from the start.
vi.mock('@neslinesli93/qpdf-wasm/dist/qpdf.wasm?url', () => ({
  default: fileURLToPath(import.meta.resolve('@neslinesli93/qpdf-wasm/dist/qpdf.wasm')),
}))
vi.mock('@embedpdf/pdfium/pdfium.wasm?url', () => ({
  default: fileURLToPath(import.meta.resolve('@embedpdf/pdfium/pdfium.wasm')),
}))
// Only browsers pack pictures.
vi.mock('../pdfium/encodePixels', () => ({ encodePixels: async () => smallestJpeg }))

/** Four pages alike, each turned another way, whose visible part begins at 60, 90. */
async function makeTurnedPages(): Promise<File> {
  const document = await PDFDocument.create()
  for (const angle of [0, 90, 180, 270]) {
    const page = document.addPage([500, 700])
    // This box is smaller than the page and does not begin at 0, so a tool that measures from the
    // whole page or forgets the offset is found out. At 90 and 270 degrees people see 400 by 300
    // instead of 300 by 400.
    page.setCropBox(60, 90, 300, 400)
    page.setRotation(degrees(angle))
  }
  // The header test expects the file name to be filled in as Plan, so an ending in capitals has to
  // go too.
  return asFile(await document.save(), 'Plan.PDF')
}

/** What is to be read on each page, and where it begins: from the upper left of what people see. */
async function readPlaces(bytes: Uint8Array) {
  // pdf.js may take over the buffer that it gets, so it works on a copy and the caller can still
  // read the bytes.
  const document = await getDocument({ data: bytes.slice(), verbosity: 0 }).promise
  const pages = []
  for (let number = 1; number <= document.numPages; number++) {
    const page = await document.getPage(number)
    const viewport = page.getViewport({ scale: 1 })
    const { items } = await page.getTextContent()
    pages.push(
      items.flatMap((item) => {
        // Blank items go, so the first entry of a page is the first text that can be read there.
        if (!('str' in item) || !item.str.trim()) return []
        // The viewport takes in crop box and turn and counts y from the top; the y found is that
        // of the baseline, not of the upper edge of the letters.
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
  // With first at 0, the first page counts as 0 and shows nothing, and the total leaves it out:
  // four pages give 1 / 3 to 3 / 3.
  expect(pages.map(([line]) => line?.text)).toEqual([undefined, '1 / 3', '2 / 3', '3 / 3'])
  // This fits drawLines: 28 is its margin, and the baseline lies 0.7 of the text size further
  // down, so 35 at size 10.
  for (const [line] of pages.slice(1)) expect(line).toMatchObject({ x: 28, y: 35 })
})

it('fills header and footer in, and shrinks what would overlap', async () => {
  const { bytes } = await runTool('header-footer', [await makeTurnedPages()], {
    topLeft: '[Datei] '.repeat(9),
    topRight: '[file], Łódź',
    bottomMiddle: 'Seite [page] von [Seiten]',
  })
  const [first = [], second] = await readPlaces(bytes)
  // Both texts of the upper edge come back whole: a row that is too wide gets smaller letters and
  // loses none.
  expect(first.map(({ text }) => text)).toEqual(['Plan '.repeat(9).trim(), 'Plan, Łódź', 'Seite 1 von 4'])
  // drawLines writes the lower edge after the upper one, so its text is the last item.
  expect(second?.at(-1)?.text).toBe('Seite 2 von 4')
})

it.each(['background-color', 'invert-colors', 'pdf-to-greyscale'])('%s leaves text text', async (slug) => {
  const { result } = await runTool(slug, [await makePdf('a.pdf', ['One', 'Two'])], { range: '2' })
  // A tool that replaced the page by a picture of it would leave no text to read here.
  expect(await readTexts(result)).toEqual(['One', 'Two'])
})

it('lists the bookmarks on pages in front, each with its later number, and leads there', async () => {
  // As many entries as it takes to need a second sheet: the last one has to move there alone. The
  // second title is too long for its line and has to be cut.
  const titles = Array.from({ length: 31 }, (_, index) => `Szene ${index + 1} Łódź`)
  titles[1] = 'Ein sehr langer Titel '.repeat(9)
  const { bytes, metadata } = await runTool('table-of-contents', [await makePdf('a.pdf', titles)], {
    fontFamily: 'helv',
    title: 'Übersicht',
  })
  expect(metadata?.pages).toBe(33)
  const [first = [], second = []] = await readPlaces(bytes)
  // Words in different fonts arrive as separate items, so blanks are dropped before comparing.
  const wordsOf = (page: typeof first) => page.map(({ text }) => text.replaceAll(' ', '')).join('')
  expect(wordsOf(first)).toMatch(/^ÜbersichtSzene1Łódź3EinsehrlangerTitel.*…4Szene3Łódź5/)
  expect(wordsOf(second)).toBe('Szene31Łódź33')
  const document = await getDocument({ data: bytes, verbosity: 0 }).promise
  const outline = await document.getOutline()
  expect(outline.slice(0, 2).map(({ title }) => title)).toEqual(['Übersicht', 'Szene 1 Łódź'])
  // The third link belongs to the third title: its page had index 2, and two sheets in front make
  // it 4.
  const [, , link] = await (await document.getPage(1)).getAnnotations()
  expect(await document.getPageIndex(link.dest[0])).toBe(4)
})

it('lists titles in Asian scripts, also beside letters of ours', async () => {
  const fonts = import.meta.resolve('@expo-google-fonts/noto-sans-sc/400Regular/NotoSansSC_400Regular.ttf')
  const font = await readFile(fileURLToPath(fonts))
  // Each call makes a new Response, because a body can be read only once.
  vi.stubGlobal('fetch', async () => new Response(font))
  const { bytes } = await runTool('table-of-contents', [await makePdf('a.pdf', ['第一幕', 'Łódź東京'])])
  const [first = []] = await readPlaces(bytes)
  // The second title mixes two scripts in one word, which may be written in several pieces;
  // joined, they must give the word back. One sheet in front turns pages 1 and 2 into 2 and 3.
  expect(first.map(({ text }) => text.trim()).join('')).toBe('Contents第一幕2Łódź東京3')
})

it('says where bookmarks come from when there are none', async () => {
  await expect(runTool('table-of-contents', [await makeTurnedPages()])).rejects.toMatchObject({
    reason: { code: 'NO_BOOKMARKS' },
  })
})

// The same mark goes onto all four turned pages and has to be read at one place on each. A mark's
// y is its upper edge while readPlaces gives the baseline, so 50 becomes 59 for text of size 10.
// For the stamp only the text is compared.
it.each([
  [
    'edit-pdf',
    {
      marks: [1, 2, 3, 4].map((page) => ({
        id: `${page}`,
        page,
        kind: 'text',
        text: 'Größe Ł',
        size: 10,
        color: '#001589',
        x: 30,
        y: 50,
        width: 40,
        height: 11.49,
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
  // Upright, the first page keeps 60 percent of 300 and 80 percent of 400, from 60 + 30 across. On
  // the second, turned by 90 degrees, people see 400 by 300: their top is the page's left side, so
  // x is 60 + 60, and their left is its bottom, so y is 90 + 40.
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
  // #ff0000 is written as 1 0 0 in PDF; a single match means that the other page kept its colour.
  expect((await unpack(bytes)).match(/\b1 0 0 rg/g)).toHaveLength(1)
})

it('fills in fields of all kinds, with letters that their own font lacks, also for good', async () => {
  const document = await PDFDocument.create()
  const page = document.addPage([400, 400])
  const form = document.getForm()
  const place = (row: number) => ({ x: 20, y: 360 - row * 40, width: 200, height: 20 })
  form.createTextField('crew.name').addToPage(page, place(0))
  form.createCheckBox('vegan').addToPage(page, { ...place(1), width: 20 })
  const size = form.createDropdown('size')
  size.setOptions(['S', 'Größe M'])
  size.addToPage(page, place(2))
  const unit = form.createRadioGroup('unit')
  unit.addOptionToPage('A', page, { ...place(3), width: 20 })
  unit.addOptionToPage('B', page, { ...place(4), width: 20 })
  // A radio button is chosen by the name of its state in the file, which need not be its label;
  // this is the name for B.
  const onValue = unit.acroField.getOnValues()[1]?.decodeText() ?? ''
  const fields = [
    { name: 'crew.name', values: ['Łucja Grüße €'] },
    { name: 'vegan', values: ['Yes'] },
    { name: 'size', values: ['Größe M'] },
    { name: 'unit', values: [onValue] },
  ]
  const file = asFile(await document.save())
  const { bytes } = await runTool('form-filler', [file], { fields })
  const filled = (await PDFDocument.load(bytes)).getForm()
  expect(filled.getTextField('crew.name').getText()).toBe('Łucja Grüße €')
  expect(filled.getCheckBox('vegan').isChecked()).toBe(true)
  expect(filled.getDropdown('size').getSelected()).toEqual(['Größe M'])
  expect(filled.getRadioGroup('unit').getSelected()).toBe('B')

  // Filled in for good, the values become text of the page and no field is left.
  const final = await runTool('form-filler', [file], { fields, isFinal: true })
  expect((await readTexts(final.result))[0]).toMatch(/Łucja Grüße €.*Größe M/)
  expect((await PDFDocument.load(final.bytes)).getForm().getFields()).toEqual([])
})

it('writes an IBAN that was copied with blanks into its places, as a whole', async () => {
  const document = await PDFDocument.create()
  const iban = document.getForm().createTextField('iban')
  iban.setMaxLength(22)
  iban.enableCombing()
  iban.addToPage(document.addPage([595, 842]), { x: 50, y: 700, width: 400, height: 20 })
  // With its blanks the number has 27 signs, but the field takes 22, so they must go before it is
  // written.
  const fields = [{ name: 'iban', values: ['DE02 1203 0000 0000 2020 51'] }]
  const { bytes } = await runTool('form-filler', [asFile(await document.save())], { fields, isFinal: true })
  const page = await (await getDocument({ data: bytes, verbosity: 0 }).promise).getPage(1)
  const letters = (await page.getTextContent()).items.filter((item) => 'str' in item)
  expect(letters.map(({ str }) => str.replaceAll(' ', '')).join('')).toBe('DE02120300000000202051')
  // This fits findSize, which holds letters in places of their own to 0.8 of the height, about 16
  // here. The limit by width, 1.2 times 400 / 22, is wider at about 21.8.
  expect(Math.max(...letters.map(({ height }) => height))).toBeLessThan(17)
})

it('creates fields where people saw them, however the page lies, that can be filled in', async () => {
  const place = { x: 30, y: 40, width: 120, height: 20, type: 'text', name: 'Name' }
  const fields = [1, 2, 3, 4].map((page) => ({ ...place, page, id: `${page}` }))
  const { bytes } = await runTool('form-creator', [await makeTurnedPages()], { fields })
  // All four fields asked for the same name, so createFields numbered them from the second on.
  const filled = await runTool('form-filler', [asFile(bytes)], {
    fields: ['Name', 'Name 2', 'Name 3', 'Name 4'].map((name) => ({ name, values: ['Groß'] })),
    isFinal: true,
  })
  const pages = await readPlaces(filled.bytes)
  for (const [text] of pages) {
    expect(text).toMatchObject({ text: 'Groß' })
    // A precision of -1 allows less than 5 points of difference, enough for the inner margin of a
    // field and the place of the baseline.
    expect(text?.x).toBeCloseTo(32, -1)
    expect(text?.y).toBeCloseTo(55, -1)
  }
})

it('writes bookmarks below each other, and leaves the properties alone', async () => {
  const bookmark = (title: string, pageNumber: number, children: object[] = []) => ({
    id: title,
    title,
    pageNumber,
    children,
  })
  // The document has only three pages: outlineOf brings 9 down to the last one, which is index 2
  // below.
  const bookmarks = [bookmark('Akt 1', 1, [bookmark('Szene Ä', 2)]), bookmark('Akt 2', 9)]
  const { bytes } = await runTool('bookmark', [await makePdf('a.pdf', ['One', 'Two', 'Three'])], {
    bookmarks,
  })
  const document = await getDocument({ data: bytes, verbosity: 0 }).promise
  const outline = await document.getOutline()
  expect(outline).toMatchObject([{ title: 'Akt 1', items: [{ title: 'Szene Ä' }] }, { title: 'Akt 2' }])
  const target = outline[1]?.dest
  expect(await document.getPageIndex((target as never)[0])).toBe(2)
})

it.each([
  ['crop-pdf', { top: 50, range: '1' }],
  [
    'edit-pdf',
    { marks: [{ id: 'a', page: 1, kind: 'cover', x: 0, y: 0, width: 90, height: 90, points: [] }] },
  ],
])('%s leaves nothing of what it takes out, if wished', async (slug, options) => {
  const document = await PDFDocument.load(await (await makePdf('a.pdf', ['Secret', 'Open'])).arrayBuffer())
  await document.attach(Buffer.from('<Amount>Secret</Amount>'), 'factur-x.xml')
  const file = asFile(await document.save())
  // In this order: text on the page that stays untouched, text that is taken out, and the
  // attachment that repeats it.
  const texts = ['(Open) Tj', '(Secret) Tj', '<Amount>Secret']
  const find = async (isRemoved: boolean) => {
    const { bytes } = await runTool(slug, [file], { ...options, isRemoved })
    const all = await unpack(bytes)
    return texts.filter((text) => all.includes(text))
  }
  // Without isRemoved the text is merely out of sight and still in the file. With it, the
  // attachment has to go as well, while the second page keeps its text.
  expect(await find(false)).toEqual(texts)
  expect(await find(true)).toEqual(['(Open) Tj'])
})
