import { groupBy } from '@common/groupBy'
import type { Character } from '@/data/records/characters'
import type { Scene } from '@/data/records/scenes'
import type { Shot } from '@/data/records/shots'
import type { SceneLookup } from './scheduleDayCalcs'
import { beginOf, buildDayTimeline } from './scheduleHelpers'

/** What is shot on a day, in the order in which its scenes begin. */
export interface ScheduledScene {
  /** "unassigned" for shots without a scene. */
  sceneNumber: string
  heading: string
  shots: readonly Shot[]
  /** Minutes from the call to its first set-up and to the end of its last shot; lunch can lie between. */
  span: { from: number; to: number; worked: number }
  castNames: readonly string[]
  episode_id?: string
  breakdown?: Scene['breakdown']
}

export const unassigned = 'unassigned'

/** Who is needed for some shots: those of the shots themselves, else those of their scenes. */
export const castOfShots = (shots: readonly Shot[], sceneOf: SceneLookup): Set<string> =>
  new Set(shots.flatMap((shot) => (shot.cast_ids?.length ? shot.cast_ids : (sceneOf(shot)?.cast_ids ?? []))))

/** Whether an entry of a day is a shot; blocks and what is left out don't count. */
export const isShot = (shot: Shot): boolean => !shot.is_padding_block && shot.shot_status !== 'omitted'

export function scenesOfDay(
  day: readonly Shot[],
  sceneOf: SceneLookup,
  characters: readonly Character[],
): ScheduledScene[] {
  const groups = groupBy(day.filter(isShot), (shot) => shot.scene_id || shot.scene_number || unassigned)
  const times = new Map(buildDayTimeline(day, '00:00', sceneOf).map((entry) => [entry.shotId, entry]))
  return [...groups.values()].map((shots) => {
    const [first] = shots
    const scene = first && sceneOf(first)
    const cast = castOfShots(shots, sceneOf)
    const entries = shots.flatMap(({ id }) => times.get(id) ?? [])
    return {
      sceneNumber: scene?.scene_number || first?.scene_number || unassigned,
      heading: scene?.heading ?? '',
      shots,
      span: {
        from: entries[0] ? beginOf(entries[0]) : 0,
        to: entries.at(-1)?.endTime ?? 0,
        worked: entries.reduce((sum, entry) => sum + entry.endTime - beginOf(entry), 0),
      },
      castNames: characters.flatMap(({ id, name }) => (cast.has(id) ? [name] : [])),
      ...(scene?.episode_id && { episode_id: scene.episode_id }),
      ...(scene?.breakdown && { breakdown: scene.breakdown }),
    }
  })
}
