/*
 * Checks the figures that the budget draws from other records: catering, vehicles, sub-rentals,
 * people, insurance, and travel with other expenses. Most cases hand small literal records to one
 * function and compare its result with sums that can be worked out by hand. Most expectations use
 * toMatchObject, so fields that a case doesn't name may change freely, but arrays must still have
 * the listed length, which is how the cases prove that a row was left out. Dates are fixed, and
 * where the present moment matters it is passed in as `now`.
 */
import { describe, expect, it } from 'vitest'
import { addressBookOf } from '@/data/contacts'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import type { TemporaryCrewMember } from '@/types'
import {
  computeCateringPlan,
  computeCrewAutoSource,
  computeInsuranceCost,
  computeSubRentalAutoSource,
  computeTempCrewAutoSource,
  computeVehicleAutoSource,
  countTempCrewDays,
  ownedInsuranceCost,
  prorateOwnedGearPolicies,
  rollupTravelExpenses,
} from '.'

const people = (count: number) => Array.from({ length: count }, (_, index) => ({ id: `${index}` }))

// Columns: the calculation's settings, the people and days expected, and the total. Null or absent
// settings fall back to the automatic figures, 4 + 2 = 6 people and 5 rental days, so 30 × 6 × 5 =
// 900. A zero is an answer of its own and must not fall back. In the last row null gives 6 people
// but 3 days are set: 12.5 × 6 × 3 = 225.
it.each([
  [{ rate: 30 }, 6, 5, 900],
  [{ rate: 30, people: 0 }, 0, 5, 0],
  [{ rate: 12.5, people: null, days: 3 }, 6, 3, 225],
])('reckons the catering of %o', (cateringCalc, count, days, total) => {
  // The automatic figures are expected in each case, also where a setting overrides them.
  expect(
    computeCateringPlan({ cateringCalc, crew: people(4), temporaryCrew: people(2), rentalDays: 5 }),
  ).toMatchObject({ people: count, days, total, autoPeople: 6, autoDays: 5 })
})

it('tells the caterer what the crew does not eat, from their contacts where a row says nothing', () => {
  // Mia's row carries its own diet, while the second row has nothing but a link to a contact that
  // has since been merged.
  const crew = [
    { id: '1', name: 'Mia', dietary: { diets: ['vegan'] } },
    { id: '2', contactId: 'old' },
  ]
  // The link has to be followed from "old" to "k". Reading the merged contact itself would yield
  // halal, and vegan would be counted once instead of twice.
  const contacts = addressBookOf([
    { id: 'old', name: 'Ivo', dietary: { diets: ['halal'] }, merged: true, mergedInto: 'k' },
    { id: 'k', name: 'Ivo', dietary: { diets: ['vegan'], allergies: ['sesame'] } },
  ])
  const { diets, allergies } = computeCateringPlan({ crew, contacts }).dietBreakdown
  expect([diets, allergies]).toMatchObject([[{ key: 'vegan', count: 2 }], [{ key: 'sesame', count: 1 }]])
})

it('adds vehicles by the day to the distance, and plans with the estimate', () => {
  // The first car has days of its own, 80 × 2 = 160. The second has none and takes the 5 rental
  // days, 50 × 5 = 250; it also lacks a type, hence the label "Vehicle". The third costs nothing
  // and gets no line.
  const cars = [
    { id: '1', type: 'Van', dailyRate: 80, days: 2 },
    { id: '2', dailyRate: 50, days: null },
    { id: '3', type: 'Own car', dailyRate: 0 },
  ]
  const plan = (chargeBasis: 'estimate' | 'actual') =>
    computeVehicleAutoSource({
      cars,
      rentalDays: 5,
      transportCalc: { mode: 'km', km: 200, ratePerKm: 0.3, chargeBasis },
      actualKm: 250,
    })
  // 160 + 250 + 200 km × 0.3 = 470.
  expect(plan('estimate')).toMatchObject({
    total: 470,
    subItems: [
      { label: 'Van · 2d', value: 160 },
      { label: 'Vehicle · 5d', value: 250 },
      { label: '200 km', value: 60 },
    ],
    km: { estimateCost: 60, actualCost: 75, chargedCost: 60 },
  })
  // Charging by the actual distance changes chargedCost to 250 × 0.3 = 75, yet the plan's total
  // stays at 470 because it keeps the 60 of the estimate.
  expect(plan('actual')).toMatchObject({ total: 470, km: { chargedCost: 75 } })
  // Without a mode the distance isn't reckoned, even when kilometres and a rate are filled in.
  expect(computeVehicleAutoSource({ cars, transportCalc: { km: 9, ratePerKm: 9 } }).km).toBeNull()
})

