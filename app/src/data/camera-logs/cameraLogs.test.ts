/*
 * Checks the camera log helpers on small hand-made lists of takes: grouping, the row proposed for
 * the next take, columns, suggestions, credits and filters. `take` supplies an id and a creation
 * time, so a case names only the fields it is about. Its counter runs on through the whole file,
 * but no expectation reads an id. Where the day matters the current time is passed in, and filters
 * get the locale "en", so results depend on neither the clock nor the language of the machine.
 */
import { describe, expect, it } from 'vitest'
import type { CameraLogRow } from '@/data/records/project-sections/cameraLogs'
import {
  type CameraLogFilter,
  collectCameraLogSuggestions,
  defaultCameraLogRow,
  filterCameraLogs,
  findCameraReportCredits,
  groupCameraLogsByDate,
  groupCameraLogsByRoll,
  noCameraLogFilter,
  resolveCameraLogColumns,
  shootDayAt,
} from '.'

let count = 0
/**
 * The last two digits of the id become the minute, so later takes are also created later. This
 * holds up to 59 takes in this file; the 60th would get an invalid time. `row` is spread last so
 * that a case can set its own `createdAt`.
 */
const take = (row: Partial<CameraLogRow>): CameraLogRow => {
  const id = String(++count).padStart(4, '0')
  return { id, createdAt: `2026-07-11T10:${id.slice(2)}:00.000Z`, ...row }
}

it('groups takes by day, camera and roll, whatever else the list holds', () => {
  const rows = [
    take({ date: '2026-07-10', camera: 'a ', roll: '10' }),
    take({ date: '2026-07-10', camera: 'A', roll: '2' }),
    take({ date: '2026-07-10', camera: 'A' }),
    take({ date: '2026-07-11' }),
    take({}),
    null,
    'text',
  ]
  // Newest day first, takes without a date last under an empty string; `null` and the text are
  // passed over.
  expect(groupCameraLogsByDate(rows).map(({ date }) => date)).toEqual(['2026-07-11', '2026-07-10', ''])
  expect(groupCameraLogsByDate(undefined)).toEqual([])
  // Index 1 is 10 July. "a " and "A" are one camera there, roll 2 stands before roll 10 because
  // they sort as numbers, and the take without a roll comes last.
  const { cameras } = groupCameraLogsByRoll(rows)[1] ?? {}
  expect(cameras?.map(({ camera, rolls }) => [camera, rolls.map(({ roll }) => roll)])).toEqual([
    ['A', ['2', '10', '']],
  ])
})

describe('the next take', () => {
  it('has the set-up of the same camera, and nothing that belongs to one take', () => {
    const rows = [
      take({
        camera: 'A',
        roll: 'A001',
        lens: '35 mm',
        frameRate: '25',
        take: 'T3',
        clip: 'C003',
        notes: 'soft',
      }),
      take({ camera: 'B', roll: 'B007', lens: '85 mm', take: '9', circled: true }),
    ]
    // Month 6 is July. The take of camera B is the later one, yet "a " leads to the set-up of A.
    // Clip and notes stay behind, while the take number goes from T3 to T4.
    expect(defaultCameraLogRow(rows, { camera: 'a ' }, new Date(2026, 6, 12))).toEqual({
      date: '2026-07-12',
      camera: 'A',
      roll: 'A001',
      lens: '35 mm',
      frameRate: '25',
      take: 'T4',
    })
  })

  it.each([
    ['12', '13'],
    ['T09', 'T10'],
    ['PU', 'PU'],
    ['', '1'],
  ])('after "%s" is "%s"', (last, next) => {
    // Only the number at the end rises, and it keeps its leading zero: T09 gives T10. Without a
    // number the text stays as it is, and an empty one starts at 1.
    expect(defaultCameraLogRow([take({ take: last })]).take).toBe(next)
  })

  it('belongs to the day before while a night shoot goes on', () => {
    // Hours are local, but `toISOString` keeps the same instant, so the case holds in any time
    // zone. Three hours after the last take it is still the same shooting day, ten hours after it
    // no longer is.
    const at = (day: number, hour: number) => new Date(2026, 6, day, hour)
    const rows = [take({ date: '2026-07-11', createdAt: at(11, 23).toISOString() })]
    expect(shootDayAt(rows, at(12, 2))).toBe('2026-07-11')
    expect(shootDayAt(rows, at(12, 9))).toBe('2026-07-12')
  })
})

