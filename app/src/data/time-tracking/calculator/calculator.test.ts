/*
 * Checks the hours and pay of a timesheet against amounts worked out by hand. Small builders turn
 * a text such as "2026-02-11 07:30-19:45" into a day and fill in a default engagement, and most
 * cases then run through computeProjectEntries, so that breaks, nights, weeks and rates are tested
 * together. Other cases call single rules directly. Because computeProjectEntries remembers
 * results by object identity, some cases hand over the same objects on purpose and others make new
 * ones.
 */
import { afterEach, describe, expect, it, vi } from 'vitest'
import type { Agreement } from '@/data/records/customAgreements'
import type { TimeEntry } from '@/data/records/timeEntries'
import type { TimesheetProject } from '@/data/records/timesheetProjects'
import {
  checkRestPeriod,
  collectBreaks,
  computeEntryEarnings,
  computeProjectEntries,
  holidaySurchargeAmount,
  isBreakRequired,
  isComputed,
  mapNoticeFeeTiers,
  nightMinutesOverlap,
  nightOvertimeHours,
  pickNightWindow,
  splitOvertimeHours,
  sumYearlyOvertime,
  validateOvertimeTiers,
  workSegmentsBetweenBreaks,
} from '..'

/**
 * Fields are replaced whole, not merged: a case that passes its own rate without a type has no
 * type at all. Each call makes a new object, and so starts without remembered results.
 */
const sheet = (fields: Partial<TimesheetProject> = {}): TimesheetProject => ({
  id: 't',
  country: 'DE',
  agreementId: 'tv-ffs-2025',
  rate: { amount: 480, type: 'daily' },
  ...fields,
})

/** "2026-02-11 07:30-19:45", with whatever else a day says. */
function day(text: string, fields: Partial<TimeEntry> = {}): TimeEntry {
  // A text without times leaves wrapTime undefined, which is how days off and days with a missing
  // wrap are written. The text is also the id, so equal texts give equal ids.
  const [date = '', times = ''] = text.split(' ')
  const [callTime, wrapTime] = times.split('-')
  return { id: text, timesheetProjectId: 't', date, callTime, wrapTime, pauseMinutes: 45, ...fields }
}

/**
 * Days that could not be priced are filtered out, so the result can be shorter than the input and
 * even empty.
 */
const compute = (entries: TimeEntry[], project = sheet(), agreements: Agreement[] = []) =>
  computeProjectEntries([project], entries, agreements).filter(isComputed)

const payOf = (entries: TimeEntry[], project?: TimesheetProject, agreements?: Agreement[]) =>
  compute(entries, project, agreements).map(({ totalEarnings }) => totalEarnings)

