/*
 * Checks the import of scripts from raw text to the plan that updates stored scenes. Typed text,
 * Fountain and FDX that tell the same story must yield the same scenes, and tables of single lines
 * then pin down headings, omitted numbers, cues and indentation. The last group hands new scenes,
 * along with old ones that have ids, to the matching and looks at which ids survive and which
 * marks stay in the text. Scripts are written out as strings here, and results are compared
 * without waiting.
 */
import { describe, expect, it } from 'vitest'
import { atOnce } from '@/shared/utils/inSlices'
import { isCharacterCue } from './characterCue'
import { editDistance } from './editDistance'
import { mergeReimportedScenes } from './mergeReimportedScenes'
import type { ParsedScript } from './parsedScript'
import { parseFdx } from './parseFdx'
import { parseFountain } from './parseFountain'
import { parseScriptText } from './parsePrintedScript'
import { planRevision, revisedFields } from './planRevision'
import { readSceneHeading } from './sceneHeading'
import { classifyScriptLine, reflowScriptLines } from './scriptLines'
import { plainScriptLines, readScriptText, writeScriptText } from './scriptText'

/**
 * atOnce hands back the outcome of the stepwise parser directly, so an expectation can use it
 * without a promise.
 */
const parse = (text: string) => atOnce(parseScriptText(text))
const reconcile = (
  incoming: Parameters<typeof mergeReimportedScenes>[0],
  old?: Parameters<typeof mergeReimportedScenes>[1],
) => atOnce(mergeReimportedScenes(incoming, old))
const indent = (columns: number, text: string) => ' '.repeat(columns) + text

/**
 * The columns follow the ranges of classifyScriptLine: 22 makes a cue, 11 a speech and 45 a
 * transition, while "(quietly)" is known by its brackets. Around them stands what paper adds and
 * the scenes must not contain: a draft line before the first heading, numbers at both margins, a
 * page number amid the text, a star for a changed line, and sentences broken by the width.
 */
const typed = `Draft 3

12A INT. CAFÉ - NIGHT                                   12A

RENÉ counts the coins on the counter while the coffee
machine hisses behind her.

${indent(22, 'RENÉ (V.O.)')}
${indent(16, '(quietly)')}
${indent(11, 'Three euros, and the night')}
${indent(11, 'is long.')}

${indent(45, 'CUT TO:')}
                                                              45.
13 OMITTED 13

14 AUSSEN. HOF - TAG                                     14 *

Regen.
`

/**
 * The same scenes in Fountain's signs: "#12A#" holds the number, ">" forces a transition, a
 * leading point forces a heading, and "[[…]]" is a note that must not reach the text. Scene 13 has
 * no line here, so its omission is checked for the other two sources only.
 */
const fountain = `Title: Coins
Author: nobody

INT. CAFÉ - NIGHT #12A#

RENÉ counts the coins on the counter while the coffee machine hisses behind her.

RENÉ (V.O.)
(quietly)
Three euros, and the night is long.

> CUT TO:

.AUSSEN. HOF - TAG #14#

Regen. [[how much?]]
`

/**
 * `more` lands among the attributes and `inner` before the text. Everything is inserted as it
 * stands, so an "&" or "<" in the text has to be escaped by the caller.
 */
const paragraph = (type: string, text: string, more = '', inner = '') =>
  `<Paragraph Type="${type}" ${more}>${inner}<Text>${text}</Text></Paragraph>`
const fdx = `<?xml version="1.0"?><FinalDraft><Content>${[
  paragraph('Scene Heading', 'INT. CAFÉ - NIGHT', 'Number="12A"', '<SceneProperties Length="1 3/8"/>'),
  paragraph('Action', 'RENÉ counts the coins on the counter while the coffee machine hisses behind her.'),
  paragraph('Character', 'RENÉ (V.O.)'),
  paragraph('Parenthetical', '(quietly)'),
  paragraph('Dialogue', 'Three euros, and the night is long.'),
  paragraph('Transition', 'CUT TO:'),
  paragraph('Scene Heading', 'OMITTED', 'Number="13"'),
  paragraph('Scene Heading', 'AUSSEN. HOF - TAG', 'Number="14"'),
  paragraph('Action', 'Regen.'),
].join('')}</Content></FinalDraft>`

