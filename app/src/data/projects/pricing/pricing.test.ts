import { expect, it } from 'vitest'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import type { GearItem, Project, ProviderAssignment } from '@/types'
import { projectRentalDays, providerPricingSummary } from '..'

const period = (start: string, end: string) => ({ start, end })

it.each([
  [{ rental_start_date: '2026-02-27', rental_end_date: '2026-03-02' }, 4],
  [{ rental_start_date: '2026-03-02', rental_end_date: '2026-03-01' }, 5],
  [{}, 5],
  [{ shootSchedule: undefined }, 1],
])('charges for the days of %j', (given, days) => {
  const shootingPeriods = [
    period('2026-03-28', '2026-03-30'),
    period('2026-04-02', ''),
    period('2026-04-04', ''),
  ]
  const shootSchedule = { prepPeriods: [], shootingPeriods, returnDays: [] }
  expect(projectRentalDays({ shootSchedule, ...given })).toBe(days)
})

const row = (
  id: string,
  more: Partial<GearItem> = {},
  ...providers: Partial<ProviderAssignment>[]
): GearItem => ({
  id,
  name: id,
  quantity: 1,
  providerAssignments: providers.map((one, index) => ({ id: `${id}${index}`, type: 'owned_user', ...one })),
  ...more,
})
const inSet = { _gearSetId: 's', _gearSetName: 'Focus kit', _gearSetPricePerDay: 150 }

it('prices gear by its providers, sets as one, and hides what nobody gave a price', () => {
  const ownedGear = [{ id: 'g', list_price_per_day: 40 }, { id: 'free' }] as OwnedGearItem[]
  const items = [
    row('Monitor', { quantity: 2 }, { ownedGearItemId: 'g' }),
    row('Cart', {}, { ownedGearItemId: 'free' }),
    row('Lens', { quantity: 3 }, { type: 'rental', rentalHouseIds: ['h'], customRate: 100 }),
    row('Late lamp', {}, { type: 'shared_connected_crew', ownerUid: 'mira', customRate: 60, agreedDays: 6 }),
    row('Their own camera', {}, { type: 'client', deviceLibraryItemId: 'd' }),
    row('Gone', { status: 'canceled' }, { ownedGearItemId: 'g' }),
    row('Motor', inSet, {}),
    row('Hand unit', inSet, {}),
  ]
  const extra = { id: 't', name: 'Crane day', dateMode: 'specific' as const, specificDates: ['2026-03-02'] }
  const project = {
    id: 'p',
    name: 'Kaltes Ufer',
    rental_start_date: '2026-03-01',
    rental_end_date: '2026-03-05',
    categories: [{ id: 'c', name: 'Camera', items }],
    temporaryGear: [{ ...extra, items: [row('Second monitor', {}, { ownedGearItemId: 'g' })] }],
  } as Project
  const summary = providerPricingSummary(project, { ownedGear, uid: 'me' }).map(({ isOwn, lineItems }) => [
    isOwn,
    lineItems.map(({ item, pricing, hasPrice }) => [item.name, hasPrice && pricing.finalPrice]),
  ])
  expect(summary).toEqual([
    [
      true,
      [
        ['Focus kit', 750],
        ['Monitor', 400],
        ['Cart', false],
        ['Second monitor', 40],
      ],
    ],
    [false, [['Lens', 500]]],
    [false, [['Late lamp', 360]]],
  ])
  // A house supplies the hand unit this time: the set has no price of its own then.
  items[5] = row('Hand unit', inSet, { type: 'rental', rentalHouseIds: ['h'], customRate: 20 })
  const names = providerPricingSummary(project, { ownedGear, uid: 'me' }).flatMap(({ lineItems }) =>
    lineItems.map(({ item }) => item.name),
  )
  expect(names).not.toContain('Focus kit')
})

it('charges for all days of gear that a series keeps for more than a year', () => {
  const booked = { dateMode: 'range' as const, startDate: '2026-03-01', endDate: '2027-04-04' }
  const items = [row('Crane', {}, { type: 'rental', rentalHouseIds: ['h'], customRate: 100 })]
  const project: Project = {
    id: 'p',
    name: '',
    categories: [],
    temporaryGear: [{ id: 't', name: '', ...booked, items }],
  }
  expect(providerPricingSummary(project, {})[0]?.lineItems[0]?.pricing).toMatchObject({
    rentalDays: 400,
    finalPrice: 40_000,
  })
})
