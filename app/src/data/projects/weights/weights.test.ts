/*
 * Checks the sums of gear weights, the load of vehicles and the totals for customs on small
 * hand-made projects. Each case builds its gear with `row`, wraps it in one category with
 * `project`, and compares only the fields that matter, except for the customs totals, which must
 * match in full.
 */
import { expect, it } from 'vitest'
import type { GearItem, Project } from '@/types'
import {
  computeDeclaredTotals,
  computeGearWeightSummary,
  computeVehicleLoad,
  computeWeightCoverage,
} from '../index'

/**
 * 4000 grams, which the summary has to count as 4 kg.
 */
const devices = [{ id: 'd-head', name: 'Head', attributes: [{ id: 'a', name: 'weight_g', value: 4000 }] }]
const row = (id: string, quantity: number, more: Partial<GearItem> = {}): GearItem => ({
  id,
  name: id,
  quantity,
  ...more,
})
const project = (items: GearItem[], more: Partial<Project> = {}) =>
  ({
    id: 'p',
    name: 'P',
    temporaryGear: [],
    categories: [{ id: 'c', name: 'Grip', items }],
    ...more,
  }) as Project

// The plates weigh 3 × 2.5 = 7.5 kg and the head 4 kg from its device, 11.5 in all. Four of six
// units have a weight, which rounds to 67 percent. The lines with quantity 0 and with status
// "canceled" would add 99 kg each if they were counted.
it('weighs lines by their own weight, else by that of their device, and names what is unknown', () => {
  const list = project([
    row('plate', 3, { weight_kg: 2.5 }),
    row('head', 1, { deviceLibraryItemId: 'd-head' }),
    row('bag', 2),
    row('none', 0, { weight_kg: 99 }),
    row('canceled', 1, { weight_kg: 99, status: 'canceled' }),
  ])
  expect(computeGearWeightSummary(list, devices as never)).toMatchObject({
    total: 11.5,
    perCategory: [{ name: 'Grip', weightKg: 11.5 }],
    heaviest: [{ name: 'plate', lineTotal: 7.5 }, { name: 'head' }],
    coverage: 67,
    totalUnits: 6,
    missingHeaviest: [{ name: 'bag', quantity: 2, categoryName: 'Grip' }],
  })
  expect(computeWeightCoverage(list, devices as never)).toMatchObject({
    unweighedItems: 2,
    categories: [{ items: [{ id: 'bag' }] }],
  })
})

// The load is 5 × 100 = 500 kg in each case, so a payload of 380 is exceeded by 120. In the last
// case the class gives 900 and the typed payload 100, and both cars get ids by their position.
it.each([
  [
    'no known payload',
    [{ id: 'a', type: 'Unimog' }],
    { hasKnownPayload: false, remainingKg: 0, overloaded: false },
  ],
  ['exactly full', [{ id: 'a', payloadKg: 500 }], { overloaded: false, remainingKg: 0, utilization: 1 }],
  ['too heavy', [{ id: 'a', payloadKg: 380 }], { overloaded: true, overloadedBy: 120 }],
  [
    'the payload of the class',
    [{ type: 'Minibus' }, { id: '', type: 'Minibus', payloadKg: 100 }],
    {
      fleetPayloadKg: 1000,
      cars: [
        { id: 'car-0', isOverride: false },
        { id: 'car-1', isOverride: true },
      ],
    },
  ],
])('compares the load with the vehicles: %s', (_, cars, load) => {
  const list = project([row('crate', 5, { weight_kg: 100 })], {
    projectRequirements: { transportation: { cars: cars as never } },
  })
  expect(computeVehicleLoad(list, [])).toMatchObject(load)
})

// `quantity_total` goes before `quantity`, so four lenses make 4000 euros and 6 kg. The tape has
// no usable quantity and counts as one unit of 5 euros. An excluded id without a line, like
// "gone", changes nothing.
it('declares units, values and weights of what travels', () => {
  const list = project(
    [
      row('lens', 2, { quantity_total: 4, replacement_value: 1000, weight_kg: 1.5 }),
      row('tape', Number.NaN, { replacement_value: 5 }),
      row('home', 1, { replacement_value: 9999, weight_kg: 50 }),
    ],
    { logistics: { excludedItemIds: ['home', 'gone'] } as never },
  )
  expect(computeDeclaredTotals(list, [])).toEqual({
    totalDeclaredValue: 4005,
    totalWeightKg: 6,
    itemCount: 5,
  })
})
