/*
 * Checks the edits of gear list rows and categories: moving, stepping, removing, restoring,
 * copying and bringing a set up to date. Each edit takes a project, or the rows of one category,
 * and returns the next state, so the tests chain edits and compare the outcome. Where an edit has
 * nothing to do, several tests expect the very same object back.
 */
import { expect, it } from 'vitest'
import type { Category, Project } from '@/types'
import {
  addRows,
  duplicateRows,
  moveCategories,
  moveRows,
  moveRowsToList,
  removeRows,
  restoreCategories,
  restoreRows,
  stepCategories,
  stepRow,
  syncSetRows,
} from './rowEdits'

/**
 * Every letter of `items` becomes a row with that letter as id and name: 'abc' gives three rows,
 * '' an empty category.
 */
const category = (id: string, items: string, more: Partial<Category> = {}): Category => ({
  id,
  name: id,
  items: [...items].map((item) => ({ id: item, name: item, quantity: 1 })),
  ...more,
})

/**
 * Grip has a department and the others have none, which matters for stepping. Row letters are
 * unique across both lists, so an id alone finds its row.
 */
const project: Project = {
  id: 'p',
  name: '',
  categories: [
    category('Camera', 'abc'),
    category('Grip', 'g', { department: 'grip' }),
    category('Lenses', 'de'),
    category('Media', ''),
  ],
  temporaryGear: [category('Crane', 'xy', { dateMode: 'range' })],
}

/** "Camera:abc Grip:g ..." */
const picture = ({ categories, temporaryGear }: Project) =>
  [...categories, ...temporaryGear]
    .map(({ name, items }) => `${name}:${items.map(({ name }) => name).join('')}`)
    .join(' ')

const ids = (text: string) => new Set(text)

// Rows picked from several categories arrive in list order. A target that is itself among the
// moved rows must change nothing. Stepping follows the categories given as on screen, so 'c' goes
// from Camera straight to Lenses and passes over Grip. Rows that go to the temporary gear get new
// categories there, named like those they left.
it.each([
  [
    'before a row',
    () => moveRows(project, ids('ae'), { categoryId: 'Lenses', beforeId: 'd' }),
    'Camera:bc Grip:g Lenses:aed Media: Crane:xy',
  ],
  [
    'to the end',
    () => moveRows(project, ids('b'), { categoryId: 'Media' }),
    'Camera:ac Grip:g Lenses:de Media:b Crane:xy',
  ],
  [
    'before itself',
    () => moveRows(project, ids('ab'), { categoryId: 'Camera', beforeId: 'a' }),
    'Camera:abc Grip:g Lenses:de Media: Crane:xy',
  ],
  [
    'one down',
    () => stepRow(project, 'a', 1, ['Camera', 'Lenses']),
    'Camera:bac Grip:g Lenses:de Media: Crane:xy',
  ],
  [
    'down into the next category on screen',
    () => stepRow(project, 'c', 1, ['Camera', 'Lenses']),
    'Camera:ab Grip:g Lenses:cde Media: Crane:xy',
  ],
  [
    'up into the one before',
    () => stepRow(project, 'd', -1, ['Camera', 'Lenses']),
    'Camera:abcd Grip:g Lenses:e Media: Crane:xy',
  ],
  [
    'to the temporary gear',
    () => moveRowsToList(project, ids('ad'), 'temporaryGear'),
    'Camera:bc Grip:g Lenses:e Media: Crane:xy Camera:a Lenses:d',
  ],
])('moves rows %s', (_, move, result) => {
  expect(picture(move())).toBe(result)
})

