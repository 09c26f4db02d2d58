import { getFloorPlanNodes, getFloorPlans, getShots } from '@/core/preproduction'
import { loadRecords } from '@/core/records'
import { readImage } from '@/data/cloud-storage'
import type { PrintedPlan } from '@/data/pdf/shotlist/shotPaper'
import { type FloorPlanNode, floorPlanNodes } from '@/data/records/floorPlanNodes'
import type { Scene } from '@/data/records/scenes'
import { reportWarn } from '@/shared/services/logger'
import { dataUrlOf } from '@/shared/utils/io/dataUrlOf'
import type { DeviceCatalog, Project } from '@/types'
import { renderFloorPlanImage } from '../canvas/exportPlan'
import { planContentOf } from '../canvas/planContent'

const usualScale = 50

async function imagesOf(nodes: readonly FloorPlanNode[]): Promise<Map<string, CanvasImageSource>> {
  const images = new Map<string, CanvasImageSource>()
  for (const source of new Set(nodes.flatMap(({ properties }) => properties.src || []))) {
    const image = await readImage(source)
    if (image) images.set(source, await createImageBitmap(image))
  }
  return images
}

interface PlanOptions {
  project: Project
  deviceCatalog: DeviceCatalog | null
  scenes: readonly Scene[]
  isLowInk: boolean
}

/** The plans of some scenes, drawn one by one so that the page answers in between. */
export async function drawPlans({
  project,
  deviceCatalog,
  scenes,
  isLowInk,
}: PlanOptions): Promise<PrintedPlan[]> {
  await loadRecords(floorPlanNodes)
  const wanted = new Set(scenes.map(({ id }) => id))
  const shots = getShots(project.id)
  const plans: PrintedPlan[] = []
  for (const { id, name, scene_ids: sceneIds = [], scale_ppm: ppm = usualScale } of getFloorPlans(
    project.id,
  )) {
    if (sceneIds.length && !sceneIds.some((sceneId) => wanted.has(sceneId))) continue
    const nodes = getFloorPlanNodes(id)
    const look = {
      department: 'all',
      hasGrid: false,
      isPlot: isLowInk,
      hasPatch: true,
      hasActionLine: false,
    } as const
    try {
      const drawn = await renderFloorPlanImage(
        {
          ...planContentOf({ nodes, shots, project, deviceCatalog, ppm, look }),
          selected: new Set(),
          images: await imagesOf(nodes),
        },
        'image/jpeg',
        { width: 1000, height: 0 },
      )
      if (drawn) plans.push({ name, sceneIds, picture: await dataUrlOf(drawn.image) })
    } catch (error) {
      // The shots are worth printing without it.
      reportWarn({ message: 'A floor plan could not be drawn for paper', error, source: 'drawPlans' })
    }
    await new Promise((resolve) => setTimeout(resolve))
  }
  return plans
}
