import { readFile } from 'node:fs/promises'
import { fileURLToPath } from 'node:url'
import { zipSync } from 'fflate'
import { expect, it, vi } from 'vitest'
import { makeDocx, paragraph } from '../testing/testDocx'
import { readTexts, runTool } from '../testing/testPdfs'

const clause = (text: string, depth: number) =>
  paragraph(text, `<w:pPr><w:numPr><w:ilvl w:val="${depth}"/><w:numId w:val="1"/></w:numPr></w:pPr>`)
const level = (depth: number, format: string, text: string) =>
  `<w:lvl w:ilvl="${depth}"><w:start w:val="1"/><w:numFmt w:val="${format}"/><w:lvlText w:val="${text}"/></w:lvl>`

const numbering = `<w:numbering xmlns:w="w"><w:abstractNum w:abstractNumId="0">
  ${level(0, 'decimal', '§ %1')}${level(1, 'lowerLetter', '(%2)')}${level(2, 'decimal', '%1.%2.%3')}
  </w:abstractNum><w:num w:numId="1"><w:abstractNumId w:val="0"/></w:num></w:numbering>`

it('keeps the numbers of clauses, and shows what a contract says after its changes', async () => {
  const body = [
    clause('Fee', 0),
    clause('Day', 1),
    clause('Night', 1),
    clause('Rest', 0),
    clause('Turnaround', 1),
    `<w:p><w:ins><w:r><w:t>NEW</w:t></w:r></w:ins><w:del><w:r><w:delText>OLD</w:delText></w:r></w:del></w:p>`,
    `<w:p><w:r><w:rPr><w:vanish/></w:rPr><w:t>HIDDEN</w:t></w:r></w:p>`,
    `<w:sdt><w:sdtContent>${paragraph('Name: Łucja')}</w:sdtContent></w:sdt>`,
  ]
  const { result, filename, metadata } = await runTool('word-to-pdf', [
    makeDocx(body.join(''), { numbering }, 'Terms.v2.DOCX'),
  ])
  expect([filename, metadata?.pages]).toEqual(['Terms.v2.pdf', 1])
  const [text] = await readTexts(result)
  expect(text?.replace(/\s+/g, ' ').trim()).toBe(
    '§ 1 Fee (a) Day (b) Night § 2 Rest (a) Turnaround NEW Name: Łucja',
  )
})

it('begins a page where the document does, whatever stands there', async () => {
  const ctrlEnter = '<w:p><w:r><w:br w:type="page"/></w:r></w:p>'
  const section = (type: string) => `<w:sectPr><w:type w:val="${type}"/></w:sectPr>`
  const body = [
    paragraph('One'),
    ctrlEnter,
    ctrlEnter, // leaves a page empty
    `<w:tbl><w:tr><w:tc>${paragraph('Two')}</w:tc></w:tr></w:tbl>`,
    paragraph('below'),
    ctrlEnter,
    `<w:sdt><w:sdtContent>${paragraph('Three')}${ctrlEnter}</w:sdtContent></w:sdt>`,
    paragraph('Four', `<w:pPr>${section('nextPage')}</w:pPr>`),
    paragraph('Five', `<w:pPr>${section('nextPage')}</w:pPr>`),
    paragraph('beside'),
    section('continuous'),
  ]
  const { result } = await runTool('word-to-pdf', [makeDocx(body.join(''))])
  const pages = (await readTexts(result)).map((text) => text.replace(/\s+/g, ' ').trim())
  expect(pages).toEqual(['One', '', 'Two below', 'Three', 'Four', 'Five beside'])
})

/** The end of a workbook within it looks like its own. */
function cutBehindWorkbook(): Uint8Array<ArrayBuffer> {
  const workbook = zipSync({ 'xl/workbook.xml': new Uint8Array(50) })
  const whole = zipSync({
    'a.xml': new Uint8Array(9),
    'b.xlsx': [workbook, { level: 0 }],
    'c.xml': new Uint8Array(9),
  })
  return new Uint8Array(Buffer.from(whole).subarray(0, Buffer.from(whole).lastIndexOf('PK\x03\x04')))
}