describe('a weekly rate that covers up to 60 hours', () => {
  const weekly = { amount: 2000, type: 'weekly', coversHours: 60 } as const
  // Adds up the week, since the cases compare what the week costs and not how it is spread over
  // its days. Each day has a break of 60 minutes: 08:00 to 21:00 counts as 12 hours.
  const payOfWeek = (dates: number[], wrap: string, more: object = {}) => {
    const terms = sheet({ country: 'AT', agreementId: 'kv-filmberufe-2025', rate: { ...weekly, ...more } })
    const week = dates.map((date) => day(`2026-10-${date} 08:00-${wrap}`, { pauseMinutes: 60 }))
    return payOf(week, terms).reduce((sum, pay) => sum + pay, 0)
  }
  const five = [12, 13, 14, 15, 16]
  // Five days of 12 hours are exactly the 60 covered ones; three of them are paid as three fifths,
  // 1200. Without coversHours each day costs 400 and its overtime 2 × 75 + 2 × 100, so 750, and
  // five of them 3750.
  it.each([
    ['five days of twelve hours', five, '21:00', {}, 2000],
    ['three of them', five.slice(2), '21:00', {}, 1200],
    // An hour costs 50: the 9th and 10th of Friday 75, later ones 100.
    ['five hours above, as overtime', five, '22:00', {}, 2450],
    ['a longer week by its own rate', five, '22:00', { longWeekAmount: 2300, longWeekHours: 65 }, 2300],
    ['all of a longer week by its rate', five, '22:00', { longWeekAmount: 2300, longWeekHours: null }, 2300],
    ['nothing where the field is empty', five, '21:00', { coversHours: null }, 3750],
  ])('pays %s', (_, dates, wrap, more, pay) => expect(payOfWeek(dates, wrap, more)).toBeCloseTo(pay, 2))

  it('has a surcharge for hours above also on a short day', () => {
    const terms = sheet({ country: 'AT', agreementId: 'kv-filmberufe-2025', rate: weekly })
    // 4 × 14 and 7 hours: three above, at 50 and half of that.
    const week = five.map((date) =>
      day(`2026-10-${date} 06:00-${date === 16 ? '14:00' : '21:00'}`, { pauseMinutes: 60 }),
    )
    expect(payOf(week, terms)).toEqual([400, 400, 400, 400, 625])
  })

  // Four days of 10 hours and one of 12.25 make 52.25. The 2.25 hours above 50 become 3, rounded
  // once for the week.
  it('rounds the overtime of its week up to whole hours where that was agreed', () => {
    const weeklyBand = { afterHours: 50, upToHours: null, surchargePercent: 25 }
    const agreement = { id: 'own', standardWeeklyHours: 50, overtimeTiers: { weekly: [weeklyBand] } }
    const terms = sheet({
      agreementId: 'own',
      rate: { ...weekly, coversHours: 50 },
      conditions: { roundOvertimeUp: true },
    })
    const week = five.map((date) =>
      day(`2026-10-${date} 08:00-${date === 16 ? '20:15' : '18:00'}`, { pauseMinutes: 0 }),
    )
    const rows = compute(week, terms, [agreement as Agreement]).map(({ surcharges }) => surcharges.weeklyOT)
    expect(rows.flat().map(({ hours }) => hours)).toEqual([3])
  })
})

// The clocks show 12 hours, less the break of 45 minutes: 11.25, of which 8 lie in the night
// before any change. The hour that is gained or lost moves both numbers. The United States change
// on another date, so there the same night stays at 11.25.
it.each([
  ['2026-10-24 18:00-06:00', 'DE', [12.25, 9], 'a night in which the clocks go back'],
  ['2027-03-27 18:00-06:00', 'DE', [10.25, 7], 'one in which they go forward'],
  ['2026-10-24 18:00-06:00', 'US', [11.25, 8], 'the same night in another country'],
  ['2026-10-25 18:00-06:00', 'DE', [11.25, 8], 'the night after'],
])('counts the real hours of %s (%s)', (text, country, hours) => {
  const [computed] = compute([day(text)], sheet({ country }))
  expect([computed?.netHours, computed?.nightHours]).toEqual(hours)
  const agreement = { maxOvertimePerYear: 60, standardDailyHours: 10 }
  // The sum for the year has to count the same real hours: above a standard day of 10, the first
  // night leaves 2.25 hours of overtime.
  const ofYear = sumYearlyOvertime([day(text)], sheet({ country }), agreement as Agreement)
  expect(ofYear).toBe((hours[0] ?? 0) - 10)
})

it.each([
  ['2026-10-24 18:00-06:00', '01:30-03:30', [10, 6, true], 'over the hour that comes twice'],
  ['2026-10-24 18:00-06:00', '02:15-03:00', [12.25, 8.25, true], 'that ended with it'],
  ['2027-03-27 18:00-06:00', '01:45-03:15', [10.5, 6.5, true], 'over the hour that never came'],
  ['2027-03-27 21:00-08:00', '03:30-04:15', [9.25, 6.25, false], 'less than six hours after the call'],
])('counts the real hours of %s with a break %s, %s', (text, times, expected) => {
  const [startTime = '', endTime = ''] = times.split('-')
  const [timed] = compute([day(text, { pauseMinutes: null, breaks: [{ startTime, endTime }] })])
  expect([timed?.netHours, timed?.nightHours, timed?.hasMealPenalty]).toEqual(expected)
})

// From 22:00 to 09:00 the clocks show 11 hours, which would be just enough. One of them was
// skipped, so 10 remain and the rest is too short.
it('counts the real hours of a rest', () => {
  const days = [day('2027-03-27 10:00-22:00'), day('2027-03-28 09:00-17:00')]
  expect(compute(days).at(-1)).toMatchObject({ restHours: 10, hasTurnaroundViolation: true })
})

