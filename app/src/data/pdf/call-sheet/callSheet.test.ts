/*
 * Prints whole call sheets to PDF and checks the text that can be read back from their pages. The
 * helper print builds a small project, takes a snapshot of it, collects one or two days and passes
 * them through makeDocument to textOfPdf, which yields one string per page. Most tests vary only
 * the sheet or the crew and search those strings, so they cover collecting, translation and layout
 * together. The daylight test is the exception: it calls dayStripSvg directly and measures the
 * rectangles in the SVG.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import {
  buildCallSheetSnapshot,
  type CallSheetDay,
  collectCallSheetDay,
  nextDaysOf,
} from '@/data/call-sheets'
import { emptyDayPlan } from '@/data/call-sheets/testing/emptyDayPlan'
import { addressBookOf } from '@/data/contacts'
import { foodToAskFor } from '@/data/dietary'
import type { CallSheet } from '@/data/records/project-sections/callSheets'
import type { Category, CrewMember, Project } from '@/types'
import { textOfPdf } from '../../../../test/pdfText'
import { stubPdfWorker } from '../../../../test/pdfWorker'
import { makeDocument } from '..'
import { dayStripSvg } from './dayStrip'

const date = '2026-02-19'
/**
 * The full stop after the number keeps "Person 1." from also matching "Person 10.", which the
 * counting of sixty people relies on. The first two people are vegan and only the second has an
 * allergy, so the dietary totals are two vegans and one egg. Roles repeat after four people.
 */
const people = (count: number): CrewMember[] =>
  Array.from({ length: count }, (_, index) => ({
    id: `c${index}`,
    name: `Person ${index + 1}.`,
    role: ['1st AD', 'Gaffer', '1st AC', 'Driver'][index % 4],
    phone: `0171 ${index}`,
    ...(index < 2 && { dietary: { diets: ['vegan'], allergies: index ? ['egg'] : [] } }),
  }))

/**
 * Returns the text of the PDF, one string per page. An argument that is left out falls back to an
 * English sheet with three people, no temporary gear and no equipment totals.
 */
async function print(
  sheet: Partial<CallSheet>,
  {
    locale = 'en',
    crew = people(3),
    temporaryGear = [] as Category[],
    equipment = null as CallSheetDay['equipment'],
  } = {},
) {
  // The shooting period runs from 16 to 20 February without a gap, so the 19th is expected as day
  // 4 of 5 and the 20th as day 5.
  const project: Project = {
    id: 'p',
    name: 'Kaltes Ufer',
    crew,
    categories: [],
    temporaryGear,
    productionHub: { shootLocations: [{ id: 'a', name: 'Old slipway' }] },
    shootSchedule: {
      prepPeriods: [],
      shootingPeriods: [{ id: 's', start: '2026-02-16', end: '2026-02-20' }],
      returnDays: [],
    },
  }
  const snapshot = buildCallSheetSnapshot({
    project,
    dateStr: date,
    projectCrew: crew,
    temporaryCrew: [],
    getRequiredCastForDate: () => [],
  })
  const source = {
    project,
    sheet: { id: 's', ...sheet },
    crew,
    foodToAskFor: foodToAskFor(crew, addressBookOf([])),
    dayPlan: emptyDayPlan,
    equipment,
  }
  // A sheet for several days covers the 20th as well. Both days are collected from the same source
  // and snapshot, so differences between the pages come from the date alone.
  const days = [date, ...(sheet.isMultiDay ? ['2026-02-20'] : [])].map((day) =>
    collectCallSheetDay(source, day, snapshot),
  )
  // The sheet is spread last, so a test may replace the id or the date given here.
  const nextDays = nextDaysOf(project, { id: 's', date, ...sheet }, emptyDayPlan)
  return textOfPdf(await makeDocument('callSheet', locale, { days, hasWeather: true, nextDays }))
}

beforeEach(() => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  stubPdfWorker()
})

