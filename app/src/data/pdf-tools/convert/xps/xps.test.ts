/*
 * Runs the whole conversion on a small OpenXPS package built in memory and checks what a reader
 * would get. makeXps scrambles a real font, splits the content types and zips everything around
 * the given page markup. The test then reads the text back, compares the counted losses, and
 * renders the page to sample colours at chosen places.
 */
import { fileURLToPath } from 'node:url'
import { strToU8, zipSync } from 'fflate'
import { encodeImage } from 'utif2'
import { expect, it, vi } from 'vitest'
import { ubuntuVfs } from '../../../pdf/fonts/ubuntu-vfs'
import { openPdfium } from '../../pdfium/openPdfium'
import { asFile, readTexts, runTool, smallestJpeg } from '../../testing/testPdfs'

// Outside a bundler the ?url import has no address to give, so the path of the installed wasm file
// takes its place.
vi.mock('@embedpdf/pdfium/pdfium.wasm?url', () => ({
  default: fileURLToPath(import.meta.resolve('@embedpdf/pdfium/pdfium.wasm')),
}))

const name = '00112233-4455-6677-8899-aabbccddeeff'
/**
 * Reversed, because the digits of the name apply from the end: key[0] is 0xff.
 */
const key = Buffer.from(name.replaceAll('-', ''), 'hex').reverse()

/** Two pixels: red, and a blue that lets half of the paper through. */
const smallTiff = new Uint8Array(encodeImage(new Uint8Array([255, 0, 0, 255, 0, 0, 255, 128]), 2, 1))

/** OpenXPS writes the types of its parts in pieces. */
function makeXps(page: string): File {
  const font = Buffer.from(ubuntuVfs['Ubuntu-Regular.ttf'] ?? '', 'base64')
  // XOR undoes itself, so scrambling here is the same step that the converter repeats to restore
  // the font.
  for (let index = 0; index < 32; index++) font[index] = (font[index] ?? 0) ^ (key[index % 16] ?? 0)
  // The content types are cut in the middle of an attribute, so neither piece is valid XML alone.
  const parts: Record<string, string> = {
    '[Content_Types].xml/[0].piece':
      '<Types><Default ContentType="application/vnd.ms-package.xps-fixeddocument',
    '[Content_Types].xml/[1].last.piece': 'sequence+xml"/></Types>',
    '_rels/.rels':
      '<Relationships><Relationship Id="r" Type="http://schemas.openxps.org/oxps/v1.0/fixedrepresentation" Target="/all.fdseq"/></Relationships>',
    'all.fdseq': '<FixedDocumentSequence><DocumentReference Source="one/a.fdoc"/></FixedDocumentSequence>',
    'one/a.fdoc': '<FixedDocument><PageContent Source="1.fpage"/></FixedDocument>',
    'one/1.fpage': `<FixedPage Width="400" Height="200" xmlns:x="x">${page}</FixedPage>`,
  }
  const texts = Object.entries(parts).map(([part, text]) => [part, strToU8(text)])
  const files = {
    ...Object.fromEntries(texts),
    [`fonts/${name}.odttf`]: font,
    'a.jpg': smallestJpeg,
    'a.tif': smallTiff,
  }
  return new File([zipSync(files) as Uint8Array<ArrayBuffer>], 'Ausdruck.oxps')
}