describe('a lump sum', () => {
  const lumpSum = { sum: 1000, days: 3, lastDay: '2026-10-15' }
  const agreed = sheet({ lumpSum, rate: { amount: 333.33, type: 'daily' }, conditions: { flatRate: true } })
  const noted = (...dates: number[]) => dates.map((date) => day(`2026-10-${date} 08:00-22:00`))
  // The days must add up to exactly 1000 although 3 × 333.33 is 999.99, so one day has to carry
  // the difference. That is the third paid day, or the agreed last day if it comes sooner: 1000 -
  // 333.33 leaves 666.67 for the 15th.
  it.each([
    ['its last day takes the rest', noted(12, 13, 14), [333.33, 333.33, 333.34]],
    ['a further day costs nothing more', noted(11, 12, 13, 14), [333.33, 333.33, 333.34, 0]],
    ['the rest waits where days are missing', noted(12, 13), [333.33, 333.33]],
    ['the agreed last day takes all that is left', noted(12, 15), [333.33, 666.67]],
    [
      'a journey costs nothing more',
      [day('2026-10-11 08:00-18:00', { dayType: 'TRAVEL' }), ...noted(12)],
      [0, 333.33],
    ],
  ])('is paid once: %s', (_, entries, pay) => expect(payOf(entries, agreed)).toEqual(pay))

  // The lump sum is still in the record here, but the rate no longer matches it. Each day is then
  // paid at 400, and the third gets no remainder.
  it('ends with another rate, as older versions write it', () => {
    const raised = { ...agreed, rate: { amount: 400 } }
    expect(payOf(noted(12, 13, 14, 16), raised)).toEqual([400, 400, 400, 400])
  })

  // The day on which the earlier rate ends closes the lump sum: the 14th takes the 333.34, and the
  // 16th is paid by the new rate.
  it('stays whole for its own days where later ones have another rate', () => {
    const until = { id: 'a', until: '2026-10-14', amount: 333.33, type: 'daily' as const }
    const later = { ...agreed, rate: { amount: 400 }, earlierRates: [until] }
    expect(payOf(noted(12, 13, 14, 16), later)).toEqual([333.33, 333.33, 333.34, 400])
  })
})

// The date in until is the last day of its rate: 400 holds on the 12th, 480 on the 13th and 14th,
// 520 from the 15th. The expected amounts are cut from whole weeks at a single rate, because the
// surcharges of later days depend on the hours of earlier ones.
it('pays each day by the rate that held on it, and counts the week through', () => {
  const week = [12, 13, 14, 15, 16, 17].map((date) => day(`2026-10-${date} 08:00-20:00`))
  const raised = sheet({
    rate: { amount: 520, type: 'daily' },
    earlierRates: [
      { id: 'b', until: '2026-10-14', amount: 480, type: 'daily' },
      { id: 'a', until: '2026-10-12', amount: 400, type: 'daily' },
    ],
  })
  const paidBy = (amount: number) => payOf(week, sheet({ rate: { amount, type: 'daily' } }))
  expect(payOf(week, raised)).toEqual([
    ...paidBy(400).slice(0, 1),
    ...paidBy(480).slice(1, 3),
    ...paidBy(520).slice(3),
  ])
})

