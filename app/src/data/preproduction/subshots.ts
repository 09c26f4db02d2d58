import type { Shot } from '@/data/records/shots'
import { formatNumber, highestSubshotOf, type NumberFormat } from './numbering'

const inherited = [
  'scene_id',
  'scene_number',
  'shot_type',
  'shot_size',
  'camera_angle',
  'movement',
  'time_of_day',
  'camera_gear_id',
  'lens_gear_id',
  'expected_duration_secs',
  'setup_time_camera_mins',
  'setup_time_lighting_mins',
  'setup_time_other_mins',
  'cast_ids',
  'custom_fields',
  'media_assets',
  'special_setup_id',
  'setup_label',
] as const satisfies (keyof Shot)[]

/** What a sub-shot begins with: copies, so that editing them leaves the parent as it is. */
export function pickInheritedShotFields(
  parent: Partial<Shot> | null | undefined,
): Pick<Partial<Shot>, (typeof inherited)[number]> {
  if (typeof parent !== 'object' || parent === null) return {}
  const fields = inherited.filter((field) => parent[field] !== undefined)
  return structuredClone(Object.fromEntries(fields.map((field) => [field, parent[field]])))
}

/**
 * The next sub-shot of a shot. It counts on from the highest one: after 3.1 is deleted, 3.2 keeps its number and its key
 * for itself.
 */
export function nextSubshot(
  parent: Shot,
  shots: readonly Shot[],
  format: NumberFormat = 'numeric',
): Partial<Shot> & Pick<Shot, 'project_id' | 'shot_number' | 'sort_index'> {
  const siblings = shots.filter(({ parent_shot_id }) => parent_shot_id === parent.id)
  const place =
    Math.max(0, ...siblings.map(({ sort_index }) => Number(sort_index.split('.').at(-1)) || 0)) + 1
  return {
    ...pickInheritedShotFields(parent),
    project_id: parent.project_id,
    shoot_day: parent.shoot_day ?? null,
    shot_number: `${parent.shot_number || '1'}.${formatNumber(highestSubshotOf(siblings) + 1, format)}`,
    sort_index: `${parent.sort_index || Date.now()}.${String(place).padStart(3, '0')}`,
    is_subshot: true,
    parent_shot_id: parent.id,
  }
}