it('draws the pages of an OpenXPS file as they are, with text that can be searched', async () => {
  // Each element covers a case of its own: a plain fill, a shared half-transparent brush under a
  // transform, a gradient, tiles, a JPEG, a TIFF, a picture absent from the package, and text. In
  // Indices the seventh entry, (2:1), joins the letters f and i into one glyph.
  const page = `
    <FixedPage.Resources><ResourceDictionary><SolidColorBrush x:Key="green" Color="#8000FF00"/></ResourceDictionary></FixedPage.Resources>
    <Path Data="M 10,10 h 40 v 40 h -40 z" Fill="#FF0000"/>
    <Canvas RenderTransform="1,0,0,1,100,0"><Path Data="F1 M 10,30 A 20,20 0 0 1 50,30 A 20,20 0 0 1 10,30 Z" Fill="{StaticResource green}"/></Canvas>
    <Path Data="M 200,10 L 300,10 300,50 200,50 Z"><Path.Fill><LinearGradientBrush MappingMode="Absolute" StartPoint="200,0" EndPoint="300,0">
      <LinearGradientBrush.GradientStops><GradientStop Offset="0" Color="#0000FF"/><GradientStop Offset="1" Color="#FF0000"/></LinearGradientBrush.GradientStops>
    </LinearGradientBrush></Path.Fill></Path>
    <Path Data="M 310,10 L 390,10 390,50 310,50 Z"><Path.Fill><VisualBrush Viewport="310,10,20,40" Viewbox="0,0,2,2" TileMode="Tile"><VisualBrush.Visual>
      <Path Data="M 0,0 L 1,0 1,2 0,2 Z" Fill="sc#0,0,1"/></VisualBrush.Visual></VisualBrush></Path.Fill></Path>
    <Path Data="M 0,180 h 9 v 9 z"><Path.Fill><ImageBrush ImageSource="/a.jpg" Viewport="0,180,9,9"/></Path.Fill></Path>
    <Path Data="M 300,100 h 80 v 40 h -80 z"><Path.Fill><ImageBrush ImageSource="/a.tif" Viewport="300,100,80,40"/></Path.Fill></Path>
    <Path Data="M 0,180 h 9 v 9 z"><Path.Fill><ImageBrush ImageSource="/a.wdp" Viewport="0,180,9,9"/></Path.Fill></Path>
    <Glyphs FontUri="/fonts/${name}.odttf" FontRenderingEmSize="16" OriginX="10" OriginY="100" UnicodeString="{}Größe fi 5 €" Indices=",71;;;;;;(2:1)" Fill="#000000"/>`
  const { result, bytes, metadata } = await runTool('xps-to-pdf', [makeXps(page)])
  // The joined glyph must still read as "fi", and the leading {} must be gone.
  expect((await readTexts(result))[0]?.replace(/\s+/g, ' ')).toBe('Größe fi 5 €')
  // Only a.wdp is lost; the JPEG and the TIFF must not be counted.
  expect(metadata).toMatchObject({ pages: 1, losses: { missing: { picture: 1 } } })
  const pdfium = await openPdfium(asFile(bytes))
  // The page is 300 points wide, so a scale of 4/3 gives 400 pixels and samples can use the
  // coordinates of the markup.
  const { width, data } = pdfium.withPage(0, (first) => pdfium.draw(first, 4 / 3))
  expect(width).toBe(400)
  // Steps of 64 forgive small differences in rendering: 255 becomes 4, 128 becomes 2 and 0 stays
  // 0.
  const colorAt = (x: number, y: number) =>
    [...data.subarray((y * width + x) * 4).subarray(0, 3)].map((part) => Math.round(part / 64))
  // The point 112,12 lies in the circle's box but outside the circle, so white there proves that
  // the arcs are round. The last two points are near the blue and red ends of the gradient.
  expect([colorAt(30, 30), colorAt(130, 30), colorAt(112, 12), colorAt(205, 30), colorAt(295, 30)]).toEqual([
    [4, 0, 0],
    [2, 4, 2],
    [4, 4, 4],
    [0, 0, 4],
    [4, 0, 0],
  ])
  // The two pixels are stretched to 40 units each; the half-transparent blue mixes with white
  // paper to 2, 2, 4.
  expect([colorAt(310, 120), colorAt(370, 120)]).toEqual([
    [4, 0, 0],
    [2, 2, 4],
  ])
  // Tiles are 20 wide and painted only in their left half, so blue, white and blue follow at steps
  // of 10.
  expect([colorAt(315, 30), colorAt(325, 30), colorAt(335, 30)]).toEqual([
    [0, 0, 4],
    [4, 4, 4],
    [0, 0, 4],
  ])
})
