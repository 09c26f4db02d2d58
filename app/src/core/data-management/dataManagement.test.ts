/*
 * Runs the data management functions together with the project functions and the merging of
 * versions, against the one app state that they all read and write. A test first puts productions
 * and projects into that state, then lets a bridge, a day or an import write its records, and
 * checks both what comes back and what the state holds afterwards. Since filling the state
 * replaces all of it, this has to come before the calls whose records a test goes on using. Days
 * are begun in order of their dates, because reel numbers and crew carry over from one day to the
 * next.
 */
import { isReportedCopy } from '@common/sourceLabel'
import { beforeEach, expect, it } from 'vitest'
import { uniteVersions } from '@/data/changes'
import { createEmptyState } from '@/data/createEmptyState'
import type { DataProject } from '@/data/records/dataProjects'
import { type DayCard, type ShootingDay, shootingDays } from '@/data/records/shootingDays'
import type { Project } from '@/types'
import { manyCopiedCards } from '../../../test/copiedCards'
import { duplicateProject, keepProject, updateProject } from '../projects'
import { getAppState, replaceAppState } from '../state'
import {
  addShootingDay,
  buildReportCameraPackages,
  collectShootingReport,
  computeReportTotals,
  dataProjectBridge,
  getShootingDays,
  getTransferSessions,
  importFolderTemplate,
  joinTwinDays,
  listDataProjects,
  proposedLocation,
  saveFolderTemplate,
  shootDayNow,
  shootDayNumberOn,
  startShootingDay,
  takeDayNow,
  updateDataProject,
  updateShootingDay,
} from '.'

/**
 * The defaults make a live production without a link, which is what `dataProjectBridge` may adopt
 * by its name. A case only states where it differs from that.
 */
const entry = (id: string, fields: Partial<DataProject>): DataProject => ({
  id,
  name: 'Night',
  drives: [],
  deletedAt: null,
  ...fields,
})
/**
 * Replaces the whole state, so a record made before a second call is no longer stored, even if the
 * test still holds the object. Some tests use this to play another device that starts with
 * nothing.
 */
const start = (dataProjects: DataProject[] = [], projects: Project[] = []) =>
  replaceAppState({ ...createEmptyState(), dataProjects, projects })

beforeEach(() => start())

// A link wins over a name. Names are compared without the spaces around them, so " Night " and
// "Night " match. Two free namesakes leave it open which one is meant, so neither is taken, and a
// deleted production doesn't count even where it is linked.
it.each([
  ['the linked one', [entry('linked', { dashboardProjectId: 'p' }), entry('other', {})], 'linked'],
  ['the only one of its name', [entry('free', { name: ' Night ' })], 'free'],
  ['none of two of its name', [entry('one', {}), entry('two', {})], undefined],
  ['no deleted one', [entry('gone', { dashboardProjectId: 'p', deletedAt: '2026-01-01' })], undefined],
])('takes for a project %s', async (_case, known, expected) => {
  start(known)
  const found = await dataProjectBridge('p', { name: 'Night ', ownerId: 'kim' })
  expect(found).toMatchObject({ dashboardProjectId: 'p' })
  // Where no id is expected, a new record must have been made, so its id may be none of those that
  // were there before.
  if (expected) expect(found.id).toBe(expected)
  else expect(known.map(({ id }) => id)).not.toContain(found.id)
  // The second call gives no name and still gets the very same object, as the link written by the
  // first one is found before names are looked at.
  expect(await dataProjectBridge('p')).toBe(found)
})

it('makes one data project for a project on two devices that are offline, and another one after it was deleted', async () => {
  const make = () => dataProjectBridge('p', { ownerId: 'kim' })
  // The bridge has no pause inside, so the first call has stored its record before the second
  // begins, and that one finds the link.
  const [first, again] = await Promise.all([make(), make()])
  expect(again).toBe(first)
  // With an empty state the link is gone, yet the id is the same, because it is made from the
  // owner and the project. Two devices that know nothing of each other thus write one record, not
  // two.
  start()
  expect((await make()).id).toBe(first.id)
  // The deleted record still occupies that id. Taking it again would mix the new production with
  // the deleted one, so another id is needed.
  start([{ ...first, deletedAt: '2026-01-01' }])
  expect((await make()).id).not.toBe(first.id)
  expect(listDataProjects()).toHaveLength(1)
})