// No second string may come back: with three people the whole sheet has to fit on one page. The
// call is set and nobody in the crew is a producer or director, so the TBA stands for those two.
// The dietary block stays away although two people have diets, because the sheet does not switch
// it on.
it('answers on page one when, where, which hospital and whom to ring', async () => {
  const logistics = { hospital: 'Klinik Wittsand' }
  const [first = '', second] = await print({
    title: 'Call Sheet 14',
    schedule: { crewCall: '09:00' },
    dayInfo: { dayType: 'Night' },
    logistics,
  })
  for (const text of [
    'Call Sheet 14',
    'Crew call: 09:00',
    'Old slipway',
    'Klinik Wittsand',
    'Day 4 of 5 — Night',
  ])
    expect(first).toContain(text)
  expect(first).toMatch(/KEY CONTACTS\s+Person 1\./)
  expect(first).toContain('TBA')
  expect(first).not.toContain('DIETARY')
  expect(second).toBeUndefined()
})

it('names each of sixty people once, and says on every page whose it is', async () => {
  const pages = await print({ schedule: { crewCall: '09:00' } }, { locale: 'de', crew: people(60) })
  // Page one is left out because the key contacts there name people who stand in the crew table
  // too.
  const crewPages = pages.slice(1).join('\n')
  // Splitting at a name gives two pieces exactly when it occurs once; a missing name gives one
  // piece, a repeated one three or more.
  for (let number = 1; number <= 60; number++) expect(crewPages.split(`Person ${number}.`)).toHaveLength(2)
  for (const page of pages.slice(1)) expect(page).toContain('Arbeitsbeginn: 09:00')
  expect(pages[0]).toContain('Donnerstag, 19. Februar 2026')
})

// Without a crew call there is no day strip, so lunch at 13:20 has to appear as a plain fact. The
// nameless crew member and the open call check that the fallback words are translated as well.
it('says in German, too, what is still open', async () => {
  const crew = [{ id: 'ac', name: '', role: '1st AC' }]
  const text = (await print({ schedule: { lunch: '13:20' } }, { locale: 'de', crew })).join('\n')
  expect(text).toMatch(/Arbeitsbeginn: folgt/)
  expect(text).toMatch(/Unbekannt\s+1st AC/)
  expect(text).toContain('13:20')
  expect(text).not.toMatch(/TBA|TBD|Unknown/)
})

// The key contacts remain switched on, so the redaction mark appears there in place of a number.
// The walkers have a count of 0 and are still printed as 1. A hotel with nothing but a phone
// number gets no block, and a hazard marked as not present gets no row.
it('prints what is switched on, and no phone number that is to stay private', async () => {
  const [text = ''] = await print({
    redactPersonalData: true,
    enabledSections: { dietary: true, crew: false },
    schedule: { crewCall: 'TBA' },
    scenes: [{ id: 'x', sceneNumber: '44', minutes: 30 }],
    extras: [{ id: 'e', description: 'Walkers', count: 0 }],
    hotel: { phone: '04841' },
    safetyAssessment: { water: { present: true }, fire: { present: false } },
  })
  expect(text).toContain('[REDACTED]')
  expect(text).not.toMatch(/0171|NaN|CONFIRMED|TEAM HOTEL/i)
  expect(text).toContain('Vegan: 2')
  expect(text).toContain('Egg (1) — Person 2.')
  expect(text).toMatch(/Walkers\s+1/)
  expect(text).toMatch(/Water, tide\s+YES\s+—/)
  expect(text).not.toContain('Fire')
})

it('tells the kitchen whom to ask, where a colleague’s address book knows what they eat', async () => {
  // The address book in print is empty, so neither contactId can be looked up. Ada has a link and
  // no diet of her own, so she has to be asked. Bea brings her own diet, and Cem has no link to
  // anybody's address book.
  const crew = [
    { id: 'a', name: 'Ada', contactId: 'theirs' },
    { id: 'b', name: 'Bea', contactId: 'theirs too', dietary: { diets: ['vegan'] } },
    { id: 'c', name: 'Cem' },
  ]
  // Crew and key contacts are switched off so that Bea and Cem could only appear through the
  // dietary block.
  const [on = ''] = await print(
    { enabledSections: { dietary: true, crew: false, keyContacts: false } },
    { crew },
  )
  expect(on).toContain('Still to ask: Ada')
  expect(on).not.toMatch(/Bea|Cem/)
  expect((await print({}, { crew })).join()).not.toContain('Still to ask')
})