describe('pay', () => {
  const rated = (
    conditions: TimesheetProject['conditions'],
    rate: TimesheetProject['rate'] = { amount: 480 },
  ) => sheet({ conditions, rate })
  const longDay = '2026-02-11 07:30-19:45' // 11.5 hours

  // The sums list the day, the plain price of overtime, then its surcharges. At 48 an hour, 11.5
  // hours give 1.5 × 48 = 72, then 25 % on the 11th hour and 50 % on the half hour after it, 12
  // each. The night shoot adds 3.25 hours of night at 25 %, which is 39.
  it.each<[string, TimeEntry, TimesheetProject, number]>([
    ['a day with overtime', day(longDay), sheet(), 480 + 72 + 12 + 12],
    ['13 hours', day('2026-02-11 07:00-20:45'), sheet(), 480 + 144 + 12 + 24 + 48],
    // By floating hours these 42.5 cents would be 42 by day, and 43 by night.
    ['two minutes', day('2026-02-11 08:00-18:47'), rated({}, { amount: 510 }), 510 + 1.7 + 0.43],
    ['a night shoot', day('2026-02-13 14:00-01:15'), sheet(), 480 + 24 + 6 + 39],
    ['a Sunday that is a holiday', day('2026-05-24 08:00-18:45'), sheet(), 480 + 240],
    ['Whit Monday', day('2026-05-25 08:00-18:45'), sheet(), 480 + 480],
    ['a night that begins on a holiday', day('2026-05-01 20:00-02:45'), sheet(), 480 + 288 + 57],
    [
      'overtime that is raised to whole hours',
      day(longDay),
      rated({ roundOvertimeUp: true }),
      480 + 96 + 12 + 24,
    ],
    ['a flat rate at night', day('2026-02-13 14:00-01:15'), rated({ flatRate: true }), 480 + 39],
    ['plain overtime', day(longDay), rated({ autoSurcharges: false }), 480 + 72],
    ['an own price of hours', day(longDay), rated({ hourlyRateOverride: 60 }), 480 + 90 + 15 + 15],
    [
      'a short day by the hour',
      day('2026-02-11 08:00-12:45'),
      rated({}, { amount: 50, type: 'hourly' }),
      200,
    ],
    [
      'a guaranteed day',
      day('2026-02-11 08:00-12:45'),
      rated({ guaranteedDay: true }, { amount: 2500, type: 'weekly' }),
      500,
    ],
    ['no break', day('2026-02-11 08:00-18:00', { pauseMinutes: 0 }), sheet(), 480 + 48],
    [
      'no break where nobody pays for it',
      day('2026-02-11 08:00-18:00', { pauseMinutes: 0 }),
      rated({ mealPenalties: false }),
      480,
    ],
    ['a journey', day('2026-02-14 13:00-16:00', { dayType: 'TRAVEL', pauseMinutes: null }), sheet(), 240],
    ['a long journey', day('2026-02-15 08:00-23:30', { dayType: 'TRAVEL_ONLY' }), sheet(), 480],
    ['a day off on location', day('2026-02-14', { dayType: 'OFF' }), sheet(), 240],
    ['a day off that was earned', day('2026-02-14', { dayType: 'AZV' }), sheet(), 480],
    ['a sick day', day(longDay, { dayType: 'SICK' }), sheet(), 0],
    ['a day whose wrap is missing', day('2026-02-11 08:00'), sheet(), 0],
    ['a call that is the wrap', day('2026-02-11 08:00-08:00'), sheet(), 0],
    [
      'a break that is longer than the day',
      day('2026-02-11 08:00-09:00', { pauseMinutes: 90 }),
      sheet(),
      480,
    ],
    ['an agreement that is gone', day(longDay), sheet({ agreementId: 'gone' }), Number.NaN],
    [
      'overtime at night in Austria',
      day('2026-02-11 15:00-01:45'), // 10 hours, of which 3.75 in the night and 2 both
      sheet({ country: 'AT', agreementId: 'kv-filmberufe-2025', rate: { amount: 400 } }),
      400 + 100 + 50 + 43.75 + 100,
    ],
  ])('of %s', (_, entry, project, expected) => {
    // A day that was not priced is missing from the result, so NaN stands for it. The comparison
    // has to be toBe, which takes NaN as equal to NaN.
    expect(payOf([entry], project)[0] ?? Number.NaN).toBe(expected)
  })

  // Counts from Monday, 9 February, so five days end on Friday and the sixth is a Saturday. The 9
  // needs its leading zero to be a valid date.
  const week = (days: number, times: string) =>
    Array.from({ length: days }, (_, index) => day(`2026-02-${String(9 + index).padStart(2, '0')} ${times}`))

  it('counts an hour as overtime of its day or of its week, never of both', () => {
    // Five days of 11 hours make 55, yet nothing is added for the week: the five hours above 50
    // were already paid as overtime of their days.
    expect(payOf(week(5, '07:00-18:45'))).toEqual(Array(5).fill(480 + 48 + 12))
    // The sixth day has its surcharge of 50 %, and the hours 51 to 60 of the week 25 and 50 %.
    expect(payOf(week(6, '08:00-18:45'))).toEqual([...Array(5).fill(480), 480 + 240 + 60 + 120])
    // An hour costs 50 here, and two hours above seven bring each day to 450 without a surcharge.
    // The week passes 35 hours on Thursday, by one hour: 12.5. On Friday seven more hours get 25
    // %, and the last two 50 %.
    const french = sheet({ country: 'FR', agreementId: 'fr-cinema-2025', rate: { amount: 350 } })
    const days = compute(week(5, '08:00-17:45'), french) // 45 hours
    expect(days.map(({ totalEarnings }) => totalEarnings)).toEqual([
      450,
      450,
      450,
      450 + 12.5,
      450 + 87.5 + 50,
    ])
    expect(days.at(-1)?.surcharges.weeklyOT).toEqual([
      { tier: 1, hours: 7, surchargePercent: 25, amount: 87.5 },
      { tier: 2, hours: 2, surchargePercent: 50, amount: 50 },
    ])
  })

  // Sunday's wrap at 00:30 falls on Monday, 7.5 hours before the next call. Weeks are computed one
  // by one, so Monday learns of it only through the last worked day handed over from the week
  // before.
  it('sees a rest that was too short also across two weeks', () => {
    const project = sheet({ conditions: { turnaroundPenaltyCost: 100 } })
    const [, monday] = compute([day('2026-02-15 14:00-00:30'), day('2026-02-16 08:00-18:45')], project)
    expect([monday?.restHours, monday?.hasTurnaroundViolation, monday?.totalEarnings]).toEqual([
      7.5,
      true,
      580,
    ])
  })

  // 4 June is a holiday in Bavaria only, so the same day costs 480 on one sheet and 960 on the
  // other; neither may take over the price of the other.
  it('has one price for a day, whoever asks, and prices anew what changed', () => {
    const entries = [day('2026-05-28 08:00-18:45'), day('2026-06-04 08:00-18:45')]
    const bavarian = sheet({ conditions: { holidayState: 'DE-BY' } })
    const both = computeProjectEntries(
      [sheet(), { ...bavarian, id: 'b' }],
      [...entries, ...entries.map((entry) => ({ ...entry, timesheetProjectId: 'b' }))],
    ).filter(isComputed)
    expect(both.map(({ totalEarnings }) => totalEarnings)).toEqual([480, 480, 480, 960])
    const before = compute(entries, bavarian)
    // The first day is passed on as the same object and lies in another week than the edited one,
    // so its computed object must be kept. The edited day has 11 hours: 480 + 48 + 12, and 528 for
    // the holiday.
    const after = compute([entries[0], { ...entries[1], wrapTime: '19:45' }] as TimeEntry[], bavarian)
    expect([after[1]?.totalEarnings, after[0] === before[0]]).toEqual([1068, true])
  })

  // Of the gear only the first item counts, 2 × 40; the one priced in another currency is left
  // out. The 50 kilometres bring 15, and catering is subtracted.
  it('adds what is paid besides work', () => {
    const gearUsage = [
      { kind: 'gear' as const, refId: 'g', quantity: 2, dayRate: 40 },
      { kind: 'gear' as const, refId: 'h', dayRate: 99, currency: 'CHF' },
    ]
    const extras = { perDiem: 28, mileageKm: 50, cateringDeduction: 11.2, gearUsage }
    const [entry] = compute([day('2026-02-11 08:00-18:45', extras)])
    expect(entry && computeEntryEarnings(entry, sheet())).toBe(480 + 28 + 15 - 11.2 + 80)
  })

  // Priced days come first, then the others in their given order and unchanged. Only the deleted
  // day disappears.
  it('leaves alone what it can not price', () => {
    const stray = [day('2025-13-45 08:00-18:00'), { ...day('2026-02-11'), timesheetProjectId: 'x' }]
    const priced = day('2026-02-11 08:00-18:45')
    const result = computeProjectEntries([sheet()], [...stray, { ...priced, id: 'd', deleted: true }, priced])
    expect(result.map(({ id }) => id)).toEqual([priced.id, ...stray.map(({ id }) => id)])
    expect(result.slice(1)).toEqual(stray)
  })
})

