/*
 * Checks how shots keep their order and their numbers: making and repairing sort keys, numbering
 * scene by scene, settling numbers given twice, adding sub-shots and finding scene changes that
 * are no longer needed. Most cases build small lists with the shot helper and compare only the
 * records that change, since the functions answer changes and not whole lists. An empty answer
 * therefore means that the list was already in order.
 */
import { expect, it } from 'vitest'
import type { Shot } from '@/data/records/shots'
import {
  findRedundantSceneChangeBlocks,
  formatNumber,
  fractionalKeyBetween,
  fractionalKeysAfter,
  keysAfter,
  nextSubshot,
  numbersAfterEdit,
  renumberShots,
  repairKeys,
  settleDoubledNumbers,
} from '.'

/**
 * All shots share scene '1' and have no scene_id unless fields says otherwise, so they count as
 * one scene.
 */
const shot = (id: string, sort_index: string, fields: Partial<Shot> = {}): Shot => ({
  id,
  project_id: 'p',
  scene_number: '1',
  shot_number: '',
  sort_index,
  ...fields,
})

// Each row holds the lower bound, the upper bound and the expected key; null leaves a side open.
// With 'b' and 'a' the bounds are the wrong way round, and the key still sorts after the first.
it.each([
  ['a', 'b', 'ah'],
  ['m', null, 's'],
  [null, 'm', 'b'],
  ['az', 'b', 'azm'],
  ['b', 'a', 'bm'],
  ['m', 'm0', 'm0h'],
  ['k.001', 'z', 'm'],
  [null, null, 'm'],
])('makes a key between %s and %s', (a, b, key) => {
  expect(fractionalKeyBetween(a, b)).toBe(key)
})

it('makes keys after another one, which stay short and in order', () => {
  expect(fractionalKeysAfter('m', 3)).toEqual(['ph', 'sy', 'wf'])
  expect(fractionalKeysAfter('zz', 2)).toEqual(['zzbz', 'zzny'])
  expect(fractionalKeysAfter('h', 1)).toEqual(['qh'])
  expect(fractionalKeysAfter('h', 0)).toEqual([])
  // Appending one shot at a time is the usual way a list grows; 300 of them must not push a key
  // beyond 4 characters.
  const list: Shot[] = []
  for (let index = 0; index < 300; index++)
    list.push(shot(`${index}`, keysAfter(list, list.at(-1)?.sort_index, 1)?.[0] ?? ''))
  expect(Math.max(...list.map(({ sort_index }) => sort_index.length))).toBeLessThanOrEqual(4)
  // Twenty keys have to fit between two neighbours; with both ends that makes 22 different keys in
  // ascending order.
  const twenty = keysAfter(list, list[4]?.sort_index, 20) ?? []
  const keys = [list[4]?.sort_index, ...twenty, list[5]?.sort_index]
  expect(keys.toSorted()).toEqual(keys)
  expect(new Set(keys).size).toBe(22)
  expect(keysAfter([shot('a', 'm'), shot('b', 'm0')], 'm', 1)).toBeNull()
})

it('repairs keys that no longer order a list, with sub-shots behind their parents', () => {
  const sub = shot('c', 'm.002', { is_subshot: true, parent_shot_id: 'b' })
  expect(repairKeys([shot('a', 'a'), shot('b', 'm'), sub])).toEqual([])
  // 'a' and 'b' share a key and 'd' has an empty one, so the main shots get new keys. The old
  // order holds: 'd' first, then the tie settled by id. 'c' keeps its suffix behind the new key of
  // 'b'.
  const repaired = repairKeys([shot('b', 'm'), shot('a', 'm'), sub, shot('d', '')])
  expect(repaired.toSorted((a, b) => (a.sort_index < b.sort_index ? -1 : 1)).map(({ id }) => id)).toEqual([
    'd',
    'a',
    'b',
    'c',
  ])
})

