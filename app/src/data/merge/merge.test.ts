import { expect, it } from 'vitest'
import { generateThreeWayMerge, recoverArrayItemIds } from '.'

it('gives rows without ids those of the same rows elsewhere, unless one has moved', () => {
  const one = { name: 'One' }
  const two = { name: 'Two' }
  const withIds = [
    { ...one, id: '1' },
    { ...two, id: '2' },
  ]
  expect(recoverArrayItemIds([one, two], withIds, withIds)?.base).toEqual(withIds)
  expect(recoverArrayItemIds([two, one], withIds, withIds)).toBeNull()
  expect(recoverArrayItemIds(withIds, withIds, withIds)).toBeNull()
})

it('lets the later of two stamped values stand without asking', () => {
  const payment = (paid: number, paidUpdatedAt: string) => ({ id: 'p', paid, paidUpdatedAt })
  const old = payment(0, '2026-07-01')
  const early = payment(5, '2026-07-02')
  const late = payment(9, '2026-07-03')
  for (const sides of [[early, late] as const, [late, early] as const])
    expect(generateThreeWayMerge(old, ...sides)).toEqual({ merged: late, hasConflicts: false, conflicts: [] })
})

it('asks about the device of a row only together with its name', () => {
  const project = (item: object) => ({
    id: 'p',
    categories: [{ id: 'c', name: 'Optics', items: [{ id: 'i', ...item }] }],
  })
  const fieldsAsked = (mine: object, theirs: object) =>
    generateThreeWayMerge<object>(project({ name: 'Zoom' }), project(mine), project(theirs)).conflicts.map(
      ({ keys }) => keys.at(-1),
    )
  const mine = { deviceLibraryItemId: 'a', _source: 1 }
  const theirs = { deviceLibraryItemId: 'b', _source: 2 }
  expect(fieldsAsked({ name: 'Zoom', ...mine }, { name: 'Zoom', ...theirs })).toEqual([])
  expect(fieldsAsked({ name: 'Zoom 1', ...mine }, { name: 'Zoom 2', ...theirs }).toSorted()).toEqual([
    'deviceLibraryItemId',
    'name',
  ])
})

it('takes what one side changed, and names what both did', () => {
  const project = (fields: object, item: object) => ({
    id: 'p',
    categories: [{ id: 'c', name: 'Cables', items: [{ id: 'i', name: 'BNC', quantity: 1, ...item }] }],
    ...fields,
  })
  const { merged, hasConflicts, conflicts } = generateThreeWayMerge<object>(
    project({}, {}),
    project({ client: 'Fjordlys' }, { quantity: 2 }),
    project({ location: 'Oslo' }, { quantity: 3 }),
  )
  expect(merged).toEqual(project({ client: 'Fjordlys', location: 'Oslo' }, { quantity: 3 }))
  expect(hasConflicts).toBe(true)
  expect(conflicts).toEqual([
    {
      path: 'categories[id:c].items[id:i].quantity',
      keys: ['categories', 'c', 'items', 'i', 'quantity'],
      kind: 'item',
      id: 'i',
      base: 1,
      local: 2,
      remote: 3,
    },
  ])
})

it('looks through a list a few times, and not for each row that a colleague has removed or edited', () => {
  let reads = 0
  const row = (id: string, quantity: number) => ({
    id,
    quantity,
    get name() {
      reads += 1
      return 'BNC'
    },
  })
  const project = (rows: number, fields = {}, quantity = 1) => ({
    id: 'p',
    categories: [{ id: 'c', items: Array.from({ length: rows }, (_, place) => row(`i${place}`, quantity)) }],
    ...fields,
  })
  const edited = project(2000, { client: 'Fjordlys' })
  const { merged } = generateThreeWayMerge<object>(project(2000), edited, project(100))
  expect(reads).toBeLessThan(2000 * 20)
  expect(merged).toEqual(project(100, { client: 'Fjordlys' }))

  reads = 0
  const { conflicts } = generateThreeWayMerge<object>(
    project(2000),
    project(2000, {}, 2),
    project(2000, {}, 3),
  )
  expect(conflicts).toHaveLength(2000)
  expect(reads).toBeLessThan(2000 * 30)
})
