/*
 * Checks how a project becomes the groups and rows that the gear list shows. One small project and
 * one set of default options serve all cases; `picture` writes the result as a short text, so that
 * a single string covers order, grouping and folding. The last case compares object identity
 * instead, because unchanged parts have to remain the same objects.
 */
import { expect, it } from 'vitest'
import { addRows, changeRows, removeRows } from '@/data/projects'
import type { Project } from '@/types'
import { buildGearGroups, type GearGroupOptions, keepGroups } from './gearGroups'

const item = (id: string, more = {}) => ({ id, name: id, quantity: 1, ...more })
/**
 * The order matters: `b` stands between the two rows of gear set `s`, and `t2` between the two
 * categories of the package card, so grouping has something to pull together.
 */
const project: Project = {
  id: 'p',
  name: '',
  categories: [
    {
      id: 'c',
      name: 'Camera',
      items: [item('a'), item('s1', { _gearSetId: 's' }), item('b'), item('s2', { _gearSetId: 's' })],
    },
    { id: 'l', name: 'Lenses', items: [item('d')] },
    { id: 'r', name: 'A Cam - Car Rig', items: [item('r1', { source: 'special-setup' })] },
    { id: 'g', name: 'Carts', department: 'grip', items: [] },
  ],
  temporaryGear: [
    { id: 't1', name: 'Camera', packageCardId: 'card', items: [item('x')] },
    { id: 't2', name: 'Crane', items: [item('y')] },
    { id: 't3', name: 'Media', packageCardId: 'card', items: [item('z')] },
  ],
}
const options: GearGroupOptions = {
  section: 'camera',
  viewMode: 'permanent',
  folded: new Set(),
  matches: null,
  isReordering: false,
  filter: 'all',
  hasMarks: true,
  editedId: null,
}
/**
 * Writes each group as its id with its row ids in brackets: `l(d)` is category `l` with row `d`,
 * and `c()` has no rows to show.
 */
const picture = (changed: Partial<GearGroupOptions> = {}, of = project) =>
  buildGearGroups(of, { ...options, ...changed })
    .map(({ id, rows }) => `${id}(${rows.map((row) => row.id).join(' ')})`)
    .join(' ')

it('shows one department, its gear sets together, and the dated cards of a package as one', () => {
  // `s1` and `s2` become one line where `s1` stood, ahead of `b`.
  expect(picture()).toBe('c(a set-c-s b) l(d)')
  expect(picture({ section: 'special-setup' })).toBe('r(r1)')
  expect(picture({ section: 'grip' })).toBe('g()')
  // The card takes the place of its first category, so `t3` moves ahead of `t2`, and each of its
  // categories gets a heading.
  expect(picture({ viewMode: 'temporary' })).toBe('card(heading-t1 x heading-t3 z) t2(y)')
  expect(picture({ folded: new Set(['c']) })).toBe('c() l(d)')
  expect(picture({ isReordering: true })).toBe('c() l()')
})

it('shows what a search found in all departments, the best first, and what was added since', () => {
  // 2 is the best rank and 0 means not found. An id that is missing from the map counts as added
  // since the search.
  const matches = new Map([...['a', 's1', 's2'].map((id) => [id, 0] as const), ['b', 1], ['r1', 2], ['d', 0]])
  // `r` leads with rank 2, `c` follows with the 1 of `b`, and `l` drops out because `d` has 0.
  // Folding `c` hides nothing during a search.
  expect(picture({ matches, folded: new Set(['c']) })).toBe('r(r1) c(b)')
  const longer = addRows(project, 'c', [item('new')])
  // The later entry raises `a` to 1, level with `b`, so those two keep their list order. `new` has
  // no rank: it is shown, but last.
  expect(picture({ matches: new Map([...matches, ['a', 1]]) }, longer)).toBe('r(r1) c(a b new)')
})

it('shows what the last export had and the list has no longer, at the end of its category', () => {
  const { project: shorter } = removeRows(project, new Set(['a']))
  const exported = { ...shorter, baseline: { createdAt: '', version: 1, snapshot: project } }
  expect(picture({}, exported)).toBe('c(set-c-s b removed-a) l(d)')
  expect(picture({ hasMarks: false }, exported)).toBe('c(set-c-s b) l(d)')
})

it('shows one kind of change from all parts of the list, and what stood in a category that is gone', () => {
  const { project: shorter } = removeRows(project, new Set(['a', 'd']))
  const edited = changeRows(shorter, new Set(['r1', 'y']), (row) => ({ ...row, quantity: 5 }))
  const changed = {
    ...addRows(edited, 'g', [item('new')]),
    baseline: { createdAt: '', version: 1, snapshot: project },
  }
  // Drops the emptied category `l` as well, so that only the snapshot still knows it.
  const lessCategories = { ...changed, categories: changed.categories.filter(({ id }) => id !== 'l') }
  expect(picture({ filter: 'added' }, changed)).toBe('g(new)')
  // The filter reaches past the chosen department and view: `r1` is a special setup and `y` is on
  // a dated card.
  expect(picture({ filter: 'modified' }, changed)).toBe('r(r1) t2(y)')
  // With a search only the list of the current view counts, so `y` is gone although it has no rank
  // of 0.
  expect(picture({ filter: 'modified', matches: new Map([['r1', 2]]) }, changed)).toBe('r(r1)')
  // Dated categories stand singly here, without their card or headings.
  expect(picture({ filter: 'unchanged' }, changed)).toBe('c(set-c-s b) t1(x) t3(z)')
  expect(picture({ filter: 'unchanged', editedId: 'r1' }, changed), 'while somebody types in it').toContain(
    'r1',
  )
  // `hasMarks` has no say once the filter itself asks for removed rows.
  expect(picture({ filter: 'removed', hasMarks: false }, lessCategories)).toBe('c(removed-a) l(removed-d)')
  expect(picture({ filter: 'added' }), 'without a version').toBe(picture())
})

it('keeps every list that an edit of a row does not change', () => {
  const before = buildGearGroups(project, options)
  const edited = changeRows(project, new Set(['a']), (row) => ({ ...row, quantity: 5 }))
  // Lines carry no quantity, so the new groups equal the old ones and the very same array comes
  // back.
  expect(keepGroups(before, buildGearGroups(edited, options))).toBe(before)
  const { project: shorter } = removeRows(project, new Set(['b']))
  const after = keepGroups(before, buildGearGroups(shorter, options))
  expect(after[1]).toBe(before[1])
  // Group `c` is a new object without `b`, yet the line of its gear set is taken over.
  expect(after[0]?.rows[1]).toBe(before[0]?.rows[1])
})
