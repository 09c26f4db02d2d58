/*
 * Checks the figures on rental spend, sub-rental income and own gear against sums that can be
 * worked out by hand. `periods`, `rental` and `projectWith` build the smallest projects that the
 * functions accept, and `productions` and `subRentals` are shared by several tests, so a change to
 * them moves expected values in more than one place. Functions that depend on today get a fixed
 * `now` where they take one. The first block runs in three time zones, because days are counted on
 * local calendars.
 */
import { afterEach, describe, expect, it } from 'vitest'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import type { RentalTransaction } from '@/data/records/rentalTransactions'
import type { Project } from '@/types'
import {
  buildAnalyticsCsv,
  buildGearProjectIndex,
  chargeByTerms,
  chooseRentals,
  computeEarnings,
  computeGearUtilization,
  computeOwnGearROI,
  computeRentalSpendOverview,
  countGearProjects,
  countMonthlyGearUse,
  countProjectRentalDays,
  earnedWith,
  estimateRentalSpend,
  getGearProjects,
  getNetRevenue,
  getRentalSpendByCategory,
  getRentalSpendByPeriod,
  getSubRentalSummary,
  getTopRentalHouses,
  incomeWithoutItem,
  listOrdersOfHouse,
  listUpcomingRentals,
  type RentalChoice,
  rateProviderReliability,
  rentalChoicesOf,
  tryGear,
} from '.'

const periods = (...days: [start: string, end: string][]) => ({
  shootSchedule: {
    prepPeriods: [],
    shootingPeriods: days.map(([start, end]) => ({ start, end })),
    returnDays: [],
  },
})
const rental = (rental_start_date: string, rental_end_date: string) => ({
  rental_start_date,
  rental_end_date,
})

/** A project whose gear comes from these houses, by name or "id:", or from these own items. */
function projectWith(
  id: string,
  fields: Partial<Project>,
  supplies: [house: string, rate: number][] = [],
): Project {
  // The quantity of 3 is there to show that `customRate` is the price of the whole line: a rate of
  // 100 over 4 days is expected as 400, not 1200.
  const items = supplies.map(([house, customRate], index) => ({
    id: `${index}`,
    name: '',
    quantity: 3,
    providerAssignments: [
      house.startsWith('own:')
        ? { id: 'a', type: 'owned_user', ownedGearItemId: house.slice(4) }
        : house.startsWith('id:')
          ? { id: 'a', type: 'rental', rentalHouseIds: [house.slice(3)], customRate }
          : { id: 'a', type: 'rental', _sourceLabel: house, customRate },
    ],
  }))
  // `fields` comes last so that a test can replace any default, such as the name with an empty
  // one.
  return { id, name: id, categories: [{ id: 'c', name: '', items }], temporaryGear: [], ...fields }
}