it('counts the sub-rentals of this project alone, net', () => {
  const linked = { linked_project_id: 'p' }
  // Three rows count: a subtotal as it stands, 119 − 19 = 100 where there is just a gross amount
  // with its tax, and 20 × 2 = 40 from the items where no amount was stored. A stored subtotal of
  // zero, a cancelled or deleted row and one of another project add nothing.
  const rentalTransactions = [
    { id: '1', ...linked, name: 'Dolly', subtotal: 100.1 },
    { id: '2', ...linked, renter_name: 'Kranich', total_amount: 119, tax_amount: 19 },
    { id: '3', ...linked, subtotal: 0 },
    { id: '4', ...linked, status: 'cancelled' as const, subtotal: 9 },
    { id: '5', ...linked, deleted: true, subtotal: 9 },
    { id: '6', linked_project_id: 'q', subtotal: 9 },
    { id: '7', ...linked, name: 'Never priced', items: [{ id: 'a', price: 20, quantity: 2 }] },
  ]
  expect(computeSubRentalAutoSource({ rentalTransactions, projectId: 'p' })).toEqual({
    total: 240.1,
    subItems: [
      { label: 'Dolly', value: 100.1 },
      { label: 'Kranich', value: 100 },
      { label: 'Never priced', value: 40 },
    ],
  })
  // With no project there is nothing to match, so the total is zero and not the sum of all rows.
  expect(computeSubRentalAutoSource({ rentalTransactions }).total).toBe(0)
})

describe('people', () => {
  // The 7 passed in below is the fallback. A range includes both ends, here across the night on
  // which European clocks go forward, which must not cost a day. A reversed range, an empty list
  // of dates or no mode at all yields the fallback, and a blank date in a list is skipped.
  it.each<[Partial<TemporaryCrewMember>, number]>([
    [{ dateMode: 'range', startDate: '2026-03-28', endDate: '2026-03-30' }, 3],
    [{ dateMode: 'range', startDate: '2026-03-03', endDate: '2026-03-01' }, 7],
    [{ dateMode: 'specific', specificDates: ['2026-03-01', '', '2026-03-05'] }, 2],
    [{ dateMode: 'specific', specificDates: [] }, 7],
    [{}, 7],
  ])('booked for %o', (member, days) => {
    expect(countTempCrewDays({ id: 'm', ...member }, 7)).toBe(days)
  })

  it('cost their day rates; own work has a sum of its own', () => {
    // One ordinary member, one whose work is the owner's own and who has neither name nor role,
    // and one without a day rate, who gets no item.
    const crew = [
      { id: '1', name: 'Mia', role: 'DoP', dayRate: 450.55 },
      { id: '2', dayRate: 100, ownLabour: true },
      { id: '3', name: 'Guest' },
    ]
    // 450.55 × 3 = 1351.65 is external; 100 × 3 = 300 is kept out of that sum.
    expect(computeCrewAutoSource({ crew, rentalDays: 3 })).toMatchObject({
      items: [
        { label: 'Mia (DoP)', value: 1351.65 },
        { label: 'Crew (Member)', isOwnLabour: true },
      ],
      externalTotal: 1351.65,
      ownLabourTotal: 300,
    })
    // The same rows as temporary crew: the mark for own labour makes no difference here, so both
    // rates land in the one total, 450.55 + 100.
    expect(computeTempCrewAutoSource({ temporaryCrew: crew, rentalDays: 1 })).toMatchObject({
      items: [{ label: 'Mia (DoP) · 1d' }, { label: 'Crew (Temp) · 1d' }],
      total: 550.55,
    })
  })
})

