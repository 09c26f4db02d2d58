import type { Scene } from '@/data/records/scenes'
import type { Shot } from '@/data/records/shots'
import { sceneFinder } from '../scenes'

/** The scenes of a project, as a shot names them. */
export type SceneLookup = ReturnType<typeof sceneFinder>

const lookups = new WeakMap<readonly Scene[], SceneLookup>()

/** Finds the scenes of a list. The same list gets the same function: timelines are kept by it. */
export function sceneLookupOf(scenes: readonly Scene[]): SceneLookup {
  const lookup = lookups.get(scenes) ?? sceneFinder(scenes)
  lookups.set(scenes, lookup)
  return lookup
}

export const shotMinutes = ({ expected_duration_secs = 0 }: Shot): number =>
  Number(expected_duration_secs) / 60

/** Camera and light are set up side by side; what else there is comes on top. */
export const ownSetupMinutes = (shot: Shot): number =>
  Math.max(Number(shot.setup_time_camera_mins) || 0, Number(shot.setup_time_lighting_mins) || 0) +
  (Number(shot.setup_time_other_mins) || 0)

/** The shot with which another one is shot, where both are on the same day: it takes no time of its own. */
export function leaderOf(shot: Shot, ids: ReadonlySet<string>): string | null {
  const leader = shot.linked_to_shot_id || (shot.is_subshot && shot.parent_shot_id)
  return leader && leader !== shot.id && ids.has(leader) ? leader : null
}

/** Followers by their leaders. */
export function followersOf(day: readonly Shot[]): Map<string, Shot[]> {
  const ids = new Set(day.map(({ id }) => id))
  const followers = new Map<string, Shot[]>()
  for (const shot of day) {
    const leader = leaderOf(shot, ids)
    if (leader) followers.set(leader, [...(followers.get(leader) ?? []), shot])
  }
  return followers
}

/** Shots that take no time on their day: followers, and what is not shot at all. */
export function skippedIds(day: readonly Shot[]): Set<string> {
  const ids = new Set(day.map(({ id }) => id))
  return new Set(
    day.flatMap((shot) =>
      !shot.is_padding_block && (shot.shot_status === 'omitted' || leaderOf(shot, ids)) ? [shot.id] : [],
    ),
  )
}

/** Walks a day and answers the minutes that each change of scene takes. */
export function sceneSetupCounter(sceneOf: SceneLookup) {
  let previous = ''
  return {
    reset: () => {
      previous = ''
    },
    minutesFor(shot: Shot): number {
      const scene = sceneOf(shot)
      const key = shot.scene_id || shot.scene_number
      const isSame = key === previous
      previous = key
      if (!key || isSame || !scene) return 0
      return Math.max(Number(scene.setup_time_camera_mins) || 0, Number(scene.setup_time_lighting_mins) || 0)
    },
  }
}
