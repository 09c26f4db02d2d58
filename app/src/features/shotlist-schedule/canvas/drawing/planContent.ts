/*
 * Turns the records of a plan into the content that both the screen and the export draw. One pass
 * over the shown nodes fills maps keyed by node id with cones, labels, shot numbers, tape colours
 * and lamp tags, so that drawing only has to look things up. Department and hidden layers decide
 * first which nodes are shown; walls and the line of action are still worked out from all nodes.
 * Camera catalogues and lamp beams are remembered by object identity, so a catalogue or node must
 * be replaced, not changed in place, for new values to appear.
 */
import { catalogRows } from '@/data/devices'
import {
  type ClassifiableLight,
  type ColorTemperature,
  classifyLightFixture,
  lightTextOf,
} from '@/data/lighting'
import { beamAngleOf } from '@/data/lighting/symbols'
import {
  type CameraCatalogue,
  cameraSetupOf,
  computeLabelSlots,
  coneOf,
  defaultThrow,
  defaultVisionDistance,
  detect180DegreeLine,
  findPatchConflicts,
  floorPlanCameraLabel,
  patchTextOf,
  resolveCameraPackageForNode,
  resolveNodeDisplayLabel,
  solidWalls,
} from '@/data/preproduction/floorplan'
import type { Character } from '@/data/records/characters'
import type { FloorPlanNode } from '@/data/records/floorPlanNodes'
import type { Shot } from '@/data/records/shots'
import { cameraColor } from '@/shared/utils/cameraColors'
import type { DeviceCatalog, Project } from '@/types'
import { layerOf, type PlanLayer } from '../planLayers'
import type { PlanContent } from './frame'

export type Department = 'all' | 'camera' | 'lighting'

export interface PlanLook {
  department: Department
  hasGrid: boolean
  isPlot: boolean
  hasPatch: boolean
  hasActionLine: boolean
  hidden?: readonly PlanLayer[]
  /** Seen, but out of reach of hand and keys. */
  locked?: readonly PlanLayer[]
}

/**
 * The types that each department leaves out: camera plans drop lamps, lighting plans drop cameras.
 */
const hiddenFor: Record<Department, ReadonlySet<FloorPlanNode['type']>> = {
  all: new Set(),
  camera: new Set(['light']),
  lighting: new Set(['camera']),
}

interface PlanSource {
  nodes: readonly FloorPlanNode[]
  shots: readonly Shot[]
  characters: readonly Character[]
  project: Project | undefined
  deviceCatalog: DeviceCatalog | null
  ppm: number
  look: PlanLook
  /** The tapes that people have chosen for their cameras. */
  cameraColors?: unknown
}

const catalogues = new WeakMap<DeviceCatalog, CameraCatalogue>()

/** Cameras and lenses of the catalogue, with what is known of them. */
export function cameraCatalogueOf(deviceCatalog: DeviceCatalog | null): CameraCatalogue {
  // Without a catalogue the lists are made anew on each call, since a WeakMap takes no null as a
  // key.
  const known = deviceCatalog && catalogues.get(deviceCatalog)
  if (known) return known
  const rows = [...catalogRows(deviceCatalog ?? {}).values()]
  // The key comes after the spread, so it wins over a name that the row may carry itself.
  const of = (wanted: string) =>
    rows.filter(({ category }) => category === wanted).map(({ key, row }) => ({ ...row, name: key }))
  const made = { cameras: of('cameras'), lenses: of('lenses') }
  if (deviceCatalog) catalogues.set(deviceCatalog, made)
  return made
}

interface Beam {
  points: number[]
  glow: ColorTemperature
}

/**
 * Null is a remembered answer too, for things without a beam; only undefined means not looked at
 * yet.
 */
const beams = new WeakMap<FloorPlanNode, Beam | null>()

/** The light of a lamp; grip alone gives none. Nodes are replaced when they change, so each is looked at once. */
function beamOf(node: FloorPlanNode): Beam | null {
  const known = beams.get(node)
  if (known !== undefined) return known
  const { baseLight, modifier, beamAngle, throw: reach } = node.properties
  const { category, baseCategory, colorTemperature } = classifyLightFixture(
    node.properties as ClassifiableLight,
  )
  // An angle set on the lamp wins, even 0. A flag on a lamp takes the angle of that lamp's
  // category, and its own only if there is none.
  const angle = beamAngle ?? beamAngleOf(category === 'flag' ? (baseCategory ?? category) : category)
  const points = modifier && !baseLight ? null : coneOf(Number(angle), Number(reach ?? defaultThrow))
  const beam = points && { points, glow: colorTemperature }
  beams.set(node, beam)
  return beam
}