describe('insurance', () => {
  // The 300 passed in below is the base when a row names none: 2 % of it is 6. A flat cost wins
  // over a percentage that is also filled in, and a base without a percentage costs nothing.
  it.each([
    [{ insuranceMode: 'flat', insuranceCost: 80, insurancePercent: 5 }, 80],
    [{ insurancePercent: 2, insuranceBase: 'purchase', purchaseCost: 10_000 }, 200],
    [{ insurancePercent: 2, insuranceBase: 'custom', insuredValue: 500 }, 10],
    [{ insurancePercent: 2 }, 6],
    [{ insuranceBase: 'purchase', purchaseCost: 10_000 }, 0],
  ] as const)('of %o', (row, cost) => {
    expect(computeInsuranceCost(row, 300)).toBe(cost)
  })

  it('takes its share of each policy once, through its last day', () => {
    // The policy number has spaces around it on purpose: the result must show it trimmed.
    const item = (id: string, provider: string, annual_premium: number, expiry_date: string | null = null) =>
      ({
        id,
        insurance_policies: [{ id, provider, policy_number: ' N1 ', annual_premium, expiry_date }],
      }) as unknown as OwnedGearItem
    // "a" and "b" hold the same policy, though the provider is spelled in different case. "c" runs
    // out on the day of `now`, "d" the day before, and "unused" isn't assigned to the project.
    const ownedGear = [
      item('a', 'Kranich', 365),
      item('b', 'KRANICH', 730),
      item('c', 'Halde', 365, '2026-06-10'),
      item('d', 'Halde', 9999, '2026-06-09'),
      item('unused', 'Other', 9999),
    ]
    const providerAssignments = ['a', 'b', 'c', 'd'].map((id) => ({
      id,
      type: 'owned_user',
      ownedGearItemId: id,
    }))
    const categories = [
      { id: 'k', name: '', items: [{ id: 'i', name: '', quantity: 1, providerAssignments }] },
    ]
    // Half past eleven at night on the last day of "c": a policy has to hold until that day is
    // over.
    const now = new Date(2026, 5, 10, 23, 30)
    // The shared policy counts once with a premium of 730, not 365 + 730: 730 × 10 / 365 = 20.
    // Policy "c" adds 365 × 10 / 365 = 10.
    expect(prorateOwnedGearPolicies({ ownedGear, categories, shootDays: 10, now })).toMatchObject({
      total: 30,
      policies: [
        { provider: 'Kranich', policyNumber: 'N1', annualPremium: 730, amount: 20, itemCount: 2 },
        { provider: 'Halde', amount: 10, itemCount: 1 },
      ],
    })
    expect(prorateOwnedGearPolicies({ ownedGear, categories, shootDays: 0, now }).policies).toEqual([])
  })

  it('takes the share of gear that comes for some days by these days', () => {
    // A premium of 3650 makes each day cost 10, so the amounts below show the days directly.
    const policy = (provider: string, id: string) => ({
      id,
      insurance_policies: [{ id, provider, policy_number: '1', annual_premium: 3650 }],
    })
    const ownedGear = [policy('Kranich', 'crane'), policy('Kranich', 'dolly'), policy('Halde', 'camera')]
    const list = (id: string, ...specificDates: string[]) => ({
      id,
      name: '',
      items: [{ id, name: '', quantity: 1, _ownedGearId: id }],
      ...(specificDates.length && { dateMode: 'specific' as const, specificDates }),
    })
    // The camera is in an undated list as well as a dated one, and the undated list claims the
    // whole shoot. Crane and dolly share a policy and both come on 3 March, which must count once.
    const categories = [
      list('camera'),
      list('camera', '2026-03-02'),
      list('crane', '2026-03-02', '2026-03-03'),
      list('dolly', '2026-03-03', '2026-03-06'),
    ]
    const { policies } = prorateOwnedGearPolicies({
      ownedGear: ownedGear as unknown as OwnedGearItem[],
      categories,
      shootDays: 10,
    })
    // The crane and dolly's days unite to 2, 3 and 6 March: 3 × 10 = 30. The camera pays for all
    // 10 shoot days, 100, and has no day count of its own.
    expect(policies).toMatchObject([
      { provider: 'Kranich', amount: 30, days: 3 },
      { provider: 'Halde', amount: 100, days: undefined },
    ])
  })

  it('of own gear is a share of its prices, except where a policy pays its share', () => {
    const providerAssignments = ['insured', 'bare'].map((id) => ({
      id,
      type: 'owned_user',
      ownedGearItemId: id,
      quantity: 1,
    }))
    // The period includes both ends, which makes four days.
    const project = {
      id: 'p',
      name: '',
      temporaryGear: [],
      categories: [{ id: 'k', name: '', items: [{ id: 'i', name: '', quantity: 2, providerAssignments }] }],
      shootSchedule: {
        prepPeriods: [],
        shootingPeriods: [{ start: '2026-03-01', end: '2026-03-04' }],
        returnDays: [],
      },
    }
    const gear = ['insured', 'bare'].map((id) => ({ id, list_price_per_day: 50 }))
    const withRate = (owned: { enabled: boolean; ratePercent: number | null }) => ({
      ...project,
      settings: { insuranceSettings: { owned } },
    })
    const cost = (owned: { enabled: boolean; ratePercent: number | null }) =>
      ownedInsuranceCost(withRate(owned), gear, new Set(['insured']))
    // Only "bare" is charged: 50 × 4 days × 5 % = 10. Charging "insured" too, whose id is in the
    // set of gear with a policy, would give 20.
    expect(cost({ enabled: true, ratePercent: 5 })).toBe(10)
    expect(cost({ enabled: false, ratePercent: 5 })).toBe(0)
    expect(cost({ enabled: true, ratePercent: null })).toBe(0)
  })
})