/**
 * Leaves out page_eighths, which needn't agree between the sources, and turns the markup of the
 * body into plain lines. Other fields stay, so an unexpected one with a value fails the
 * comparison.
 */
const outline = ({ scenes }: ParsedScript) =>
  scenes.map(({ page_eighths: _, body_text, ...scene }) => ({ ...scene, lines: plainScriptLines(body_text) }))

describe('reading a script', () => {
  it('finds the same scenes in typed text, Fountain and FDX', () => {
    // Scene 13 is missing on purpose: an omitted number is no scene but goes into a list of its
    // own.
    const expected = [
      {
        scene_number: '12A',
        heading: 'INT. CAFÉ - NIGHT',
        setting: 'INT.',
        time_of_day: 'NIGHT',
        characters: ['RENÉ'],
        lines: [
          'RENÉ counts the coins on the counter while the coffee machine hisses behind her.',
          '',
          'RENÉ (V.O.)',
          '(quietly)',
          'Three euros, and the night is long.',
          '',
          'CUT TO:',
        ],
      },
      {
        scene_number: '14',
        heading: 'AUSSEN. HOF - TAG',
        setting: 'AUSSEN.',
        time_of_day: 'TAG',
        characters: [],
        lines: ['Regen.'],
      },
    ]
    expect(outline(parse(typed))).toEqual(expected)
    expect(outline(parseFountain(fountain))).toEqual(expected)
    expect(outline(parseFdx(fdx))).toEqual(expected)
    expect(parse(typed).omitted).toEqual(['13'])
    expect(parseFdx(fdx).omitted).toEqual(['13'])
    // The FDX gives the length as "1 3/8" pages, which is 8 + 3 = 11 eighths.
    expect(parseFdx(fdx).scenes[0]?.page_eighths).toBe(11)
  })

  // For "3 PACKSHOT" readSceneHeading alone returns null, so the parser has to conclude from the
  // gap in the numbering that a scene begins. "2 MEN" stands right above a speech and its number
  // has a real heading further down; "3 CARS PASS" follows the heading without an empty line.
  // Neither may use up the number.
  it('finds a scene without a place where its number is missing, and none in a cue or a sentence', () => {
    const scenes = [
      '1 INT. CAR - DAY',
      '2 MEN',
      'Stop!',
      '',
      '2 EXT. FIELD - DAY',
      '3 CARS PASS',
      '',
      '3 PACKSHOT',
    ]
    expect(parse(scenes.join('\n')).scenes.map(({ heading }) => heading)).toEqual([
      'INT. CAR - DAY',
      'EXT. FIELD - DAY',
      'PACKSHOT',
    ])
  })

  // Covers both orders that readSceneNumber knows, the word first and the number first, with and
  // without an empty line before the heading. The number line must not be left over in a body,
  // hence the empty list for 8A.
  it('numbers scenes by a line above their heading', () => {
    const { scenes } = parse('SZENE 7\n\nINNEN. BAR - TAG\n\nRegen.\n\n8A. BILD\nAUSSEN. HOF - TAG')
    expect(scenes.map(({ scene_number, body_text }) => [scene_number, plainScriptLines(body_text)])).toEqual([
      ['7', ['Regen.']],
      ['8A', []],
    ])
  })

  it('takes a name for a speaker only right above the speech, unless an empty line parts most of them', () => {
    // The sentence and the empty line in front keep the tested names away from the heading.
    const speakers = (...lines: string[]) =>
      parse(['1 INT. CAR - DAY', 'It rains.', '', ...lines].join('\n')).scenes[0]?.characters
    // One of the two lines in capitals is parted from what follows, which isn't most of them, so
    // "ONE YEAR LATER" is no speaker.
    expect(speakers('ONE YEAR LATER', '', 'Snow.', '', 'EBBA', 'Home.')).toEqual(['EBBA'])
    const apart = ['EBBA', '', 'Home.', '', 'TOM', '', 'At last.']
    expect(speakers(...apart)).toEqual(['EBBA', 'TOM'])
    // Two of three names are parted from their speech, still the greater part, so all three count.
    expect(speakers(...apart, '', 'IDA', 'No.')).toEqual(['EBBA', 'TOM', 'IDA'])
  })

  // The two readers fail differently: FDX throws an error code, while plain text without a heading
  // gives an empty list of scenes.
  it('refuses what is no script', () => {
    expect(() => parseFdx('<html></html>')).toThrow('SCRIPT_UNREADABLE')
    expect(parse('A shopping list\n\nMilk').scenes).toEqual([])
  })

  // Some rows guard against a likely slip. "ROOM 237" keeps its figure, since a number behind the
  // heading counts only if it repeats the front one or follows at least three spaces. In "NIGHT
  // CLUB - DAY - FLASHBACK" the last part that is purely a time wins, so DAY and neither NIGHT nor
  // FLASHBACK. "I/T" is spelled out as INNEN and TAG.
  it.each([
    ['1 INT. KITCHEN - DAY 1', '1', 'INT.', 'DAY'],
    ['INT./EXT. CAR – NIGHT', '', 'INT./EXT.', 'NIGHT'],
    ['I/E CAR - DAWN', '', 'I/E', 'DAWN'],
    ['EXT. BEACH - DAY (CONT’D)', '', 'EXT.', 'DAY'],
    ['12. INNEN / KÜCHE / TAG', '12', 'INNEN', 'TAG'],
    ['7 KÜCHE - INNEN / NACHT', '7', 'INNEN', 'NACHT'],
    ['SZENE 12: INNEN KÜCHE TAG', '12', 'INNEN', 'TAG'],
    ['BILD 12 - KÜCHE - INNEN/TAG', '12', 'INNEN', 'TAG'],
    ['12   WOHNUNG MARTA      INNEN/NACHT', '12', 'INNEN', 'NACHT'],
    ['3. Küche – Innen / Abend', '3', 'Innen', 'Abend'],
    ['INNEN/TAG – KÜCHE', '', 'INNEN', 'TAG'],
    ['12 KÜCHE   I/T', '12', 'INNEN', 'TAG'],
    ['A/N HAFEN', '', 'AUSSEN', 'NACHT'],
    ['Scene 12 - INT. KITCHEN - DAY', '12', 'INT.', 'DAY'],
    ['5 / 12 INT. KITCHEN - DAY', '5 / 12', 'INT.', 'DAY'],
    ['5/12a INNEN. KÜCHE - TAG 5/12a', '5/12a', 'INNEN.', 'TAG'],
    ['5:12 INNEN. KÜCHE - TAG', '5:12', 'INNEN.', 'TAG'],
    ['S1E5/3 INT. KITCHEN - DAY S1E5/3', 'S1E5/3', 'INT.', 'DAY'],
    ['S01 E05-12AB INT. KITCHEN - DAY', 'S01 E05-12AB', 'INT.', 'DAY'],
    ['12 FLASHBACK - INT. KITCHEN - DAY', '12', 'INT.', 'DAY'],
    ['12 RÜCKBLENDE INNEN. KÜCHE - TAG', '12', 'INNEN.', 'TAG'],
    ['12 KÜCHE (INNEN/TAG)', '12', 'INNEN', 'TAG'],
    ['12 KÜCHE. INNEN. TAG', '12', 'INNEN', 'TAG'],
    ['12 INNEN - NACHT - KÜCHE', '12', 'INNEN', 'NACHT'],
    ['12 INNEN NACHT KÜCHE', '12', 'INNEN', 'NACHT'],
    ['12 INT. NIGHT CLUB - DAY - FLASHBACK', '12', 'INT.', 'DAY'],
    ['12 Küche innen/Tag', '12', 'innen', 'Tag'],
    ['EXT. ROUTE 66 - DAY', '', 'EXT.', 'DAY'],
    ['INT. ROOM 237', '', 'INT.', ''],
  ])('reads the heading %s', (line, scene_number, setting, time_of_day) => {
    // toMatchObject compares only the fields named here; the heading text itself is left open.
    expect(readSceneHeading(line)).toMatchObject({ scene_number, setting, time_of_day })
  })

  // A range stays one string and isn't spread into single numbers. "6-12-6-14" reads as episode 6,
  // scene 12 to episode 6, scene 14. In "MOVED TO 9 12" only the 12 is cut off at the end, because
  // it repeats the number in front.
  it.each([
    ['12-14 OMITTED', '12-14'],
    ['12A - 12C OMITTED 12A - 12C', '12A - 12C'],
    ['5/12-14 OMITTED 5/12-14', '5/12-14'],
    ['5.12–5.14 ENTFÄLLT', '5.12–5.14'],
    ['S1E5/12-S1E5/14 OMITTED', 'S1E5/12-S1E5/14'],
    ['6-12-6-14 OMITTED', '6-12-6-14'],
    ['SZENE 12 ENTFÄLLT', '12'],
    ['12 BILD ENTFÄLLT 12', '12'],
    ['12 OMITTED - MOVED TO 9 12', '12'],
    ['12 ENTFÄLLT (SIEHE 9) 12', '12'],
    ['12 (Entfällt)', '12'],
    ['12 THRU 14 OMITTED', '12 THRU 14'],
    ['12a-12c ENTFÄLLT', '12a-12c'],
    ['12 & 13 OMITTED 12 & 13', '12 & 13'],
  ])('knows the scenes that %s names', (line, scene_number) => {
    expect(readSceneHeading(line)).toMatchObject({ scene_number, isOmitted: true })
  })

  // Near misses: "INTERIOR" needs its point, "EXTRAS" only begins like EXT, and "FLASHBACK" counts
  // only with INT, EXT or the like behind it.
  it.each([
    'Innen ist es dunkel.',
    'Von innen klopft es, den ganzen Tag',
    'Sie friert innen. Tag um Tag.',
    'FLASHBACK TO THE KITCHEN',
    'INTERIOR MONOLOGUE',
    'EXTRAS CROSS THE ROAD',
    'JOHN',
    '3 CARS STOP',
  ])('takes "%s" for no heading', (line) => expect(readSceneHeading(line)).toBeNull())

  it('knows lines by their indentation', () => {
    const type = (columns: number, text: string) => classifyScriptLine(indent(columns, text), 0).type
    expect(type(40, 'CUT TO:')).toBe('transition')
    // One column short of a transition, and the colon rules out a cue, so only action is left.
    expect(type(39, 'CUT TO:')).toBe('action')
    expect(type(0, '(beat)')).toBe('parenthetical')
    // A cue must be shorter than 50 characters, and column 20 is already too far right for a
    // speech.
    expect(type(20, 'A'.repeat(50))).toBe('action')
    // "home." ends a sentence, so "She waits." gets its own line, whereas "Hi" and "you" are one
    // speech and are joined.
    expect(
      reflowScriptLines([
        'He walks',
        'home. ',
        'She waits.',
        '',
        indent(20, 'JOHN'),
        indent(10, 'Hi'),
        indent(10, 'you'),
      ]),
    ).toBe('He walks home.\nShe waits.\n\nJOHN\nHi you')
  })

  // The next line decides as much as the name: JOHN is no cue before another name or at the end of
  // the text.
  it.each([
    ['JOHN (V.O.)', 'Hello.', true],
    ['JOHN:', 'Hello.', false],
    ['12 A', 'Hello.', false],
    ['JOHN', 'MARY', false],
    ['JOHN', undefined, false],
    ['FADE OUT', 'Hello.', false],
    ['END OF MONTAGE', 'Hello.', false],
    ['ENDE DER MONTAGE', 'Hallo.', false],
    ['RENÉ', '(beat)', true],
    ['ÉA', 'Oui.', true],
  ])('takes %s before %s for a cue: %s', (line, next, expected) => {
    expect(isCharacterCue(line, next)).toBe(expected)
  })
})

