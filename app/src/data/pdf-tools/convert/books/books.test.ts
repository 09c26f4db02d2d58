/*
 * Runs whole conversions of small books built in memory and checks the text of each resulting
 * page, along with links, reported losses and error codes. The books cover EPUB, MOBI, AZW3 and
 * FB2, and a web page under a wrong name. Most of them carry a trap, such as hidden text or a
 * picture on another server, that must not reach the pages.
 */
import { PDFDocument, PDFName } from '@cantoo/pdf-lib'
import { strToU8, zipSync } from 'fflate'
import { expect, it } from 'vitest'
import { makeAzw3, makeMobi } from '../../testing/testMobi'
import { readTexts, runTool, smallestJpeg } from '../../testing/testPdfs'

const container = '<container><rootfiles><rootfile full-path="book/main.opf"/></rootfiles></container>'
/**
 * The manifest lists the pages in another order than the spine, which is the one that counts. The
 * third entry names the second file again, yet the test below expects its text just once.
 */
const opf = `<package><metadata><title>Licht</title></metadata><manifest>
  <item id="two" href="text/two.xhtml"/><item id="one" href="text/one.xhtml"/><item id="again" href="text/two.xhtml#x"/>
  </manifest><spine><itemref idref="one"/><itemref idref="two"/><itemref idref="again"/></spine></package>`

/**
 * Entries in "more" come last, so a test can add files to the archive or replace the standard
 * ones.
 */
function makeEpub(pages: Record<string, string>, more: Record<string, string> = {}): File {
  const files: Record<string, Uint8Array> = { 'book/light.jpg': smallestJpeg }
  const texts = {
    mimetype: 'application/epub+zip',
    'META-INF/container.xml': container,
    'book/main.opf': opf,
    ...more,
  }
  for (const [name, text] of Object.entries(texts)) files[name] = strToU8(text)
  for (const [name, text] of Object.entries(pages)) files[`book/text/${name}.xhtml`] = strToU8(text)
  return new File([zipSync(files) as Uint8Array<ArrayBuffer>], 'Licht.epub')
}
/**
 * Text read from a PDF has line breaks and gaps that depend on the layout, so runs of blanks
 * become one space.
 */
const tidy = (texts: readonly string[]) => texts.map((text) => text.replace(/\s+/g, ' ').trim())

it('sets a book in its order, with chapters, lists, pictures and links, and nothing that is hidden', async () => {
  const one = `<html><head><title/><style>.gone { display: none }</style></head><body><h1>Gr&#246;&#223;e</h1>
    <p>See <a href="two.xhtml#x">the
    end</a><span class="gone">SECRET</span></p><ul><li><p>Lamp</p><p>with stand</p></li></ul>
    <p><img src="../light.jpg"/><img src="https://example.org/spy.png"/></p></body></html>`
  // The soft hyphen has to vanish from "softbox", the list has to begin at 3, and the id is the
  // target of the link on the first page.
  const two =
    '<html><body><table><tr><td>A</td><td>B</td></tr></table><ol start="3"><li id="x">soft&#173;box &amp; <b>grip</b></li></ol></body></html>'
  const { result, bytes, filename, metadata } = await runTool('epub-to-pdf', [makeEpub({ one, two })])
  expect(tidy(await readTexts(result))).toEqual([
    'Größe See the end • Lamp with stand',
    'A B 3. softbox & grip',
  ])
  // The picture within the book is found. The one with a web address is not fetched and counts as
  // the one missing.
  expect([filename, metadata?.losses?.missing]).toEqual(['Licht.pdf', { picture: 1 }])
  const document = await PDFDocument.load(bytes)
  expect(document.catalog.has(PDFName.of('Outlines'))).toBe(true)
  expect(document.getPage(0).node.Annots()?.size()).toBeGreaterThan(0)
})

// The second book has a spine, but none of the pages it names are in the archive.
it.each([
  [
    'is protected',
    makeEpub({}, { 'META-INF/encryption.xml': '<e><EncryptionMethod Algorithm="x/xmlenc#aes128-cbc"/></e>' }),
    'BOOK_PROTECTED',
  ],
  ['has no pages', makeEpub({}), 'NO_BOOK'],
  ['is protected, as MOBI', makeMobi('x', { isProtected: true }), 'BOOK_PROTECTED'],
  [
    'is only an archive',
    new File([zipSync({ a: new Uint8Array(1) }) as Uint8Array<ArrayBuffer>], 'a.epub'),
    'NO_BOOK',
  ],
])('refuses a book that %s', async (_, file, code) => {
  await expect(runTool('epub-to-pdf', [file])).rejects.toMatchObject({ reason: { code } })
})

