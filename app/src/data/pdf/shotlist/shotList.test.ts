/*
 * Makes whole PDFs from small sample papers and reads their text back, so that the tests judge
 * what a reader would see and not the pdfmake definition. The builders below supply a complete
 * shot, scene and paper, and a test overrides just what it is about. Beside texts that must or
 * must not appear, the tests check page ends in the script, the space for long scene numbers, and
 * the runs made from markup.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { printedTexts, textOfPdf } from '../../../../test/pdfText'
import { stubPdfWorker } from '../../../../test/pdfWorker'
import { makeDocument, type PdfDocuments } from '..'
import { floorPlanSvg } from './planSvg'
import { richTextToPdfRuns } from './richTextToPdfRuns'
import type { PrintedScene, PrintedShot, ShotPaper } from './shotPaper'

/**
 * The overrides are spread last, so they win over the sample values.
 */
const shot = (number: string, text: string, rest: Partial<PrintedShot> = {}): PrintedShot => ({
  number,
  text,
  how: 'WS · Static',
  camera: { letter: 'A', color: '#e30025' },
  lens: '35 mm',
  minutes: 10,
  time: '09:15',
  ...rest,
})
/**
 * The number serves as the id too, so a plan's sceneIds can name "44". The body is there in all
 * papers, which lets a test prove that a paper without the script's text leaves "PIET" out.
 */
const scene = (number: string, shots: PrintedShot[]): PrintedScene => ({
  id: number,
  number,
  heading: `INT. ROOM ${number}`,
  color: '#ffffff',
  time: '09:00 – 10:40',
  body: '<div>PIET</div><div>Nine <b>coats</b>.</div>',
  shots,
})
/**
 * Overrides replace whole fields and are not merged: a test that changes one flag of shows has to
 * give all six.
 */
const paper = (rest: Partial<ShotPaper>): PdfDocuments['shotList'] => ({
  kind: 'shotlist',
  project: 'Kaltes Ufer',
  shows: { frames: true, camera: true, cast: true, times: true, notes: true, text: false },
  scenes: [
    scene('44', [shot('1', 'Rain on tin', { notes: 'Boom low' }), shot('1.1', 'She stops', { isSub: true })]),
  ],
  ...rest,
})
/**
 * Joins the pages, so it doesn't matter on which of them a text stands.
 */
const print = async (rest: Partial<ShotPaper>) =>
  (await textOfPdf(await makeDocument('shotList', 'en', paper(rest)))).join('\n')

beforeEach(() => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  stubPdfWorker()
})

/**
 * One scene and one block, so that both kinds of row are printed.
 */
const schedule = {
  title: 'Day 14',
  facts: [{ label: 'Call', value: '09:00' }],
  entries: [scene('44', [shot('1', 'Rain on tin')]), { time: '13:00', name: 'Lunch', length: '45 min' }],
}

// Each case gives a name, the overrides of the paper, the texts that must appear and one that must
// not. The last is taken from data that the paper holds but should not print, such as a note while
// notes are off.
it.each<[string, Partial<ShotPaper>, string[], string]>([
  ['the shot list', {}, ['44', 'Rain on tin', 'Boom low', '1.1', '35 mm', '10 min'], 'PIET'],
  [
    'the shot list in landscape with its own columns and the script',
    {
      isLandscape: true,
      isLowInk: true,
      ownColumns: ['Mood'],
      shows: { frames: false, camera: true, cast: false, times: false, notes: false, text: true },
      scenes: [scene('44', [shot('1', 'Rain on tin', { own: ['cold'], notes: 'Boom low' })])],
    },
    ['cold', 'Nine coats.'],
    'Boom low',
  ],
  [
    'the shot list in portrait with its own columns by their names',
    { ownColumns: ['Mood', 'Shot'], scenes: [scene('44', [shot('1', 'Rain on tin', { own: ['', '4A'] })])] },
    ['WS · Static · Shot 4A'],
    'Mood',
  ],
  [
    'the schedule',
    { kind: 'schedule', days: [schedule] },
    ['Day 14', '09:00', 'Lunch', '45 min'],
    'Boom low',
  ],
  ['the script', { kind: 'script' }, ['PIET', 'Nine coats.'], 'Rain on tin'],
  [
    'the breakdown',
    { kind: 'breakdown', breakdown: [{ label: 'Props', elements: [{ name: 'Brush', scenes: ['44'] }] }] },
    ['Props', 'Brush', '44'],
    'Rain on tin',
  ],
  [
    'that an episode without a breakdown has none',
    { kind: 'breakdown', breakdown: [{ label: 'Props', elements: [] }] },
    ['There is nothing here yet.'],
    'Props',
  ],
  [
    'floor plans drawn without a canvas',
    {
      kind: 'floorplan_shotlist',
      plans: [
        {
          name: 'Boat shed',
          sceneIds: ['44'],
          patch: {
            heads: ['Channel', 'Device'],
            rows: [{ symbol: '<svg width="9" height="9"></svg>', cells: ['12', 'Soft panel'] }],
          },
          svg: floorPlanSvg([
            { type: 'wall', label: '', x: 0, y: 0, properties: { points: [-40, 0, 90, 0] } },
            { type: 'camera', label: 'A & B', x: -80, y: 40, properties: {} },
          ]),
        },
      ],
    },
    ['Boat shed', 'A & B', 'Soft panel', 'Rain on tin'],
    'PIET',
  ],
])('prints %s', async (_name, data, texts, missing) => {
  const text = await print(data)
  for (const part of texts) expect(text).toContain(part)
  expect(text).not.toContain(missing)
})

