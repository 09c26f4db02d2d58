/*
 * Checks calendar files in both directions: bookings and entries are written as text, and text is
 * read back by readIcs into events. Where an event repeats, expandSeries then lists its
 * occurrences between two day numbers counted since 1970, so 20_512 is 28 February 2026 and 20_528
 * is 16 March. Most expectations are in Greenwich time, which makes a change of clocks show up as
 * a shifted hour. The last test follows the exports up to saveFile, which is mocked, and looks at
 * the file names.
 */
import { toIcsFile, writeIcs } from '@common/calendar/writeIcs'
import { timeText, wallTimeOf } from '@common/wallTime'
import { expect, it, vi } from 'vitest'
import { saveFile } from '@/shared/utils/io/saveFile'
import {
  buildIcsCalendar,
  type CalendarEntry,
  exportGearBookingsIcs,
  exportProviderAppointmentToIcs,
} from '..'
import { entriesToIcs } from './entriesToIcs'
import { expandSeries } from './expandSeries'
import { readIcs } from './readIcs'

// Vitest lifts this above the imports, so the exports already get the mock when they load. Nothing
// is saved, and the mock remembers the arguments of its calls.
vi.mock(import('@/shared/utils/io/saveFile'), () => ({ saveFile: vi.fn() }))

/**
 * The project name holds a semicolon, a comma and a line break, which calendar text must escape.
 * Without a gearLabel the title falls back to "Gear Rental", and without a client its line is left
 * out of the description.
 */
const booking = {
  id: 'b',
  ownedGearId: 'g',
  startDate: '2026-03-03',
  endDate: '2026-03-05',
  projectName: 'Meer; Wind, Licht\nTeil 2',
  quantity: 2,
}

it('writes bookings with the day after their last, and keeps each text on its line', () => {
  const lines = buildIcsCalendar([booking]).split('\r\n')
  expect(lines.slice(0, 3)).toEqual(['BEGIN:VCALENDAR', 'VERSION:2.0', 'PRODID:-//Kelvora//Kelvora//EN'])
  expect(lines).toContain('DTSTART;VALUE=DATE:20260303')
  // A booking includes its last day, but DTEND names the day after: 5 March becomes 20260306.
  expect(lines).toContain('DTEND;VALUE=DATE:20260306')
  expect(lines).toContain('SUMMARY:Gear Rental')
  // The break inside the name and the one that joins the parts of the description both end up as a
  // written \n, so the property stays a single line.
  expect(lines).toContain('DESCRIPTION:Project: Meer\\; Wind\\, Licht\\nTeil 2\\nQuantity: 2')
  expect(lines.at(-1)).toBe('END:VCALENDAR')
})

it('finds the same days again in the file that leaves', () => {
  const entry: CalendarEntry = {
    source: 'schedule',
    type: 'shooting',
    id: 'p/shooting/s',
    key: 's',
    recordId: 'p',
    projectId: 'p',
    name: 'Über die Fähre, '.repeat(9),
    color: '',
    first: 20_486, // Monday 2 February 2026
    last: 20_490,
    days: [20_486, 20_487, 20_489, 20_490],
  }
  // Half past seven in the evening until half past eight, in Greenwich time: unlike the shoot,
  // this has to come back with its times.
  const event = {
    id: 'e',
    title: 'Lens test',
    start: '2026-02-18T19:30:00.000Z',
    end: '2026-02-18T20:30:00.000Z',
  }
  // Keeps the days of the shoot from the spread, yet the file has to carry the times of the event
  // itself.
  const own: CalendarEntry = { ...entry, source: 'event', type: 'event', id: 'event/e', recordId: 'e' }
  const file = toIcsFile(entriesToIcs([entry, own], [event], 'Calendar'))
  // The limit of 75 counts bytes, not characters: "Ü" and "ä" take two each in UTF-8, which is why
  // the long name has them.
  expect(file.split('\r\n').every((line) => new TextEncoder().encode(line).length <= 75)).toBe(true)
  expect(file).not.toMatch(/\r\n\r\n/)
  // The free day 20_488 splits the shoot into two events, 2 to 3 and 5 to 6 February, numbered in
  // their uid. Read back, the last day is included again.
  expect(readIcs(file).map(({ externalId, start, end }) => [externalId, start, end])).toEqual([
    ['p-shooting-s-1@kelvora', '2026-02-02', '2026-02-03'],
    ['p-shooting-s-2@kelvora', '2026-02-05', '2026-02-06'],
    ['e@kelvora', event.start, event.end],
  ])
  // The name has commas and ends in a space, so this fails if folding or escaping loses a single
  // character.
  expect(readIcs(file)[0]?.title).toBe(`${entry.name} - Shooting`)
})