/**
 * March 2026 in Berlin and on the road, with the night of the clock change, worked out by hand. Day rate 480 for 10
 * hours, so 48 an hour.
 */
describe('a whole month', () => {
  // The zone belongs to the whole process, so a stubbed one would otherwise remain for the tests
  // after it.
  afterEach(() => vi.unstubAllEnvs())

  // The hours on the 7th show how day and week work together. The five days before have 54.5
  // hours, of which 4.5 are overtime of their day, so the week stands at 50. The nine hours of the
  // 7th are then 51 to 59: five at 25 % make 60, four at 50 % make 96.
  const month: [string, number, Partial<TimeEntry>?][] = [
    ['2026-03-02 08:00-18:45', 480],
    ['2026-03-03 08:00-19:45', 480 + 48 + 12],
    ['2026-03-04 07:00-20:45', 480 + 144 + 12 + 24 + 48], // 13 hours
    ['2026-03-05 13:00-23:45', 480 + 21], // 1.75 hours of night
    ['2026-03-06 14:00-01:15', 480 + 24 + 6 + 39],
    ['2026-03-07 14:00-23:45', 480 + 216 + 21 + 60 + 96], // sixth day, and hours 51 to 59 of the week
    ['2026-03-08 10:00-13:00', 240, { dayType: 'TRAVEL', pauseMinutes: null }], // holiday in Berlin, no matter
    ['2026-03-09', 240, { dayType: 'OFF' }],
    ['2026-03-28 20:00-06:45', 480 + 84], // the clocks go forward at two: 7 hours of night
    ['2026-03-29 20:00-02:45', 480 + 144 + 57], // Sunday, 6 hours
  ]

  it.each(['Europe/Berlin', 'America/Los_Angeles', 'Pacific/Auckland'])('is priced alike in %s', (zone) => {
    vi.stubEnv('TZ', zone)
    // Made within each run: computed days are remembered by project object, so a shared one could
    // hand back prices from the previous zone.
    const project = sheet({ conditions: { holidayState: 'DE-BE' } })
    const entries = month.map(([text, , fields]) => day(text, fields))
    expect(payOf(entries, project)).toEqual(month.map(([, amount]) => amount))
  })
})