it('puts what everybody must know before the crew, and names who makes the film', async () => {
  // The director of photography stands before the director on purpose: a search for the first role
  // that begins with "Director" would name Ada instead of Bea.
  const crew = [
    ['Ada', 'Director of photography'],
    ['Bea', 'Director'],
    ['Cem', 'Regieassistenz'],
    ['Dana', 'Producer'],
  ].map(([name, role], index) => ({ id: `c${index}`, name, role }))
  const sheet = { notes: { safety: 'Life jackets' }, safetyAssessment: { water: { present: true } } }
  const text = (await print(sheet, { crew })).join('\n')
  // The s flag lets the dots run across line breaks, so this checks the order of the blocks:
  // hazards, safety note, then crew.
  expect(text).toMatch(/Water, tide.*Life jackets.*CREW\s/s)
  expect(text).toMatch(/PRODUCER\s+Dana\s/)
  expect(text).toMatch(/DIRECTOR\s+Bea\s/)
})

it('says of how many items the total weight knows nothing', async () => {
  const equipment = { totalWeight: 2.6, unweighedUnits: 16, totalUnits: 17, totalPower: 0 }
  // The gaps are matched as loose white space because the note may wrap inside its column. With no
  // unweighed items the note has to vanish altogether.
  expect((await print({}, { equipment })).join()).toMatch(/2\.6 kg\s+16 of 17 items\s+not\s+weighed/)
  expect((await print({}, { equipment: { ...equipment, unweighedUnits: 0 } })).join()).not.toContain(
    'weighed',
  )
})

it('says what its power leaves out: lamps, and devices whose draw nobody knows', async () => {
  const equipment = { totalWeight: 0, unweighedUnits: 0, totalUnits: 0, totalPower: 180 }
  const text = async (hasLamps: boolean) =>
    (await print({}, { equipment: { ...equipment, hasLamps } })).join()
  expect(await text(true)).toMatch(/180 W\s+Cameras only,\s+without\s+lamps/)
  expect(await text(false)).not.toContain('lamps')
  // Two devices of the same name must be named once in the note.
  const unknownDraws = ['Body X', 'Body X']
  expect((await print({}, { equipment: { ...equipment, unknownDraws } })).join()).toMatch(
    /180 W\s+without Body X:\s+draw\s+unknown/,
  )
})

it('gives each of several days its own page', async () => {
  const pages = await print({ isMultiDay: true })
  expect(pages).toHaveLength(2)
  expect(pages[1]).toContain('Friday, 20 February 2026')
})

it('names on each day what comes for that day only', async () => {
  // Makes gear that is tied to one date, with two pieces of a single item. The id, the name and
  // the item's name all come from the same word, so one pattern finds it on the page.
  const category = (name: string, day: string, status: 'needed' | 'canceled' = 'needed'): Category => ({
    id: name,
    name,
    dateMode: 'specific',
    specificDates: [day],
    items: [{ id: name, name: `${name} 22`, quantity: 2, status }],
  })
  // The camera body carries the label of the crane's package and is therefore printed in the
  // crane's line. Neither dolly may appear: one is canceled, the other is booked by range and not
  // for a specific date.
  const temporaryGear = [
    category('Crane', date),
    category('Drone', '2026-02-20'),
    category('Dolly', date, 'canceled'),
    { ...category('Camera Body', date), packageCardLabel: 'Crane' },
    { ...category('Dolly', date), dateMode: 'range' as const },
  ]
  const pages = await print({ isMultiDay: true }, { temporaryGear })
  // Collects the matches in page order, so the comparison below fails on an unexpected dolly as
  // well as on a missing line.
  const named = (page = '') =>
    page.match(/GEAR FOR THIS DAY|Crane: 2× Crane 22, 2× Camera Body 22|Drone 22|Dolly/g)
  expect(pages.map(named)).toEqual([
    ['GEAR FOR THIS DAY', 'Crane: 2× Crane 22, 2× Camera Body 22'],
    ['GEAR FOR THIS DAY', 'Drone 22'],
  ])
  const [text] = await print({ enabledSections: { dayGear: false } }, { temporaryGear })
  expect(text).not.toContain('Crane')
})