describe.each(['Europe/Berlin', 'America/Los_Angeles', 'Pacific/Auckland'])('rentals in %s', (zone) => {
  const original = process.env.TZ
  // Assigning undefined to a variable in `process.env` would store the text "undefined", so a zone
  // that was not set before has to be deleted.
  afterEach(() => {
    if (original === undefined) delete process.env.TZ
    else process.env.TZ = original
  })

  // The October range spans the end of summer time in Berlin and the September one its start in
  // Auckland, where a day has 25 or 23 hours; dividing milliseconds by 24 hours would miscount. In
  // the fourth case the rental dates are reversed, so the shoot counts instead: from its first
  // day, the 10th, to its last, the 20th, are 11 days with the gap included.
  it.each([
    [rental('2026-05-01', '2026-05-03'), 3],
    [rental('2026-10-24', '2026-10-26'), 3],
    [rental('2026-09-26', '2026-09-28'), 3],
    [
      { ...rental('2026-05-03', '2026-05-01'), ...periods(['2026-05-10', '2026-05-11'], ['2026-05-20', '']) },
      11,
    ],
    [{}, 0],
  ])('last as many days as %o says', (fields, days) => {
    process.env.TZ = zone
    expect(countProjectRentalDays(fields as Project)).toBe(days)
  })

  // 1 May 2026 is a Friday. With a multiplier of 1 a weekend costs one day, so Friday to Monday is
  // 1 + 1 + 1 = 3, and a lone Saturday is 1 as well. The whole of May has 21 weekdays and 5
  // weekends, which makes 26; without the 31st it is still 26, but the discount is gone. A project
  // without dates is charged for one day, although `countProjectRentalDays` gives 0 for it.
  it.each([
    ['from Friday to Monday', rental('2026-05-01', '2026-05-04'), 3, 0],
    ['on a Saturday alone', rental('2026-05-02', '2026-05-02'), 1, 0],
    ['for a day less than a month', rental('2026-05-01', '2026-05-30'), 26, 0],
    ['for a month', rental('2026-05-01', '2026-05-31'), 26, 20],
    ['for the days of the shoot', periods(['2026-05-01', '2026-05-04']), 3, 0],
    ['without a period', {}, 1, 0],
  ])('are charged by the terms of their house %s', (_, fields, days, discount) => {
    process.env.TZ = zone
    const terms = { weekend_rate_multiplier: 1, monthly_discount_percent: 20 }
    expect(chargeByTerms(fields as Project, terms)).toEqual({ days, discount })
  })

  it('begin tomorrow at the earliest, whatever the hour', () => {
    process.env.TZ = zone
    // Today, the first day on which a rental counts, the last of the 30 days, and the day after
    // that. Summer time begins in Berlin on 29 March, so the range also crosses a short day.
    const projects = ['2026-03-28', '2026-03-29', '2026-04-27', '2026-04-28'].map((day) =>
      projectWith(day, rental(day, day), [['Kranich', 10]]),
    )
    // Half past midnight and half past eleven at night have to give the same result: `daysUntil`
    // counts dates, not spans of 24 hours.
    for (const hour of [0, 23]) {
      const upcoming = listUpcomingRentals(projects, 30, new Date(2026, 2, 28, hour, 30))
      expect(upcoming.map(({ id, daysUntil }) => [id, daysUntil])).toEqual([
        ['2026-03-29', 1],
        ['2026-04-27', 30],
      ])
    }
  })
})

/**
 * "film" lasts 4 days at 155.55 a day, one line of it without a house, which makes 622.2. "advert"
 * has no rental dates and takes its 2 days from the shoot: 1400.2. "old" is archived and "idea"
 * rents nothing, so neither may show up in a sum or a count.
 */
const productions = [
  projectWith('film', rental('2026-04-01', '2026-04-04'), [
    ['Kranich', 100],
    ['Kranich', 50],
    ['', 5.55],
  ]),
  projectWith('advert', periods(['2026-05-05', '2026-05-06']), [['id:halde', 700.1]]),
  projectWith('old', { ...rental('2026-04-01', '2026-04-01'), archived: true }, [['Kranich', 9999]]),
  projectWith('idea', {}),
]

it('sums what projects spend on rented gear', () => {
  expect(computeRentalSpendOverview(productions)).toEqual({
    totalSpend: expect.closeTo(2022.4, 8),
    rentalCount: 2,
    averageSpend: expect.closeTo(1011.2, 8),
    averageDuration: 3,
    totalDays: 6,
  })
  const between = (startDate?: string, endDate?: string) =>
    computeRentalSpendOverview(productions, { startDate, endDate }).rentalCount
  // A project belongs to a range by its start: "film" runs until 4 April but is left out from 2
  // April on. The end of the range is inclusive, so a project that starts on that very day counts.
  expect([between('2026-04-02'), between(undefined, '2026-04-01'), between('2026-06-01')]).toEqual([1, 1, 0])
  // Here `count` is the number of lines, not of projects: both lines of Kranich are in "film". The
  // line without a house is part of the total above but has no place in this list.
  expect(getTopRentalHouses(productions, 5, [{ id: 'halde', name: 'Halde' }])).toEqual([
    { name: 'Halde', spend: 1400.2, count: 1 },
    { name: 'Kranich', spend: 600, count: 2 },
  ])
  expect(getTopRentalHouses(productions, 1)).toHaveLength(1)
  // Months without spending are kept with zeros, so that a chart has no gaps. March is listed
  // though the range touches just its last day.
  expect(getRentalSpendByPeriod(productions, '2026-03-31', '2026-05-05')).toEqual([
    { month: '2026-03', spend: 0, count: 0 },
    { month: '2026-04', spend: expect.closeTo(622.2, 8), count: 1 },
    { month: '2026-05', spend: 1400.2, count: 1 },
  ])
})

