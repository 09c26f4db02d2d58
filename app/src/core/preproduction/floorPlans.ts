import { isBlankShot, keysAfter, parentIdOf } from '@/data/preproduction'
import type { NodeDraft } from '@/data/preproduction/floorplan'
import { type FloorPlanNode, floorPlanNodes } from '@/data/records/floorPlanNodes'
import { type FloorPlan, floorPlans } from '@/data/records/floorPlans'
import { pruneTombstones } from '@/data/storage-service'
import { generateId } from '@/shared/utils/generateId'
import { nowIso } from '@/shared/utils/plain'
import { getProjectAccess } from '../collab'
import {
  addRecord,
  getLoaded,
  getRecord,
  inOneStep,
  patchRecords,
  type Step,
  updateRecord,
  updateRecords,
} from '../records'
import { findShot, getFloorPlanNodes, getFloorPlans, getScenes, getShots } from './parts'
import { releasePlanLights } from './planLights'
import { addShot, addSubshot, deleteShots, updateShots } from './shots'

export function addFloorPlan(
  fields: Partial<FloorPlan> & Pick<FloorPlan, 'project_id' | 'name'>,
  step?: Step,
): FloorPlan {
  const all = getFloorPlans(fields.project_id)
  const [sort_index] = keysAfter(all, all.at(-1)?.sort_index, 1) ?? []
  return addRecord(floorPlans, { sort_index, created_at: nowIso(), ...fields }, step)
}

export const updateFloorPlan = (id: string, patch: Partial<Omit<FloorPlan, 'id'>>, step?: Step): void => {
  updateRecord(floorPlans, id, patch, step)
}

export function deleteFloorPlan(id: string, step?: Step): void {
  const nodes = getFloorPlanNodes(id)
  inOneStep(() => {
    deleteFloorPlanNodes(nodes.map((node) => node.id))
    updateFloorPlan(id, { deleted: true })
  }, step)
}

/** What left its plan a month ago goes for good, on all devices. */
export function forgetOldPlanNodes(): void {
  const { prunedIds } = pruneTombstones(getLoaded(floorPlanNodes), { nowMs: Date.now() })
  const gone = new Set(prunedIds)
  const isGone = ({ id, project_id }: FloorPlanNode) => gone.has(id) && getProjectAccess(project_id).canEdit
  if (gone.size) {
    updateRecords(floorPlanNodes, (all) => all.filter((node) => !isGone(node)), {
      isAutomatic: true,
      keepEditTime: true,
    })
  }
}

/** Places things on a plan, one after the other. */
export function addFloorPlanNodes(
  planId: string,
  drafts: readonly NodeDraft[],
  step?: Step,
): FloorPlanNode[] {
  const plan = getRecord(floorPlans, planId)
  if (!plan || !drafts.length) return []
  const made = Date.now()
  const added: FloorPlanNode[] = []
  inOneStep(() => {
    for (const [index, draft] of drafts.entries()) {
      added.push(
        addRecord(floorPlanNodes, {
          id: generateId(),
          ...draft,
          floor_plan_id: planId,
          project_id: plan.project_id,
          // Things stand in the order in which they were placed, also those of one moment.
          created_at: new Date(made + index).toISOString(),
        }),
      )
    }
  }, step)
  return added
}

/** A camera position is a shot: each camera gets the next free number, and each mark of its move a sub-shot. */
export function addPlanCameras(planId: string, cameras: readonly NodeDraft[], step?: Step): FloorPlanNode[] {
  const plan = getRecord(floorPlans, planId)
  if (!plan) return []
  const scene = getScenes(plan.project_id).find(({ id }) => id === plan.scene_ids?.[0])
  let added: FloorPlanNode[] = []
  inOneStep(() => {
    const drafts = cameras.map((camera): NodeDraft => {
      const shot = addShot({ project_id: plan.project_id, scene_id: scene?.id ?? null })
      const keyframes = camera.properties.keyframes?.map((mark) => ({
        ...mark,
        linked_subshot_id: addSubshot(shot.id)?.id ?? null,
      }))
      const properties = { ...camera.properties, ...(keyframes && { keyframes }) }
      return { ...camera, linked_shot_id: shot.id, properties }
    })
    added = addFloorPlanNodes(planId, drafts)
  }, step)
  return added
}