it('counts a shooting day as the schedule does, else by its date', async () => {
  const schedule = { shootingPeriods: [{ id: 's', start: '2026-02-16', end: '2026-02-20' }] }
  start([], [{ id: 'p', name: 'Night', categories: [], temporaryGear: [], shootSchedule: schedule } as never])
  const night = await dataProjectBridge('p', { name: 'Night' })
  expect(shootDayNumberOn(night, '2026-02-18')).toBe(3)
  // These dates lie outside the planned period, and the later one is added first, so that the
  // order checked below can't come from the order of adding. Two records share 1 March, but count
  // as one day: otherwise the number below would be 8 instead of 5 + 1 + 1 = 7.
  for (const date of ['2026-03-02', '2026-03-01', '2026-03-01'])
    addShootingDay({ dataProjectId: night.id, date, shootDayNumber: 1 })
  expect(shootDayNumberOn(night, '2026-03-02')).toBe(7) // a pickup, after five planned days and another one
  expect(getShootingDays(night.id).map(({ date }) => date)).toEqual([
    '2026-03-01',
    '2026-03-01',
    '2026-03-02',
  ])
})

it('counts cards of a night to the day before, until the morning or as long as takes are logged', async () => {
  const schedule = { shootingPeriods: [{ id: 's', start: '2026-02-16', end: '2026-02-16' }] }
  // The take is logged at five in the morning of the 17th, but belongs to the 16th. A time without
  // a zone is read as local time, so the test gives the same result in every time zone.
  const take = { id: 't', date: '2026-02-16', createdAt: new Date('2026-02-17T05:00').toISOString() }
  const project = { id: 'p', name: 'Night', categories: [], temporaryGear: [], shootSchedule: schedule }
  const dayAt = (time: string) => shootDayNow({ dashboardProjectId: 'p' }, new Date(time))
  start([], [project as never])
  // Only the 16th is planned. So 02:30 on the 17th still belongs to the 16th, while 02:30 on the
  // 18th has no planned day before it and keeps its own date.
  const days = ['2026-02-16T23:00', '2026-02-17T02:30', '2026-02-17T07:00', '2026-02-18T02:30'].map(dayAt)
  expect(days).toEqual(['2026-02-16', '2026-02-16', '2026-02-17', '2026-02-18'])
  start([], [{ ...project, cameraLogs: [take] } as never])
  // Without the take, 07:00 counted to the 17th above. Two hours after a take of the 16th, it
  // still belongs to that day.
  expect(dayAt('2026-02-17T07:00')).toBe('2026-02-16')
})

it('counts takes after midnight to the day of their cards, until a long pause', () => {
  const shootSchedule = { shootingPeriods: [{ id: 's', start: '2026-02-16', end: '2026-02-17' }] }
  const project = { id: 'p', name: 'Night', categories: [], temporaryGear: [], shootSchedule }
  const takeAt = (time: string) => ({ id: time, date: '2026-02-16', createdAt: new Date(time).toISOString() })
  const dayWith = (...cameraLogs: object[]) => {
    start([], [{ ...project, cameraLogs } as never])
    // The clock stands at 05:30 in each case, and both days are planned. A take at 02:00 is three
    // and a half hours old and keeps the 16th going; one at 19:00 is ten and a half hours old, so
    // the new day has begun.
    return takeDayNow('p', new Date('2026-02-17T05:30'))
  }
  expect(dayWith()).toBe('2026-02-16')
  expect(dayWith(takeAt('2026-02-17T02:00'))).toBe('2026-02-16')
  expect(dayWith(takeAt('2026-02-16T19:00'))).toBe('2026-02-17')
})