it('steps past a gear set as a whole, and keeps its rows together', () => {
  // The set is 's', 't' and 'u' in the middle, with loose rows around it.
  const items = [...'abstuc'].map((id) => ({
    id,
    name: id,
    quantity: 1,
    ...('stu'.includes(id) && { _gearSetId: 'set' }),
  }))
  const withSet = { ...project, categories: [{ id: 'Camera', name: 'Camera', items }] }
  const step = (id: string, direction: 1 | -1) =>
    stepRow(withSet, id, direction, ['Camera'])
      .categories[0]?.items.map((item) => item.id)
      .join('')
  // A loose row jumps over all three rows at once; stopping between them would tear the set apart.
  expect(step('b', 1)).toBe('astubc')
  expect(step('c', -1)).toBe('abcstu')
  // Within the set a row changes places with its neighbour.
  expect(step('s', 1)).toBe('abtsuc')
  expect(step('t', 1)).toBe('absutc')
  // The last row of the set can't step out of it, nor can the first one below, so the order stays.
  expect(step('u', 1)).toBe('abstuc')
  expect(step('s', -1)).toBe('abstuc')
})

it('makes a row the user’s own when it changes between the two lists', () => {
  const generated = addRows(project, 'Camera', [
    { id: 'z', name: 'z', quantity: 1, source: 'camera-package' },
  ])
  // Within the permanent list the row keeps its `source`; only the change of lists takes it away.
  expect(moveRows(generated, ids('z'), { categoryId: 'Lenses' }).categories[2]?.items.at(-1)?.source).toBe(
    'camera-package',
  )
  const moved = moveRowsToList(generated, ids('z'), 'temporaryGear')
  expect(moved.temporaryGear.at(-1)?.items).toEqual([{ id: 'z', name: 'z', quantity: 1 }])
  // The copy is the user's own too, even though it stays in the same list.
  expect(duplicateRows(generated, ids('z')).project.categories[0]?.items.at(-1)).not.toHaveProperty('source')
})

it('puts removed rows back among what was added since, once', () => {
  const { project: shorter, removed } = removeRows(project, ids('ace'))
  // Camera is 'bn' by now. Restoring has to find the old places around 'b' and leave 'n' at the
  // end.
  const since = addRows(shorter, 'Camera', [{ id: 'n', name: 'n', quantity: 1 }])
  const restored = restoreRows(since, removed)
  expect(picture(restored)).toBe('Camera:abcn Grip:g Lenses:de Media: Crane:xy')
  // The ids are back already, so a second restore adds no duplicates and returns the same project.
  expect(restoreRows(restored, removed)).toBe(restored)
})

it('puts nothing back that somebody else has moved to another category meanwhile', () => {
  const moved = moveRows(project, ids('a'), { categoryId: 'Media' })
  // Removed from the older state, in which 'a' was still in Camera. Only 'c' may come back, as 'a'
  // now stands in Media.
  const { removed } = removeRows(project, ids('ac'))
  const withoutC = removeRows(moved, ids('c')).project
  expect(picture(restoreRows(withoutC, removed))).toBe('Camera:bc Grip:g Lenses:de Media:a Crane:xy')
  // The same rule for a whole category: Camera returns with 'b' and 'c', without the row that
  // lives elsewhere now.
  const withoutCamera = { ...moved, categories: moved.categories.slice(1) }
  expect(picture(restoreCategories(withoutCamera, project, ['Camera']))).toBe(
    'Camera:bc Grip:g Lenses:de Media:a Crane:xy',
  )
})

it('leaves rows alone that time tracking writes', () => {
  // `_ttSyncKey` marks the row as written by time tracking. Removing and moving must both return
  // the project untouched.
  const tracked = addRows(project, 'Crane', [{ id: 't', name: 't', quantity: 1, _ttSyncKey: 'gear:1' }])
  expect(removeRows(tracked, ids('t')).project).toBe(tracked)
  expect(moveRows(tracked, ids('t'), { categoryId: 'Camera' })).toBe(tracked)
})

