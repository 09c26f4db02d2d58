import { expect, it, onTestFinished } from 'vitest'
import { createCostReader } from '@/data/accounting/overview'
import { rentalSpendOf } from '@/data/analytics'
import { timesheetDays } from '@/data/budget'
import type { InsurancePolicy } from '@/data/insurance'
import type { Expense } from '@/data/records/expenses'
import type { RentalTransaction } from '@/data/records/rentalTransactions'
import type { Translate, TranslatePlural } from '@/i18n'
import { setUserCurrency } from '@/shared/utils/currency'
import type { Project } from '@/types'
import { type BudgetRecords, suggestAmounts } from '.'

const t: Translate = (_key, text = '', variables = {}) =>
  text.replace(/\{(\w+)\}/g, (_, name: string) => String(variables[name]))
const tPlural: TranslatePlural = (key, count, { one, other }, variables) =>
  t(key, count === 1 ? one : other, { count, ...variables })
const nothing: BudgetRecords = {
  rentalTransactions: [],
  ownedGear: [],
  expenses: [],
  costOf: ({ amountEur = 0 }) => amountEur,
  timesheetProjects: [],
  timeEntries: [],
  customAgreements: [],
  rentalHouses: [],
  gearSets: [],
}

const suggestionsOf = (
  project: Partial<Project>,
  records: Partial<BudgetRecords>,
  providers: Parameters<typeof suggestAmounts>[2] = [],
) =>
  suggestAmounts(
    { t, tPlural, format: String },
    { id: 'p', name: '', categories: [], temporaryGear: [], ...project },
    providers,
    { ...nothing, ...records },
  )

/** A Sunday of 400, with 200 on top. */
const sundayWork = {
  timesheetProjects: [
    {
      id: 's',
      linkedProjectId: 'p',
      agreementId: '__none__',
      rate: { amount: 400, type: 'daily' as const },
      customAgreementConfig: { standardDailyHours: 10, overtimeTiersDaily: [], sundaySurchargePercent: 50 },
    },
  ],
  timeEntries: [
    {
      id: 'e',
      timesheetProjectId: 's',
      date: '2026-05-03',
      dayType: 'SHOOT',
      callTime: '09:00',
      wrapTime: '20:00',
      pauseMinutes: 60,
    },
  ],
}

it('proposes a surcharge for its own line, and for the crew as long as it has none', () => {
  const spentOn = (key: string, surcharges?: Record<string, number>) =>
    suggestionsOf({ budget: { ...(surcharges && { surcharges }) } }, sundayWork).get(key)?.actual?.total ?? 0
  const sunday = spentOn('surcharges.sunday', { sunday: 0 })
  expect(sunday).toBeGreaterThan(0)
  expect(spentOn('surcharges.sunday')).toBe(0)
  expect(spentOn('crew')).toBeCloseTo(spentOn('crew', { sunday: 0 }) + sunday, 8)
})

it('proposes bills of people and hotels for their own lines', () => {
  const bill = (vendor: string, amountEur: number, more = {}) => ({
    id: vendor,
    linkedProjectId: 'p',
    kind: 'receipt' as const,
    vendor,
    amountEur,
    ...more,
  })
  const project = {
    crew: [{ id: 'c', name: 'Tilda Arens', contactId: 'tilda' }],
    productionHub: { hotels: [{ id: 'h', name: 'Strandhotel' }] },
  } as Partial<Project>
  const proposed = suggestionsOf(project, {
    expenses: [
      bill('Tilda Arens', 800),
      bill('Tilda Arens Kamera', 100),
      bill('Arens Licht GmbH', 100, { vendorContactId: 'tilda' }),
      bill('Strandhotel', 300),
      bill('Haus Möwe', 150, { categoryId: 'hotels' }),
      bill('Hotel Deichblick', 20),
      bill('Motel One Kiel', 20),
      bill('B&B Hotels', 10),
      bill('Baumarkt', 50),
    ],
    isHotel: ({ categoryId }) => categoryId === 'hotels',
    isFrom: ({ vendorContactId }, { contactId }) => vendorContactId === contactId,
  })
  const totals = ['crew', 'hotel', 'expenses'].map((key) => proposed.get(key)?.actual?.total)
  expect(totals).toEqual([1000, 500, 50])
})