const countLinks = async (bytes: Uint8Array) =>
  (await PDFDocument.load(bytes)).getPage(0).node.Annots()?.size()

// The packings are plain text, pointers back, and Huffman codes. A pointer back copies at least 3
// bytes, so one "~" followed by a pointer comes out as four.
it.each([
  [1, '~'],
  [2, '~~~~'],
  [17480, 'lightend'],
])('reads a MOBI book that is packed by %s, with its links and pictures', async (packing, end) => {
  // The link counts bytes: the p tag begins at 63 and its text at 66, so 64 points into the tag of
  // the paragraph that says "There". Changing anything before it moves the target.
  const start = '<html><body><a filepos=0000000064>Go</a><img recindex="00001"/><p>'
  const file = makeMobi(`${start}There</p><mbp:pagebreak/>~`, { packing, picture: smallestJpeg })
  // A MOBI file goes to the EPUB tool on purpose, as the tools for books take every kind.
  const { result, bytes, metadata } = await runTool('epub-to-pdf', [file])
  expect(tidy(await readTexts(result))).toEqual(['Go There', end])
  expect([await countLinks(bytes), metadata?.losses?.missing]).toEqual([1, {}])
})

it('reads an AZW3 book with its styles and links', async () => {
  const link = '<a href="kindle:pos:fid:0001:off:0000000003">Go</a>'
  const { result, bytes } = await runTool('mobi-to-pdf', [
    makeAzw3([link, '<p>There</p><i>gone</i>'], 'i{display:none}'),
  ])
  // The word "gone" is absent because the style sheet handed in with the book hides the i element.
  expect(tidy(await readTexts(result))).toEqual(['Go There'])
  expect(await countLinks(bytes)).toBe(1)
})

/**
 * Each escape stands for one byte, and the four together spell "Свет" in windows-1251. The word
 * comes out right only if the declared encoding is followed.
 */
const fictionBook = `<?xml version="1.0" encoding="windows-1251"?><FictionBook><description><title-info>
  <book-title>\xd1\xe2\xe5\xf2</book-title><coverpage><image l:href="#a.jpg"/></coverpage></title-info></description>
  <body><title><p>\xd1\xe2\xe5\xf2</p><p>2</p></title><section><title><p>One</p></title><p>See<a l:href="#n1" type="note">1</a></p>
  <section><p>Same page</p></section></section><section><p>Next <emphasis>page</emphasis></p></section></body>
  <body name="notes"><section id="n1"><title><p>1</p></title><p>A note</p></section></body>
  <binary id="a.jpg">${smallestJpeg.toString('base64')}</binary></FictionBook>`

it('reads FB2 books in old code pages, also packed ones', async () => {
  const book = Uint8Array.from(Buffer.from(fictionBook, 'latin1'))
  // Another file comes first, and the book lies in a folder with its ending in capitals, so
  // neither the order nor the case of names may matter.
  const packed = zipSync({ 'cover.txt': new Uint8Array(9), 'a/Book.FB2': book }) as Uint8Array<ArrayBuffer>
  for (const file of [new File([book], 'a.fb2'), new File([packed], 'a.fb2.zip')]) {
    const { result, metadata } = await runTool('fb2-to-pdf', [file])
    // A section within a section stays on its page, while outer sections and the notes begin new
    // ones.
    expect(tidy(await readTexts(result))).toEqual(['Свет 2', 'One See 1 Same page', 'Next page', '1 A note'])
    expect(metadata?.losses?.missing).toEqual({})
  }
})

it('reads a web page that is named .doc, and fetches nothing for it', async () => {
  // The cells, the body and the page itself are never closed, as is common in HTML, and the two
  // special letters are single windows-1252 bytes.
  const page = `<html><head><meta charset="windows-1252"><title>gone</title></head><body><table><tr><td>Tag<td>650</table>
    <img src="https://example.org/spy.png">Gr\xfc\xdfe`
  const file = new File([Buffer.from(page, 'latin1')], 'Angebot.doc')
  const { result, metadata } = await runTool('word-to-pdf', [file])
  expect(tidy(await readTexts(result))).toEqual(['Tag 650 Grüße'])
  expect(metadata?.losses?.missing).toEqual({ picture: 1 })
})

it('says of a book that breaks off that its end is missing', async () => {
  // The cut takes away the cover picture and the closing tag of the root element.
  const book = new File([fictionBook.slice(0, fictionBook.indexOf('<binary'))], 'a.fb2')
  expect((await runTool('fb2-to-pdf', [book])).metadata?.losses?.isEndMissing).toBe(true)
})
