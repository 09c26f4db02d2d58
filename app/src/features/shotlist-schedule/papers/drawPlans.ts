/*
 * Draws the floor plans that belong to the given scenes as pictures for a paper, each with its
 * table of lamps. Nodes are loaded first, then each plan is drawn and awaited in turn on one
 * shared canvas. A finished picture goes into the caller's pictures under the plan's id, and the
 * plan refers to it by that id. If drawing throws, the plan carries a simpler SVG instead and the
 * others go on.
 */
import { getCharacters, getFloorPlanNodes, getFloorPlans, getShots } from '@/core/preproduction'
import { loadRecords } from '@/core/records'
import { readBitmap } from '@/data/cloud-storage/readBitmap'
import type { PlanRoom } from '@/data/pdf/shotlist/planRoom'
import { floorPlanSvg } from '@/data/pdf/shotlist/planSvg'
import type { PaperPictures, PrintedPlan } from '@/data/pdf/shotlist/shotPaper'
import { type FloorPlanNode, floorPlanNodes } from '@/data/records/floorPlanNodes'
import type { Scene } from '@/data/records/scenes'
import type { Translate } from '@/i18n'
import { reportWarn } from '@/shared/services/logger'
import type { DeviceCatalog, Project } from '@/types'
import { renderFloorPlanImage } from '../canvas/drawing/exportPlan'
import { drawingOf } from '../canvas/drawing/frame'
import { planContentOf } from '../canvas/drawing/planContent'
import { symbolSvg } from '../canvas/drawing/symbolSvg'
import { type PatchTable, patchTableOf } from '../canvas/lights/patchTable'

/**
 * Used for plans that have no scale_ppm of their own.
 */
const usualScale = 50

/**
 * Each source is read once per plan, so three nodes with the same missing picture count as one.
 * The same picture below two plans counts twice.
 */
async function imagesOf(
  nodes: readonly FloorPlanNode[],
  onMissing: () => void,
): Promise<Map<string, CanvasImageSource>> {
  const images = new Map<string, CanvasImageSource>()
  for (const source of new Set(nodes.flatMap(({ properties }) => properties.src || []))) {
    const image = await readBitmap(source)
    if (image) images.set(source, image)
    else onMissing()
  }
  return images
}

/**
 * The symbols take the same isPlot and scale as the plan, so that the table looks like the drawing
 * it explains.
 */
const printPatch = ({ heads, rows }: PatchTable, isPlot: boolean, ppm: number): PrintedPlan['patch'] => ({
  heads,
  rows: rows.map(({ light, cells }) => ({ cells, symbol: symbolSvg(drawingOf(light, isPlot, ppm)) })),
})

interface PlanOptions {
  project: Project
  deviceCatalog: DeviceCatalog | null
  scenes: readonly Scene[]
  isLowInk: boolean
  /** How large a plan with so many lamps is on the page, in points. */
  roomFor: (lamps: number) => PlanRoom
  cameraColors: unknown
  pictures: PaperPictures
  /** Called for each picture below a plan that this device doesn't have. */
  onMissing: () => void
  t: Translate
}

/** The plans of some scenes, drawn one by one so that the page answers in between. Their pictures join `pictures`. */
export async function drawPlans({
  project,
  deviceCatalog,
  scenes,
  isLowInk,
  roomFor,
  cameraColors,
  pictures,
  onMissing,
  t,
}: PlanOptions): Promise<PrintedPlan[]> {
  // getFloorPlanNodes below answers at once and isn't awaited, so the nodes have to be there
  // before the loop.
  await loadRecords(floorPlanNodes)
  const wanted = new Set(scenes.map(({ id }) => id))
  const shots = getShots(project.id)
  const characters = getCharacters(project.id)
  const plans: PrintedPlan[] = []
  const canvas = document.createElement('canvas')
  for (const { id, name, scene_ids: sceneIds = [], scale_ppm: ppm = usualScale } of getFloorPlans(
    project.id,
  )) {
    // A plan tied to no scene is printed with any choice. One tied to several is printed once, as
    // soon as one of them is wanted.
    if (sceneIds.length && !sceneIds.some((sceneId) => wanted.has(sceneId))) continue
    const nodes = getFloorPlanNodes(id)
    const patch = patchTableOf(nodes, t)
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
          content: planContentOf({
            nodes,
            shots,
            characters,
            project,
            deviceCatalog,
            ppm,
            look,
            cameraColors,
          }),
          images: await imagesOf(nodes, onMissing),
          patch,
        },
        'image/jpeg',
        { width: 1000, room: roomFor(patch.rows.length), isListed: true, canvas },
      )
      // No result without an error leaves the plan out altogether; only a thrown error leads to
      // the SVG.
      if (!drawn) continue
      // Plans share these keys with the frames of shots, so the ids of both must differ.
      pictures[id] = drawn.image
      plans.push({ name, sceneIds, picture: id, patch: printPatch(patch, isLowInk, ppm) })
    } catch (error) {
      reportWarn({ message: 'A floor plan could not be drawn for paper', error, source: 'drawPlans' })
      plans.push({ name, sceneIds, svg: floorPlanSvg(nodes), patch: printPatch(patch, isLowInk, ppm) })
    }
  }
  return plans
}
