import { strToU8, zipSync } from 'fflate'
import { expect, it } from 'vitest'
import { readTexts, runTool } from '../../testing/testPdfs'

const relations = (...entries: [id: string, type: string, target: string][]) =>
  `<Relationships>${entries.map(([id, type, target]) => `<Relationship Id="${id}" Type="x/${type}" Target="${target}"/>`).join('')}</Relationships>`

const text = (words: string) => `<p:txBody><a:bodyPr/><a:p><a:r><a:t>${words}</a:t></a:r></a:p></p:txBody>`
const frame =
  '<p:spPr><a:xfrm><a:off x="254000" y="254000"/><a:ext cx="5080000" cy="1270000"/></a:xfrm></p:spPr>'
const shape = (words: string, properties = frame) => `<p:sp>${properties}${text(words)}</p:sp>`
const slide = (shapes: string, attributes = '') =>
  `<p:sld xmlns:p="p" xmlns:a="a" ${attributes}><p:cSld><p:spTree>${shapes}</p:spTree></p:cSld></p:sld>`

/** In the order of its files, the presentation shows the last slide first. */
function makePresentation(slides: readonly string[], layout = slide('')): File {
  const ids = slides.map((_, index) => `r${index}`)
  const files: Record<string, string> = {
    '[Content_Types].xml':
      '<Types><Override ContentType="application/x.presentationml.presentation.main+xml"/></Types>',
    '_rels/.rels': relations(['r1', 'officeDocument', 'ppt/presentation.xml']),
    'ppt/presentation.xml': `<p:presentation xmlns:p="p" xmlns:r="r"><p:sldIdLst>${ids
      .toReversed()
      .map((id) => `<p:sldId r:id="${id}"/>`)
      .join('')}</p:sldIdLst><p:sldSz cx="12192000" cy="6858000"/></p:presentation>`,
    'ppt/_rels/presentation.xml.rels': relations(
      ...ids.map((id, index): [string, string, string] => [id, 'slide', `slides/slide${index}.xml`]),
    ),
    'ppt/layout.xml': layout,
  }
  for (const [index, xml] of slides.entries()) {
    files[`ppt/slides/slide${index}.xml`] = xml
    files[`ppt/slides/_rels/slide${index}.xml.rels`] = relations(['l', 'slideLayout', '../layout.xml'])
  }
  const packed = zipSync(Object.fromEntries(Object.entries(files).map(([path, xml]) => [path, strToU8(xml)])))
  return new File([packed as Uint8Array<ArrayBuffer>], 'Moodboard.pptx')
}

const convert = async (file: File) => {
  const { result, metadata } = await runTool('pptx-to-pdf', [file])
  return { pages: (await readTexts(result)).map((page) => page.replace(/\s+/g, ' ').trim()), metadata }
}

it('shows the slides in their own order, without hidden ones', async () => {
  const file = makePresentation([
    slide(shape('Last')),
    slide(shape('SECRET'), 'show="0"'),
    slide(shape('First')),
  ])
  expect((await convert(file)).pages).toEqual(['First 1', 'Last 3'])
})

it('keeps all of a text that is much too long for its slide, on one page', async () => {
  const words = Array.from({ length: 900 }, (_, index) => `word${index}`)
  const { pages } = await convert(makePresentation([slide(shape(words.join(' ')))]))
  expect(pages).toEqual([`${words.join(' ')} 1`])
})

it('takes the place of a text from the layout, and leaves out what that only holds open', async () => {
  const holder = '<p:nvSpPr><p:nvPr><p:ph type="title"/></p:nvPr></p:nvSpPr>'
  const layout = slide(`${shape('Company')}${shape('Click to add a title', holder + frame)}`)
  const { pages } = await convert(makePresentation([slide(shape('Dunes at dawn', holder))], layout))
  expect(pages).toEqual(['Company Dunes at dawn 1'])
})

it('shows an arrow in a font of symbols, and the words that were typed behind it as words', async () => {
  const run = (words: string) => `<a:r><a:rPr><a:sym typeface="Wingdings"/></a:rPr><a:t>${words}</a:t></a:r>`
  const body = `<p:txBody><a:bodyPr/><a:p>${run('à')}${run(' Größe')}</a:p></p:txBody>`
  const { pages } = await convert(makePresentation([slide(`<p:sp>${frame}${body}</p:sp>`)]))
  expect(pages).toEqual(['→ Größe 1'])
})
