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
export function isSceneShot(shot: Shot, scene: Scene): boolean {
  const isEmpty = (value: unknown) => !value || (Array.isArray(value) && !value.length)
  const made: Readonly<Record<string, unknown>> = sceneShotOf(scene)
  const kept: Readonly<Record<string, unknown>> = { ...shot }
  return Object.keys({ ...made, ...kept }).every(
    (field) =>
      bookkeeping.has(field) || kept[field] === made[field] || (isEmpty(kept[field]) && isEmpty(made[field])),
  )
}