/** Points a camera to another shot. The one that came with it goes, unless somebody has planned it or another camera has it. */
export function linkPlanCamera(id: string, shotId: string | null, step?: Step): void {
  const camera = getRecord(floorPlanNodes, id)
  if (!camera || camera.linked_shot_id === shotId) return
  const before = camera.linked_shot_id && findShot(camera.project_id, camera.linked_shot_id)
  inOneStep(() => {
    updateFloorPlanNodes(new Map([[id, { linked_shot_id: shotId }]]))
    if (!before || !isBlankShot(before)) return
    const isNeeded =
      getShots(camera.project_id).some((shot) => parentIdOf(shot) === before.id) ||
      getLoaded(floorPlanNodes).some((node) => !node.deleted && node.linked_shot_id === before.id)
    if (!isNeeded) deleteShots([before.id])
  }, step)
}

/**
 * Cameras of a plan that was copied for another scene get shots there: another lens on the copy must not be another one
 * in the scene of the first plan.
 */
function partCameras({ id, project_id, scene_ids = [] }: FloorPlan): void {
  const isOnOtherPlan = (shotId: string) =>
    getLoaded(floorPlanNodes).some(
      (node) => !node.deleted && node.linked_shot_id === shotId && node.floor_plan_id !== id,
    )
  const own = new Map<string, string>()
  const patches = new Map<string, NodePatch>()
  for (const { id: camera, linked_shot_id } of getFloorPlanNodes(id)) {
    const shot = findShot(project_id, linked_shot_id ?? '')
    if (!shot?.scene_id || scene_ids.includes(shot.scene_id) || !isOnOtherPlan(shot.id)) continue
    const { camera_gear_id, lens_gear_id } = shot
    const shotId =
      own.get(shot.id) ?? addShot({ project_id, scene_id: scene_ids[0], camera_gear_id, lens_gear_id }).id
    own.set(shot.id, shotId)
    patches.set(camera, { linked_shot_id: shotId })
  }
  updateFloorPlanNodes(patches)
}

/** Says which scenes a plan is for. Shots that its cameras brought before go into the first one. */
export function linkPlanScenes(id: string, scene_ids: string[], step?: Step): void {
  inOneStep(() => {
    updateFloorPlan(id, { scene_ids })
    const [scene_id] = scene_ids
    if (!scene_id) return
    const ofCameras = new Set(getFloorPlanNodes(id).map((node) => node.linked_shot_id))
    const projectId = getRecord(floorPlans, id)?.project_id ?? ''
    const shots = getShots(projectId).filter((shot) => ofCameras.has(shot.id) && !shot.scene_id)
    if (shots.length)
      updateShots(
        shots.map((shot) => shot.id),
        { scene_id },
      )
    const plan = getRecord(floorPlans, id)
    if (plan) partCameras(plan)
  }, step)
}

export type NodePatch = Partial<Omit<FloorPlanNode, 'id' | 'project_id'>>

export const updateFloorPlanNodes = (patches: ReadonlyMap<string, NodePatch>, step?: Step): void =>
  patchRecords(floorPlanNodes, patches, step)

/** The shots of cameras stay: somebody has planned them. What lamps have ordered goes with them. */
export function deleteFloorPlanNodes(ids: Iterable<string>, step?: Step): void {
  const nodes = [...ids].flatMap((id) => getRecord(floorPlanNodes, id) ?? [])
  inOneStep(() => {
    updateFloorPlanNodes(new Map(nodes.map(({ id }) => [id, { deleted: true }])))
    releasePlanLights(nodes)
  }, step)
}

/** Copies a plan with everything on it, for the variant that somebody wants to try. */
export function duplicateFloorPlan(id: string, name: string, step?: Step): FloorPlan | undefined {
  const plan = getRecord(floorPlans, id)
  if (!plan) return undefined
  let copy: FloorPlan | undefined
  inOneStep(() => {
    const { id: _id, sort_index: _place, ...fields } = plan
    copy = addFloorPlan({ ...fields, name })
    const nodes = getFloorPlanNodes(id)
    const ids = new Map(nodes.map((node) => [node.id, generateId()]))
    const idOf = (old: string | null | undefined) => (old && ids.get(old)) || old
    addFloorPlanNodes(
      copy.id,
      nodes.map((node) => ({
        ...node,
        id: ids.get(node.id),
        properties: {
          ...node.properties,
          // The shots of a move belong to the first plan: taking a mark off the copy must not delete one.
          ...(node.properties.keyframes && {
            keyframes: node.properties.keyframes.map((mark) => ({ ...mark, linked_subshot_id: null })),
          }),
          ...(node.properties.focusActorId && { focusActorId: idOf(node.properties.focusActorId) }),
          ...(node.properties.host_wall_id && { host_wall_id: idOf(node.properties.host_wall_id) }),
        },
      })),
    )
  }, step)
  return copy
}