// The numbers are the days of February expected at 00:30, 04:30, 07:30 and 11:00 on the 17th. A
// call at 18:00 keeps 07:30 in the day before, a call at 07:00 already ends that day by 04:30. A
// call of their own goes before that of the crew.
it.each([
  ['a call in the evening', '18:00', undefined, [16, 16, 16, 17]],
  ['a call in the morning', '07:00', undefined, [16, 17, 17, 17]],
  ['their own call in the evening', '07:00', '17:30', [16, 16, 16, 17]],
  ['their own call, without a plan', undefined, '17:30', [16, 16, 16, 17]],
  ['no call at all', undefined, undefined, [17, 17, 17, 17]],
])('counts hours after midnight to the day that fits %s', (_case, crewCallTime, ownCall, expected) => {
  const shootingPeriods = [{ id: 's', start: '2026-02-16', end: '2026-02-17' }]
  const project = { id: 'p', name: 'Night', categories: [], temporaryGear: [], settings: { crewCallTime } }
  // Without a crew call there is no project in the state at all, so the last two cases have no
  // schedule either: one rests on their own call alone, the other falls back to the calendar date.
  start([], crewCallTime ? [{ ...project, shootSchedule: { shootingPeriods } } as never] : [])
  const ownCallOn = (day: string) => (day === '2026-02-16' ? ownCall : undefined)
  const days = ['00:30', '04:30', '07:30', '11:00'].map((time) =>
    shootDayNow({ dashboardProjectId: 'p' }, new Date(`2026-02-17T${time}`), ownCallOn),
  )
  expect(days).toEqual(expected.map((day) => `2026-02-${day}`))
})

it('begins a day with what the day before had, and with what the project knows of it', async () => {
  const crew = [{ id: 'tilda', name: 'Tilda', role: 'DoP' }]
  // Jo is there on 5 March only. The exact comparison of the crew below fails if somebody is
  // entered on a day outside their dates.
  const temporaryCrew = [
    { id: 'jo', name: 'Jo', role: 'DIT', startDate: '2026-03-05', endDate: '2026-03-05' },
  ]
  const settings = { cameraPackages: [{ id: 'a', camera: 'Body', codec: 'RAW' }] }
  const project = { id: 'p', name: 'Night', categories: [], temporaryGear: [], crew, temporaryCrew, settings }
  start([], [project as never])
  const night = await dataProjectBridge('p', { name: 'Night', soundMixerName: 'Imre' })
  const first = startShootingDay(night, '2026-03-01')
  expect(first).toMatchObject({
    shootDayNumber: 1,
    cameraPackages: [{ letter: 'A', name: 'Body', packageRef: 'a', metadata: { codec: 'RAW' } }],
  })
  expect(first.crew).toEqual({ dop: 'Tilda' })
  // The sound card comes from the sound mixer named in the bridge. Productions without one get
  // camera cards alone, as the next test shows.
  expect(first.cards.map(({ cardLabel }) => cardLabel)).toEqual(['A001', 'S001'])
  expect(startShootingDay(night, '2026-03-01')).toBe(first)
  updateShootingDay(first.id, { unit: 'Second Unit', crew: { ...first.crew, dit: 'Mira' } })
  // The project names no DIT for this date and no unit, so both must come from the day before, as
  // changed there by hand. The reel counts on from A001 to A002.
  expect(startShootingDay(night, '2026-03-02')).toMatchObject({
    unit: 'Second Unit',
    crew: { dop: 'Tilda', dit: 'Mira' },
    cards: [{ cardLabel: 'A002' }, {}],
  })
})

it('gives a camera a card on each day that the project has it, also where it joins later', async () => {
  const packageOf = (id: string, letterIndex: number, dates = {}) => ({
    id,
    letterIndex,
    camera: id,
    ...dates,
  })
  // The index decides the letter: 0 is A, 1 is B, 2 is C. The drone is there for one day only.
  const drone = packageOf('Drone', 1, { startDate: '2026-03-02', endDate: '2026-03-02' })
  const withCameras = (...cameraPackages: object[]) => ({
    id: 'p',
    name: 'Night',
    categories: [],
    temporaryGear: [],
    settings: { cameraPackages, temporaryCameraPackages: [drone] },
  })
  start([], [withCameras(packageOf('LF', 0)) as never])
  const night = await dataProjectBridge('p', { name: 'Night' })
  // This begins the day and doesn't merely read it, so the order of the calls matters: a reel
  // number follows from the days begun before.
  const labelsOn = (date: string) => startShootingDay(night, date).cards.map(({ cardLabel }) => cardLabel)
  expect([labelsOn('2026-03-01'), labelsOn('2026-03-02')]).toEqual([['A001'], ['A002', 'B001']])
  updateProject('p', () => withCameras(packageOf('LF', 0), packageOf('Splash', 2)) as never)
  // The drone has left, but its B isn't passed on: the camera that joins keeps C by its own index
  // and starts at reel 1.
  expect(labelsOn('2026-03-03')).toEqual(['A003', 'C001'])
})