it('keeps the chosen order of columns and appends those that are new', () => {
  // The unknown "gone" and the second "take" drop out; "date" is the first of the columns that the
  // saved order doesn't mention.
  const columns = resolveCameraLogColumns({ order: ['take', 'gone', 'take', 'lens'], visible: [] })
  expect(columns.slice(0, 3).map(({ id }) => id)).toEqual(['take', 'lens', 'date'])
  expect(new Set(columns).size).toBe(resolveCameraLogColumns(undefined).length)
  // An empty `visible` is a choice and hides everything; a missing one falls back to the usual
  // columns.
  expect(columns.some(({ visible }) => visible)).toBe(false)
  expect(resolveCameraLogColumns({ order: [] }).some(({ visible }) => visible)).toBe(true)
})

it('suggests what the project has, neutral density apart', () => {
  // A list of grades becomes one suggestion for each. "NDX" only begins like a neutral density and
  // stays with the other filters, and a grade without a type gives nothing.
  const filters = [
    { type: 'ND', grade: '0.9' },
    { type: 'IRND', grade: '1.2' },
    { type: 'IR-ND' },
    { type: 'Black Pro-Mist', grade: '1/8, 1/4' },
    { type: 'NDX' },
    { grade: '2' },
  ]
  const project = {
    settings: { cameraPackages: [{ id: 'a', matteboxFilter: { filters } }] },
    projectRequirements: { lenses: { selectedLenses: [{ name: ' 100 mm ' }, { name: '35 mm' }] } },
  }
  // "35 mm" and "ND 0.9" occur both in the project and in the take but are suggested once. Lenses
  // sort by number, 35 before 100, after their spaces are trimmed.
  expect(collectCameraLogSuggestions(project, [take({ lens: '35 mm', nd: 'ND 0.9' })])).toEqual({
    lens: ['35 mm', '100 mm'],
    filter: ['Black Pro-Mist 1/4', 'Black Pro-Mist 1/8', 'NDX'],
    nd: ['IR-ND', 'IRND 1.2', 'ND 0.9'],
  })
})

it('credits the director, not those whose roles only sound like it', () => {
  const crew = [
    { id: '1', name: 'Knut', role: 'Director of Photography' },
    { id: '2', name: 'Ada', role: '1st Assistant Director' },
    { id: '5', name: 'Olaf', role: 'Art Director' },
    { id: '3', name: 'Tilda', role: 'Director ' },
    { id: '4', name: 'Femke', role: 'Editor' },
    { id: '6', name: 'Jana', role: '1. AC' },
  ]
  expect(findCameraReportCredits({ crew }, (_key, english) => english)).toEqual([
    { label: 'Director', name: 'Tilda' },
    { label: 'Cinematographer', name: 'Knut' },
    { label: '1st AC', name: 'Jana' },
  ])
})

it('finds takes by their words, camera and circle', () => {
  const rows = [
    take({ date: '2026-12-31', camera: 'A', lens: '35 mm', notes: 'Boom in frame', circled: true }),
    take({ date: '2027-01-01', camera: 'B', lens: '35 mm' }),
  ]
  // Hides the counter at the top of the file within this test only; `take` still uses that one.
  const count = (filter: Partial<CameraLogFilter>) =>
    filterCameraLogs(rows, { ...noCameraLogFilter, ...filter }, 'en').length
  expect(count({ query: '35' })).toBe(2)
  // Words may stand in different columns: "frame" is in the notes, "35" in the lens.
  expect(count({ query: 'frame 35' })).toBe(1)
  expect(count({ query: '35', camera: 'B', onlyCircled: true })).toBe(0)
  expect([
    count({ query: 'thu 31 dec' }),
    count({ query: '31.12.2026' }),
    count({ day: '2027-01-01' }),
  ]).toEqual([1, 1, 1])
})

it('finds the takes of a day by its name, not by its parts', () => {
  // Each day is a trap for "3 Jan": the 9th has the 3 in its lens, the 13th ends in "3 Jan", and
  // February has the 3 without the month.
  const days = ['2027-01-03', '2027-01-09', '2027-01-13', '2027-02-03']
  const rows = days.map((date) => take({ date, lens: '35 mm', notes: 'Boom in frame' }))
  const found = (query: string) =>
    filterCameraLogs(rows, { ...noCameraLogFilter, query }, 'en').map(({ date }) => date)
  expect(found('3 Jan')).toEqual(['2027-01-03'])
  // The longest run of words that names a day is joined, here "3 jan"; "boom" and "35" are still
  // looked up by themselves.
  expect(found('boom 3 jan 35')).toEqual(['2027-01-03'])
  expect(found('Jan')).toEqual(days.slice(0, 3))
  expect(found('3.1.')).toEqual(['2027-01-03'])
})
