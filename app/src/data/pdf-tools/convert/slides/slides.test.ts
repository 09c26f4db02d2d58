/*
 * Runs the whole pptx-to-pdf tool on small presentations that are built in memory. The tests on
 * content compare the texts of the pages, while those on drawing search the unpacked PDF for its
 * operators.
 */
import { fileURLToPath } from 'node:url'
import { expect, it, vi } from 'vitest'
import { readTexts, runTool, unpack } from '../../testing/testPdfs'
import { frame, makePresentation, shape, slide } from '../../testing/testPptx'

// Outside the bundler the "?url" import has no address to give, so the path of the installed file
// takes its place.
vi.mock('@neslinesli93/qpdf-wasm/dist/qpdf.wasm?url', () => ({
  default: fileURLToPath(import.meta.resolve('@neslinesli93/qpdf-wasm/dist/qpdf.wasm')),
}))

/**
 * Line breaks depend on the layout, so all white space becomes single blanks before texts are
 * compared.
 */
const convert = async (file: File) => {
  const { result, metadata } = await runTool('pptx-to-pdf', [file])
  return { pages: (await readTexts(result)).map((page) => page.replace(/\s+/g, ' ').trim()), metadata }
}

// The number that ends a page's text still counts the hidden slide, hence 1 and 3.
it('shows the slides in their own order, without hidden ones', async () => {
  const file = makePresentation([
    slide(shape('Last')),
    slide(shape('SECRET'), 'show="0"'),
    slide(shape('First')),
  ])
  expect((await convert(file)).pages).toEqual(['First 1', 'Last 3'])
})

// One entry in the list means one page, and the full string proves that no word was cut while the
// text shrank.
it('keeps all of a text that is much too long for its slide, on one page', async () => {
  const words = Array.from({ length: 900 }, (_, index) => `word${index}`)
  const { pages } = await convert(makePresentation([slide(shape(words.join(' ')))]))
  expect(pages).toEqual([`${words.join(' ')} 1`])
})

// The slide's title has no frame and must find the one of the same type in the layout, whose
// prompt may not show.
it('takes the place of a text from the layout, and leaves out what that only holds open', async () => {
  const holder = '<p:nvSpPr><p:nvPr><p:ph type="title"/></p:nvPr></p:nvSpPr>'
  const layout = slide(`${shape('Company')}${shape('Click to add a title', holder + frame)}`)
  const { pages } = await convert(makePresentation([slide(shape('Dunes at dawn', holder))], layout))
  expect(pages).toEqual(['Company Dunes at dawn 1'])
})

// Both runs name Wingdings. The "à" has the code 0xE0, which stands for an arrow there; read the
// same way, the "G" would become a dot.
it('shows an arrow in a font of symbols, and the words that were typed behind it as words', async () => {
  const run = (words: string) => `<a:r><a:rPr><a:sym typeface="Wingdings"/></a:rPr><a:t>${words}</a:t></a:r>`
  const body = `<p:txBody><a:bodyPr/><a:p>${run('à')}${run(' Größe')}</a:p></p:txBody>`
  const { pages } = await convert(makePresentation([slide(`<p:sp>${frame}${body}</p:sp>`)]))
  expect(pages).toEqual(['→ Größe 1'])
})

// Six numbers before "c" are a Bézier curve, and "re" is a rectangle.
it.each([
  ['ellipse', /^([\d.-]+ ){6}c$/m],
  ['roundRect', /^([\d.-]+ ){6}c$/m],
  ['rect', / re$/m],
])('draws the outline of a shape: %s', async (preset, outline) => {
  const look = `<a:prstGeom prst="${preset}"/><a:solidFill><a:srgbClr val="D98200"/></a:solidFill></p:spPr>`
  const dot = `<p:sp>${frame.replace('</p:spPr>', look)}</p:sp>`
  const { bytes } = await runTool('pptx-to-pdf', [makePresentation([slide(dot)])])
  expect(await unpack(bytes)).toMatch(outline)
})

it('colors the cells of a table in front of what lies behind it', async () => {
  const fill = (color: string) => `<a:solidFill><a:srgbClr val="${color}"/></a:solidFill>`
  const ground = `<p:sp>${frame.replace('</p:spPr>', `<a:prstGeom prst="rect"/>${fill('00FF00')}</p:spPr>`)}</p:sp>`
  const cell = `<a:tc><a:txBody><a:p><a:r><a:t>Item</a:t></a:r></a:p></a:txBody><a:tcPr>${fill('0000FF')}</a:tcPr></a:tc>`
  // At 12700 units a point, the column is 200 points wide and the row 20 high.
  const table = `<a:tbl><a:tblGrid><a:gridCol w="2540000"/></a:tblGrid><a:tr h="254000">${cell}</a:tr></a:tbl>`
  // A graphic frame holds its offset and size directly in "p:xfrm", so the inner element is taken
  // away.
  const place = frame.replaceAll('p:spPr', 'p:xfrm').replace(/<\/?a:xfrm>/g, '')
  const held = `<p:graphicFrame>${place}<a:graphic><a:graphicData>${table}</a:graphicData></a:graphic></p:graphicFrame>`
  const { bytes } = await runTool('pptx-to-pdf', [makePresentation([slide(ground + held)])])
  // Matches come in painting order: "1 0" is the green ground, "0 1" the blue cell.
  const colors = [...(await unpack(bytes)).matchAll(/^0 (1 0|0 1) scn$/gm)].map(([, color]) => color)
  expect(colors).toEqual(['1 0', '0 1'])
})
