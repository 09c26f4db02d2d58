/*
 * Runs the tools on small PDFs made for the purpose and reads the results back: through openPdf
 * for pages and bookmarks, through pdf.js for what a viewer finds, and as unpacked text for what
 * may have been left behind. linesOf turns a bookmark tree into lines that are easy to compare.
 * Two tests also drive the engine directly, and the last two check page ranges without any file.
 */
import { fileURLToPath } from 'node:url'
import { degrees, PDFDocument, PDFName, PDFString } from '@cantoo/pdf-lib'
import { getDocument } from 'pdfjs-dist/legacy/build/pdf.mjs'
import { expect, it, vi } from 'vitest'
import { findMissingPages, parsePageRange, writePageRange } from './parsePageRange'
import { openQpdf } from './qpdf/openQpdf'
import { type OutlineEntry, openPdf, structureOf } from './qpdf/structure'
import { asFile, makePdf, readTexts, runTool, unpack, utf16 } from './testing/testPdfs'

// Vite answers a ?url import with an address for browsers, while Node needs a path on disk. Vitest
// lifts this call above the imports, so the path is in place before the engine is loaded.
vi.mock('@neslinesli93/qpdf-wasm/dist/qpdf.wasm?url', () => ({
  default: fileURLToPath(import.meta.resolve('@neslinesli93/qpdf-wasm/dist/qpdf.wasm')),
}))

/**
 * Pages are counted from 1 here, and an entry without a target shows 0, from -1 + 1. Each level
 * down adds "- ".
 */
const linesOf = (entries: readonly OutlineEntry[], depth = ''): string[] =>
  entries.flatMap(({ title, target, kids }) => [
    `${depth}${title} ${(target?.page ?? -1) + 1}`,
    ...linesOf(kids, `${depth}- `),
  ])