/**
 * Wraps each text in its own VEVENT. The texts separate their properties by \n, and the join gives
 * the whole file the line ends of the format.
 */
const calendar = (...events: string[]) =>
  [
    'BEGIN:VCALENDAR',
    ...events.flatMap((lines) => ['BEGIN:VEVENT', ...lines.split('\n'), 'END:VEVENT']),
    'END:VCALENDAR',
  ].join('\r\n')

it('goes by the clocks that a file brings along', () => {
  const zone = [
    'TZID:Our Town',
    'BEGIN:STANDARD',
    'DTSTART:19700101T000000',
    'TZOFFSETFROM:+0300',
    'TZOFFSETTO:+0300',
  ]
  // A string pattern replaces its first match alone, which puts the zone ahead of the event that
  // refers to it.
  const file = calendar('UID:x\nDTSTART;TZID=Our Town:20260316T090000').replace(
    'BEGIN:VEVENT',
    ['BEGIN:VTIMEZONE', ...zone, 'END:STANDARD', 'END:VTIMEZONE', 'BEGIN:VEVENT'].join('\r\n'),
  )
  // Nine o'clock at three hours ahead of Greenwich is six o'clock there.
  expect(readIcs(file)[0]?.start).toBe('2026-03-16T06:00:00.000Z')
})

it('repeats by the clocks of a file that calls their zone by another name', () => {
  const clocks = (kind: string, [from, to]: string[], rule: string) =>
    [
      `BEGIN:${kind}`,
      'DTSTART:16010101T020000',
      `TZOFFSETFROM:${from}`,
      `TZOFFSETTO:${to}`,
      `RRULE:FREQ=YEARLY;${rule}`,
      `END:${kind}`,
    ].join('\r\n')
  const zone = [
    'BEGIN:VTIMEZONE',
    'TZID:Eastern Standard Time',
    clocks('STANDARD', ['-0400', '-0500'], 'BYDAY=1SU;BYMONTH=11'),
    clocks('DAYLIGHT', ['-0500', '-0400'], 'BYDAY=2SU;BYMONTH=3'),
    'END:VTIMEZONE',
    'BEGIN:VEVENT',
  ].join('\r\n')
  const start = 'DTSTART;TZID=Eastern Standard Time:20260302T090000'
  // Cutting off "DTSTART" leaves the zone and the time, which EXDATE reuses for 16 March. COUNT=3
  // gives the 2nd, 9th and 16th; the excluded date still counts, so two remain and no fourth week
  // steps in.
  const series = `UID:x\n${start}\nDURATION:PT1H\nRRULE:FREQ=WEEKLY;COUNT=3\nEXDATE${start.slice(7).replace('02T', '16T')}`
  const [event] = readIcs(calendar(series).replace('BEGIN:VEVENT', zone))
  // The clocks change on 8 March.
  expect(event && expandSeries({ id: 'x', ...event }, 20_512, 20_546).map((one) => one.start)).toEqual([
    '2026-03-02T14:00:00.000Z',
    '2026-03-09T13:00:00.000Z',
  ])
})

it.each(['Eastern Standard Time', '/example.org/20260101_1/America/New_York'])(
  'knows the clocks of a file that only names them: %s',
  (zone) => {
    // No VTIMEZONE comes with it, so the name alone has to lead to New York's clocks: 9:00 is
    // 14:00 in Greenwich on 2 March and 13:00 a week later.
    const start = `DTSTART;TZID=${zone}:20260302T090000`
    const call = `UID:call\n${start}\nDURATION:PT1H`
    const [event, series] = readIcs(calendar(call, `UID:series\n${start}\nRRULE:FREQ=WEEKLY;COUNT=2`))
    expect(event).toMatchObject({ start: '2026-03-02T14:00:00.000Z', end: '2026-03-02T15:00:00.000Z' })
    // The clocks change on 8 March.
    expect(series && expandSeries({ id: 'x', ...series }, 20_512, 20_546).map((one) => one.start)).toEqual([
      '2026-03-02T14:00:00.000Z',
      '2026-03-09T13:00:00.000Z',
    ])
  },
)

