/*
 * Checks `lastUpTo` on groups built by `groupShots`: scene 4 has shots a and b, 4A has none and 5
 * has c.
 */
import { expect, it } from 'vitest'
import type { Scene } from '@/data/records/scenes'
import type { Shot } from '@/data/records/shots'
import { groupShots, lastUpTo } from './shotGroups'

it('lets shots join an empty scene behind those of the scene before it', () => {
  const scenes = ['4', '4A', '5'].map((id): Scene => ({ id, project_id: 'p', scene_number: id, heading: '' }))
  const shotOf = (scene_id: string, id: string): Shot => ({
    id,
    scene_id,
    project_id: 'p',
    scene_number: scene_id,
    shot_number: '',
    sort_index: id,
  })
  const shots = [shotOf('4', 'a'), shotOf('4', 'b'), shotOf('5', 'c')]
  const groups = groupShots({ projectId: 'p', scenes, shown: scenes, shots, isWhole: true })
  const lastOf = (place: number, without?: string[]) =>
    groups[place] && lastUpTo(groups, groups[place], without)?.id
  // 4A falls back to b, the last shot of scene 4, and to a once b is left out; scene 5 has its own
  // c.
  expect([lastOf(1), lastOf(1, ['b']), lastOf(2)]).toEqual(['b', 'a', 'c'])
})
