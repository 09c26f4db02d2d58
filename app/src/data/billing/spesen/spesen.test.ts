/*
 * Runs trips through the whole chain, from timesheet entries and settings to the input, the
 * breakdown and the booked expense, and compares the amounts in euros. Small builders make a day,
 * a trip and its input, so that a case states just what differs from a trip of three days within
 * Germany. Further cases check when a trip is proposed or ended, which place comes next and which
 * rates a place abroad gets. Rates follow the dates in the trips, and direct lookups name the card
 * of 2026, so that the sums do not move with the current year.
 */
import { describe, expect, it } from 'vitest'
import type { TimeEntry } from '@/data/records/timeEntries'
import {
  answerNights,
  buildSpesenInput,
  calculateSpesen,
  createSpesenTrip,
  endOfReturn,
  evaluateTripHomeProximity,
  lookupPerDiemRates,
  matchForeignRateLocation,
  materializeAsExpense,
  nextStop,
  nextTripPrompt,
  normalizeSpesenSettings,
  placesOf,
  planPerDiemFill,
  recheckTravelExpense,
  type SpesenTrip,
  tripOfExpense,
  withStops,
} from '..'
import { foreignCardOf } from './rateCards'

const home = { lat: 53.55, lng: 10, label: 'Hamburg', address: '' }
const settings = normalizeSpesenSettings({ enabled: true, useLocation: true, homeBase: home })
/**
 * The date is also the id, so a result that names an entry shows at once which day it means.
 */
const travelDay = (date: string, more: Partial<TimeEntry> = {}): TimeEntry => ({
  id: date,
  timesheetProjectId: 't',
  date,
  dayType: 'TRAVEL',
  callTime: '07:30',
  ...more,
})
/**
 * Starts on the 9th at 07:30 and ends on the 11th at 18:00, which makes two nights. Many sums
 * below rest on these times.
 */
const tripOf = (fields: Partial<SpesenTrip> = {}): SpesenTrip => ({
  ...createSpesenTrip({ entry: travelDay('2026-02-09'), settings, nowIso: '' }),
  status: 'ended',
  endDate: '2026-02-11',
  ...fields,
})
const localNow = { date: '2026-02-10', time: '20:00' }
const inputOf = (trip: SpesenTrip, entries: TimeEntry[] = []) =>
  buildSpesenInput({ trip, entries, settings, localNow })