it('moves categories past their neighbours on screen, and dated cards as a whole', () => {
  const order = (next: Project) => next.categories.map(({ name }) => name).join(' ')
  // Grip belongs to a department and is no neighbour of Camera, so one step leads past Lenses, and
  // Grip is passed along the way.
  expect(order(stepCategories(project, ['Camera'], 1))).toBe('Grip Lenses Camera Media')
  expect(order(stepCategories(project, ['Media'], -1))).toBe('Camera Grip Media Lenses')
  expect(order(stepCategories(project, ['Lenses'], 1))).toBe('Camera Grip Media Lenses')
  // The first category has nowhere to go, so the project stays the same object.
  expect(stepCategories(project, ['Camera'], -1)).toBe(project)
  expect(order(moveCategories(project, ['Media'], 'Camera'))).toBe('Media Camera Grip Lenses')
  const cards = {
    ...project,
    temporaryGear: [
      category('1', '', { packageCardId: 'card' }),
      category('2', ''),
      category('3', '', { packageCardId: 'card' }),
    ],
  }
  // '1' and '3' form one card through their `packageCardId`: together they step past '2' and end
  // up side by side.
  expect(
    stepCategories(cards, ['1', '3'], 1)
      .temporaryGear.map(({ id }) => id)
      .join(''),
  ).toBe('213')
})

it('brings a gear set up to date and keeps what was decided about its rows', () => {
  const row = (id: string, owned: string, more = {}) => ({
    id,
    name: owned,
    quantity: 1,
    _gearSetId: 's',
    _ownedGearId: owned,
    ...more,
  })
  const items = [
    { id: 'other', name: 'Other', quantity: 1 },
    row('1', 'Rods', { status: 'approved', notes: 'blue case' }),
    row('2', 'Sold'),
  ]
  // Fresh rows have new ids and are matched by `_ownedGearId`. 'Rods' takes the quantity 4 but
  // keeps its id, status and notes; 'Sold' is missing here and leaves the list.
  const fresh = [row('n1', 'Rods', { quantity: 4 }), row('n2', 'New'), row('n3', 'Broken')]
  // The last argument turns 'Broken' away, which would otherwise be added like 'New'.
  const next = syncSetRows(items as never, 's', fresh as never, ({ name }) => name !== 'Broken')
  expect(next).toMatchObject([
    { id: 'other' },
    { id: '1', quantity: 4, status: 'approved', notes: 'blue case' },
    { id: 'n2', name: 'New' },
  ])
  expect(next).toHaveLength(3)
})

it('leaves the copy of a row outside the gear set, which has the item once', () => {
  const inSet = addRows(project, 'Media', [{ id: 'z', name: 'z', quantity: 1, _gearSetId: 's' }])
  // Media, at index 3, was empty, so it now holds just the row and its copy.
  const [row, copy] = duplicateRows(inSet, ids('z')).project.categories[3]?.items ?? []
  expect([row?._gearSetId, copy?.name, copy?._gearSetId]).toEqual(['s', 'z', undefined])
})

it('copies a row as one that nobody has agreed to yet', () => {
  const price = { customRate: 40, agreedRate: 40 }
  // The request status belongs to the original's agreement; the rates are terms that the copy
  // takes over.
  const supplier = { id: 'a', type: 'shared_connected_crew', _requestStatus: 'accepted', ...price }
  const approved = {
    id: 'z',
    name: 'z',
    quantity: 1,
    status: 'approved' as const,
    providerAssignments: [supplier],
  }
  const [row, copy] =
    duplicateRows(addRows(project, 'Media', [approved]), ids('z')).project.categories[3]?.items ?? []
  // The original must not be changed by copying it.
  expect(row).toEqual(approved)
  expect(copy?.status).toBe('needed')
  // `toEqual` allows no other defined field, so a leftover `_requestStatus` would fail here.
  expect(copy?.providerAssignments).toEqual([{ id: expect.any(String), type: supplier.type, ...price }])
})

it('copies a row whose suppliers have a gap, as older data can', () => {
  const supplier = { id: 'a', type: 'rental' }
  // The type allows no null here, hence the cast. The copy drops the gap and keeps the real
  // supplier.
  const gap = null as unknown as typeof supplier
  const row = { id: 'z', name: 'z', quantity: 1, providerAssignments: [gap, supplier] }
  const copy = duplicateRows(addRows(project, 'Media', [row]), ids('z')).project.categories[3]?.items[1]
  expect(copy?.providerAssignments).toEqual([{ id: expect.any(String), type: 'rental' }])
})
