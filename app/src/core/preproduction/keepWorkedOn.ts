import { floorPlanNodes } from '@/data/records/floorPlanNodes'
import { type FloorPlan, floorPlans } from '@/data/records/floorPlans'
import { type Scene, scenes } from '@/data/records/scenes'
import { getLoaded, getRecord, inOneStep, loadRecords, updateRecord } from '../records'
import { updateFloorPlanNodes } from './floorPlans'
import { getFloorPlanNodes, getFloorPlans, getMoodboardItems, getShots } from './parts'

/** Whether something of a scene is left. What was deleted with it is not. */
const hasWork = ({ id, project_id }: Scene) =>
  getShots(project_id).some(({ scene_id }) => scene_id === id) ||
  getFloorPlans(project_id).some(({ scene_ids }) => scene_ids?.includes(id)) ||
  getMoodboardItems(id).length > 0

const isOnPlan = ({ id }: FloorPlan) => getFloorPlanNodes(id).length > 0

/** One step marks all of a plan as deleted, each thing with the moment at which its turn came. */
const oneStepMs = 2000

/** The walls and furniture that went with a plan. What somebody had taken from it before stays away. */
function goneWith(plan: FloorPlan): string[] {
  const deletedAt = Date.parse(plan.updated_at ?? '')
  return getLoaded(floorPlanNodes)
    .filter(({ floor_plan_id, deleted }) => deleted && floor_plan_id === plan.id)
    .filter(({ updated_at }) => Math.abs(Date.parse(updated_at ?? '') - deletedAt) < oneStepMs)
    .map(({ id }) => id)
}

/**
 * Brings back scenes and floor plans that somebody has deleted while others, without a network, went on working in them:
 * their shots, lamps and pictures would stand nowhere.
 */
export async function keepWorkedOn(deletedIds: Iterable<string>): Promise<void> {
  await loadRecords(floorPlanNodes)
  const ids = [...deletedIds]
  inOneStep(
    () => {
      // A plan that stays keeps its scene.
      for (const id of ids) {
        const plan = getRecord(floorPlans, id)
        if (!plan?.deleted || !isOnPlan(plan)) continue
        updateFloorPlanNodes(new Map(goneWith(plan).map((node) => [node, { deleted: false }])))
        updateRecord(floorPlans, id, { deleted: false })
      }
      for (const id of ids) {
        const scene = getRecord(scenes, id)
        if (scene?.deleted && hasWork(scene)) updateRecord(scenes, id, { deleted: false })
      }
    },
    { isAutomatic: true },
  )
}