// Only the typed time keeps date and engagement, and so takes the short way that swaps one day in
// its group. The other three changes must make the groups be built anew, since a day moves between
// weeks or sheets, or leaves them.
it.each<[string, Partial<TimeEntry>]>([
  ['a typed time', { wrapTime: '22:00' }],
  ['another date', { date: '2026-02-20' }],
  ['another engagement', { timesheetProjectId: 'other' }],
  ['a deleted day', { deleted: true }],
])('computes the same after %s as from the start', (_, fields) => {
  const projects = [sheet(), sheet({ id: 'other', rate: { amount: 300 } })]
  const entries = [10, 11, 12, 13].map((date) => day(`2026-02-${date} 08:00-20:00`))
  // Fills what is remembered. The next call must get the same array of projects, or the groups
  // would be built from scratch and the short way would go untested.
  computeProjectEntries(projects, entries)
  const changed = entries.map((entry, index) => (index === 1 ? { ...entry, ...fields } : entry))
  const after = computeProjectEntries(projects, changed)
  // The clones are new objects, for which nothing is remembered, so this side is computed in full.
  // The comparison after it makes sure that the change had an effect at all.
  expect(after).toEqual(computeProjectEntries(structuredClone(projects), structuredClone(changed)))
  expect(after).not.toEqual(computeProjectEntries(projects, entries))
})

