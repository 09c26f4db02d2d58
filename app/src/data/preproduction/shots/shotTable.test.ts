/*
 * Checks the way from pasted or saved table text to shots: readShotTable turns the text into rows,
 * and shotOfRow turns a row into fields, matching names against one shared context. Some cases
 * stop at the rows, to pin down separators, headings, scenes and numbers. The last goes the other
 * way first, through rowOfShot and buildCsv, and reads the result again.
 */
import { expect, it } from 'vitest'
import { buildCsv } from '@/shared/utils/io/buildCsv'
import { ownColumnId, readShotTable, rowOfShot, shotOfRow, shotTableColumns } from './shotTable'

/**
 * Olaf, a camera A and a 40 mm lens are absent here, and cases below rely on that.
 */
const context = {
  cameras: new Map([['cam-b', { id: 'cam-b', index: 1, letter: 'B', model: 'Amira' }]]),
  lenses: new Map([['l', { id: 'l', name: 'Signature Prime 35 mm', short: '35 mm' }]]),
  characters: [{ id: 'ebba', project_id: 'p', name: 'Ebba' }],
}

// The quotes around the cast in the second table keep its comma from starting a new cell.
it.each([
  'Scene;Shot;Description;Size;Camera;Lens;Duration;Cast;Mood\n44;1;Rain on tin;WS;B Cam;35mm;1:30;Ebba, Olaf;cold',
  'Szene,Einstellung,Beschreibung,Größe,Kamera,Objektiv,Dauer,Rollen,Mood\n44,1,Rain on tin,WS,Amira,35,90,"ebba, Olaf",cold',
  'Sc #;Shot #;Action;Shotgröße;Kamera;Optik;Drehzeit;Darsteller;Mood\n44;1;Rain on tin;WS;B;35;90;Ebba/Olaf;cold',
])('reads a table in either language, with columns of its own', (text) => {
  const { rows, ownColumns } = readShotTable(text)
  expect(ownColumns).toEqual(['Mood'])
  const { fields, unknownCast } = shotOfRow(rows[0] ?? {}, context)
  expect(rows[0]?.scene).toBe('44')
  expect(unknownCast).toEqual(['Olaf'])
  // An exact match: there is no equipment, because camera and lens were both found and shotOfRow
  // drops empty lists.
  expect(fields).toEqual({
    action_description: 'Rain on tin',
    shot_size: 'WS',
    camera_gear_id: 'cam-b',
    lens_gear_id: 'l',
    expected_duration_secs: 5400,
    cast_ids: ['ebba'],
    custom_fields: { [ownColumnId('mood')]: 'cold' },
  })
})

// A bare figure takes its unit from the heading: "30" under "Dauer (Sek.)" becomes "30 Sek", half
// a minute. "(shoot)" is no unit, so that 30 stays minutes.
it.each([
  ['Duration', '1:30', 90],
  ['Duration', '1 h 30', 90],
  ['Dauer', '1,5 Std.', 90],
  ['Dauer (h)', '1,5', 90],
  ['Dauer (Sek.)', '30', 0.5],
  ['Duration (shoot)', '30', 30],
  ['Duration', "20'", 20],
])('reads a %s of %s', (heading, text, minutes) => {
  const [row] = readShotTable(`Scene;${heading}\n1;${text}`).rows
  expect(shotOfRow(row ?? {}, context).fields.expected_duration_secs).toBe(minutes * 60)
})

it('offers the numbers of a director as a column, where their order would give others', () => {
  const table = readShotTable('Scene;Shot;Description\n44;3;Rain\n44;4A;Tin\n45;7;Hand')
  expect(table.ownColumns).toEqual(['Shot'])
  expect(table.rows.map(({ own }) => own?.Shot)).toEqual(['3', '4A', '7'])
  // Counting starts again in scene 45, and "02" loses its zero before it is compared, so these
  // numbers say nothing new.
  const inOrder = 'scene;number;text\n44;1;Rain\n44;02;Tin\n45;1;Hand'
  expect(readShotTable(inOrder).ownColumns).toEqual([])
  // Behind five that are there, they would be 6 and 7.
  expect(readShotTable(inOrder, () => () => 5).ownColumns).toEqual(['number'])
})

// Numbers are split only if all of them have two parts: the plain "1" in the third table keeps
// "1.1" whole. An expected text that starts with a space has no scene.
it.each([
  ['Nr.;Beschreibung\n4.1;Rain\n12A.2B;Tin', ['4 1', '12A 2B']],
  ['Bild/Einst.;Inhalt\n4/1;Rain\n4/2;Tin', ['4 1', '4 2']],
  ['Shot;Description\n1;Rain\n1.1;Tin\n2;Hand', [' 1', ' 1.1', ' 2']],
  ['Scene;Shot;Description\n4;1.1;Rain', ['4 1.1']],
])('finds the scene in the numbers of %j', (text, expected) => {
  const { rows } = readShotTable(text)
  expect(rows.map(({ scene = '', number }) => `${scene} ${number}`)).toEqual(expected)
})