it('counts rental houses by their terms, as the budget does', () => {
  const terms = { weekend_rate_multiplier: 1.5, monthly_discount_percent: 10 }
  const houses = [{ id: 'h', name: 'Kranich', custom_pricing_rules: terms }]
  // May has 21 weekdays and 5 weekends at 1.5, so 28.5 days at 100 are 2850, and 2565 after the
  // discount of 10 percent. Halde has no terms and costs 1 for each of the 31 days. Together that
  // is 2596, on which all these functions have to agree.
  const film = projectWith('film', rental('2026-05-01', '2026-05-31'), [
    ['id:h', 100],
    ['Halde', 1],
  ])
  const now = new Date(2026, 3, 20)
  expect([
    computeRentalSpendOverview([film], {}, houses).totalSpend,
    ...getTopRentalHouses([film], 5, houses).map(({ spend }) => spend),
    ...listUpcomingRentals([film], 30, now, houses).map(({ spend }) => spend),
    ...getRentalSpendByPeriod([film], '2026-05-01', '2026-05-31', houses).map(({ spend }) => spend),
    getNetRevenue([film], [], houses).totalSpend,
  ]).toEqual([2596, 2565, 31, 2596, 2596, 2596])
})

const subRentals: RentalTransaction[] = [
  { id: '1', status: 'active', start_date: '2026-04-10', end_date: '2026-04-20', total_amount: 500 },
  { id: '2', status: 'cancelled', total_amount: 999, final_total: 999 },
  { id: '3', status: 'active', linked_project_id: 'film', end_date: '2026-04-20', total_amount: 999 },
  {
    id: '4',
    status: 'completed',
    revenue: 80,
    created_at: '2026-02-01',
    final_total: 1000,
    amount_paid: 1200,
  },
  { id: '5', status: 'invoiced', final_total: 119, amount_paid: 19 },
]

it('counts sub-rentals to others as income, and an active one through its last day', () => {
  const at = (day: number) => getSubRentalSummary(subRentals, new Date(2026, 3, day, 18))
  // Rentals 1 and 3 are both active through the 20th, but 3 is linked to a project and does not
  // count. Outstanding is 119 - 19 = 100 from the invoiced one; the 200 paid too much on number 4
  // must not be set off against it.
  expect(at(20)).toEqual({
    totalIncome: 500,
    activeRentals: 1,
    outstandingPayments: 100,
    totalTransactions: 4,
  })
  expect(at(21).activeRentals).toBe(0)
  const inFrancs = { ...subRentals[0], id: 'francs', currency: 'CHF' }
  const taxed = { ...subRentals[0], id: '1', subtotal: 500, tax_amount: 95, total_amount: 595 }
  // Income is 500 + 80. The tax of 95 stays out, the rental in francs is not added to sums in
  // another currency, and the `revenue` of 80 goes before the `final_total` of 1000. Number 4 has
  // no start date and therefore lands in February, by `created_at`.
  expect(getNetRevenue(productions.slice(0, 1), [taxed, ...subRentals.slice(1), inFrancs])).toEqual({
    totalSpend: 622.2,
    totalIncome: 580,
    netRevenue: -42.2,
    byMonth: [
      { month: '2026-02', spend: 0, income: 80, net: 80 },
      { month: '2026-04', spend: 622.2, income: 500, net: -122.2 },
    ],
  })
})

