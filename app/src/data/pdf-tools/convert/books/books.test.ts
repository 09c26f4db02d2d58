import { PDFDocument, PDFName } from '@cantoo/pdf-lib'
import { strToU8, zipSync } from 'fflate'
import { expect, it } from 'vitest'
import { readTexts, runTool, smallestJpeg } from '../../testing/testPdfs'

const container = '<container><rootfiles><rootfile full-path="book/main.opf"/></rootfiles></container>'
const opf = `<package><metadata><title>Licht</title></metadata><manifest>
  <item id="two" href="text/two.xhtml"/><item id="one" href="text/one.xhtml"/><item id="again" href="text/two.xhtml#x"/>
  </manifest><spine><itemref idref="one"/><itemref idref="two"/><itemref idref="again"/></spine></package>`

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
const tidy = (texts: readonly string[]) => texts.map((text) => text.replace(/\s+/g, ' ').trim())

it('sets a book in its order, with chapters, lists, pictures and links, and nothing that is hidden', async () => {
  const one = `<html><head><title/><style>.gone { display: none }</style></head><body><h1>Gr&#246;&#223;e</h1>
    <p>See <a href="two.xhtml#x">the
    end</a><span class="gone">SECRET</span></p><ul><li><p>Lamp</p><p>with stand</p></li></ul>
    <p><img src="../light.jpg"/><img src="https://example.org/spy.png"/></p></body></html>`
  const two = '<html><body><ol start="3"><li id="x">soft&#173;box &amp; <b>grip</b></li></ol></body></html>'
  const { result, bytes, filename, metadata } = await runTool('epub-to-pdf', [makeEpub({ one, two })])
  expect(tidy(await readTexts(result))).toEqual(['Größe See the end • Lamp with stand', '3. softbox & grip'])
  expect([filename, metadata?.losses?.missing]).toEqual(['Licht.pdf', { picture: 1 }])
  const document = await PDFDocument.load(bytes)
  expect(document.catalog.has(PDFName.of('Outlines'))).toBe(true)
  expect(document.getPage(0).node.Annots()?.size()).toBeGreaterThan(0)
})

it.each([
  [
    'is protected',
    makeEpub({}, { 'META-INF/encryption.xml': '<e><EncryptionMethod Algorithm="x/xmlenc#aes128-cbc"/></e>' }),
    'BOOK_PROTECTED',
  ],
  ['has no pages', makeEpub({}), 'NO_BOOK'],
])('refuses a book that %s', async (_, file, code) => {
  await expect(runTool('epub-to-pdf', [file])).rejects.toMatchObject({ reason: { code } })
})