it('proposes what somebody of the crew bills for own gear for the line of that gear', () => {
  const bill = (id: string, amountEur: number, categoryId?: string) =>
    ({
      id,
      linkedProjectId: 'p',
      vendor: 'Ben Aalto',
      amountEur,
      ...(categoryId && { categoryId }),
    }) as Expense
  const ben = { budgetKey: 'shared_ben', name: 'Ben Aalto', color: '', isTemporary: false, isPaid: true }
  const records = {
    expenses: [bill('work', 900), bill('lenses', 160, 'hire')],
    isHire: ({ categoryId }: Expense) => categoryId === 'hire',
  }
  const proposed = suggestionsOf({ crew: [{ id: 'c', name: 'Ben Aalto' }] }, records, [ben])
  expect(['crew', 'shared_ben'].map((key) => proposed.get(key)?.actual?.total)).toEqual([900, 160])

  const house = { ...ben, budgetKey: 'rental_aalto', name: 'Ben Aalto Rental' }
  const ofHouse = { expenses: [{ ...bill('lenses', 160), vendor: house.name }] }
  const proposedToHouse = suggestionsOf({ crew: [{ id: 'c', name: 'Ben Aalto' }] }, ofHouse, [house])
  expect(['crew', 'rental_aalto'].map((key) => proposedToHouse.get(key)?.actual?.total)).toEqual([
    undefined,
    160,
  ])
})

it.each([
  ['was entered before the line was there', { crew: 600 }, 400],
  ['was entered before, and a day was corrected since', { crew: 550 }, 400],
  ['was entered since', { crew: 400 }, undefined],
  ['was typed and knows more than the timesheets', { crew: 5000 }, undefined],
  ['was entered before, but the surcharge was too', { crew: 600, surcharges: { sunday: 150 } }, undefined],
])('takes a surcharge out of a figure of the crew that %s', (_, billingActuals, crew) => {
  const project = { budget: { surcharges: { sunday: 0 } }, billingActuals }
  const { actual, crewWithout } = suggestionsOf(project, sundayWork).get('surcharges.sunday') ?? {}
  expect(actual).toMatchObject({ total: 200 })
  expect(crewWithout).toBe(crew)
})

it('takes overtime and surcharges that have amounts of their own out of what approved weeks pay', () => {
  const { timesheetProjects, timeEntries } = sundayWork
  const longDay = timeEntries.map((entry) => ({ ...entry, wrapTime: '21:00' }))
  const approved = { total: 1000, days: timesheetDays('p', timesheetProjects, longDay, []) }
  const spentOn = (fields: Partial<Project>) => {
    const lines = suggestionsOf(fields, { approved })
    return ['crew', 'overtime', 'surcharges.sunday'].map((key) => lines.get(key)?.actual?.total)
  }
  expect(spentOn({})).toEqual([1000, undefined, undefined])
  expect(spentOn({ billingActuals: { overtime: 30, surcharges: { sunday: 150 } } })).toEqual([740, 40, 220])
  const entered = suggestionsOf({ billingActuals: { crew: 1000 } }, { approved })
  expect(entered.get('overtime')?.crewWithout).toBe(960)
})

it('plans the premium of a set that is insured as a whole and comes along, and no rate for its items', () => {
  const kit = (id: string, annual_premium: number) => ({
    id,
    insurance_export_as_set: true,
    items: [`camera ${id}`, 'battery'].map((owned) => ({ id: owned, owned_gear_id: owned, quantity: 2 })),
    insurance_policies: [{ id, annual_premium, provider: 'Halde', policy_number: id }] as InsurancePolicy[],
  })
  const ownedGear = ['camera A', 'camera B', 'battery'].map((id) => ({
    id,
    quantity: 4,
    list_price_per_day: 50,
  }))
  const items = ['camera B', 'battery'].map((id) => ({
    id,
    name: id,
    quantity: 2,
    providerAssignments: [{ id, type: 'owned_user', ownedGearItemId: id }],
  }))
  const shootingPeriods = [{ start: '2026-03-01', end: '2026-03-10' }]
  const { plan } =
    suggestionsOf(
      {
        categories: [{ id: 'k', name: '', items }],
        shootSchedule: { prepPeriods: [], shootingPeriods, returnDays: [] },
      },
      { ownedGear, gearSets: [kit('A', 7300), kit('B', 365)], insuranceRatePercent: 5 },
    ).get('insurance') ?? {}
  expect(plan?.total).toBe(10)
})

