import type { Scene } from '@/data/records/scenes'
import type { Shot } from '@/data/records/shots'

/** The shot that stands for a whole scene until somebody breaks it down. */
export const sceneShotOf = ({ id, project_id, scene_number, heading, time_of_day = '' }: Scene) => ({
  project_id,
  scene_id: id,
  scene_number,
  shot_size: 'WS',
  camera_angle: 'Eye Level',
  movement: 'Static',
  action_description: heading,
  time_of_day,
})

const bookkeeping: ReadonlySet<string> = new Set([
  ...(['id', 'shot_number', 'sort_index', 'created_at', 'updated_at'] satisfies (keyof Shot)[]),
])

/** Whether a shot still is as it was made: nobody has planned, timed or described it. */
function isAsMade(shot: Shot, made: Readonly<Record<string, unknown>>): boolean {
  const isEmpty = (value: unknown) => !value || (Array.isArray(value) && !value.length)
  const kept: Readonly<Record<string, unknown>> = { ...shot }
  return Object.keys({ ...made, ...kept }).every(
    (field) =>
      bookkeeping.has(field) || kept[field] === made[field] || (isEmpty(kept[field]) && isEmpty(made[field])),
  )
}

export const isSceneShot = (shot: Shot, scene: Scene): boolean => isAsMade(shot, sceneShotOf(scene))

/** Whether a shot says nothing but where it is. */
export const isBlankShot = (shot: Shot): boolean => {
  const { project_id, scene_id, scene_number } = shot
  return isAsMade(shot, { project_id, scene_id, scene_number })
}