it('rates rental houses by their punctuality', () => {
  // Just the 2 is a delay: on time, unknown and a day early all pass as punctual. That is 3 of 4
  // orders, so 75 percent, or 3.75 of 5 stars, rounded to 3.8.
  const orders = [0, undefined, -1, 2].map((deliveryLateDays) => ({
    rentalHouseId: 'k',
    totalCost: 10,
    deliveryLateDays,
  }))
  // Orders may name their house and sum as `providerId` and `amount`, too. A house that is not in
  // the list goes by its id, and an order without a house is dropped.
  expect(
    rateProviderReliability(
      [...orders, { providerId: 'h', amount: 5 }, { amount: 1 }],
      [{ id: 'k', name: 'Kranich' }],
    ),
  ).toEqual([
    { id: 'h', name: 'h', orders: 1, reliability: 100, avgSpend: 5, rating: 5 },
    { id: 'k', name: 'Kranich', orders: 4, reliability: 75, avgSpend: 10, rating: 3.8 },
  ])
})

it('counts the orders of a house whose pickup has passed', () => {
  const order = (id: string, pickupAt: string, house = 'id:k') =>
    projectWith(id, { providerPickupAppointments: { k: { pickupAt } } }, [[house, 100]])
  // No time is handed in here, so the year 2999 stands for a pickup that is still to come. The
  // third order has passed but belongs to another house.
  const all = [
    order('a', '2026-01-02T09:00'),
    order('b', '2999-01-02T09:00'),
    order('c', '2026-01-02', 'id:h'),
  ]
  // The delay is looked up under "project:" and the project's id. The cost is 100 because a
  // project without dates is charged for one day.
  expect(listOrdersOfHouse({ id: 'k', name: 'Kranich', late_days: { 'project:a': 2 } }, all)).toEqual([
    { rentalHouseId: 'k', totalCost: 100, deliveryLateDays: 2 },
  ])
})

it('writes the figures for a spreadsheet, also when there are none', () => {
  const lines = buildAnalyticsCsv({ topHouses: [{ name: 'Kranich, Berlin', spend: 1.5, count: 2 }] }).split(
    '\n',
  )
  expect(lines).toContain('House,Spend,Count')
  expect(lines).toContain('"Kranich, Berlin",1.5,2')
  // Without figures the headings still have to be there, so the number of lines is fixed.
  expect(buildAnalyticsCsv({}).split('\n')).toHaveLength(12)
  // German spreadsheets read a comma as the decimal sign, so the fields are parted by semicolons
  // and 1,5 needs no quotes.
  expect(buildAnalyticsCsv({ overview: { totalSpend: 1.5 } }, 'de')).toContain('Total Spend;1,5\n')
})

it('knows which live projects use an owned item', () => {
  // The item is on two lines of each project, which must still count as one use.
  const use = (id: string, fields: Partial<Project> = {}) =>
    projectWith(id, fields, [
      ['own:g', 0],
      ['own:g', 0],
    ])
  const canceled = use('canceled')
  // `projectWith` gives its items no status, so it is set afterwards.
  for (const item of canceled.categories.flatMap(({ items }) => items)) item.status = 'canceled'
  const index = buildGearProjectIndex([
    canceled,
    use('a'),
    use('b', { name: '' }),
    use('c', { archived: true }),
    use('d', { trashed: true }),
  ])
  expect(getGearProjects('g', index)).toEqual({ projectIds: ['a', 'b'], projectNames: ['a', 'Untitled'] })
  expect([countGearProjects('g', index), countGearProjects('x', index)]).toEqual([2, 0])
})

it('counts in which of the last six months projects with an item began', () => {
  const begun = (id: string, start: string, fields: Partial<Project> = {}) =>
    projectWith(id, { ...periods([start, '']), ...fields }, [['own:g', 0]])
  const use = countMonthlyGearUse(
    [
      begun('now', '2026-05-31'),
      begun('too', '2026-05-01'),
      begun('first', '2025-12-01'),
      begun('before', '2025-11-30'),
      begun('later', '2026-06-01'),
      begun('archived', '2026-05-01', { archived: true }),
      begun('undated', ''),
    ],
    '2026-05-11',
  )
  // The six places run from December 2025 to May 2026, the oldest first. May has 2, as whole
  // months count and a start on the 31st is in, though today is the 11th. 30 November and 1 June
  // fall just outside.
  expect([...use]).toEqual([['g', [1, 0, 0, 0, 0, 2]]])
})