it('adds per diems to trips and keeps other expenses apart, without paying a meal twice', () => {
  const linked = { linkedProjectId: 'p' }
  // Three entries of 28 each, of which one counts: "x" belongs to a deleted timesheet and "francs"
  // to one kept in another currency.
  const sheets = {
    timesheetProjects: [
      { id: 's', ...linked },
      { id: 'x', ...linked, deleted: true },
      { id: 'francs', ...linked, rate: { currency: 'CHF' } },
    ],
    timeEntries: ['s', 'x', 'francs'].map((timesheetProjectId) => ({
      id: timesheetProjectId,
      timesheetProjectId,
      date: '2026-01-01',
      perDiem: 28,
    })),
  }
  // A trip of 48 that already contains a meal allowance of 28.
  const trip = { computedBreakdown: { verpflegungspauschale: 28, uebernachtungspauschale: 20, total: 48 } }
  // A euro amount of zero gives way to the original amount of 40. The yen expense has no euro
  // amount, and its 90,000 must not be taken for euros. Deleted and unlinked expenses drop out.
  const expenses = [
    { id: '1', ...linked, kind: 'travel' as const, amountEur: 120 },
    { id: '2', ...linked, amountEur: 0, amountOriginal: 40 },
    { id: '3', ...linked, amountEur: 5, deleted: true },
    { id: '4', amountEur: 5 },
    { id: 'tokyo', ...linked, amountOriginal: 90_000, currencyOriginal: 'JPY' },
  ]
  const rollup = (more: object[] = []) =>
    rollupTravelExpenses({ projectId: 'p', expenses: [...expenses, ...more] as never, ...sheets })
  // Travel is 120 plus the per diem of 28.
  expect(rollup()).toEqual({ travel: 148, expenses: 40, perDiemTotal: 28 })
  // The trip adds 48 − 28 = 20 to the 148, because the per diem has already paid for the meals.
  expect(rollup([{ id: '5', ...linked, kind: 'travel', amountEur: 48, travel: trip }]).travel).toBe(168)
})
