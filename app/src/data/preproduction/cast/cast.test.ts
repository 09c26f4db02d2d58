import { describe, expect, it } from 'vitest'
import { mergeVersions } from '@/data/changes'
import { type Character, characters } from '@/data/records/characters'
import { computeCastAvailability } from './castAvailability'
import { buildCastEmailRows, buildCastMailtoUrl, formatCastEmailList } from './castEmails'
import { readCharacterDraft } from './character'
import { planCastFromScript } from './characterCues'

const role = (id: string, fields: Partial<Character> = {}): Character => ({
  id,
  project_id: 'p',
  name: id,
  ...fields,
})

it('judges an actor by the shooting days', () => {
  const away = role('a', { availability: [{ from: '2027-03-02', to: '2027-03-03', status: 'unavailable' }] })
  const status = (...days: string[]) => computeCastAvailability(away, days).status
  expect([
    status(),
    status('2027-03-01'),
    status('2027-03-01', '2027-03-02'),
    status('2027-03-02', '2027-03-03'),
  ]).toEqual(['UNKNOWN', 'AVAILABLE', 'PARTIAL', 'UNAVAILABLE'])
})

describe('mail to the cast', () => {
  it('writes to each actor once and names who has no address', () => {
    const cast = [
      role('Ada', { actor: 'Jo "J" Lee', email: ' jo@example.org ' }),
      role('Bea', { email: 'JO@example.org' }),
      role('Cem', { email: 'nobody' }),
    ]
    const { rows, missing } = buildCastEmailRows(cast, new Map([['Ada', { status: 'PARTIAL' }]]))
    expect(rows).toEqual([
      { id: 'Ada', name: 'Ada', actor: 'Jo "J" Lee', email: 'jo@example.org', status: 'PARTIAL' },
    ])
    expect(missing).toEqual([{ id: 'Cem', name: 'Cem', actor: '', status: 'UNKNOWN' }])
    expect(formatCastEmailList(rows, 'named')).toBe('Jo "J" Lee <jo@example.org>')
    expect(formatCastEmailList(rows, 'csv')).toBe(
      'Character,Actor,Email\n"Ada","Jo ""J"" Lee","jo@example.org"',
    )
  })

  it('lets no address add recipients or fields', () => {
    const rows = [{ email: 'a?bcc=x&y@example.org' }, { email: 'b+c@example.org' }]
    expect(buildCastMailtoUrl(rows, { subject: 'Käse & Co', selfAddress: 'me@example.org' })).toBe(
      'mailto:me@example.org?bcc=a%3Fbcc%3Dx%26y@example.org,b+c@example.org&subject=K%C3%A4se%20%26%20Co',
    )
    expect(buildCastMailtoUrl([{ email: 'b@example.org' }], { field: 'to' })).toBe('mailto:b@example.org')
    expect(buildCastMailtoUrl([{ email: 'none' }], { subject: 'x' })).toBe('')
  })
})

it('makes the cast of those who speak in the script, once', () => {
  const scenes = [
    {
      id: '1',
      scene_number: '1',
      body_text: '<div>MARY ANN (V.O.)</div><div>Hello.</div>',
      characters: ['TOM'],
    },
    {
      id: '2',
      scene_number: '2A',
      body_text: '<div>TOM</div><div>No.</div><div>SHADOW</div><div>Yes.</div><div>ALLE</div><div>Oh.</div>',
      cast_ids: [],
    },
  ]
  const tom = role('t', { name: 'Tom' })
  const plan = planCastFromScript(scenes, [tom])
  expect(plan.missing.map(({ name }) => name)).toEqual(['Mary Ann', 'Shadow'])
  // Who is in the cast already is due in each new scene, too.
  expect(plan.unlinked).toEqual([{ name: 'Tom', scenes: ['1', '2A'] }])
  const links = plan.linksOf((cue) => cue)
  expect(links.map(({ cast_ids }) => cast_ids)).toEqual([
    ['t', 'MARY ANN'],
    ['t', 'SHADOW'],
  ])
  const linked = links.map(({ scene, cast_ids }) => ({ ...scene, cast_ids }))
  const cast = [tom, role('MARY ANN'), role('SHADOW')]
  expect(planCastFromScript(linked, cast)).toMatchObject({ missing: [], unlinked: [] })
  expect(planCastFromScript(linked, cast).linksOf(() => undefined)).toEqual([])
  const omitted = scenes.map((scene) => ({ ...scene, is_omitted: scene.id === '2' }))
  expect(planCastFromScript(omitted, [tom]).missing.map(({ name }) => name)).toEqual(['Mary Ann'])
})

it('finds each of those who speak at once', () => {
  const speech = (cue: string) => `<div>${cue}</div><div>We are here.</div>`
  const scene = { id: '1', body_text: ['MARTA & ILJA', 'MAN 1 & 2', 'IDA UND TOM'].map(speech).join('') }
  const found = (...cast: string[]) =>
    planCastFromScript(
      [scene],
      cast.map((name) => role(name)),
    ).missing.map(({ name }) => name)
  expect(found()).toEqual(['Marta', 'Ilja', 'Man 1 & 2', 'Ida', 'Tom'])
  expect(found('Marta & Ilja', 'Man 1 & 2')).toEqual(['Ida', 'Tom']) // one character since earlier
})