it('proposes the place to which a day has moved, unless somebody has written another one', async () => {
  const shotAt = (locationId: string) =>
    ({
      id: 'p',
      name: 'Night',
      categories: [],
      temporaryGear: [],
      productionHub: { shootLocations: ['Barn', 'Ferry'].map((name) => ({ id: name, name })) },
      shootSchedule: { shootingPeriods: [{ id: 's', start: '2026-03-01', end: '2026-03-01', locationId }] },
    }) as never
  start([], [shotAt('Barn')])
  const day = startShootingDay(await dataProjectBridge('p', { name: 'Night' }), '2026-03-01')
  expect([day.location, proposedLocation(shotAt('Barn'), day, 'Barn')]).toEqual(['Barn', null])
  // The project has moved to Ferry while the day still says Barn. An empty field and the old place
  // of the project give way; Ferry needs no proposal, and Studio was written by somebody, so it
  // stays.
  const proposed = ['', 'Barn', 'Ferry', 'Studio'].map((written) =>
    proposedLocation(shotAt('Ferry'), day, written),
  )
  expect(proposed).toEqual(['Ferry', 'Ferry', null, null])
})

it('names a place once that was only typed', async () => {
  start([], [{ id: 'p', name: 'Night', location: 'Pier 3', categories: [], temporaryGear: [] } as never])
  const day = startShootingDay(await dataProjectBridge('p', { name: 'Night' }), '2026-03-01')
  expect(day.location).toBe('Pier 3')
})

it('writes no shooting day that other devices would refuse', () => {
  const day = addShootingDay({ dataProjectId: 'd', date: '2026-03-01', shootDayNumber: 1 })
  const camera = { id: 'a', letter: '', name: 'Body' }
  expect(() => updateShootingDay(day.id, { cameraPackages: [camera] })).toThrow('cameraPackage.letter')
  // The refused change must leave nothing behind: the check has to throw before the record is
  // stored.
  expect(getShootingDays('d')).toEqual([day])
})

it('takes over the cameras of a project by their letters, without S', () => {
  // Twenty packages would take the letters A to T. The second has no camera and drops out, and so
  // does S, the letter of sound cards. The rest don't close up, so 18 remain and B stays a gap.
  const cameraPackages = Array.from({ length: 20 }, (_, index) => ({
    id: `p${index}`,
    camera: index === 1 ? '' : 'Body',
  }))
  const cameras = buildReportCameraPackages({ settings: { cameraPackages } } as never)
  expect(cameras.map(({ letter }) => letter).join('')).toBe('ACDEFGHIJKLMNOPQRT')
  expect(cameras[0]).toMatchObject({ name: 'Body', packageRef: 'p0' })
  const cards = [
    { kind: 'camera', sizeGb: 12 },
    { kind: 'camera', sizeGb: '12' },
    { kind: 'sound', sizeGb: 3 },
  ]
  // Both camera cards are counted, but a size given as text adds nothing to the sum, nor does the
  // size of the sound card: 12 remains of 12, "12" and 3.
  expect(computeReportTotals({ cards: cards as never })).toMatchObject({
    cameras: 0,
    cameraCards: 2,
    soundCards: 1,
    totalSizeGb: 12,
  })
})

it('makes each imported template one of the user, and keeps those of the application as they are', () => {
  const tree = [{ name: ' Day ', children: [{ name: '' }, 4, { name: 'Clips' }] }]
  // The file claims the id of a built-in template. Saving under that id would be refused, so the
  // import passes on the name, description and tree alone, and a new id is given each time.
  const file = JSON.stringify({ id: 'built-in-commercial', builtIn: true, name: 'Ours', tree })
  const imported = importFolderTemplate(file)
  expect(imported).toMatchObject({
    name: 'Ours',
    builtIn: false,
    tree: [{ name: 'Day', children: [{ name: 'Clips' }] }],
  })
  expect(importFolderTemplate(file).id).not.toBe(imported.id)
  expect(saveFolderTemplate({ ...imported, name: 'Yours' })).toMatchObject({ id: imported.id, name: 'Yours' })
  expect(() => saveFolderTemplate({ id: 'built-in-commercial', name: 'x' })).toThrow('built-in preset')
  expect(() => importFolderTemplate('[')).toThrow('folderTemplate import: invalid JSON — ')
  // Valid JSON and an object, so it gets past the parser and fails only at the check of the name,
  // which is empty here.
  expect(() => importFolderTemplate('{}')).toThrow('name must be 1..80 chars')
})