it('writes the clocks of a series for readers that know no zones', () => {
  const series = 'DTSTART;TZID=America/New_York:20260302T090000\nRRULE:FREQ=WEEKLY;COUNT=2'
  const event = {
    uid: 'x',
    title: 'Call',
    start: '2026-03-02T14:00:00.000Z',
    end: '2026-03-02T15:00:00.000Z',
  }
  const file = toIcsFile(writeIcs([{ ...event, series }]))
  // Under a name that no browser knows, the reader has to rely on the clocks written into the
  // file. They must therefore include the change on 8 March.
  const [read] = readIcs(file.replaceAll('America/New_York', 'Our Town'))
  // The clocks change on 8 March.
  expect(read && expandSeries({ id: 'x', ...read }, 20_512, 20_546).map(({ start }) => start)).toEqual([
    '2026-03-02T14:00:00.000Z',
    '2026-03-09T13:00:00.000Z',
  ])
})

it.each(['Europe/Berlin', 'America/New_York', 'Australia/Sydney', 'America/Santiago', 'Asia/Tokyo'])(
  'writes the clocks of %s for all years of its series, also for readers that take no lists of dates',
  (zone) => {
    // Noon in Greenwich on 14 January and July 2026, January 2027, July 2028 and January 2029:
    // both halves of the year, and years well after the first.
    const starts = [0, 6, 12, 30, 36].map((months) => new Date(Date.UTC(2026, months, 14, 12)).toISOString())
    const events = starts.map((start) => {
      const { day, time } = wallTimeOf(new Date(start), zone)
      // The same moment as the zone's clocks show it, in the form of the format: the first start
      // is 13:00 in Berlin, so 20260114T130000.
      const clock = `${day.replaceAll('-', '')}T${timeText(time).replace(':', '')}00`
      const series = `DTSTART;TZID=${zone}:${clock}\nRRULE:FREQ=WEEKLY;COUNT=2`
      return { uid: start, title: '', start, end: start, series }
    })
    const file = toIcsFile(writeIcs(events)).replaceAll(zone, 'Our Town')
    // The zone is renamed, so each start returns unchanged just if the written clocks are right
    // for its year.
    expect(readIcs(file).map(({ start }) => start)).toEqual(starts)
  },
)

it('reads times of a zone that the file only names, and moved events of a series', () => {
  const events = readIcs(
    calendar(
      'UID:call\nSUMMARY:Call\nDTSTART;TZID=America/New_York:20260310T090000\nDTEND;TZID=America/New_York:20260310T100000',
      'UID:weekly\nSUMMARY:Meeting\nDTSTART;TZID=Europe/Berlin:20260316T090000\nDURATION:PT1H\nRRULE:FREQ=WEEKLY',
      'UID:weekly\nRECURRENCE-ID;TZID=Europe/Berlin:20260323T090000\nSUMMARY:Meeting\nDTSTART;TZID=Europe/Berlin:20260324T110000\nDURATION:PT1H',
      'UID:gone\nSTATUS:CANCELLED\nDTSTART;VALUE=DATE:20260316',
    ),
  )
  // Three events out of four: the cancelled one is dropped, and the moved meeting stands on its
  // own at its new time, 24 March at 11:00 in Berlin.
  expect(events.map(({ start }) => start)).toEqual([
    '2026-03-10T13:00:00.000Z',
    '2026-03-16T08:00:00.000Z',
    '2026-03-24T10:00:00.000Z',
  ])
  const [, weekly] = events
  if (!weekly) throw new Error('The series is missing')
  // 16 March to 3 April: the clocks change on the 29th, and the 23rd was moved.
  expect(expandSeries({ id: 'w', ...weekly }, 20_528, 20_546).map(({ start }) => start)).toEqual([
    '2026-03-16T08:00:00.000Z',
    '2026-03-30T07:00:00.000Z',
  ])
})

