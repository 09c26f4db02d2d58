import { groupBy } from '@common/groupBy'
import type { Character } from '@/data/records/characters'
import type { Scene } from '@/data/records/scenes'
import type { Shot } from '@/data/records/shots'
import type { SceneLookup } from './scheduleDayCalcs'

/** What is shot on a day, in the order in which its scenes begin. */
export interface ScheduledScene {
  /** "unassigned" for shots without a scene. */
  sceneNumber: string
  heading: string
  shots: readonly Shot[]
  castNames: readonly string[]
  episode_id?: string
  breakdown?: Scene['breakdown']
}

export const unassigned = 'unassigned'

/** Who is needed for some shots: those of the shots themselves, else those of their scenes. */
export const castOfShots = (shots: readonly Shot[], sceneOf: SceneLookup): Set<string> =>
  new Set(shots.flatMap((shot) => (shot.cast_ids?.length ? shot.cast_ids : (sceneOf(shot)?.cast_ids ?? []))))

/** Of a day's shots; blocks and what is left out don't count. */
export const isShot = (shot: Shot): boolean => !shot.is_padding_block && shot.shot_status !== 'omitted'

export function scenesOfDay(
  day: readonly Shot[],
  sceneOf: SceneLookup,
  characters: readonly Character[],
): ScheduledScene[] {
  const groups = groupBy(day.filter(isShot), (shot) => shot.scene_id || shot.scene_number || unassigned)
  return [...groups.values()].map((shots) => {
    const [first] = shots
    const scene = first && sceneOf(first)
    const cast = castOfShots(shots, sceneOf)
    return {
      sceneNumber: scene?.scene_number || first?.scene_number || unassigned,
      heading: scene?.heading ?? '',
      shots,
      castNames: characters.flatMap(({ id, name }) => (cast.has(id) ? [name] : [])),
      ...(scene?.episode_id && { episode_id: scene.episode_id }),
      ...(scene?.breakdown && { breakdown: scene.breakdown }),
    }
  })
}