it.each([
  ['a package that is cut off', cutBehindWorkbook(), 'FILE_DAMAGED'],
  ['the beginning of an old file', Buffer.from('\xd0\xcf\x11\xe0\0\0', 'latin1'), 'FILE_DAMAGED'],
  [
    'rich text that is cut off before its first word',
    Buffer.from('{\\rtf1{\\fonttbl{\\f0 Ar'),
    'FILE_DAMAGED',
  ],
  ['noise', new Uint8Array(3000).map((_, index) => index * 7), 'OTHER_KIND'],
  ['nothing', new Uint8Array(), 'FILE_DAMAGED'],
  [
    'an old file',
    Buffer.from('\xd0\xcf\x11\xe0W\0o\0r\0d\0D\0o\0c\0u\0m\0e\0n\0t\0', 'latin1'),
    'OLD_OFFICE_FILE',
  ],
  [
    'a locked file',
    Buffer.from('\xd0\xcf\x11\xe0E\0n\0c\0r\0y\0p\0t\0e\0d\0P\0a\0c\0k\0a\0g\0e\0', 'latin1'),
    'FILE_LOCKED',
  ],
])('says what is wrong with %s, whatever its name says', async (_, bytes, code) => {
  const file = new File([bytes], 'a.docx')
  await expect(runTool('word-to-pdf', [file])).rejects.toMatchObject({ reason: { code } })
})

it('reads rich text in the code pages of its fonts, with lists and tables, and none of its inner facts', async () => {
  const rtf = String.raw`{\rtf1\ansi\ansicpg1252\uc1{\fonttbl{\f0\fcharset0 Arial;}{\f1\fcharset161 Arial Greek;}{\f2\fcharset128 Gothic;}}
{\stylesheet{\s1 heading 1;}}{\info{\author Nobody}}{\header Muster GmbH\tab HRB 7 \'b7 Seite {\field{\*\fldinst PAGE}{\fldrslt 7}}\par}
\pard\s1\fi-360 Gr\'f6\'dfe\par\pard\plain\f1\'e1\'e2\'e3 \f0\u8364?5\par
{\listtext\f0 3.2\tab}Fee {\v secret}{\*\unknown gone}paid\par
\trowd\cellx2000\cellx4000\intbl Day\cell 650\cell\row\pard\f2\'93\'8c\'8b\'9e\par}`
  const fonts = import.meta.resolve('@expo-google-fonts/noto-sans-sc/400Regular/NotoSansSC_400Regular.ttf')
  const font = await readFile(fileURLToPath(fonts))
  vi.stubGlobal('fetch', async () => new Response(font))
  const file = new File([rtf], 'letter.doc')
  const { result, metadata } = await runTool('word-to-pdf', [file])
  const [text] = await readTexts(result)
  expect(text?.replace(/\s+/g, ' ').trim()).toBe('Muster GmbH HRB 7 Größe αβγ €5 3.2 Fee paid Day 650 東京')
  expect(metadata?.losses?.signs).toBeUndefined()
})

it('makes the document without a network too, and says what is missing', async () => {
  vi.stubGlobal('fetch', () => Promise.reject(new TypeError('offline')))
  const { result, metadata } = await runTool('word-to-pdf', [makeDocx(paragraph('Seoul 서울'))])
  expect(await readTexts(result)).toEqual([expect.stringContaining('Seoul')])
  expect(metadata?.losses?.signs).toEqual(['offline'])
})

it('says that a drawn shape is missing, unless there was nothing to see of it', async () => {
  const draw = (look: string) =>
    paragraph('Exit', `<w:r><w:drawing><wps:wsp><wps:spPr>${look}</wps:spPr></wps:wsp></w:drawing></w:r>`)
  const arrow = draw('<a:noFill/><a:ln><a:solidFill/></a:ln>')
  const { metadata } = await runTool('word-to-pdf', [makeDocx(arrow + draw('<a:noFill/>'))])
  expect(metadata?.losses?.missing).toEqual({ drawing: 1 })
})