describe('own gear', () => {
  const now = new Date(2026, 4, 11, 12)
  const event = (event_type: string, start_date: string, end_date?: string) => ({
    id: start_date,
    owned_gear_id: 'g',
    event_type,
    start_date,
    end_date,
    revenue: 10.05,
  })

  it('is in use on days of rentals, projects and maintenance, each once', () => {
    const sources = {
      timelineEvents: [
        event('rental_out', '2026-04-29', '2026-05-02'),
        event('maintenance', '2026-05-02', '2026-05-03'),
        event('purchase', '2026-05-05', '2026-05-09'),
      ],
      projects: [projectWith('p', periods(['2026-05-03', '']), [['own:g', 0]])],
      rentalTransactions: [
        { id: 'linked', linked_project_id: 'p', owned_gear_id: 'g', start_date: '2026-05-06' },
        { id: 'off', status: 'cancelled' as const, owned_gear_id: 'g', start_date: '2026-05-06' },
      ],
    }
    // The window runs from the purchase on 1 May to today, 11 days. Rental, maintenance and
    // project cover the 1st to the 3rd, with the 2nd claimed twice but counted once: 3 / 11 is
    // 27.27 percent. The purchase event adds neither days nor its 10.05, and the linked and the
    // cancelled transaction add nothing. `sourceBreakdown` has the full lengths instead, 4 + 2
    // days for the timeline, without cutting them to the window or removing overlaps.
    expect(computeGearUtilization('g', sources, { purchaseDate: '2026-05-01' }, now)).toEqual({
      usedDays: 3,
      totalDays: 11,
      utilizationRate: 27.27,
      totalRevenue: 20.1,
      totalCost: 0,
      periodCount: 3,
      sourceBreakdown: { timeline: 6, subrental: 0, project: 1 },
    })
    // With no purchase date and no use there is no window, and the rate has to be 0 rather than
    // the NaN of 0 / 0.
    expect(computeGearUtilization('other', sources, {}, now)).toMatchObject({
      totalDays: 0,
      utilizationRate: 0,
    })
  })

  it('earns its share of a sub-rental, and says when it has paid for itself', () => {
    const gear = (id: string, purchase_price: number, quantity = 1) =>
      ({ id, name: id, purchase_price, quantity, purchase_date: '2026-05-02' }) as OwnedGearItem
    // The lines come to 300 + 2 × 50 + 100 = 500 a day, or 1000 for two days. Camera gets 600 and
    // lens 200; the assistant's 200 belong to no item. Where there are lines, they go before
    // `owned_gear_id`, or the camera would get the whole 1000.
    const rentalTransactions: RentalTransaction[] = [
      {
        id: 'r',
        start_date: '2026-05-02',
        end_date: '2026-05-03',
        total_amount: 1000,
        owned_gear_id: 'camera', // Its only item, until somebody added lines.
        items: [
          { id: '1', gear_id: 'camera', price: 300, quantity: 1 },
          { id: '2', gear_id: 'lens', price: 50, quantity: 2 },
          { id: '3', name: 'Assistant', price: 100 },
        ],
      },
    ]
    const items = [gear('lens', 500, 2), gear('camera', 600), gear('', 0)]
    const { portfolio, classification } = computeOwnGearROI(items, { rentalTransactions }, now)
    // The lens cost 2 × 500 and has earned 200 in the 10 days since its purchase, so 20 a day; the
    // missing 800 take 40 more days. What earns nothing never gets there, hence infinity.
    expect(portfolio.items).toMatchObject([
      { name: 'camera', totalRevenue: 600, totalCost: 600, roi: 0, hasBrokenEven: true, totalDaysRented: 2 },
      { name: 'lens', totalRevenue: 200, totalCost: 1000, roi: -80, breakEvenDays: 40 },
      { name: 'Unknown', roi: 0, breakEvenDays: Number.POSITIVE_INFINITY },
    ])
    // The average takes each item alike: 2 of 10 days for camera and lens, none for the third, so
    // (20 + 20 + 0) / 3.
    expect(portfolio.totals).toEqual({
      totalInvested: 1600,
      totalRevenue: 800,
      overallROI: -50,
      avgUtilization: 13.33,
    })
    expect(Object.values(classification).map(({ length }) => length)).toEqual([1, 1, 1])
    expect(computeOwnGearROI([], {}).portfolio.totals.overallROI).toBe(0)

    const event = { id: 'e', owned_gear_id: 'camera', event_type: 'rental_out', revenue: 50.5 } as const
    // The event lies before the purchase date and is still counted. Each step holds the sum so
    // far, in order of date: 50.5, then 50.5 + 600.
    const timelineEvents = [{ ...event, start_date: '2026-04-01', end_date: '2026-04-02' }]
    const { price, steps } = computeEarnings(gear('camera', 600), { rentalTransactions, timelineEvents }, now)
    expect([price, ...steps.map(({ earned }) => earned)]).toEqual([600, 50.5, 650.5])
  })
})