it('pays the crew for the days on which they work, as their contracts do', () => {
  const away = (day: string) => ({ unavailablePeriods: [{ id: day, start: day, end: day }] })
  const suggestions = suggestionsOf(
    {
      shootSchedule: {
        // From Friday to Tuesday: nobody works at the weekend.
        prepPeriods: [{ id: 'p', start: '2027-01-08', end: '2027-01-12' }],
        shootingPeriods: [{ id: 's', start: '2027-01-13', end: '2027-01-15' }],
        returnDays: [],
      },
      excludeWeekendsFromCalendar: true,
      crew: [
        { id: 'mia', name: 'Mia', dayRate: 480, ...away('2027-01-14') },
        { id: 'jon', name: 'Jon', dayRate: 100 },
      ],
      temporaryCrew: [
        {
          id: 'ida',
          name: 'Ida',
          dayRate: 500,
          dateMode: 'specific',
          specificDates: ['2027-01-13', '2027-01-15', '2027-01-18'],
          ...away('2027-01-15'),
        },
      ],
    },
    {},
  )
  expect(suggestions.get('crew')?.plan?.items.map(({ value }) => value)).toEqual([960, 300, 1000])
  expect(suggestions.get('prep')?.plan?.total).toBe(3 * 580)
})

it('plans lump sums as contracts agree on them, and return and travel days at the rates of everybody else', () => {
  const suggestions = suggestionsOf(
    {
      shootSchedule: {
        prepPeriods: [{ id: 'p', start: '2027-01-11', end: '2027-01-11' }],
        shootingPeriods: [{ id: 's', start: '2027-01-12', end: '2027-01-14' }],
        // Nobody is paid twice for the last day of the shoot.
        returnDays: [{ id: 'r', start: '2027-01-14', end: '2027-01-15' }],
      },
      travelDays: [{ id: 't', start: '2027-01-10', end: '2027-01-11' }],
      crew: ['whole', 'daily', 'rate'].map((id) => ({ id, name: id, dayRate: 500 })),
      temporaryCrew: [{ id: 'extra', name: 'extra', dayRate: 300 }],
    },
    {
      agreedSums: new Map([
        ['whole', { amount: 6000, isDaily: false }],
        ['daily', { amount: 450, isDaily: true }],
        ['extra', { amount: 700, isDaily: false }],
      ]),
    },
  )
  expect(suggestions.get('crew')?.plan).toMatchObject({
    total: 3 * 450 + 3 * 500 + 6000 + 700,
    from: '2 day rates, 2 lump sums',
  })
  expect(suggestions.get('prep')?.plan).toMatchObject({
    total: 2 * 450 + 3 * 500,
    from: 'Day rates × 3 days',
  })
})

it('plans sub-rentals in the currency of the budget alone', () => {
  const rental = { id: 'a', linked_project_id: 'p', renter_name: 'Nordufer', subtotal: 100 }
  const rentalTransactions = [rental, { ...rental, id: 'b', currency: 'CHF' }]
  expect(suggestionsOf({}, { rentalTransactions }).get('subrental')?.plan?.total).toBe(100)
})

it('plans nothing for own gear on an own job, whether its client pays for it or nobody', () => {
  const rental = { id: 'a', linked_project_id: 'p', subtotal: 1020 }
  const planFor = (renter: Partial<RentalTransaction>) =>
    suggestionsOf(
      { client: 'Fjordlys Film', productionContactId: 'fjordlys' },
      { rentalTransactions: [{ ...rental, ...renter }] },
    ).get('subrental')?.plan?.total
  expect(planFor({ renter_name: 'Nordufer', contact_id: 'nordufer' })).toBe(1020)
  expect(planFor({ renter_name: '' })).toBeUndefined()
  expect(planFor({ renter_name: 'Jorid Holm', contact_id: 'fjordlys' })).toBeUndefined()
  expect(planFor({ renter_name: 'Fjordlys Film' })).toBeUndefined()
})