describe('the text of a scene', () => {
  // Tags outside the known styles vanish along with their attributes, while an escaped "&lt;b&gt;"
  // stays as visible letters. The short colour #FF0 comes back in its long form.
  it('is read as runs of a few styles, and never as markup', () => {
    const lines = readScriptText(
      '<div>A <b>bold <i>word</i></b> &amp; <mark style="background-color: #FF0">mark</mark></div><div><br></div><div onclick="x()">x<img src=x onerror=alert(1)>&lt;b&gt;</div>',
    )
    expect(lines).toEqual([
      [
        { text: 'A ' },
        { text: 'bold ', bold: true },
        { text: 'word', bold: true, italic: true },
        { text: ' & ' },
        { text: 'mark', mark: '#ffff00' },
      ],
      [],
      [{ text: 'x<b>' }],
    ])
    // Holds only if writing escapes the text again; otherwise "<b>" would be read back as a tag.
    expect(readScriptText(writeScriptText(lines))).toEqual(lines)
  })

  // A break at the end of a block and a newline between two blocks add no line of their own.
  it.each([
    ['one\n\ntwo', ['one', '', 'two']],
    ['one<br>two', ['one', 'two']],
    ['<div>one<br></div>\n<div>two</div>', ['one', 'two']],
    [undefined, []],
  ])('keeps the lines of %j', (markup, lines) => expect(plainScriptLines(markup)).toEqual(lines))
})