it('narrows what rentals cost to a year, a house and a category', () => {
  const rented = (id: string, house: string, customRate: number) => ({
    id,
    name: id,
    quantity: 1,
    providerAssignments: [{ id, type: 'rental', rentalHouseIds: [house], customRate }],
  })
  const project = (id: string, day: string): Project => ({
    id,
    name: id,
    rental_start_date: day,
    rental_end_date: day,
    temporaryGear: [{ id: 't', name: 'Crane day', items: [rented('crane', 'h', 500)] }],
    categories: [
      { id: 'c', name: 'Camera', items: [rented('body', 'k', 300), rented('zoom', 'h', 50)] },
      { id: 'l', name: 'Lenses', items: [rented('lens', 'k', 100)] },
    ],
  })
  const houses = [
    { id: 'k', name: 'Kranich' },
    { id: 'h', name: 'Halde' },
  ]
  const projects = [project('spring', '2026-03-01'), project('winter', '2025-12-01')]
  // Each project costs 500 + 300 + 50 + 100 = 950. Kranich has 400 of that in each, so 800 over
  // both years, and a choice of several things has to meet all of them at once.
  const spendOf = (choice: RentalChoice) =>
    computeRentalSpendOverview(chooseRentals(projects, choice, houses), {}, houses).totalSpend
  expect(
    [{}, { year: '2026' }, { house: 'Kranich' }, { year: '2025', house: 'Kranich', category: 'Lenses' }].map(
      spendOf,
    ),
  ).toEqual([1900, 950, 800, 100])
  // Years are listed with the newest first, the names by alphabet. A list of temporary gear counts
  // as a category under its own name.
  expect(rentalChoicesOf(projects, houses)).toEqual({
    years: ['2026', '2025'],
    houses: ['Halde', 'Kranich'],
    categories: ['Camera', 'Crane day', 'Lenses'],
  })
  expect(getRentalSpendByCategory(chooseRentals(projects, { year: '2026' }, houses), houses)).toEqual([
    { name: 'Crane day', spend: 500 },
    { name: 'Camera', spend: 350 },
    { name: 'Lenses', spend: 100 },
  ])
})

it('estimates the next 90 days from the last six months, and never below what is agreed', () => {
  const now = new Date('2027-01-01T08:00')
  const rented = (day: string, rate: number) =>
    projectWith(day, { rental_start_date: day, rental_end_date: day }, [['Kranich', rate]])
  // The first rental lies one day before the six months that end with today, so its 9000 must not
  // show up in the estimate.
  const past = [rented('2026-06-30', 9000), rented('2026-09-03', 300), rented('2026-12-31', 100)]
  expect(estimateRentalSpend(past, undefined, now)).toEqual({ low: 100, high: 300, agreed: 0 })
  const agreed = [...past, rented('2027-03-01', 200), rented('2027-06-01', 5000)]
  // The 200 for March are within 90 days and lift the lower bound from 100 to 200. The 5000 for
  // June are too far off to count.
  expect(estimateRentalSpend(agreed, undefined, now)).toEqual({ low: 200, high: 300, agreed: 200 })
  // Without a rental in the last six months there is nothing to estimate from, which is null and
  // not a range of zeros.
  expect(estimateRentalSpend(past.slice(0, 1), undefined, now)).toBeNull()
  // What began earlier in this month, or begins today, belongs to the last six months, too.
  const first = [rented('2027-01-05', 400), rented('2027-01-28', 50)]
  expect(estimateRentalSpend(first, undefined, new Date('2027-01-28T08:00'))).toMatchObject({ high: 450 })
})