it.each(['DTSTART:20260302T090000Z', 'DTSTART;TZID=Europe/Berlin:20260302T100000'])(
  'takes dates out of a series from %s by whatever clocks a file names them',
  (first) => {
    // Five Mondays, 2 to 30 March, at 9:00 in Greenwich or 10:00 in Berlin.
    const series = `UID:x\n${first}\nDURATION:PT1H\nRRULE:FREQ=WEEKLY;COUNT=5`
    // Both name the moment of an occurrence by other clocks: 18:00 in Tokyo is 9:00 in Greenwich.
    // Comparing the written hours would miss the second one.
    const exceptions = 'EXDATE:20260309T090000Z\nEXDATE;TZID=Asia/Tokyo:20260316T180000'
    // A single cancelled occurrence takes out the 23rd, just as an EXDATE would.
    const cancelled = 'UID:x\nRECURRENCE-ID;TZID=Europe/Berlin:20260323T100000\nSTATUS:CANCELLED'
    const [event] = readIcs(calendar(`${series}\n${exceptions}`, `${cancelled}\nDTSTART:20260323T090000Z`))
    const shown = event && expandSeries({ id: 'x', ...event }, 20_512, 20_560)
    // Days are compared without hours, because the 30th lies after the change of clocks: it starts
    // at 9:00 in Greenwich for the first row and at 8:00 for the second.
    expect(shown?.map((one) => one.start.slice(5, 10))).toEqual(['03-02', '03-30'])
  },
)

it.each([
  // The clocks change in the night to Sunday 29 March.
  ['20260321T200000', '20260322T060000', ['03-21T19 03-22T05', '03-28T19 03-29T04', '04-04T18 04-05T04']],
  ['20260328T200000', '20260329T060000', ['03-28T19 03-29T04', '04-04T18 04-05T04', '04-11T18 04-12T04']],
  ['20260322T000000', '20260323T000000', ['03-21T23 03-22T23', '03-28T23 03-29T22', '04-04T22 04-05T22']],
])('ends a series from %s to %s by the clock, also when that changes', (from, until, expected) => {
  // Both ends are Berlin times. From 20:00 to 6:00 is ten hours by the clock but nine in the night
  // of the change, so a length measured in real time would shift the end of other weeks. The
  // second row begins with that very night.
  const first = `DTSTART;TZID=Europe/Berlin:${from}`
  const last = `DTEND;TZID=Europe/Berlin:${until}`
  const [event] = readIcs(calendar(`UID:x\n${first}\n${last}\nRRULE:FREQ=WEEKLY;COUNT=3`))
  const shown = event && expandSeries({ id: 'x', ...event }, 20_528, 20_560)
  // Keeps month, day and hour, as in "03-21T19", which is enough to see an end that is an hour
  // off.
  expect(shown?.map((one) => `${one.start.slice(5, 13)} ${one.end.slice(5, 13)}`)).toEqual(expected)
})

/**
 * Shared by many rows below, so that each shows just the property it is about. Being in Greenwich
 * time, these rows read the same hours in and out.
 */
const start = 'DTSTART:20260316T090000Z'
const hour = 'DTEND:20260316T100000Z'