it('says what was agreed in other money, and adds none of it up', () => {
  const agreed = { agreedRate: 190, agreedCurrency: 'CHF', agreedDays: 3 }
  const lent = { id: 'a', type: 'shared_connected_crew', _sharedFromUserId: 'mia', ...agreed }
  const items = [{ id: 'i', name: 'Camera', quantity: 1, providerAssignments: [lent] }]
  const mia = { budgetKey: 'shared_mia', name: 'Mia', color: '', isTemporary: false, isPaid: true }
  const suggested = suggestionsOf({ categories: [{ id: 'k', name: '', items }] }, {}, [mia]).get('shared_mia')
  expect(suggested).toEqual({ elsewhere: '570.00\u00a0CHF agreed' })
})

it('says what weeks of the crew pay in other money', () => {
  const elsewhere = [6300, 2100].map((amount) => ({ amount, currency: 'PLN' }))
  const approved = { total: 0, days: [], elsewhere }
  expect(suggestionsOf({}, { approved }).get('crew')).toMatchObject({ elsewhere: '8,400.00\u00a0PLN spent' })
})

it('says what receipts cost in other money than the budget', () => {
  onTestFinished(() => setUserCurrency(null))
  setUserCurrency('CHF')
  const bill = (id: string, amountOriginal: number, currencyOriginal?: string) => ({
    id,
    linkedProjectId: 'p',
    amountOriginal,
    ...(currencyOriginal && { currencyOriginal }),
  })
  const costOf = createCostReader({ currency: 'CHF' })
  const hotel = bill('hotel', 238)
  const spentOn = (expenses: Expense[]) => suggestionsOf({}, { expenses, costOf }).get('expenses')
  expect(spentOn([hotel])).toEqual({ elsewhere: '238.00\u00a0€ spent' })
  expect(spentOn([hotel, bill('train', 45, 'CHF')])?.actual).toMatchObject({
    total: 45,
    from: 'Linked expenses, also drafts, 238.00\u00a0€ spent',
  })
})

it('plans rented gear by the terms of its house', () => {
  const rented = { id: 'a', type: 'rental', rentalHouseIds: ['h'], customRate: 100 }
  const items = [{ id: 'i', name: 'Zoom', quantity: 1, providerAssignments: [rented] }]
  const house = { budgetKey: 'rental_h', name: 'Kranich', color: '', isTemporary: false, isPaid: true }
  const terms = { weekend_rate_multiplier: 1.5, monthly_discount_percent: 10 }
  const { plan } =
    suggestionsOf(
      {
        categories: [{ id: 'k', name: '', items }],
        rental_start_date: '2026-05-01',
        rental_end_date: '2026-05-31',
      },
      { rentalHouses: [{ id: 'h', name: 'Kranich', custom_pricing_rules: terms }] },
      [house],
    ).get('rental_h') ?? {}
  expect(plan).toMatchObject({ total: 2565, from: '1 day rate × 28.5 days, 10% off' })
})

it('pays gear that comes for some days for these, by whatever terms the rest is rented', () => {
  const row = (id: string, customRate: number) => ({
    id,
    name: id,
    quantity: 1,
    providerAssignments: [{ id: `a ${id}`, type: 'rental', rentalHouseIds: ['h'], customRate }],
  })
  const days = { dateMode: 'specific' as const, specificDates: ['2026-05-02', '2026-05-03'] }
  const project = {
    id: 'p',
    name: '',
    categories: [{ id: 'k', name: '', items: [row('Zoom', 100)] }],
    temporaryGear: [
      { id: 'd', name: '', ...days, items: [row('Crane', 400)] },
      { id: 'u', name: '', items: [row('Cart', 10)] },
    ],
    rental_start_date: '2026-05-01',
    rental_end_date: '2026-05-04',
  }
  const houses = [{ id: 'h', name: 'Kranich', custom_pricing_rules: { weekend_rate_multiplier: 1 } }]
  const house = { budgetKey: 'rental_h', name: 'Kranich', color: '', isTemporary: false, isPaid: true }
  const { plan } = suggestionsOf(project, { rentalHouses: houses }, [house]).get('rental_h') ?? {}
  expect(plan).toMatchObject({ total: 1130, from: '2 day rates × 3 days, 1 day rate × 2 days' })
  expect(rentalSpendOf(project, houses)).toBe(1130)
})