it('numbers shots scene by scene, and counts on from slates that exist', () => {
  const numbers = (shots: Shot[]) => renumberShots(shots).map(({ id, changes }) => [id, changes.shot_number])
  const list = ['1', '1.1', '1.2', '4'].map((shot_number, index) =>
    shot(`${index}`, `a${index}`, { shot_number }),
  )
  // The sub-shots keep the count at 1, so only the shot numbered 4 changes, to 2.
  expect(numbers(list)).toEqual([['3', '2']])
  // Its scene_id sets it apart from the list, although both have scene_number '1', so counting
  // starts again at 1.
  const other = shot('x', 'a0', { scene_id: 'other episode' })
  expect(numbers([...list, other])).toContainEqual(['x', '1'])
  // A shoot day fixes the numbers of the scene. The new shot sorts first by its key, yet gets 5,
  // one above the highest.
  const scheduled = list.map((entry) => ({ ...entry, shoot_day: 2 }))
  expect(numbersAfterEdit([...scheduled, shot('new', 'a')])).toEqual([
    { id: 'new', changes: { shot_number: '5' } },
  ])
  expect([1, 26, 27, 703].map((number) => formatNumber(number, 'alphabetic'))).toEqual([
    'A',
    'Z',
    'AA',
    'AAA',
  ])
})

it('gives one of two shots another number that two people have numbered alike', () => {
  const numbers = (shots: Shot[]) =>
    settleDoubledNumbers(shots).map(({ id, changes }) => `${id}: ${changes.shot_number}`)
  const add = (id: string, key: string, shot_number: string, fields = {}) =>
    shot(id, key, { shot_number, created_at: '2026-02-01', ...fields })
  const list = [
    add('first', 'a', '1'),
    add('mine', 'b', '2'),
    add('sub', 'b.001', '2.1', { is_subshot: true, parent_shot_id: 'mine' }),
    add('theirs', 'c', '2', { created_at: '2026-02-02' }),
  ]
  // 'mine' was created a day earlier and keeps the 2. The scene is not fixed, so it is simply
  // renumbered in order.
  expect(numbers(list)).toEqual(['theirs: 3'])
  // A completed shot outranks an older one. The scene is now fixed, so 'mine' gets the next free
  // number and takes its sub-shot along.
  const slated = list.map((one) =>
    one.id === 'theirs' ? { ...one, shot_status: 'completed' as const } : one,
  )
  expect(numbers(slated)).toEqual(['mine: 3', 'sub: 3.1'])
  expect(numbers(list.slice(0, 3))).toEqual([])
  // 'b' is the older one here, but sub-shots go by place: the keys are equal, so the lower id
  // keeps 2.1.
  const alike = ['a', 'b'].map((id, index) =>
    add(id, 'b.001', '2.1', {
      is_subshot: true,
      parent_shot_id: 'mine',
      created_at: `2026-02-0${9 - index}`,
    }),
  )
  expect(numbers([...list.slice(0, 2), ...alike])).toEqual(['b: 2.2'])
  // The shoot day fixes the scene, so 2.2 stays with 'c' and 'b' moves past it to 2.3.
  const planned = add('c', 'b.002', '2.2', { is_subshot: true, parent_shot_id: 'mine', shoot_day: 3 })
  expect(numbers([...list.slice(0, 2), ...alike, planned])).toEqual(['b: 2.3'])
})

it('counts sub-shots on from the highest one', () => {
  const parent = shot('p', 'k', { shot_number: '3', cast_ids: ['ebba'], custom_fields: { a: { b: 1 } } })
  const second = shot('s', 'k.002', { shot_number: '3.2', is_subshot: true, parent_shot_id: 'p' })
  // Only 3.2 exists, so counting the sub-shots would give 3.2 again; the highest number leads to
  // 3.3.
  const next = nextSubshot(parent, [parent, second])
  expect(next).toMatchObject({ shot_number: '3.3', sort_index: 'k.003', cast_ids: ['ebba'] })
  // Nested values must be copies, or editing the sub-shot would change its parent too.
  expect(next.custom_fields?.a).not.toBe(parent.custom_fields?.a)
  expect('movement' in next).toBe(false)
})

it('finds the scene changes that part nothing once a shot is gone', () => {
  const change = (id: string, key: string) =>
    shot(id, key, { is_padding_block: true, padding_type: 'scene_change', scene_number: '' })
  const middle = shot('b', 'c', { scene_number: '2' })
  const day = (last: string) => [
    shot('a', 'a'),
    change('one', 'b'),
    middle,
    change('two', 'd'),
    shot('c', 'e', { scene_number: last }),
  ]
  // Without the shot of scene 2, both changes stand between two shots of scene 1.
  const found = (last: string) => findRedundantSceneChangeBlocks(middle, day(last)).map(({ id }) => id)
  expect(found('1')).toEqual(['one', 'two'])
})