describe('a trip', () => {
  const meals = (breakfast: boolean, lunch = false, dinner = false) => ({ breakfast, lunch, dinner })

  // The breakfast after each night takes off 0.2 * 28 = 5.6, which gives 28 - 5.6 = 22.4 and 14 -
  // 5.6 = 8.4. Two nights add 2 * 20 = 40, a bill adds its 190.50. Breakfast and lunch on the last
  // day would take off 16.8, but no more than its 14 can go. A single day needs more than 8 hours:
  // 07:30 to 15:30 is exactly 8 and pays nothing. An end before the start must still give one day,
  // which calculateSpesen alone would not list.
  it.each<[string, Partial<SpesenTrip>, number[], number]>([
    ['over two nights', {}, [14, 22.4, 8.4], 44.8],
    ['with lodging', { lodgingMode: 'pauschale' }, [14, 22.4, 8.4], 84.8],
    ['with a hotel bill', { lodgingMode: 'actual', lodgingActual: 190.5 }, [14, 22.4, 8.4], 235.3],
    [
      'whose hotel bill is booked',
      { lodgingMode: 'actual', lodgingActual: 190.5, lodgingExpenseId: 'x' },
      [14, 22.4, 8.4],
      44.8,
    ],
    [
      'with all meals provided',
      { mealOverrides: { '2026-02-10': meals(true, true, true), '2026-02-11': meals(true, true) } },
      [14, 0, 0],
      14,
    ],
    ['of one long day', { endDate: '2026-02-09', endTime: '15:31' }, [14], 14],
    ['of one short day', { endDate: '2026-02-09', endTime: '15:30' }, [0], 0],
    ['that ends before it begins', { endDate: '2026-02-01' }, [0], 0],
  ])('%s pays its days', (_, fields, days, total) => {
    const breakdown = calculateSpesen(inputOf(tripOf(fields)))
    expect(breakdown.details.map(({ dayAmount }) => dayAmount)).toEqual(days)
    expect(breakdown.total).toBe(total)
  })

  // From 17:00 to 05:00 there are 7 and 5 hours: together more than 8, so the first day gets the
  // 14. From 20:00 to 06:00 it is 4 and 6, and the last day gets it. Two hours in all pay nothing,
  // and 10 on either side pay both days. With a bed, or from 08:00 to 09:00, which is 25 hours,
  // the usual rule holds and the second day loses its breakfast.
  it.each<[string, string, Partial<SpesenTrip>, number[]]>([
    ['17:00', '05:00', {}, [14, 0]],
    ['20:00', '06:00', {}, [0, 14]],
    ['23:00', '01:00', {}, [0, 0]],
    ['14:00', '10:00', {}, [14, 14]],
    ['17:00', '05:00', { hasWorkedNight: false }, [14, 8.4]],
    ['17:00', '05:00', { lodgingMode: 'pauschale' }, [14, 8.4]],
    ['08:00', '09:00', {}, [14, 8.4]],
  ])(
    'of one night from %s to %s pays the hours of both days together, unless there was a bed: %o',
    (startTime, endTime, more, days) => {
      const trip = tripOf({ startTime, endTime, endDate: '2026-02-10', ...more })
      const input = inputOf(trip)
      expect(calculateSpesen(input).details.map(({ dayAmount }) => dayAmount)).toEqual(days)
      // Trips of before say nothing of it, and keep their sums.
      const { travel } = materializeAsExpense(input, calculateSpesen(input), { currentUid: 'u' })
      expect(recheckTravelExpense(travel ?? {}).state).toBe('match')
    },
  )

  it('has no breakfast of a hotel once its night was worked, also where other meals were chosen', () => {
    const night = { startTime: '20:00', endTime: '06:00', endDate: '2026-02-10', hasWorkedNight: false }
    // The chosen meals differ from what a night would give by itself, so the test sees whether
    // dinner and the refused lunch survive both answers.
    const slept = tripOf({ ...night, mealOverrides: { '2026-02-10': meals(true, false, true) } })
    const worked = { ...slept, ...answerNights(slept, 'worked') }
    expect(inputOf(worked).mealsProvided[1]).toMatchObject(meals(false, false, true))
    // Back to a bed, the breakfast has to return as well. The answer 'worked' must therefore not
    // remove it for good.
    const corrected = { ...worked, ...answerNights(worked, 'pauschale', true) }
    expect(inputOf(corrected).mealsProvided[1]).toMatchObject(meals(true, false, true))
  })

  // A trip booked within one day never had a night to answer for, so moving its end to 05:00
  // proposes a worked one. The other was booked over a night without a word about work, which
  // counts as slept and has to stay so.
  it.each([
    ['2026-02-09T18:00:00Z', [14, 0]],
    ['2026-02-10T06:00:00Z', [14, 8.4]],
  ])(
    'proposes a worked night once a trip that ended at %s becomes one, and keeps an answer',
    (endAt, days) => {
      const booked = tripOfExpense('t', { startAt: '2026-02-09T17:00:00Z', endAt })
      const input = inputOf({ ...booked, endDate: '2026-02-10', endTime: '05:00' })
      expect(calculateSpesen(input).details.map(({ dayAmount }) => dayAmount)).toEqual(days)
    },
  )

  it.each([
    ['17:00', '05:00', [2.8, 0]],
    ['20:00', '06:00', [0, 2.8]],
  ])('of one night from %s to %s takes off what it ate on set, not the next night', (call, wrap, paid) => {
    const night = (date: string, cateringDeduction: number) =>
      travelDay(date, { callTime: call, cateringDeduction })
    const trip = tripOf({ startTime: call, endTime: wrap, endDate: '2026-02-10' })
    const daysOf = (entries: TimeEntry[]) =>
      calculateSpesen(inputOf(trip, entries)).details.map(({ dayAmount }) => dayAmount)
    // The catering of the entry on the 9th belongs to the whole night, whichever day gets the
    // money: one meal of 0.4 * 28 = 11.2 leaves 14 - 11.2 = 2.8.
    expect(daysOf([night('2026-02-09', 5), night('2026-02-10', 0)])).toEqual(paid)
    // Catering on the 10th belongs to the night that starts then, so the paid day keeps its full
    // 14. A day without pay stays at 0.
    expect(daysOf([night('2026-02-09', 0), night('2026-02-10', 5)])).toEqual(paid.map((sum) => sum && 14))
  })

  it('leaves the evening after a worked night to the next trip', () => {
    const input = inputOf(tripOf({ startTime: '20:00', endTime: '06:00', endDate: '2026-02-10' }))
    const expense = materializeAsExpense(input, calculateSpesen(input), { currentUid: 'me' })
    const ask = (callTime: string) =>
      nextTripPrompt({
        entries: [travelDay('2026-02-09', { callTime: '20:00' }), travelDay('2026-02-10', { callTime })],
        trip: null,
        settings,
        expenses: [expense],
        todayDate: '2026-02-10',
      })
    // The booked trip ended on the 10th at 06:00. A call at 20:00 lies after that and opens a new
    // trip, one at 04:00 still falls within the old one.
    expect(ask('20:00')).toMatchObject({ type: 'open', entry: { date: '2026-02-10' } })
    expect(ask('04:00')).toBeNull()
  })

  it('pays the way home by the last place abroad, also with a stop in Germany', () => {
    const legs = [
      { to: 'Paris', country: 'FR', city: 'Paris', arrivedAt: '2026-02-09T12:00:00Z' },
      { to: 'Köln', country: 'DE', arrivedAt: '2026-02-11T12:00:00Z' },
    ]
    const baseOf = (endDate: string) =>
      calculateSpesen(inputOf(tripOf({ endDate, legs }))).details.map(({ baseRate }) => baseRate)
    // On the 11th Köln is reached on the last day, so Paris still sets the rate: 39 is its partial
    // day and 58 its full one.
    expect(baseOf('2026-02-11')).toEqual([39, 58, 39])
    // With one more day, the 11th is a full day that ends in Germany and pays 28. The last day
    // then pays the German 14, because nobody came from abroad on it.
    expect(baseOf('2026-02-12')).toEqual([39, 58, 28, 14])
  })

  it('takes its start and its meals from the timesheet', () => {
    const startOf = (more: Partial<TimeEntry>) =>
      createSpesenTrip({ entry: travelDay('2026-02-09', more), settings, nowIso: '' }).startTime
    // The start of the journey goes before the call time, and 08:00 stands in where the entry has
    // neither.
    expect([startOf({}), startOf({ travelStart: '06:00' }), startOf({ callTime: '' })]).toEqual([
      '07:30',
      '06:00',
      '08:00',
    ])
    // 11.2 is the share of a lunch, 0.4 * 28. It adds the lunch of the 10th alone, while
    // breakfasts follow from the nights before.
    const catered = travelDay('2026-02-10', { cateringDeduction: 11.2 })
    expect(
      inputOf(tripOf(), [catered]).mealsProvided.map(({ breakfast, lunch }) => [breakfast, lunch]),
    ).toEqual([
      [false, false],
      [true, true],
      [true, false],
    ])
    // An open trip runs until now, even though this one already has an end date on the 11th.
    expect(inputOf(tripOf({ status: 'open' })).endAt).toBe('2026-02-10T20:00:00Z')
  })

  it('goes on to further places, also after its destination was renamed', () => {
    const start = tripOf({ destinationLabel: 'Kiel' })
    const further = { ...start, ...withStops(start, {}, [{ ...nextStop(start), to: 'Husum' }]) }
    // Without a list of stops the existing ones stay, and just the name of the first destination
    // changes. The empty list further down is what removes them.
    const renamed = { ...further, ...withStops(further, { destinationLabel: 'Lübeck' }) }
    expect(placesOf(renamed)).toEqual(['Hamburg', 'Lübeck', 'Husum'])
    // Each leg ends where the next one starts: the arrival in Husum is also the departure from
    // Lübeck, and the last leg lasts until the end of the trip.
    expect(inputOf(renamed).legs).toMatchObject([
      { from: 'Hamburg', to: 'Lübeck', arrivedAt: '2026-02-09T07:30:00Z', leftAt: '2026-02-10T12:00:00Z' },
      { from: 'Lübeck', to: 'Husum', arrivedAt: '2026-02-10T12:00:00Z', leftAt: '2026-02-11T18:00:00Z' },
    ])
    const back = { ...renamed, ...withStops(renamed, {}, []) }
    expect(inputOf(back).legs).toMatchObject([{ from: 'Hamburg', to: 'Lübeck' }])
  })

  it('proposes the next place in the country of the last one, and no earlier', () => {
    const trip = tripOf()
    const on = (arrivedAt: string) =>
      nextStop({ ...trip, ...withStops(trip, {}, [{ to: 'Ribe', country: 'DK', arrivedAt }]) })
    // The proposal is noon of the day after the last arrival. After an arrival on the 11th at
    // 15:00 that noon would lie past the end of the trip, so the arrival itself is proposed.
    expect(nextStop(trip)).toMatchObject({ country: 'DE', arrivedAt: '2026-02-10T12:00:00Z' })
    expect(on('2026-02-10T15:00:00Z')).toMatchObject({ country: 'DK', arrivedAt: '2026-02-11T12:00:00Z' })
    expect(on('2026-02-11T15:00:00Z')).toMatchObject({ arrivedAt: '2026-02-11T15:00:00Z' })
  })

  it('becomes one expense, and fills only days that say nothing yet', () => {
    const input = inputOf(tripOf())
    const breakdown = calculateSpesen(input)
    const expense = materializeAsExpense(input, breakdown, { currentUid: 'me', linkedTimeEntryId: 'e' })
    expect(expense).toMatchObject({ kind: 'travel', amountEur: 44.8, taxRate: 0, occurredAt: '2026-02-11' })
    // The 20 that somebody typed stays, a 0 counts as empty and gets the 22.4 of its day. The 9th
    // has no entry, so nothing is planned for it.
    const entries = [travelDay('2026-02-11', { perDiem: 20 }), travelDay('2026-02-10', { perDiem: 0 })]
    expect(planPerDiemFill({ breakdown, entries, projectId: 't' })).toEqual([
      { entryId: '2026-02-10', date: '2026-02-10', perDiem: 22.4 },
    ])
    const ask = (date: string) =>
      nextTripPrompt({
        entries: [travelDay(date)],
        trip: null,
        settings,
        expenses: [expense],
        todayDate: date,
      })
    expect([ask('2026-02-11'), ask('2026-02-12')?.type]).toEqual([null, 'open'])
  })

  it('asks on the next travel day whether it is over', () => {
    // The entries are out of order and reach past today, so the prompt has to pick the day by its
    // date and not by its place in the list.
    const ask = (trip: SpesenTrip) =>
      nextTripPrompt({
        entries: [travelDay('2026-02-09'), travelDay('2026-02-12'), travelDay('2026-02-11')],
        trip,
        settings,
        expenses: [],
        todayDate: '2026-02-11',
      })
    const open = tripOf({ status: 'open' })
    expect(ask(open)).toMatchObject({ type: 'returnPrompt', date: '2026-02-11' })
    expect(ask({ ...open, returnPromptDismissedDates: ['2026-02-11'] })).toBeNull()
    expect(ask(tripOf())).toBeNull()
  })

  // The third column is the way out on the 9th, the fourth the way back on the 10th. A wrap before
  // the call means the next morning, and a missing wrap gives 18:00. Where both are nights, the
  // trip ends with the first one at 06:00; a way back by day ends it with its own wrap.
  it.each<[string, Partial<TimeEntry>, Partial<TimeEntry>, string]>([
    ['in the evening', {}, { callTime: '10:00', wrapTime: '19:30' }, '2026-02-10 19:30'],
    ['at a time that nobody typed', {}, { callTime: '19:00' }, '2026-02-10 18:00'],
    ['past midnight', {}, { callTime: '14:00', wrapTime: '01:15' }, '2026-02-11 01:15'],
    [
      'in the morning before, where the next night is worked, too',
      { callTime: '20:00', wrapTime: '06:00' },
      { callTime: '19:00', wrapTime: '05:00' },
      '2026-02-10 06:00',
    ],
    [
      'in the evening after a journey by night',
      { callTime: '20:00', wrapTime: '06:00' },
      { callTime: '10:00', wrapTime: '19:30' },
      '2026-02-10 19:30',
    ],
  ])('ends on its way back %s', (_, outward, back, end) => {
    const { date, time } = endOfReturn(travelDay('2026-02-10', back), travelDay('2026-02-09', outward))
    expect(`${date} ${time}`).toBe(end)
  })

  it('ends at home, but not while somebody is still packing', () => {
    // The sample lies about 390 metres from home, within even the smallest radius of 0.5 km. What
    // decides is the time since the start at 07:30: two hours are too early, five are enough.
    const at = (time: string) =>
      evaluateTripHomeProximity({
        trip: tripOf({ status: 'open' }),
        settings,
        sample: { latitude: 53.553, longitude: 10.003 },
        nowIso: new Date(`2026-02-09T${time}`).toISOString(), // what the clocks here show, in any zone
      })
    expect([at('09:30').evaluated, at('12:30').shouldEnd]).toEqual([false, true])
  })
})