it('loses no shot of a scene that is longer than a page', async () => {
  // The full stop matters: "Setup 1" would also be found in "Setup 11", while "Setup 1." is not.
  const shots = Array.from({ length: 120 }, (_, index) => shot(`${index + 1}`, `Setup ${index + 1}.`))
  const text = await print({ scenes: [scene('44', shots)] })
  // Comparing the lost shots with an empty list makes a failure show which ones are gone.
  expect(shots.filter((entry) => !text.includes(entry.text))).toEqual([])
})

it('ends no page of the script with a heading, or with who speaks', async () => {
  const body = (lines: readonly string[]) => lines.map((line) => `<div>${line}</div>`).join('')
  // The sentence has 28 characters with its space, so 40 of them make about 1120. That is more
  // than the 700 letters up to which a name and its speech are kept in one unbreakable block, so
  // this speech may run over to the next page.
  const monologue = ['PIET', '(quietly)', 'Nobody signs the book here. '.repeat(40)]
  const lastLines: (string | undefined)[] = []
  // Five lengths of filler, 46 to 50 lines, push the ending across the foot of the page line by
  // line. With three endings that makes 15 documents.
  for (let count = 46; count < 51; count++) {
    const filler = Array.from({ length: count }, (_, index) => `Waves, ${index}`)
    const endings = [
      [{ ...scene('1', []), body: body([...filler, ...monologue]) }],
      [
        { ...scene('1', []), body: body(filler) },
        { ...scene('2', []), body: body(['', 'PIET', 'Nine coats.']) },
      ],
      // An empty line moves the next heading to where its words would still fit, but not its number.
      [
        { ...scene('1', []), body: body(['Waves', '', ...filler]) },
        { ...scene('2', []), body: body(['PIET', 'Nine coats.']) },
      ],
    ]
    for (const scenes of endings) {
      const [first = ''] = await textOfPdf(
        await makeDocument('shotList', 'en', paper({ kind: 'script', scenes })),
      )
      const lines = first.split('\n').filter((line) => line.trim())
      // The line before the footer is the last one of the script on page one. If the footer isn't
      // found, the index is -2 and the entry undefined, which the check below reports as a
      // failure.
      lastLines.push(lines[lines.findIndex((line) => line.includes('Page 1 of')) - 1])
    }
  }
  // Filler and spoken words may end the page; a heading, "PIET" or "(quietly)" would remain in the
  // list.
  expect(lastLines.filter((line) => !/^(Waves|Nobody signs|Nine coats)/.test(line ?? ''))).toEqual([])
})

it('turns the text of a scene into runs', () => {
  const texts = (markup: string) => richTextToPdfRuns(markup).map(({ text }) => text)
  // The line break stands between two blocks, and none follows the last.
  expect(texts('<div>One</div><div>Two</div>')).toEqual(['One', '\n', 'Two'])
  expect(texts('')).toEqual([''])
  expect(richTextToPdfRuns('<i><b>x</b></i>')).toEqual([{ text: 'x', bold: true, italics: true }])
  expect(richTextToPdfRuns('<mark style="background:#ff0">x</mark>')[0]).toMatchObject({
    background: '#ffff00',
  })
})

it('leaves room on the schedule for a scene whose number is a word', async () => {
  const entries = [scene('Registry office', [shot('1', 'Rings')])]
  const data = paper({ kind: 'schedule', days: [{ ...schedule, entries }] })
  const [texts = []] = await printedTexts(await makeDocument('shotList', 'en', data))
  // The heading contains the scene's number as well, but begins with "INT.", so startsWith keeps
  // the two apart.
  const [number, heading] = ['Registry office', 'INT.'].map((begin) =>
    texts.find(({ text }) => text.startsWith(begin)),
  )
  // A number that isn't found counts as infinitely far right, so the test fails instead of passing
  // by accident.
  expect(heading?.left).toBeGreaterThan(number?.right ?? Number.POSITIVE_INFINITY)
})