it('counts each receipt in one line: of a rental house in its own, of the crew in place of their weeks', () => {
  const house = { budgetKey: 'rental_h', name: 'Kranich', color: '', isTemporary: false, isPaid: true }
  const receipt = (id: string, vendor: string, amountEur: number, coveredWeeks?: string[]) => ({
    id,
    vendor,
    amountEur,
    linkedProjectId: 'p',
    ...(coveredWeeks && { coveredWeeks }),
  })
  const lines = suggestionsOf(
    {},
    {
      expenses: [
        receipt('a', 'Kranich GmbH', 500),
        receipt('b', 'Ida Falk', 1536, ['week']),
        receipt('c', 'Bäcker', 20, []),
      ],
    },
    [house],
  )
  expect(['crew', 'rental_h', 'expenses'].map((key) => lines.get(key)?.actual?.total)).toEqual([
    1536, 500, 20,
  ])
})

it.each([
  ['of the value, by the rate of the project alone', { estimatedValue: 20_000, ratePercent: 2 }, {}, 400],
  ['of the value, without a rate of the project', { estimatedValue: 20_000 }, {}, 0],
  ['of the costs, by the rate for all projects', {}, {}, 50],
  ['of the costs, by its own rate', { ratePercent: 10 }, {}, 100],
  ['not at all, where it is switched off', { enabled: false, ratePercent: 10 }, {}, 0],
  [
    'with the insurance of a house alone, where its line has one',
    { ratePercent: 10 },
    { rental_a: { insuranceMode: 'flat', insuranceCost: 7 } },
    67,
    2,
  ],
  [
    'by its own rate, where the line of a house had an insurance that somebody took out again',
    { ratePercent: 10 },
    { rental_a: { insuranceMode: 'flat', insuranceCost: null, insurancePercent: 3 } },
    100,
  ],
])('insures rented gear %s', (_name, rental, lineInsurance, planned, parts = 0) => {
  const insurance = suggestionsOf(
    {
      budget: { rental_a: 400, rental_b: 600 },
      billingSettings: { lineInsurance } as Project['billingSettings'],
      settings: { insuranceSettings: { rental } } as Project['settings'],
    },
    { insuranceRatePercent: 5 },
    ['a', 'b'].map((id) => ({ budgetKey: `rental_${id}`, name: id })) as never,
  ).get('insurance')
  expect(insurance?.plan?.total ?? 0).toBe(planned)
  // Parts are named only where there are several.
  expect(insurance?.plan?.items ?? []).toHaveLength(parts)
})

it('insures a house by a share of what its gear costs, also before somebody has planned that', () => {
  const rented = { id: 'a', type: 'rental', rentalHouseIds: ['h'], customRate: 60 }
  const items = [{ id: 'i', name: 'Tripod', quantity: 1, providerAssignments: [rented] }]
  const lines = suggestionsOf(
    {
      categories: [{ id: 'c', name: '', items }] as Project['categories'],
      billingSettings: { lineInsurance: { rental_h: { insurancePercent: 10 } } },
      shootSchedule: {
        prepPeriods: [],
        shootingPeriods: [{ id: 's', start: '2026-05-04', end: '2026-05-06' }],
        returnDays: [],
      },
    },
    {},
    [{ budgetKey: 'rental_h', name: 'Kranich', color: '', isTemporary: false, isPaid: true }],
  )
  expect(lines.get('insurance')?.plan?.total).toBe(18)
})