/** What follows from the records for the picture of a plan, on screen as on paper. */
export function planContentOf({
  nodes,
  shots,
  characters,
  project,
  deviceCatalog,
  ppm,
  look,
  cameraColors,
}: PlanSource): PlanContent {
  const shotMap = new Map(shots.map((shot) => [shot.id, shot]))
  const shotOf = (id: string) => shotMap.get(id)
  // Renamed characters reach the plan through this map, without any change to the nodes.
  const names = new Map(characters.map(({ id, name }) => [id, name]))
  const catalogue = cameraCatalogueOf(deviceCatalog)
  const shown = nodes.filter(
    (node) => !hiddenFor[look.department].has(node.type) && !look.hidden?.includes(layerOf(node)),
  )
  const cones = new Map<string, { points: number[]; color?: string; glow?: ColorTemperature }>()
  const labels = new Map<string, string>()
  const numbers = new Map<string, string>()
  const colors = new Map<string, string>()
  const lights = shown.filter(({ type }) => type === 'light')
  // Channels are compared among shown lamps only, so a lamp on a hidden layer doubles nobody.
  const conflicts = findPatchConflicts(lights)
  const tags = new Map<string, { channel: string; isDoubled: boolean; look: string }>()
  // Taken from the shown nodes: a camera focused on a hidden person gets no focus entry.
  const actors = new Map(shown.filter(({ type }) => type === 'actor').map((actor) => [actor.id, actor]))
  const focus: { camera: FloorPlanNode; actor: FloorPlanNode }[] = []
  for (const node of shown) {
    const shot = node.linked_shot_id ? shotOf(node.linked_shot_id) : undefined
    if (node.type === 'camera') {
      const found = resolveCameraPackageForNode(node, shotOf, project)
      // A negative index means no colour, and then the cone has none either.
      const color = found && found.index >= 0 ? cameraColor(found.index, cameraColors).color : undefined
      if (color) colors.set(node.id, color)
      const { angle } = cameraSetupOf(node, shot, project, catalogue)
      // Unlike the throw of a lamp, a distance of 0 or one that is no number falls back to the
      // default here: "4" gives 4, 0 gives the default.
      const points = coneOf(angle, Number(node.properties.visionDistance) || defaultVisionDistance)
      if (points) cones.set(node.id, { points, color })
      if (shot?.shot_number) numbers.set(node.id, shot.shot_number)
      const actor = actors.get(node.properties.focusActorId ?? '')
      if (actor) focus.push({ camera: node, actor })
    } else if (node.type === 'light') {
      const beam = beamOf(node)
      if (beam) cones.set(node.id, beam)
      // With neither patch nor plot both texts are empty, so the lamp gets no tag at all.
      const [channel, light] =
        look.hasPatch || look.isPlot ? [patchTextOf(node.properties), lightTextOf(node)] : ['', '']
      if (channel || light) tags.set(node.id, { channel, isDoubled: conflicts.has(node.id), look: light })
    }
    // Whoever got another name in the cast has it here too.
    const cast = node.properties.cast_id && names.get(node.properties.cast_id)
    // The name from the cast comes first, then the node's own label. The camera label is given all
    // nodes, not just the shown ones.
    labels.set(
      node.id,
      cast || resolveNodeDisplayLabel(node, shotOf, floorPlanCameraLabel(node, nodes, shotOf)),
    )
  }
  // Walls on a hidden layer still end beams, but they are only gathered when a lamp is shown.
  return {
    nodes: shown,
    ppm,
    cones,
    walls: lights.length ? solidWalls(nodes) : [],
    labels,
    labelOffsets: computeLabelSlots(shown),
    numbers,
    colors,
    tags,
    focus,
    hasGrid: look.hasGrid,
    isPlot: look.isPlot,
    action: look.hasActionLine ? detect180DegreeLine(nodes) : null,
  }
}