it('keeps settings within their bounds', () => {
  const dates = Array.from({ length: 40 }, (_, day) => `day ${day}`)
  // Of the 41 dates one is no string, and 30 may stay. The radius is cut to between 0.5 and 50 km,
  // and 'yes' is not taken for true.
  const read = normalizeSpesenSettings({ enabled: 'yes', homeRadiusKm: 120, suppressedDates: [1, ...dates] })
  expect([read.enabled, read.homeRadiusKm, read.suppressedDates.length]).toEqual([false, 50, 30])
  expect(normalizeSpesenSettings({ homeRadiusKm: 0.1 }).homeRadiusKm).toBe(0.5)
})

// A code may come in small letters and with spaces, a region can lead to its city's rates, and
// English city names become the German ones of the cards. An empty city means the rates of the
// whole country.
it.each([
  [{ countryCode: ' es', city: 'Sitges', state: 'Catalunya' }, 'ES', 'Barcelona', 34],
  [{ countryCode: 'FR', city: 'Paris' }, 'FR', 'Paris', 58],
  [{ countryCode: 'FR', city: 'Nantes' }, 'FR', '', 53],
  [{ countryCode: 'IT', city: 'Milan' }, 'IT', 'Mailand', 42],
  [{ countryCode: 'AT', city: 'Wien' }, 'AT', '', 50],
  [{ countryCode: 'HK', city: 'Kowloon' }, 'HK', '', 83], // as the city in the list of China
  [{ countryCode: 'SO' }, 'SO', '', 63], // in no list: as in Luxembourg
])('finds the rates of %o', (place, country, city, fullDay) => {
  expect(matchForeignRateLocation(place)).toEqual({ country, city, matched: true })
  expect(lookupPerDiemRates(country, city, { foreignRateCard: foreignCardOf(2026) }).fullDay).toBe(fullDay)
})

it('has no rates for a country that there is not', () => {
  // Countries that the letters leave out get rates from another one, so it takes a code outside
  // the list of countries to reach this error.
  expect(() => lookupPerDiemRates('XX', '', { foreignRateCard: foreignCardOf(2026) })).toThrow(
    "calculateSpesen: country 'XX' has no rate in the foreign card (year 2026)",
  )
})

it('pays each day of a trip over New Year by the rates of its own year', () => {
  const trip = tripOf({ startDate: '2025-12-30', endDate: '2026-01-02', country: 'AF', mealOverrides: {} })
  const { details } = calculateSpesen(inputOf(trip))
  // The days of 2025 pay 20 and 30 by the country's own rates. From 1 January it gets Luxembourg's
  // 63, and 42 for the day of departure. Base rates are compared, so meals play no part.
  expect(details.map(({ baseRate }) => baseRate)).toEqual([20, 30, 63, 42]) // Afghanistan is not listed any more
})