it('says for a try what own gear comes to without an item, or with another', () => {
  const item = (id: string, totalCost: number, totalRevenue: number) => ({
    id,
    totalCost,
    totalRevenue,
    incomeADay: totalRevenue / 100,
  })
  const lens = item('lens', 1000, 500)
  const idle = item('idle', 3000, 0)
  // The figures are compared by position: invested, earned, return in percent, days until all is
  // paid off, and days until the added item has paid for itself. Another order of the keys in the
  // result would break this test.
  const figuresOf = (trial: Parameters<typeof tryGear>[2]) =>
    Object.values(tryGear([lens, idle], { invested: 4000, earned: 500 }, trial))
  // Without the idle item 500 of 1000 are still to be earned, at 5 a day in 100 days.
  expect(figuresOf({ leftOut: idle })).toEqual([1000, 500, -50, 100, null])
  expect(figuresOf({ leftOut: lens })).toEqual([3000, 0, -100, Number.POSITIVE_INFINITY, null])
  // The new item brings the income to 10 a day for the missing 4000, so 400 days; alone it needs
  // 500 / 5 = 100.
  expect(figuresOf({ added: { price: 500, incomeADay: 5 } })).toEqual([4500, 500, -88.89, 400, 100])
})

it('knows what was earned with things that are no own item', () => {
  const rental = {
    id: 'r',
    start_date: '2026-02-01',
    total_amount: 900,
    items: [
      { id: 'a', gear_id: 'camera', price: 800 },
      { id: 'b', name: 'Bag', price: 100 },
    ],
  }
  expect(incomeWithoutItem([rental], new Set(['camera']))).toBe(100)
  // Tax of 171 is on top of the same 900. Shares are taken from the sum before tax, so bag and
  // camera keep their 100 and 800.
  const taxed = { ...rental, subtotal: 900, tax_amount: 171, total_amount: 1071 }
  expect(incomeWithoutItem([taxed], new Set(['camera']))).toBe(100)
  expect(computeGearUtilization('camera', { rentalTransactions: [taxed] }).totalRevenue).toBe(800)
})

it('prices a sub-rental by its lines where its sum is missing, or that of neither device', () => {
  const line = { id: 'l', gear_id: 'camera', price: 50 }
  const rental = { id: 'r', start_date: '2026-02-01', end_date: '2026-02-02', tax_rate: 19, items: [line] }
  // No sum is given, so the line counts with 50 for each of two days. In the next case the stated
  // 70 gives way to the lines because of `priced_as`, while a `revenue` of 70 is taken as it is.
  expect(earnedWith(rental, 'camera')).toBe(100)
  expect(earnedWith({ ...rental, subtotal: 70, total_amount: 83.3, priced_as: 'x' }, 'camera')).toBe(100)
  expect(earnedWith({ ...rental, revenue: 70 }, 'camera')).toBe(70)
})

it.each([
  ['draft', 0],
  ['requested', 0],
  ['quoted', 0],
  ['confirmed', 900],
  ['returned', 900],
] as const)('counts a sub-rental once somebody has accepted it: %s', (status, earned) => {
  const line = { id: 'l', gear_id: 'camera', price: 900 }
  const rentalTransactions = [
    { id: 'r', status, start_date: '2026-02-01', end_date: '2026-02-01', total_amount: 900, items: [line] },
  ]
  const { totalRevenue, usedDays } = computeGearUtilization('camera', { rentalTransactions })
  // Before it is confirmed, a rental brings neither income nor days in use.
  expect([totalRevenue, usedDays]).toEqual([earned, earned ? 1 : 0])
  // With no own items at all, the camera's line is foreign too, so the whole sum is expected here.
  expect(incomeWithoutItem(rentalTransactions, new Set())).toBe(earned)
})