describe('rules', () => {
  it('of breaks', () => {
    // The two breaks overlap and come in the wrong order; they count as one from 12:00 to 13:30,
    // and the unreadable one is dropped. That leaves 240 minutes of work before and 270 after.
    const breaks = collectBreaks({
      breaks: [
        { startTime: '12:30', endTime: '13:30' },
        { startTime: '12:00', endTime: '13:00' },
        { startTime: 'x', endTime: '' },
      ],
    })
    expect(workSegmentsBetweenBreaks('08:00', '18:00', breaks)).toEqual([240, 270])
    // The break is long enough, but 14:30 is 6.5 hours after the call and the limit is 6. At 13:30
    // it is 5.5.
    expect(isBreakRequired('08:00', 45, 9, 6, { breakStart: '14:30' })).toBe(true)
    expect(isBreakRequired('08:00', 45, 9, 6, { breakStart: '13:30' })).toBe(false)
    // The second stretch of 400 minutes is above the limit of 360, but this rule looks only at the
    // first.
    expect(isBreakRequired('08:00', 45, 9, 6, { workSegments: [300, 400], segmentRule: 'first' })).toBe(false)
    const [timed] = compute([
      day('2026-02-11 08:00-18:00', {
        pauseMinutes: null,
        breaks: [{ startTime: '14:30', endTime: '15:00' }],
      }),
    ])
    expect([timed?.netHours, timed?.hasMealPenalty]).toEqual([9.5, true])
  })

  it('of rest', () => {
    expect(checkRestPeriod('23:00', '08:00', '2026-02-09', '2026-02-10')).toEqual({
      violation: true,
      restHours: 9,
    })
    // A wrap earlier than the call of its own day belongs to the next date. The rest thus runs
    // from 02:00 to 14:00 on the 10th; without the call it would seem to be 36 hours.
    expect(checkRestPeriod('02:00', '14:00', '2026-02-09', '2026-02-10', 11, '20:00')).toEqual({
      violation: false,
      restHours: 12,
    })
    expect(checkRestPeriod('', '08:00', '2026-02-09', '2026-02-10').restHours).toBeNull()
  })

  it('of nights', () => {
    // The result is in hours: the window from 22:00 to 06:00 has 8, and a wrap at 23:30 leaves 1.5
    // of them.
    expect(nightMinutesOverlap('22:00', '06:00')).toBe(8)
    expect(nightMinutesOverlap('20:00', '23:30')).toBe(1.5)
    // From 14:00 to 01:45 with a break of 45 minutes are 11 hours. The one above 10 is the last of
    // the day and lies wholly in the night.
    expect(nightOvertimeHours('14:00', '01:45', undefined, 10, 45, 1)).toBe(1)
    // This season runs over the turn of the year, so its first month is greater than its last. 1
    // March is the first day after it and falls back to 22:00.
    const winter = { fromMonth: 11, fromDay: 1, toMonth: 2, toDay: 28, start: '20:00', end: '06:00' }
    const startOn = (date: string) => pickNightWindow(undefined, [winter], date).start
    expect(['2026-01-15', '2026-11-30', '2026-03-01'].map(startOn)).toEqual(['20:00', '20:00', '22:00'])
  })

  it('of overtime', () => {
    const band = (afterHours: number, upToHours: number | null) => ({
      afterHours,
      upToHours,
      surchargePercent: 25,
    })
    // The bands are given out of order, yet the message numbers them by their hours: tier 1 is the
    // one from 10 to 11.
    expect(validateOvertimeTiers([band(12, null), band(10, 11)]).errors).toEqual([
      'Gap between tier 1 and 2: 11h to 12h is uncovered',
    ])
    expect(validateOvertimeTiers([band(10, null), band(11, 12)]).errors[0]).toMatch(
      /unbounded .* overlaps tier 2/,
    )
  })

  it('of the columns for overtime', () => {
    // Weekly overtime goes into the third column, apart from the two daily tiers. What remains as
    // plain work is 12 - 2 - 2.5 = 7.5.
    const surcharges = { dailyOT: [{ hours: 1 }, { hours: 1 }], weeklyOT: [{ hours: 2.5 }] }
    expect(splitOvertimeHours({ netHours: 12, surcharges })).toEqual({
      workHours: 7.5,
      overtime1: 1,
      overtime2: 1,
      overtime3: 2.5,
    })
  })

  it('of holidays, journeys and cancellations', () => {
    const agreement = { id: 'a', holidayOvertimePercent: 150, holidayNightOvertimePercent: 200 }
    // The hours are split so that none is paid twice: 8 plain ones at 100 % make 80, one of
    // overtime by day at 150 % makes 15, and one that is both overtime and night at 200 % makes
    // 20.
    expect(holidaySurchargeAmount(10, 2, 3, 10, 100, agreement, 1)).toBe(80 + 15 + 20)
    // A fee of 250 % is capped at 200. The tier reaches from 0 to 3 days and so fills two of the
    // fields, while seven days get 0. With no tiers at all the result is null, not a set of zeros.
    expect(mapNoticeFeeTiers([{ minDays: 0, maxDays: 3, feePercent: 250 }])).toMatchObject({
      sameDay: 200,
      threeDays: 200,
      sevenDays: 0,
    })
    expect(mapNoticeFeeTiers([])).toBeNull()
  })
})