/** What another device without a network begins, of which this one knows nothing. */
const apart = <T>(work: () => T): T => {
  // The work must finish without a pause: whatever it wrote later would land in the state that was
  // already put back.
  const before = getAppState()
  const made = work()
  replaceAppState(before)
  return made
}

it('makes one day of what two devices without a network begin, with the cards and words of both', async () => {
  const night = await dataProjectBridge('p', { name: 'Night', soundMixerName: 'Imre' })
  // The production was made before this, so both devices know it, and only the day is begun apart.
  const phone = apart(() => {
    const { id } = startShootingDay(night, '2026-03-01')
    return updateShootingDay(id, { notes: 'Rain', createdAt: '2026-03-01T18:00:00.000Z' })
  })
  const { id } = startShootingDay(night, '2026-03-01')
  const laptop = updateShootingDay(id, (day) => ({
    ...day,
    notes: 'Lens 3 is soft',
    cards: [...day.cards, { ...(day.cards[0] as DayCard), id: 'new', cardLabel: 'S002', reelNumber: 2 }],
  }))
  if (!phone || !laptop) throw new Error('Both have begun the day')
  // S001 was begun on both sides and must appear once, while S002 exists on the laptop alone and
  // must survive. The notes are joined line by line, so that neither text is lost.
  const united = uniteVersions(shootingDays, laptop, phone, true) as ShootingDay
  expect(united).toMatchObject({ id: phone.id, notes: 'Lens 3 is soft\nRain' })
  expect(united.cards.map(({ cardLabel }) => cardLabel)).toEqual(['S001', 'S002'])
})

it('joins days that older versions have begun twice, and takes that back', () => {
  const [day] = manyCopiedCards(1, 1).shootingDays
  if (!day) throw new Error('There is a day')
  const state = manyCopiedCards(1, 1)
  // The twin has the same labels under another card id, and no copies belong to it. That shows
  // which card is kept when both days hold one of the same name: A001, which has the copies.
  const twin = {
    ...day,
    id: 'twin',
    notes: 'Rain',
    cards: day.cards.map((card) => ({ ...card, id: 'empty' })),
  }
  replaceAppState({ ...createEmptyState(), ...state, shootingDays: [{ ...day, notes: 'Fog' }, twin] })
  const { day: kept, undo } = joinTwinDays(twin)
  expect(getShootingDays('nordkante')).toMatchObject([
    { id: kept.id, notes: 'Rain\nFog', cards: [{ id: 'A001' }] },
  ])
  // The session must hang on whichever day is kept, or its copies would belong to no day. Undoing
  // brings it back to the first one.
  expect(getTransferSessions(kept.id)).toHaveLength(1)
  undo()
  expect(getShootingDays('nordkante')).toMatchObject([{ notes: 'Fog' }, { notes: 'Rain' }])
  expect(getTransferSessions(day.id)).toHaveLength(1)
})

it('counts no card that nobody filled, unless there are labels alone', async () => {
  // Neither package has an index, so letters go by position: the second becomes camera B, whatever
  // its id says.
  const cameraPackages = ['A', 'C'].map((id) => ({ id, camera: 'Body' }))
  start(
    [],
    [{ id: 'p', name: 'Night', categories: [], temporaryGear: [], settings: { cameraPackages } } as never],
  )
  const night = await dataProjectBridge('p', { name: 'Night', soundMixerName: 'Imre' })
  const labelsOn = (date: string) => startShootingDay(night, date).cards.map(({ cardLabel }) => cardLabel)
  expect(labelsOn('2026-03-01')).toEqual(['A001', 'B001', 'S001'])
  const fill = (label: string) => {
    const [day] = getShootingDays(night.id)
    const size = (card: DayCard) => (card.cardLabel === label ? { ...card, sizeGb: 400 } : card)
    return updateShootingDay(day?.id ?? '', (now) => ({ ...now, cards: now.cards.map(size) })) as ShootingDay
  }
  const { cameras, soundCards } = collectShootingReport(fill('A001')).data.session
  const reels = [...cameras.flatMap(({ cards }) => cards), ...soundCards].map(({ reel }) => reel)
  // A001 has a size, so the empty B001 of the same kind is left out. No sound card is filled, so
  // S001 stays, as its label is all that is known.
  expect(reels).toEqual(['A001', 'S001'])
  // B001 was never filled beside A001, so its number is free again. S001 still counts, and sound
  // goes on with S002.
  expect(labelsOn('2026-03-02')).toEqual(['A002', 'B001', 'S002'])
  // Nothing is filled on 2 March, so all of its labels count, B001 included, and each reel moves
  // on by one.
  expect(labelsOn('2026-03-03')).toEqual(['A003', 'B002', 'S003'])
})