// Each is from 16 March on; a time without an end lasts no time.
it.each<[string, string[]]>([
  [`${start}\n${hour}\nRDATE;VALUE=PERIOD:20260317T090000Z/20260317T110000Z`, ['16 9-10', '17 9-11']],
  [`${start}\n${hour}\nRDATE;VALUE=PERIOD:20260317T090000Z/PT3H`, ['16 9-10', '17 9-12']],
  [`${start}\n${hour}\nRDATE:`, ['16 9-10']],
  [`${start}\n${hour}\nEXDATE:\nRRULE:FREQ=DAILY;COUNT=2`, ['16 9-10', '17 9-10']],
  [`${start}\n${hour}\nRDATE:20260317T090000Z\nRRULE:FREQ=DAILY;COUNT=2`, ['16 9-10', '17 9-10']],
  [`${start}\n${hour}\nEXDATE;TZID=Asia/Tokyo:soon\nRRULE:FREQ=DAILY;COUNT=2`, ['16 9-10', '17 9-10']],
  [`${start}\n${hour}\nEXDATE;TZID=X;VALUE=TEXT:soon\nRRULE:FREQ=DAILY;COUNT=2`, ['16 9-10', '17 9-10']],
  [`${start}\n${hour}\nRRULE:`, ['16 9-10']],
  [`${start}\n${hour}\nRRULE:FREQ=SOMETIMES`, ['16 9-10']],
  [`${start}\n${hour}\nRRULE:FREQ=MONTHLY;BYDAY=9MO`, ['16 9-10']],
  // A 30 February, looked for for ever; a billion years, day by day.
  [`${start}\n${hour}\nRRULE:FREQ=DAILY;BYMONTH=2;BYMONTHDAY=30`, ['16 9-10']],
  [`${start}\n${hour}\nRRULE:FREQ=DAILY;INTERVAL=999999999999`, ['16 9-10']],
  [`${start}\nDURATION:P999999999999999999W`, ['16 9-9']],
  [`${start}\nDURATION:soon`, ['16 9-9']],
  [`${start}\nDTEND:20260318`, ['16 9-9']],
  [`${start}\n${hour}\nBEGIN:VALARM\nDURATION:PT5M\nEND:VALARM\nno property`, ['16 9-10']],
  [
    'DTSTART;TZID=Europe/Berlin:20260316T100000\nDURATION:PT1H\nRRULE:FREQ=WEEKLY;UNTIL=20260330T080000Z',
    ['16 9-10', '23 9-10', '30 8-9'],
  ],
  [`${start}\n${hour}\nRRULE:FREQ=DAILY;UNTIL=20260317`, ['16 9-10', '17 9-10']],
  ['DTSTART:20260316\nDTEND:20260318', ['16-17']],
  ['DTSTART:20260316\nRRULE:FREQ=DAILY;COUNT=2', ['16-16', '17-17']],
  ['DTSTART:20260316\nRRULE:FREQ=DAILY;COUNT=2\nEXDATE;TZID=Europe/Berlin:20260317T000000', ['16-16']],
  ['DTSTART:20200101T000000Z\nRRULE:FREQ=SECONDLY', []],
  ['DTSTART:soon', []],
])('reads what can be read of\n%s', (lines, expected) => {
  // A sound event follows each odd one, to show that a bad property doesn't cost the rest of the
  // file.
  const [event, ...others] = readIcs(calendar(`UID:odd\n${lines}`, 'UID:next\nDTSTART;VALUE=DATE:20260320'))
  // If a single event is left, it must be the sound one, and the row must expect nothing. A row
  // that expects nothing also passes if its event is read but has no occurrence in the days asked
  // for.
  if (!others.length) return expect([event?.externalId, expected]).toEqual(['next', []])
  // From 16 March to 5 April. An event that doesn't repeat is shown as it was read.
  const shown = event?.isRecurring ? expandSeries({ id: 'x', ...event }, 20_528, 20_548) : [event]
  const short = (text = '') => Number(text.slice(8, 10))
  // Hours in Greenwich time, so the result doesn't depend on the zone of the device.
  const clock = (text = '') => new Date(text).getUTCHours()
  // Times become "16 9-10", day and hours; whole days become "16-17", first and last day. A DTEND
  // of 18 March thus shows as 17, the last day included.
  expect(
    shown.map((one) =>
      one?.start.includes('T')
        ? `${short(one.start)} ${clock(one.start)}-${clock(one.end)}`
        : `${short(one?.start)}-${short(one?.end)}`,
    ),
  ).toEqual(expected)
})

it('shows what an older version has taken over and nobody can expand', () => {
  const recurrenceRule = 'DTSTART:20260316T090000Z\nRDATE:\nRRULE:FREQ=DAILY;UNTIL='
  const event = { id: 'x', title: '', start: '2026-03-16T09:00:00.000Z', end: '2026-03-16T10:00:00.000Z' }
  // With a rule that can't be used, the event has to stay visible once, on its own date. The match
  // is partial because the result also carries isRecurring and recurrenceRule.
  expect(expandSeries({ ...event, isRecurring: true, recurrenceRule }, 20_528, 20_548)).toMatchObject([event])
})

it('names the files of gear and of pickups after what they hold', async () => {
  // Reads the file name from the latest call of the mock, so each export has to be awaited before
  // asking.
  const nameOf = () => vi.mocked(saveFile).mock.lastCall?.[1]
  await exportGearBookingsIcs('g', [{ ...booking, gearLabel: 'ARRI Alexa' }])
  // The date is today's, so a pattern stands in for it.
  expect(nameOf()).toMatch(/^gear_arri_alexa_\d{4}-\d\d-\d\d\.ics$/)
  await expect(exportGearBookingsIcs('other', [booking])).rejects.toThrow(
    'No bookings found for this gear item',
  )
  const time = '2026-07-01T08:00'
  const event = { id: 'a', startDate: time, endDate: time, summary: 'Pickup', projectName: 'Summer Shoot' }
  await exportProviderAppointmentToIcs({ ...event, providerName: 'CamRent GmbH' })
  // Here the name can be compared in full: its date is the day of the pickup, whatever day the
  // test runs.
  expect(nameOf()).toBe('pickup_camrent_gmbh_summer_shoot_2026-07-01.ics')
})
