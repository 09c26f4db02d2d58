/*
 * Checks readScriptPdf from end to end on small PDFs that printScript builds in memory. Each test
 * lays out pages as rows of text at chosen places, reads them back, and compares scenes, speakers
 * and body lines with what a person would read. The cases centre on what print adds or breaks:
 * page headers, wrapped lines, page ends and side-by-side speeches.
 */
import { expect, it } from 'vitest'
import { readScriptPdf } from './readScriptPdf'
import { plainScriptLines } from './scriptText'

/**
 * Distances from the left edge in points. A letter of 12 point Courier is 7.2 wide, so speeches
 * stand (180 - 108) / 7.2 = 10 letters right of the action, and names 20.
 */
const column = { action: 108, dialog: 180, character: 252 }

type PrintedText = readonly [x: number, text: string]

/** Pages of a script as screenplay programs print them, with title and page number on top. */
function printScript(pages: readonly (readonly PrintedText[])[]): ArrayBuffer {
  // The words go into a PDF string as they are, so the tests put a backslash before round
  // brackets.
  const draw = (x: number, y: number, text: string) => `BT /F 12 Tf 1 0 0 1 ${x} ${y} Tm (${text}) Tj ET`
  const objects = pages.flatMap((lines, index) => {
    // Rows stand 12 points apart from 710 downwards. An empty text draws nothing but keeps its
    // row, which leaves a gap of 24.
    const content = [
      draw(400, 750, `COINS - Blue ${index + 1}.`),
      ...lines.map(([x, text], row) => (text ? draw(x, 710 - row * 12, text) : '')),
    ].join('\n')
    // Objects 1 to 3 are the catalog, the page list and the font. Each page then takes an even
    // number from 4 on, and its content the odd one after it.
    const page = 4 + index * 2
    return [
      `${page} 0 obj <</Type/Page/Parent 2 0 R/MediaBox[0 0 612 792]/Contents ${page + 1} 0 R/Resources<</Font<</F 3 0 R>>>>>> endobj`,
      `${page + 1} 0 obj <</Length ${content.length}>> stream\n${content}\nendstream endobj`,
    ]
  })
  const kids = pages.map((_, index) => `${4 + index * 2} 0 R`).join(' ')
  // Readers rebuild its missing table of objects.
  return new TextEncoder().encode(`%PDF-1.4
1 0 obj <</Type/Catalog/Pages 2 0 R>> endobj
2 0 obj <</Type/Pages/Kids[${kids}]/Count ${pages.length}>> endobj
3 0 obj <</Type/Font/Subtype/Type1/BaseFont/Courier>> endobj
${objects.join('\n')}
trailer <</Root 1 0 R>>`).buffer
}

it('reads scenes, paragraphs and lengths of a printed script', async () => {
  // 25 paragraphs of two rows each, with no empty row between them, so the reader has to find
  // where one ends and the next begins.
  const rain = Array.from({ length: 25 }, (): PrintedText[] => [
    [column.action, 'Rain falls on the yard and on all'],
    [column.action, 'that was left there.'],
  ]).flat()
  const { scenes } = await readScriptPdf(
    printScript([
      [[column.action, 'INT. YARD - NIGHT'], [0, ''], ...rain],
      [[column.action, 'It stops.'], [0, ''], [72, '2A'], ...rain.slice(0, 20)],
      [
        [column.action, 'EXT. STREET - DAY'],
        [0, ''],
        [column.character, 'MARY'],
        [column.dialog, 'The night is'],
        [column.dialog, 'over.'],
      ],
    ]),
  )
  // The lone "2A" left of the action must not begin a scene, so exactly two are expected. The
  // first runs over one and a half pages, which is 12 eighths; the second has five rows and gets
  // 1, the least that toEighths gives.
  expect(scenes.map(({ heading, page_eighths, characters }) => [heading, page_eighths, characters])).toEqual([
    ['INT. YARD - NIGHT', 12, []],
    ['EXT. STREET - DAY', 1, ['MARY']],
  ])
  const [first, second] = scenes.map(({ body_text }) => plainScriptLines(body_text))
  expect(first?.slice(0, 2)).toEqual(Array(2).fill('Rain falls on the yard and on all that was left there.'))
  expect(first?.join('\n')).not.toContain('COINS')
  expect(second).toEqual(['MARY', 'The night is over.'])
})

it('reads speeches that go on overleaf, and people who speak at once', async () => {
  // Mary's speech breaks off at "(MORE)" and goes on under her repeated name. Below it, both
  // columns are drawn as one string per row, parted only by spaces, and some rows end in a star
  // that must not reach the text.
  const { scenes } = await readScriptPdf(
    printScript([
      [
        [column.action, '2/4 INT. YARD - NIGHT'],
        [0, ''],
        ...Array.from({ length: 9 }, (): PrintedText => [column.action, 'Rain falls on the yard.']),
        [0, ''],
        [column.character, 'MARY'],
        [column.dialog, 'The night is'],
        [column.character, '(MORE)'],
      ],
      [
        [column.character, "MARY \\(CONT'D\\)"],
        [column.dialog, 'not over.'],
        [0, ''],
        [150, 'IDA                   POLIZIST #1                  *'],
        [116, 'Nobody said          \\(shouts, as if'],
        [116, 'that.                 it were far\\)'],
        [116, '                     Stay where you         *'],
        [116, '                     are!'],
        [0, ''],
        [column.action, 'MONTAGE - THE YARD'],
        [0, ''],
        [column.action, 'It dries.'],
      ],
    ]),
  )
  expect(scenes[0]).toMatchObject({ scene_number: '2/4', characters: ['MARY', 'IDA', 'POLIZIST #1'] })
  // The last 13 lines leave out the rain. Mary's name stands once, Ida's column is read to its end
  // before the other begins, and the montage stays in the body instead of opening a scene.
  expect(plainScriptLines(scenes[0]?.body_text).slice(-13)).toEqual([
    'MARY',
    'The night is not over.',
    '',
    'IDA',
    'Nobody said that.',
    '',
    'POLIZIST #1',
    '(shouts, as if it were far)',
    'Stay where you are!',
    '',
    'MONTAGE - THE YARD',
    '',
    'It dries.',
  ])
})

it('keeps paragraphs whole, and speeches apart, wherever a page ends', async () => {
  // The foot of a page whose scene continues, set far right of the text.
  const goesOn: PrintedText[] = [
    [0, ''],
    [400, '\\(CONTINUED\\)'],
  ]
  const { scenes } = await readScriptPdf(
    printScript([
      [
        [column.action, 'INT. YARD - NIGHT'],
        [0, ''],
        [column.action, 'Rain falls on the yard and'],
        ...goesOn,
      ],
      [
        [72, '1  CONTINUED:                          1'],
        [0, ''],
        [column.action, 'on the street.'],
        [0, ''],
        [column.character, 'MARY'],
        [column.dialog, 'It rains.'],
      ],
      [
        [column.character, 'IDA'],
        [column.dialog, 'It pours.'],
      ],
      [[column.action, 'They go in.']],
    ]),
  )
  // The first page end falls within a sentence, which must close up again. The other two fall
  // between paragraphs, where the print has no empty row but the result needs an empty line.
  expect(plainScriptLines(scenes[0]?.body_text)).toEqual([
    'Rain falls on the yard and on the street.',
    '',
    'MARY',
    'It rains.',
    '',
    'IDA',
    'It pours.',
    '',
    'They go in.',
  ])
})
