import type { ColorTemperature } from '@/data/lighting'
import {
  drawNode,
  type LineOfAction,
  type NodeDrawing,
  type SnapGuide,
  type Span,
} from '@/data/preproduction/floorplan'
import type { BoardView, Bounds, Point } from '@/data/preproduction/moodboard'
import type { FloorPlanNode } from '@/data/records/floorPlanNodes'
import type { PlanColor, PlanPalette } from './palette'

export interface Pose extends Point {
  rotation: number
}

/** What the records say of a plan, ready to be drawn. */
export interface PlanContent {
  nodes: readonly FloorPlanNode[]
  /** Canvas units per metre. */
  ppm: number
  cones: ReadonlyMap<string, { points: number[]; color?: string; glow?: ColorTemperature }>
  /** Walls at which beams end. */
  walls: readonly Span[]
  /** Cameras with the person that they are focused on. */
  focus: readonly { camera: FloorPlanNode; actor: FloorPlanNode }[]
  labels: ReadonlyMap<string, string>
  labelOffsets: ReadonlyMap<string, Point>
  /** The number of the shot beside its camera. */
  numbers: ReadonlyMap<string, string>
  /** Tape colours of cameras. */
  colors: ReadonlyMap<string, string>
  /** What stands beside lamps: the channel, then colour temperature and gel. */
  tags: ReadonlyMap<string, { channel: string; isDoubled: boolean; look: string }>
  hasGrid: boolean
  isPlot: boolean
  action: LineOfAction<FloorPlanNode> | null
}

/** Everything that one picture of a plan needs. */
export interface PlanFrame extends PlanContent {
  view: BoardView
  width: number
  height: number
  palette: PlanPalette
  /** How large words and numbers are; on paper they are read from farther away. */
  wordSize?: number
  /** Where what stands beside lamps finds room; below them without it. */
  tagPlaces?: ReadonlyMap<string, Point>
  images: ReadonlyMap<string, CanvasImageSource>
  selected: ReadonlySet<string>
  /** Things that somebody else has in hand, with that person's colour. */
  held?: ReadonlyMap<string, PlanColor>
  /** Where things are at this moment: while they are dragged, or in a move. Marks by "node/place". */
  poses: ReadonlyMap<string, Pose>
  /** A move is shown: things are somewhere on their way, which itself stays. */
  isPlaying?: boolean
  hovered?: string | null
  guides?: readonly SnapGuide[]
  /** Walls being drawn, or a distance being measured. */
  draft?: PlanDraft | null
  /** Things within are being chosen; on the screen. */
  frame?: Bounds | null
}

export interface PlanDraft {
  points: readonly Point[]
  label?: string
  /** Two points are corners of a room. */
  isRoom?: boolean
}

type Drawings = WeakMap<FloorPlanNode, { ppm: number; drawing: NodeDrawing }>
const drawings: Record<'filled' | 'plot', Drawings> = { filled: new WeakMap(), plot: new WeakMap() }

/** Nodes are replaced when they change, so a drawing is good for as long as its node. */
export function drawingOf(node: FloorPlanNode, isPlot: boolean, ppm: number): NodeDrawing {
  const store = drawings[isPlot ? 'plot' : 'filled']
  const known = store.get(node)
  if (known?.ppm === ppm) return known.drawing
  const drawing = drawNode(node, isPlot, ppm)
  store.set(node, { ppm, drawing })
  return drawing
}

export const poseOf = ({ poses }: Pick<PlanFrame, 'poses'>, node: FloorPlanNode): Pose =>
  poses.get(node.id) ?? node

/** What reaches beyond the size of a symbol, in its own units: yokes, barn doors and edges. */
export const overhang = 8

/** How far a turned thing reaches below its middle. */
export function reachBelow({ rotation }: Pose, { width, height }: NodeDrawing): number {
  const angle = (rotation * Math.PI) / 180
  return (Math.abs(height * Math.cos(angle)) + Math.abs(width * Math.sin(angle))) / 2
}

/** A pixel of the screen, or its like on paper, in units of the plan: for what is as large at every zoom. */
export const pixelOf = ({ view, wordSize = 1 }: Pick<PlanFrame, 'view' | 'wordSize'>): number =>
  wordSize / view.scale

export const radians = (degrees: number): number => (degrees * Math.PI) / 180