it('merges in order with bookmarks and links, and leaves nothing of the pages that were left out', async () => {
  const files: [File, File] = [
    await makePdf('Call sheet.pdf', ['Cover']),
    await makePdf('Deal.PDF', ['Terms', 'Pay', 'Sign']),
  ]
  const { bytes, filename, metadata } = await runTool('merge-pdf', files, {
    name: 'Day 14',
    pages: ['', '1,3'],
  })
  expect([filename, metadata?.pages]).toEqual(['Day 14.pdf', 3])

  const merged = await openPdf(bytes)
  expect(linesOf(structureOf(merged).outline)).toEqual([
    'Call sheet 1',
    '- Cover 1',
    'Deal 2',
    '- Terms 2',
    '- Sign 3',
  ])
  const links = merged.getPage(1).node.Annots()?.asArray() ?? []
  const targets = links.map((link) => String(merged.context.lookup(link)).match(/\/Dest \[ (\d+ 0 R)/)?.[1])
  // Exactly two links may be left, and they must refer to page objects of the merged file. A link
  // still leading to the dropped page would make the lists differ.
  expect(targets).toEqual([1, 2].map((page) => merged.getPage(page).ref.toString()))

  const text = await unpack(bytes)
  const traces = (title: string) => new RegExp(`${title}|${utf16(title)}`, 'gi')
  expect(text.match(traces('Terms'))).toHaveLength(2) // on the page and in its bookmark
  expect(text).not.toMatch(traces('Pay'))
})

it('leads links to their pages in a merged file, however they name them, and leaves those to the web', async () => {
  const document = await PDFDocument.create()
  const { context, catalog } = document
  const pages = [document.addPage(), document.addPage()].map(({ ref }) => ref)
  const target = PDFString.of('end')
  catalog.set(PDFName.of('Dests'), context.obj({ end: [pages[1], 'Fit'] }))
  const goTo = { S: 'GoTo', D: target }
  const web = { S: 'URI', URI: PDFString.of('https://kelvora.example/') }
  // Three ways to the same named place: directly, by an action written inline and by an action
  // that is an object of its own. The fourth link leads to the web.
  const links = [{ Dest: target }, { A: goTo }, { A: context.register(context.obj(goTo)) }, { A: web }]
  const annotations = links.map((link) =>
    context.register(context.obj({ Type: 'Annot', Subtype: 'Link', Rect: [0, 0, 9, 9], ...link })),
  )
  document.getPage(0).node.set(PDFName.of('Annots'), context.obj(annotations))
  const file = asFile(await document.save())

  // With the same file twice, the name "end" occurs twice. Page 3 is the first page of the second
  // copy, so its links must give index 3, the fourth page, and not index 1 in the first copy.
  const { bytes } = await runTool('merge-pdf', [file, file])
  const merged = await getDocument({ data: bytes, verbosity: 0 }).promise
  const found: { dest?: [never]; url?: string }[] = await (await merged.getPage(3)).getAnnotations()
  const places = found.map(({ dest, url }) => url ?? (dest && merged.getPageIndex(dest[0])))
  expect(await Promise.all(places)).toEqual([3, 3, 3, 'https://kelvora.example/'])
})

it('splits into files that are named by their pages', async () => {
  const file = await makePdf('Script.pdf', ['One', 'Two', 'Three'])
  const every = await runTool('split-pdf', [file], { every: 2, name: 'Parts' })
  expect([every.filename, every.metadata?.files]).toEqual(['Parts.zip', 2])
  const one = await runTool('split-pdf', [file], { mode: 'ranges', ranges: '2-9' })
  expect([one.filename, one.metadata?.pages]).toEqual(['Script 2-3.pdf', 2])
  expect(linesOf(structureOf(await openPdf(one.bytes)).outline)).toEqual(['Two 1', 'Three 2'])
  const two = await runTool('split-pdf', [file], { mode: 'ranges', ranges: '1; 2–3' })
  expect(two.metadata?.files).toBe(2)
})

// Bookmarks keep their order and only their page numbers change. With "3+90,1+0" the third page
// comes first, turned by 90 degrees, and the second is dropped: "One" then leads to page 2,
// "Three" to page 1.
it.each([
  ['extract-pages', { range: '3, 1' }, ['One 1', 'Three 2']],
  ['delete-pages', { range: '2' }, ['One 1', 'Three 2']],
  ['reverse-pages', {}, ['One 3', 'Two 2', 'Three 1']],
  ['organize-pdf', { order: '3+90,1+0' }, ['One 2', 'Three 1']],
  ['rotate-pdf', { range: '1' }, ['One 1', 'Two 2', 'Three 3']],
])('%s moves the bookmarks with their pages', async (slug, options, outline) => {
  const { bytes } = await runTool(slug, [await makePdf('a.pdf', ['One', 'Two', 'Three'])], options)
  const document = await openPdf(bytes)
  expect(linesOf(structureOf(document).outline)).toEqual(outline)
  const isTurned = slug === 'organize-pdf' || slug === 'rotate-pdf'
  expect(document.getPage(0).getRotation().angle).toBe(isTurned ? 90 : 0)
})

it('takes pages with their bookmarks out of files for archives too', async () => {
  const file = await makePdf('a.pdf', ['One', 'Two'])
  const document = await openPdf(new Uint8Array(await file.arrayBuffer()))
  document.convertToPDFA({ conformance: '1B' })
  const { bytes } = await runTool('delete-pages', [asFile(await document.save())], { range: '1' })
  expect(linesOf(structureOf(await openPdf(bytes)).outline)).toEqual(['Two 1'])
})

it('tells how far the engine is while it writes', async () => {
  const qpdf = await openQpdf([await makePdf('a.pdf', ['One', 'Two'])])
  const progress = vi.fn()
  qpdf.run(['/1.pdf', '--object-streams=disable', '/out.pdf'], progress)
  expect(progress.mock.calls.length).toBeGreaterThan(2)
  expect(progress).toHaveBeenLastCalledWith(100)
})

it('puts a watermark into the middle of what is seen, however the page lies', async () => {
  const document = await PDFDocument.create()
  for (const angle of [0, 90, 180, 270]) {
    const page = document.addPage([500, 700])
    // The visible part is smaller than the page and off its middle: its centre lies at (210, 290),
    // that of the page at (250, 350).
    page.setCropBox(60, 90, 300, 400)
    page.setRotation(degrees(angle))
  }
  const file = new File([(await document.save()) as Uint8Array<ArrayBuffer>], 'a.pdf')
  const { bytes } = await runTool('add-watermark', [file], { text: 'GEHEIM Ł', rotation: 0, fontSizePx: 40 })
  const marked = await getDocument({ data: bytes }).promise
  for (const number of [1, 2, 3, 4]) {
    const page = await marked.getPage(number)
    const viewport = page.getViewport({ scale: 1 })
    const [item] = (await page.getTextContent()).items as {
      str: string
      transform: number[]
      width: number
    }[]
    expect(item?.str).toBe('GEHEIM Ł')
    // a and b point along the line of text and together are as long as the font size. For level
    // text of size 40 and width 200, half is 2.5, and a * half goes 100 to the middle.
    const [a = 0, b = 0, , , x = 0, y = 0] = item?.transform ?? []
    const half = (item?.width ?? 0) / 2 / Math.hypot(a, b)
    const [middle, line] = viewport.convertToViewportPoint(x + a * half, y + b * half)
    expect(middle).toBeCloseTo(viewport.width / 2, 0)
    // The point lies on the baseline, somewhat below the middle of the letters, which the 15 units
    // allow for.
    expect(Math.abs(line - viewport.height / 2)).toBeLessThan(15)
  }
})

it('opens files of older programs by a password with umlauts', async () => {
  const qpdf = await openQpdf([await makePdf('a.pdf', ['One'])])
  // The password is handed over as bytes, one for each of its five letters; in UTF-8 two of them
  // would take two bytes each.
  const secret = ['--user-password=6772f6df65', '--owner-password=00', '--bits=128']
  qpdf.run([
    '--password-mode=hex-bytes',
    '/1.pdf',
    '--encrypt',
    ...secret,
    '--use-aes=y',
    '--',
    '/locked.pdf',
  ])
  const locked = asFile(qpdf.take('/locked.pdf'))
  const { result } = await runTool('decrypt-pdf', [locked], { password: 'größe' })
  expect(await readTexts(result)).toEqual(['One'])
  await expect(runTool('decrypt-pdf', [locked], { password: 'größer' })).rejects.toMatchObject({
    reason: { code: 'PDF_ENCRYPTED' },
  })
})

it('encrypts so that only the password opens a file, also one with blanks and umlauts', async () => {
  const password = ' größe 7 '
  const { result } = await runTool('encrypt-pdf', [await makePdf('a.pdf', ['One'])], { password })
  const locked = new File([result], 'locked.pdf')
  // A file with just an owner password would open with an empty one, so '' has to fail, too.
  for (const wrong of ['', 'grosse']) {
    await expect(runTool('decrypt-pdf', [locked], { password: wrong })).rejects.toMatchObject({
      reason: { code: 'PDF_ENCRYPTED', details: { isPasswordWrong: true } },
    })
  }
  const { bytes } = await runTool('decrypt-pdf', [locked], { password })
  expect(await unpack(bytes)).toContain('(One)')
})

it('names the file that is locked or damaged', async () => {
  const fine = await makePdf('fine.pdf', ['A'])
  const locked = await makePdf('locked.pdf', ['B'], 'geheim')
  const reason = (code: string, file: string) => ({ reason: { code, details: { file } } })
  await expect(runTool('merge-pdf', [fine, locked], {})).rejects.toMatchObject(
    reason('PDF_ENCRYPTED', 'locked.pdf'),
  )
  const junk = new File(['no PDF'], 'junk.pdf')
  await expect(runTool('merge-pdf', [fine, junk], {})).rejects.toMatchObject(
    reason('PDF_MALFORMED', 'junk.pdf'),
  )
})

// The document has four pages, so 5 falls away. "0-2" begins at 1, "3-1" gives nothing as its loop
// never runs, of "1-2-3" only the first two numbers count, and "-2" is skipped, having no number
// before its dash.
it.each([
  ['1-3, 5', [1, 2, 3]],
  ['1–2; 4', [1, 2, 4]],
  ['0-2', [1, 2]],
  ['3-1', []],
  ['2,2,1-2', [1, 2]],
  ['1-2-3', [1, 2]],
  ['2.5', [2]],
  ['a, 0, -2', []],
])('reads the pages %s of four', (text, pages) => expect(parsePageRange(text, 4)).toEqual(pages))

it('tells which pages are missing, and writes ranges', () => {
  // Only the numbers as written are looked at, here 1, 3 and 5, not the pages between them.
  expect(findMissingPages('1-3, 5', 4)).toEqual([5])
  expect(writePageRange([1, 2, 3, 5])).toBe('1-3, 5')
})