it('names the days to come only where somebody asks for them, and says what may still change', async () => {
  const [plain] = await print({})
  expect(plain).not.toMatch(/preliminary/i)
  const [ahead] = await print({ enabledSections: { nextDays: true } })
  expect(ahead).toMatch(/next shooting days, preliminary.*Friday, 20 February 2026.*Day 5 of 5/is)
  expect((await print({ isPreliminary: true }))[0]).toContain('PRELIMINARY')
})

// Each row gives sunrise, sunset and the expected "x width" of every light rectangle. A call at
// 09:00 and a wrap at 19:00 make a scale from 06:00 to 20:00, 840 minutes on 250 units. Sunrise at
// 08:10 is 130 minutes in, at 38.7; sunset at 16:20 is 620 minutes in, at 184.5; the width is
// 145.8.
it.each([
  ['a winter day', '08:10', '16:20', ['38.7 145.8']],
  ['a sun that sets after midnight', '02:55', '00:04', ['0.0 250.0']],
  ['a sun that does not set', '', '', ['0.0 250.0'], 'day' as const],
  ['a place that nobody knows', '', '', []],
])('draws the daylight of %s', (_, sunrise, sunset, expected, polar?: 'day') => {
  const times = { crewCall: '09:00', lunch: '13:00', wrap: '19:00', sunrise, sunset, polar }
  const svg = dayStripSvg(times, { crewCall: 'Call', lunch: 'Lunch', wrap: 'Wrap' }) ?? ''
  // Only the daylight rectangles have y="22", so ticks and marks do not get into the list.
  const light = [...svg.matchAll(/x="([\d.]+)" y="22" width="([\d.]+)"/g)]
  expect(light.map(([, x, width]) => `${Number(x).toFixed(1)} ${width}`)).toEqual(expected)
})

// The call is at 14:00 and the wrap at 01:30, so times up to the wrap belong to Friday. Rigging at
// 05:00 and Person 2 at 09:00 are also earlier than the call, but lie after the wrap and stay on
// Thursday without a mark.
it('names the day of whoever is called after midnight, when the evening ends', async () => {
  const schedule = {
    crewCall: '14:00',
    wrap: '01:30',
    departmentCallTimes: [
      { id: 'l', label: 'Load-out', callTime: '01:00' },
      { id: 'r', label: 'Rigging', callTime: '05:00' },
    ],
  }
  const overrides = { crew: { c0: { callTime: '00:30' }, c1: { callTime: '09:00' } } }
  const cast = [{ id: 'a', name: 'Alma', makeUpTime: '23:15', onSetTime: '00:45' }]
  const extras = [{ id: 'e', description: 'Night anglers', callTime: '00:15' }]
  const text = (await print({ date, schedule, overrides, cast, extras })).join(' ')
  expect(text).toMatch(/Alma.*?23:15\s+00:45\s+Fri/s)
  expect(text).toMatch(/Night anglers\s+1\s+00:15 Fri/)
  expect(text).toMatch(/Load-out\s+—\s+01:00 Fri\s+Rigging\s+—\s+05:00\s+(?!Fri)/)
  // The wrap may be read between a call time and its day, because the text of the neighbouring
  // cell can come first when the day breaks onto a second line.
  expect(text).toMatch(/Person 1\..*?00:30\s+(01:30\s+)?Fri/s)
  // Alma's time on set, the anglers, the load-out and Person 1 make four. The word boundary keeps
  // a written-out "Friday" from counting.
  expect(text.match(/Fri\b/g)).toHaveLength(4)
})
