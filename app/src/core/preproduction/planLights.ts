import { summarizePlanGearUsage } from '@/data/lighting'
import { addLightsToGearList, type GearListReceipt, releasePlannedGear } from '@/data/projects'
import { type FloorPlanNode, floorPlanNodes } from '@/data/records/floorPlanNodes'
import { projects } from '@/data/records/projects'
import { getRecord, inOneStep, type Step, updateRecord } from '../records'
import { getFloorPlanNodes, getFloorPlans } from './parts'

type Light = Pick<FloorPlanNode, 'label' | 'properties'>

/** The devices of some lamps, each with how many of it there are. */
const devicesOf = (nodes: readonly FloorPlanNode[]) =>
  summarizePlanGearUsage(nodes.filter(({ type }) => type === 'light')).filter(
    ({ kind }) => kind !== 'unlinked',
  )

/** Puts the devices of lamps on the gear list, as many as their plan has; or only some of them, by their keys. */
export function orderPlanLights(
  lights: readonly FloorPlanNode[],
  keys?: readonly string[],
): GearListReceipt | null {
  const [first] = lights
  if (!first) return null
  const placed = new Set(keys ?? devicesOf(lights).map(({ key }) => key))
  const needed = devicesOf(getFloorPlanNodes(first.floor_plan_id))
    .filter(({ key }) => placed.has(key))
    .map(({ deviceId, name, count }) => ({ deviceId, name, qty: count }))
  const receipt = addLightsToGearList(getRecord(projects, first.project_id), needed, {
    raiseQuantity: true,
    isPlanned: true,
  })
  if (receipt) {
    updateRecord(projects, first.project_id, (project) => ({
      ...project,
      categories: receipt.project.categories,
    }))
  }
  return receipt
}

/** Takes back what lamps had ordered that have left their plan, unless another lamp or plan needs it. */
export function releasePlanLights(lights: readonly FloorPlanNode[]): void {
  const projectId = lights[0]?.project_id
  const gone = devicesOf(lights)
  if (!projectId || !gone.length) return
  const plans = getFloorPlans(projectId).map(
    ({ id }) => new Map(devicesOf(getFloorPlanNodes(id)).map(({ key, count }) => [key, count])),
  )
  updateRecord(projects, projectId, (project) =>
    releasePlannedGear(
      project,
      gone.map(({ key, deviceId, name }) => ({
        deviceId,
        name,
        qty: Math.max(0, ...plans.map((counts) => counts.get(key) ?? 0)),
      })),
    ),
  )
}

/** Puts another lamp in the same place; the gear list follows. */
export function changePlanLight(
  id: string,
  { label, properties }: Light,
  step?: Step,
): GearListReceipt | null {
  const before = getRecord(floorPlanNodes, id)
  if (!before) return null
  // What was chosen for the old lamp alone goes with it; its height, its channel and all else stays.
  const gone = ['baseLight', 'modifier', 'gel', 'grid', 'floorplanIcon', 'iconSize', 'beamAngle', 'kelvin']
  const kept = Object.fromEntries(Object.entries(before.properties).filter(([name]) => !gone.includes(name)))
  let receipt: GearListReceipt | null = null
  inOneStep(() => {
    updateRecord(floorPlanNodes, id, {
      label,
      properties: { ...properties, ...kept },
    })
    releasePlanLights([before])
    const after = getRecord(floorPlanNodes, id)
    if (after) receipt = orderPlanLights([after])
  }, step)
  return receipt
}