describe('a new version of the script', () => {
  const words = 'the rain falls on the yard while two men carry a piano up the stairs'
  const scene = (id: string, heading: string, body_text: string) => ({ id, heading, body_text })

  // The second part has 15 of the 17 old words and the first only two, yet the number 4 outweighs
  // the likeness of the text.
  it('leaves the shots of a scene that was cut in two with the part that keeps its number', () => {
    const ferry = { scene_number: '4', heading: 'INT. FERRY - DAY', body_text: `Jonas sleeps. ${words}` }
    const start = { ...ferry, body_text: 'Jonas sleeps.' }
    const rest = { scene_number: '4A', heading: 'INT. FERRY - LATER', body_text: words }
    const found = reconcile([start, rest], [{ ...ferry, id: 'ferry' }])
    expect(found.map(({ _mergedStatus }) => _mergedStatus)).toEqual(['updated', 'new'])
    expect(found[0]?.id).toBe('ferry')
  })

  // Scenes 1 to 4 share no heading or text with their translation, and scene 3 has no speaker on
  // either side. With PIET put in as the speaker, equal numbers no longer suffice; only scene 5,
  // whose heading and text are the same in both, keeps its id.
  it('finds the scenes of a translation by their numbers and speakers', () => {
    const english = parse(
      '1 INT. KITCHEN - NIGHT 1\n\nMARTA\nHe said before the tide.\n\n2 EXT. PIER - DAY 2\n\nJONAS\nThe boat!\n\n3 EXT. DUNES - DAY 3\n\nNobody follows.\n\n4 INT. CHURCH - DAY 4\n\nENNE\nToo early.\n\n5 INNEN. WATT - TAG 5\n\nJONAS\nWarte auf mich.',
    )
    const german = parse(
      '1 INNEN. KÜCHE - NACHT 1\n\nMARTA\nVor der Flut, sagte er.\n\n2 AUSSEN. MOLE - TAG 2\n\nJONAS\nDas Boot!\n\n3 AUSSEN. DÜNEN - TAG 3\n\nKeiner folgt.\n\n4 INNEN. KIRCHE - TAG 4\n\nENNE\nZu früh.\n\n5 INNEN. WATT - TAG 5\n\nJONAS\nWarte auf mich.',
    )
    const old = english.scenes.map((one) => ({ ...one, id: one.scene_number }))
    // A new scene shows as an empty string, so its id doesn't matter to the comparison.
    const ids = (scenes: typeof german.scenes) =>
      reconcile(scenes, old).map(({ id, _mergedStatus }) => (_mergedStatus === 'new' ? '' : id))
    expect(ids(german.scenes)).toEqual(['1', '2', '3', '4', '5'])
    const others = german.scenes.map((one) => ({ ...one, characters: ['PIET'] }))
    expect(ids(others)).toEqual(['', '', '', '', '5'])
  })

  it('keeps the ids of scenes that survived', () => {
    const old = [scene('a', 'INT. A - DAY', words), scene('b', 'INT. B - DAY', 'nobody speaks')]
    const statuses = (incoming: { heading: string; body_text: string }[]) =>
      reconcile(incoming, old).map(({ id, _mergedStatus }) => [
        _mergedStatus,
        _mergedStatus === 'new' ? '' : id,
      ])
    // The first resembles "a", which the second equals.
    expect(
      statuses([
        { heading: 'INT. A - DAY', body_text: `<div>${words} slowly</div>` },
        { heading: 'INT. A - DAY', body_text: `<div>${words}</div>` },
        { heading: 'INT. B - NIGHT', body_text: 'nobody speaks' },
      ]),
    ).toEqual([
      ['new', ''],
      ['unmodified', 'a'],
      ['updated', 'b'],
    ])
    // Written anew: only the name says that it is the same, and only where it is nobody else's.
    const hall = { scene_number: '7', heading: 'INT. HALL - DAY', body_text: words }
    const rewritten = { ...hall, body_text: 'Nothing of it is left, and Ebba sings.' }
    expect(reconcile([rewritten], [{ ...hall, id: 'hall' }])[0]?.id).toBe('hall')
    const doubled = [hall, hall].map((one, index) => ({ ...one, id: `hall ${index}` }))
    expect(reconcile([rewritten], doubled)[0]?._mergedStatus).toBe('new')
    // Without old scenes, an incoming one is new.
    expect(reconcile([{ heading: 'x' }])[0]?._mergedStatus).toBe('new')
  })

  // The first line reads the same once its markup is gone, so the old markup with the mark is
  // kept; the second has changed and is replaced. Scene "b" is a copy of "a", and one incoming
  // scene can continue only one of them, so "b" is removed.
  it('changes what the script says, and keeps what people marked', () => {
    const mark = '<mark style="background-color: #ffff00">two men</mark>'
    const before = {
      ...scene('a', 'INT. A - DAY', `<div>${words} ${mark}</div><div>They rest.</div>`),
      project_id: 'p',
      scene_number: '4',
      cast_ids: ['x'],
    }
    const [parsed] = parse(`5 INT. A - DAY 5\n\n${words} two men\nThey go on.`).scenes
    const { scenes, removed } = planRevision(parsed ? [parsed] : [], [before, { ...before, id: 'b' }])
    expect(removed.map(({ id }) => id)).toEqual(['b'])
    // The heading is unchanged and therefore not among the revised fields, nor are the cast and
    // the project.
    expect(scenes.map(revisedFields)).toEqual([
      {
        scene_number: '5',
        setting: 'INT.',
        time_of_day: 'DAY',
        page_eighths: 1,
        body_text: `<div>${words} ${mark}</div><div>They go on.</div>`,
      },
    ])
  })

  // From "kitten" to "sitting" two letters are replaced and one is added. A missing argument
  // counts as an empty text.
  it('counts changed letters', () => {
    expect([
      editDistance('kitten', 'sitting'),
      editDistance('', 'abc'),
      editDistance('abc'),
      editDistance(),
    ]).toEqual([3, 3, 3, 0])
  })
})