it('keeps in the copy of a project that another application alone has called a card copied', () => {
  const copied = manyCopiedCards(1, 1)
  const project = { id: 'p', name: 'Nordkante', categories: [], temporaryGear: [] }
  replaceAppState({
    ...createEmptyState(),
    ...copied,
    projects: [project],
    dataProjects: copied.dataProjects.map((one) => ({ ...one, dashboardProjectId: 'p' })),
    offloads: copied.offloads.map((offload) => ({ ...offload, id: 'offshoot-1' })),
  })
  expect(keepProject('p', 'Nordkante (Copy)')).toBeTruthy()
  const ids = getAppState().offloads.map(({ id }) => id)
  // The copied record needs an id of its own that still marks it as reported by another
  // application. `driveOfPath` reads the paths by that mark: it looks for the drive name anywhere
  // in them, not only at their start.
  expect([new Set(ids).size, ids.every(isReportedCopy)]).toEqual([2, true])
})

it('begins the cards of another job with the first one again', () => {
  start(
    [entry('d', { dashboardProjectId: 'p' })],
    [
      {
        id: 'p',
        name: 'Season 1',
        categories: [],
        temporaryGear: [],
        settings: { cameraPackages: [{ id: 'a', label: 'A Cam', letterIndex: 0, camera: 'ARRI ALEXA 35' }] },
      },
    ],
  )
  const first = startShootingDay(getAppState().dataProjects[0] as DataProject, '2026-03-02')
  duplicateProject('p', 'Season 2')
  const production = getAppState().dataProjects.at(-1) as DataProject
  expect([production.name, getShootingDays(production.id)]).toEqual(['Season 2', []])
  const labelsOf = ({ cards }: ShootingDay) => cards.map(({ cardLabel }) => cardLabel)
  expect(labelsOf(first)).toContain('A001')
  // The new production has no days, so there is no reel to count on from. Had it taken over those
  // of the first season, this would begin with A002.
  expect(labelsOf(startShootingDay(production, '2099-03-02'))).toEqual(labelsOf(first))
})

it('files the cards of a copied project by the name that it got before its first day', () => {
  start(
    [entry('d', { dashboardProjectId: 'p' })],
    [{ id: 'p', name: 'Night', categories: [], temporaryGear: [] }],
  )
  addShootingDay({ dataProjectId: 'd', date: '2026-03-02', shootDayNumber: 1 })
  const copy = duplicateProject('p', 'Night (Copy)')
  // Looked up anew each time, since an update stores another object. It means the production added
  // last, so after the second duplication below it is a different one.
  const production = () => getAppState().dataProjects.at(-1) as DataProject
  const names = [production().name]
  // The first name is set before the copy has a day and is taken over when that day begins. The
  // second comes after it, when cards may already be filed under "Storm", so the production keeps
  // that.
  for (const [name, day] of Object.entries({ Storm: '2099-03-01', 'Storm 2': '2099-03-02' })) {
    updateProject(copy?.id ?? '', (renamed) => ({ ...renamed, name }))
    startShootingDay(production(), day)
    names.push(production().name)
  }
  expect(names).toEqual(['Night (Copy)', 'Storm', 'Storm'])

  duplicateProject('p', 'Night (Copy 2)')
  // This name is given to the production itself, not to its project, so beginning the first day
  // must not replace it with the name of the project.
  updateDataProject(production().id, { name: 'Storm, second unit' })
  startShootingDay(production(), '2099-03-03')
  expect(production().name).toBe('Storm, second unit')
})