// The column with the most letters gives the text: in the fourth list 12 in "Ida opens" and "Rain"
// against 11 in "Wide" and "Close-up".
it.each([
  ['3\tIda opens\n4A\tRain', ['#'], [' 3 Ida opens', ' 4A Rain']],
  ['1.\tIda opens\n2.\tRain', [], [' 1 Ida opens', ' 2 Rain']],
  ['12/1\tIda\n12/2\tRain', [], ['12 1 Ida', '12 2 Rain']],
  ['12\t1\tIda opens\tWide\n12\t2\tRain\tClose-up', [], ['12 1 Ida opens', '12 2 Rain']],
  ['12\t1\tIda opens\n\t2\tRain\n13\t1\tSnow', [], ['12 1 Ida opens', '12 2 Rain', '13 1 Snow']],
])('keeps the numbers of a list without headings: %j', (list, ownColumns, expected) => {
  const table = readShotTable(list)
  expect(table.rows.map(({ scene = '', number, text }) => `${scene} ${number} ${text}`)).toEqual(expected)
  expect(table.ownColumns).toEqual(ownColumns)
})

it('finds the headings below a title', () => {
  const table = readShotTable('Shotlist "Ufer";;\nRegie: Lene Ohm;;\nSzene;Beschreibung;Optik\n12;Rain;32 mm')
  expect(table.rows).toMatchObject([{ scene: '12', text: 'Rain', lens: '32 mm' }])
})

// The text has four commas and three semicolons, but only the semicolon gives a line with two
// known headings.
it('reads a table whose sentences have more commas than it has columns', () => {
  const { rows } = readShotTable('Szene;Beschreibung\n12;Lena, Küche, nah\n13;Regen, Blech, Hand')
  expect(rows).toMatchObject([
    { scene: '12', text: 'Lena, Küche, nah' },
    { scene: '13', text: 'Regen, Blech, Hand' },
  ])
})

it('reads what a director writes: scenes beside their first shot only, units in headings, two texts', () => {
  const table = readShotTable(
    'Bild;Einst.;Inhalt;Handlung;Dauer (min)\n12;1;Regen;Ada rennt;20\n;2;Blech;;5\n14;1;Hand;;5',
  )
  // Scenes are filled down before numbers are compared. Otherwise the 2 beside the empty cell
  // would count as the first of its own place, and "Einst." would become a column.
  expect(table).toMatchObject({
    ownColumns: ['Handlung'],
    rows: [
      { scene: '12', text: 'Regen', minutes: '20', own: { Handlung: 'Ada rennt' } },
      { scene: '12', text: 'Blech' },
      { scene: '14' },
    ],
  })
})

it('knows the short headings of a German shot list', () => {
  const { rows, ownColumns } = readShotTable(
    'Bild;E-Nr.;Bildinhalt;EG;Bew.;mm;Figuren;Anmerkungen;Gedreht\n44;1;Regen;HT;Fahrt;40;Ebba;kalt;x',
  )
  expect(ownColumns).toEqual([])
  expect(shotOfRow(rows[0] ?? {}, context).fields).toMatchObject({
    action_description: 'Regen',
    shot_size: 'HT',
    movement: 'Fahrt',
    equipment: [{ name: '40 mm' }],
    cast_ids: ['ebba'],
    notes: 'kalt',
    shot_status: 'completed',
  })
})

it('takes plain lines for what happens, and keeps a lens that nobody has as missing gear', () => {
  expect(readShotTable('Rain on tin\nThe brush, one long stroke').rows).toEqual([
    { text: 'Rain on tin' },
    { text: 'The brush, one long stroke' },
  ])
  expect(readShotTable('').rows).toEqual([])
  expect(shotOfRow({ lens: '100 mm macro' }, context).fields.equipment).toEqual([{ name: '100 mm macro' }])
  // "Drone" matches no camera and stays as gear, "A Cam" shrinks to a single letter and is
  // dropped, and "B+C" finds B but keeps its whole text as gear.
  expect(
    [{ camera: 'Drone' }, { camera: 'A Cam' }, { camera: 'B+C' }].map(
      (row) => shotOfRow(row, context).fields,
    ),
  ).toEqual([
    { action_description: '', equipment: [{ name: 'Drone' }], custom_fields: {} },
    { action_description: '', custom_fields: {} },
    { action_description: '', camera_gear_id: 'cam-b', equipment: [{ name: 'B+C' }], custom_fields: {} },
  ])
  expect(shotOfRow({ cast: 'Ebba & Olaf' }, context)).toMatchObject({
    fields: { cast_ids: ['ebba'] },
    unknownCast: ['Olaf'],
  })
})

// 750 seconds are written as 12.5 minutes. Tables hold tenths of a minute, so only multiples of
// six seconds come back exactly.
it('reads back what it wrote', () => {
  const shot = {
    id: 's',
    project_id: 'p',
    scene_number: '1',
    shot_number: '2',
    sort_index: 'a',
    action_description: '=Rain; "tin"',
    camera_gear_id: 'cam-b',
    expected_duration_secs: 750,
    custom_fields: { x: 'cold' },
  }
  const columns = [{ id: 'x', name: 'Mood' }]
  const row = rowOfShot(shot, {
    ...context,
    columns,
    episodes: [],
    // Without a scene, the row takes the scene number from the shot itself.
    sceneOf: () => undefined,
    statusText: () => '',
  })
  const { rows, ownColumns } = readShotTable(buildCsv([...shotTableColumns(false), 'Mood'], [row]))
  // Shot 2 stands first in its scene, yet its number becomes no column, because a table with all
  // the film headings counts as our own.
  expect(ownColumns).toEqual(['Mood'])
  const [read] = rows
  expect(read).toMatchObject({ scene: '1', own: { Mood: 'cold' } })
  // Custom fields are left out here: "Mood" comes back under ownColumnId of its name, not under
  // "x".
  expect(shotOfRow(read ?? {}, context).fields).toMatchObject({
    action_description: shot.action_description,
    camera_gear_id: 'cam-b',
    expected_duration_secs: 750,
  })
})