it('finds whoever has an ß in the name also where she only acts, and writes it as the script does', () => {
  const scenes = ['GROßMUTTER\nKommt rein.', 'GROßMUTTER schläft.'].map((text, index) => ({
    id: `${index}`,
    scene_number: `${index}`,
    body_text: text.replace(/.+\n?/g, (line) => `<div>${line.trim()}</div>`),
  }))
  const plan = planCastFromScript(scenes, [])
  expect(plan.missing.map(({ name }) => name)).toEqual(['Großmutter'])
  expect(plan.linksOf((cue) => cue)).toHaveLength(2)
})

it('finds people in scenes where they act without a word', () => {
  const text = (id: string, body_text: string) => ({ id, scene_number: id, body_text })
  const scenes = [
    text('1', '<div>EBBA sits between two old men.</div>'),
    text('2', '<div>Mary ANNOUNCES it. MARY ANN leaves.</div><div>INT. EBBA’S FLAT</div>'),
  ]
  const cast = ['Ebba', 'Ann', 'Mary', 'Mary Ann'].map((name) => role(name))
  expect(planCastFromScript(scenes, cast)).toMatchObject({
    missing: [],
    unlinked: [
      { name: 'Ebba', scenes: ['1'] },
      { name: 'Mary Ann', scenes: ['2'] },
    ],
  })
})

it.each([
  ['Zwischen zwei alten Männern sitzt EBBA.', ['Ebba']],
  ['SFX: CHURCH BELLS ring. CLOSE: EBBA wakes up.', ['Ebba']],
  ['Ton: REGEN prasselt. EBBA (34) friert.', ['Ebba']],
  ['EBBA drinks. The sun rises. NORDLICHT logo.', ['Ebba']],
  ['• EBBA’s hand takes the cup. A PHONE rings.', ['Ebba']],
  ['Between the two waits a woman, EBBA (mid-30s), and TOM, 40s, leaves.', ['Ebba', 'Tom']],
])('tells people from sounds and brands: %s', (body_text, names) => {
  expect(planCastFromScript([{ id: '1', body_text }], []).missing.map(({ name }) => name)).toEqual(names)
})

it('finds somebody in scenes that show only a part of her, in German', () => {
  const scene = { id: '1', scene_number: '1', body_text: 'EBBAs Hand greift zur Flasche.' }
  expect(planCastFromScript([scene], [role('Ebba')]).unlinked).toEqual([{ name: 'Ebba', scenes: ['1'] }])
})

it('finds the cast of a script without dialogue', () => {
  const lines = [
    'INT. CAFÉ - DAY',
    'EBBA sits between two old men. A PHONE rings. MUSIC swells.',
    'At the door KARL (70) and UTE wait.',
    'CLOSE ON her cup. BANG! The LAMP falls.',
    'OMA LISE, 81, lacht. FADE OUT.',
    'PACKSHOT.',
  ]
  const scene = { id: '1', body_text: lines.map((line) => `<div>${line}</div>`).join('') }
  expect(planCastFromScript([scene], []).missing.map(({ name }) => name)).toEqual([
    'Ebba',
    'Karl',
    'Ute',
    'Oma Lise',
  ])
})

it.each([
  ['NARRATOR (V.O.)', ['Ebba']],
  ['SPRECHERIN', ['Ebba']],
  ['TOM (OFF)', ['Tom', 'Ebba']],
  ['TOM', ['Tom']],
])('finds who acts while %s speaks', (cue, names) => {
  const lines = ['EBBA pours the tea. The KETTLE shines.', cue, 'Some things take time.']
  const scene = { id: '1', body_text: lines.map((line) => `<div>${line}</div>`).join('') }
  expect(planCastFromScript([scene], []).missing.map(({ name }) => name)).toEqual(names)
})

it('stores a typed character in order', () => {
  expect(readCharacterDraft({ name: '  ' })).toBeNull()
  expect(
    readCharacterDraft({
      name: ' Ada ',
      availability: [
        { from: '2027-03-05', to: '2027-03-01', status: 'unavailable', reason: ' theatre ' },
        { from: '2027-03-05', to: '', status: 'unavailable' },
      ],
      measurements: { shoes: ' 38 ', hat: '' },
      correspondence: [{ notes: ' ' }, { subject: 'Offer' }],
    }),
  ).toMatchObject({
    name: 'Ada',
    availability: [{ from: '2027-03-01', to: '2027-03-05', reason: 'theatre' }],
    measurements: { shoes: '38' },
    correspondence: [{ type: 'email', subject: 'Offer' }],
  })
})

it('keeps what two people have written about a character for different days', () => {
  const mara = (...notes: [day: number, note: string][]) => ({
    id: 'mara',
    project_id: 'p',
    name: 'Mara',
    dayNotes: notes.map(([day, note]) => ({ day, note })),
  })
  const read = (character: ReturnType<typeof mara>) => characters.read?.(character) ?? character
  const versions = {
    common: read(mara([1, 'Wig'])),
    mine: read(mara([1, 'Wig'], [2, 'Wet hair'])),
    theirs: read(mara([1, 'Wig, red'], [3, 'Scar'])),
  }
  const { record, refused } = mergeVersions(characters, versions)
  expect(refused).toEqual([])
  expect(record).toMatchObject({
    dayNotes: [{ note: 'Wig, red' }, { note: 'Wet hair' }, { note: 'Scar' }],
  })
})
