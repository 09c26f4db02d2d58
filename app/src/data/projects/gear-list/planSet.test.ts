/*
 * Checks what a gear set brings to a list that already holds some of its gear. `planSet` runs once
 * over a set with one member per case, and its plan is compared as id, state and units of the row
 * to add. `rowsBesideSets` and `unitsBesideSet` are checked on how they count units inside and
 * outside a set.
 */
import { expect, it } from 'vitest'
import { planSet, rowsBesideSets, unitsBesideSet } from './planSet'

it('adds of a set only what the list lacks and what can go out', () => {
  const ownedGear = [
    { id: 'new', label: 'Velden 35', condition: 'damaged' as const, list_price_per_day: 50 },
    { id: 'there', label: 'Velden 50' },
    { id: 'rented', label: 'Velden 65' },
    { id: 'partial', label: 'Cine 7', quantity: 3 },
    { id: 'broken', label: 'Velden 85', status: 'maintenance' },
    { id: 'deleted', deleted_at: '2026-01-01' },
  ]
  // 'erased' has no record in the register at all, 'deleted' has one with a deletion date; both
  // must end as 'gone'.
  const members = [...ownedGear.map(({ id }) => id), 'erased']
  // The set wants 3 of 'partial' and the list has 2, so 3 - 2 = 1 is added.
  const items = members.map((id) => ({ id, owned_gear_id: id, quantity: id === 'partial' ? 3 : 1 }))
  const own = (id: string) => ({ id: 'a', type: 'owned_user', ownedGearItemId: id })
  const plan = planSet(
    { id: 'gs', pricing_mode: 'sum', items },
    {
      ownedGear,
      makeId: () => 'row',
      colorFor: () => '',
      ownedSourceLabel: 'Owned',
      categories: [
        {
          id: 'c',
          name: '',
          items: [
            { id: '1', name: '', quantity: 1, providerAssignments: [own('there')] },
            { id: '2', name: '', quantity: 2, providerAssignments: [own('partial')] },
            {
              id: '4',
              name: '',
              quantity: 1,
              _ownedGearId: 'rented',
              providerAssignments: [{ id: 'r', type: 'rental' }],
            },
            { id: '3', name: '', quantity: 1, status: 'canceled', providerAssignments: [own('new')] },
          ],
        },
      ],
    },
  )
  // 'new' stands only on a canceled row, which doesn't count. 'rented' counts as there although a
  // rental supplies it, because the row keeps its `_ownedGearId`.
  expect(plan.map(({ id, state, row }) => [id, state, row?.quantity])).toEqual([
    ['new', 'new', 1],
    ['there', 'there', undefined],
    ['rented', 'there', undefined],
    ['partial', 'partial', 1],
    ['broken', 'outOfService', undefined],
    ['deleted', 'gone', undefined],
    ['erased', 'gone', undefined],
  ])
  // The member has no price of its own: the 50 comes from `list_price_per_day` in the register.
  expect(plan[0]?.row?._gearSetPricePerDay).toBe(50)
})

it('counts an item once that is wanted both for itself and with its set', () => {
  const row = (id: string, quantity: number, more = {}) => ({
    id,
    name: id,
    quantity,
    _ownedGearId: id,
    ...more,
  })
  const ofSet = [row('lens', 1), row('battery', 1)]
  const beside = rowsBesideSets([row('lens', 1), row('battery', 3), row('bag', 2)], ofSet)
  // The lens drops out as 1 - 1 leaves nothing, the battery keeps 3 - 1 = 2, and the set has no
  // bag to take off.
  expect(beside.map(({ id, quantity }) => [id, quantity])).toEqual([
    ['battery', 2],
    ['bag', 2],
  ])

  const items = [row('lens', 1, { _gearSetId: 'gs' }), row('battery', 2)]
  const day = { id: 'day', name: '', dateMode: 'range' as const, items: [row('bag', 5)] }
  const others = { id: 'others', name: '', items: [row('battery', 1)] }
  const project = {
    id: 'p',
    name: '',
    categories: [{ id: 'c', name: '', items }, others],
    temporaryGear: [day],
  }
  // 2 batteries in 'c' and 1 in 'others' make 3; the lens belongs to the set itself, and the bag
  // is needed on other dates.
  expect([...unitsBesideSet(project, 'c', 'gs')]).toEqual([['battery', 3]])
  // A dated category is counted alone, so the permanent batteries stay out.
  expect([...unitsBesideSet(project, 'day', 'gs')]).toEqual([['bag', 5]])
})
