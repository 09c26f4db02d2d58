import {
  byPlace,
  isMoodboardScene,
  isSceneShot,
  keysAfter,
  repairKeys,
  sceneShotOf,
} from '@/data/preproduction'
import { floorPlans } from '@/data/records/floorPlans'
import { moodboardItems } from '@/data/records/moodboardItems'
import { type Scene, scenes } from '@/data/records/scenes'
import { type Shot, shots } from '@/data/records/shots'
import { nowIso } from '@/shared/utils/plain'
import {
  addRecord,
  getRecord,
  inOneStep,
  patchRecords,
  type Step,
  updateRecord,
  updateRecords,
} from '../records'
import { deleteFloorPlan } from './floorPlans'
import { getFloorPlans, getMoodboardItems, getScenes, getShots } from './parts'
import { deleteShots } from './shots'

export type SceneFields = Partial<Scene> & Pick<Scene, 'project_id'>

export function repairSceneOrder(projectId: string, isForced = false): void {
  const keys = repairKeys(getScenes(projectId), isForced)
  patchRecords(scenes, new Map(keys.map(({ id, sort_index }) => [id, { sort_index }])), {
    isAutomatic: true,
    keepEditTime: true,
  })
}

function keysFor(
  projectId: string,
  after: string | null,
  count: number,
  moved?: ReadonlySet<string>,
): string[] {
  const find = () => {
    const all = getScenes(projectId)
    return keysAfter(all, all.find(({ id }) => id === after)?.sort_index, count, moved)
  }
  const keys = find()
  if (keys) return keys
  repairSceneOrder(projectId, true)
  return find() ?? []
}

/** Adds scenes one behind the other: after a certain one, before all (null), or at the end. */
export function addScenes(
  list: readonly SceneFields[],
  { after, ...step }: Step & { after?: string | null } = {},
): Scene[] {
  const [first] = list
  if (!first) return []
  // Behind all others, also where another episode has the last keys.
  const last = [...getScenes(first.project_id)].sort(byPlace).at(-1)?.id ?? null
  const keys = keysFor(first.project_id, after === undefined ? last : after, list.length)
  const added: Scene[] = []
  inOneStep(() => {
    for (const fields of list) {
      const key = keys.shift()
      added.push(
        addRecord(scenes, {
          scene_number: '',
          heading: '',
          created_at: nowIso(),
          ...fields,
          ...(!isMoodboardScene({ heading: fields.heading ?? '' }) && {
            sort_index: fields.sort_index || key,
          }),
        }),
      )
    }
  }, step)
  return added
}

/** A shot that stands for a whole scene goes on saying what the scene is called, until somebody has planned it. */
export function followHeadings(projectId: string, before: readonly Scene[]): void {
  const old = new Map(before.map((scene) => [scene.id, scene]))
  const patches = getShots(projectId).flatMap((shot): [string, Partial<Shot>][] => {
    const was = old.get(shot.scene_id ?? '')
    const now = was && getRecord(scenes, was.id)
    if (!now || (now.heading === was.heading && now.time_of_day === was.time_of_day)) return []
    // It may have a day, and its number has followed already.
    const made = { ...shot, scene_number: was.scene_number, shoot_day: null, _day: undefined }
    if (!isSceneShot(made, was)) return []
    const { action_description, time_of_day } = sceneShotOf(now)
    return [[shot.id, { action_description, time_of_day }]]
  })
  patchRecords(shots, new Map(patches), { keepEditTime: true })
}

/** Changes a scene. Its shots carry its number, and follow. */
export function updateScene(id: string, patch: Partial<Omit<Scene, 'id' | 'project_id'>>, step?: Step): void {
  inOneStep(() => {
    const before = getRecord(scenes, id)
    const scene = updateRecord(scenes, id, patch)
    if (scene && scene.scene_number !== before?.scene_number) {
      updateRecords(
        shots,
        (all) =>
          all.map((shot) => (shot.scene_id === id ? { ...shot, scene_number: scene.scene_number } : shot)),
        { keepEditTime: true },
      )
    }
    if (before) followHeadings(before.project_id, [before])
  }, step)
}

export function moveScene(id: string, after: string | null, step?: Step): void {
  const projectId = getRecord(scenes, id)?.project_id
  if (!projectId) return
  const [sort_index] = keysFor(projectId, after, 1, new Set([id]))
  updateRecord(scenes, id, { sort_index }, step)
}

/**
 * Deletes a scene with its shots, its moodboard and its floor plans. A plan that serves other scenes too stays. Call
 * `loadRecords(floorPlanNodes)` first: what lies on the plans goes too.
 */
export function deleteScene(id: string, step?: Step): void {
  const scene = getRecord(scenes, id)
  if (!scene) return
  inOneStep(() => {
    deleteShots(
      getShots(scene.project_id)
        .filter(({ scene_id }) => scene_id === id)
        .map((shot) => shot.id),
    )
    for (const plan of getFloorPlans(scene.project_id)) {
      const others = plan.scene_ids?.filter((sceneId) => sceneId !== id) ?? []
      if (others.length === plan.scene_ids?.length) continue
      if (others.length) updateRecord(floorPlans, plan.id, { scene_ids: others })
      else deleteFloorPlan(plan.id)
    }
    for (const item of getMoodboardItems(id)) updateRecord(moodboardItems, item.id, { deleted: true })
    updateRecord(scenes, id, { deleted: true })
  }, step)
}
