/**
 * Computes the geometry of a connection diagram without drawing it: the sizes of nodes, the view
 * box around them, and the path and label of a connector. Positions are the centres of nodes, and
 * y grows downwards as in SVG. The sizes come first, as the other two steps take a width, a height
 * and a table of heights; a node absent from that table has the common height. The functions share
 * no state and leave their arguments unchanged.
 */
export interface Point {
  x: number
  y: number
}

export type NodeSide = 'top' | 'bottom' | 'bottom-left' | 'bottom-right' | 'left' | 'right'
export type ConnectorKind = 'power' | 'video' | 'fiz'

export interface DiagramNode {
  id: string
  label?: string
  /** A second, quieter line. */
  detail?: string
  /** Cameras carry their tape. */
  tape?: { letter: string; color: string }
}

export interface DiagramConnector {
  from: string
  to: string
  kind: ConnectorKind
  fromSide: NodeSide
  toSide: NodeSide
  label?: string
  /** Around below all nodes; without it a curve leads straight there. */
  route?: 'down-right-up'
  /** Where on a curve its label stands, from 0 to 1; in the middle when not given. */
  labelAt?: number
}

/** Centres of the nodes by their id. */
export type NodePositions = Readonly<Record<string, Point>>
type NodeHeights = Readonly<Record<string, number>>

/**
 * Text is not measured, only its characters are counted, so this width and the label length below
 * have to be changed together.
 */
const nodeWidth = 200
const minNodeHeight = 48
export const labelLineHeight = 16
const nodeLabelLength = 19
const connectorLabelLength = 16
export const connectorLineHeight = 12
const routeLabelOffset = 6
const curveLabelOffset = 8

/** Breaks between words, and inside a word only when it is longer than a line. */
export function wrapText(text: string, length: number): string[] {
  const lines: string[] = []
  // Blank text gives no lines at all.
  for (const word of text.split(/\s+/).filter(Boolean)) {
    const last = lines.at(-1)
    if (last !== undefined && last.length + 1 + word.length <= length)
      lines[lines.length - 1] = `${last} ${word}`
    else {
      // A word of 40 characters at a length of 19 becomes pieces of 19, 19 and 2. The last piece
      // remains open, so a short word after it can still join its line.
      for (let start = 0; start < word.length; start += length) lines.push(word.slice(start, start + length))
    }
  }
  return lines
}

export function getPortAnchor(
  positions: NodePositions,
  id: string,
  side: NodeSide,
  width: number,
  height: number,
  heights: NodeHeights = {},
): Point {
  const node = positions[id]
  // An unknown id gives the origin instead of an error, so a connector to a missing node would
  // lead to 0, 0.
  if (!node) return { x: 0, y: 0 }
  const { x, y } = node
  const half = (heights[id] ?? height) / 2
  switch (side) {
    case 'top':
      return { x, y: y - half }
    case 'bottom':
      return { x, y: y + half }
    // The two lower corners stand at one and two thirds of the width: on a node 200 wide, about 33
    // to either side of the centre.
    case 'bottom-left':
      return { x: x - width / 2 + width / 3, y: y + half }
    case 'bottom-right':
      return { x: x + width / 2 - width / 3, y: y + half }
    case 'left':
      return { x: x - width / 2, y }
    case 'right':
      return { x: x + width / 2, y }
    default:
      return { x, y }
  }
}

/**
 * The direction in which a curve leaves each side. The lower corners lead straight down, just like
 * the middle.
 */
const outwards: Record<NodeSide, Point> = {
  top: { x: 0, y: -1 },
  bottom: { x: 0, y: 1 },
  'bottom-left': { x: 0, y: 1 },
  'bottom-right': { x: 0, y: 1 },
  left: { x: -1, y: 0 },
  right: { x: 1, y: 0 },
}

export interface EdgePath {
  path: string
  labelX: number
  labelY: number
  /** Labels are never turned. */
  angle: 0
  labelLines: string[]
}

export function buildEdgePath(
  positions: NodePositions,
  fromId: string,
  toId: string,
  { fromSide, toSide, label, route, labelAt: at = 0.5 }: Omit<DiagramConnector, 'from' | 'to' | 'kind'>,
  width: number,
  height: number,
  lowestCentre: number,
  heights: NodeHeights = {},
): EdgePath {
  const from = getPortAnchor(positions, fromId, fromSide, width, height, heights)
  const to = getPortAnchor(positions, toId, toSide, width, height, heights)
  const labelLines = label ? wrapText(label, connectorLabelLength) : []
  // What a label needs beyond its first line: three lines give 24. Labels that stand above their
  // line are raised by this much so that the last line doesn't run into it.
  const extra = Math.max(0, labelLines.length - 1) * connectorLineHeight

  if (route === 'down-right-up') {
    // Measured from a centre, so a full height leads half a height below the lower edge: for a
    // node 60 high and centred at 0, the edge is at 30 and the run at 60.
    const low = lowestCentre + height
    return {
      path: `M ${from.x} ${from.y} V ${low} H ${to.x} V ${to.y}`,
      labelX: (from.x + to.x) / 2,
      labelY: low - routeLabelOffset - extra,
      angle: 0,
      labelLines,
    }
  }

  const across = Math.abs(to.x - from.x)
  const down = Math.abs(to.y - from.y)
  // The limit of 80 is reached at a distance of 200. Ends that coincide count as 1 apart, so the
  // control points still lie outside them.
  const handle = Math.min((Math.hypot(across, down) || 1) * 0.4, 80)
  const control = (point: Point, side: NodeSide): Point => ({
    x: point.x + (outwards[side]?.x ?? 0) * handle,
    y: point.y + (outwards[side]?.y ?? 0) * handle,
  })
  const first = control(from, fromSide)
  const second = control(to, toSide)
  const rest = 1 - at
  // The point at this fraction of a cubic Bézier curve. In the middle the two ends weigh 1/8 each
  // and the two control points 3/8 each.
  const labelOn = (axis: 'x' | 'y') =>
    rest ** 3 * from[axis] +
    3 * rest ** 2 * at * first[axis] +
    3 * rest * at ** 2 * second[axis] +
    at ** 3 * to[axis]
  const offset = curveLabelOffset + extra
  // A connector that is wider than high has its label above it, any other to its right. Equal
  // distances count as steep.
  const isLevel = across > down
  return {
    path: `M ${from.x} ${from.y} C ${first.x} ${first.y} ${second.x} ${second.y} ${to.x} ${to.y}`,
    labelX: labelOn('x') + (isLevel ? 0 : offset),
    labelY: labelOn('y') - (isLevel ? offset : 0),
    angle: 0,
    labelLines,
  }
}

export interface DiagramViewBox {
  vbX: number
  vbY: number
  vbW: number
  vbH: number
  /** Centre of the lowest node. */
  maxY: number
}

export function computeDiagramViewBox(
  positions: NodePositions,
  nodeIds: readonly string[],
  width: number,
  height: number,
  heights: NodeHeights = {},
): DiagramViewBox {
  const nodes = nodeIds.map((id) => positions[id]).filter((node) => node !== undefined)
  // Has to come before the minimum and maximum below, which are infinite for an empty list.
  if (!nodes.length) return { vbX: 0, vbY: 0, vbW: 500, vbH: 400, maxY: 0 }
  const tallest = Math.max(height, ...nodeIds.map((id) => heights[id] ?? 0))
  const padX = Math.max(40, width * 0.25)
  const padY = Math.max(40, tallest * 0.25)
  const below = Math.max(120, tallest * 0.4) // room for routes below the nodes, and their labels
  const xs = nodes.map(({ x }) => x)
  const ys = nodes.map(({ y }) => y)
  const minX = Math.min(...xs)
  const maxX = Math.max(...xs)
  const minY = Math.min(...ys)
  const maxY = Math.max(...ys)
  // The left edge is at 0 or further left, even when all nodes stand far to the right.
  const vbX = Math.floor(Math.min(0, minX - width / 2 - padX))
  const vbY = Math.floor(minY - tallest / 2 - padY)
  // Width and height are measured from the corner after it was rounded down, and are themselves
  // rounded up, so rounding cuts nothing off on the right or below.
  return {
    vbX,
    vbY,
    vbW: Math.max(500, Math.ceil(maxX + width / 2 + padX - vbX)),
    vbH: Math.max(
      Math.ceil(maxY - minY + tallest + padY + below),
      Math.ceil(maxY + tallest / 2 + below - vbY),
    ),
    maxY,
  }
}

export type DiagramIcon = 'camera' | 'battery' | 'monitor' | 'radio' | 'controller' | 'motor' | 'ruler'

/**
 * The first match wins. Patterns are tied only to the start of an id, so motor-0 and motor-1 share
 * an icon.
 */
const icons: readonly (readonly [RegExp, DiagramIcon])[] = [
  [/^camera/, 'camera'],
  [/^battery/, 'battery'],
  [/^monitor/, 'monitor'],
  [/^transmitter/, 'radio'],
  [/^(controller|handUnit)/, 'controller'],
  [/^motor/, 'motor'],
  [/^distance/, 'ruler'],
]

export interface NodeSizes {
  nodeW: number
  /** The tallest node's height. */
  nodeH: number
  nodeLines: Record<string, string[]>
  nodeIcons: Record<string, DiagramIcon | undefined>
  nodeHeights: Record<string, number>
}

export function computeNodeSizes(
  nodeIds: readonly string[],
  nodesById: Readonly<Record<string, DiagramNode | undefined>>,
): NodeSizes {
  const sizes: NodeSizes = {
    nodeW: nodeWidth,
    nodeH: minNodeHeight,
    nodeLines: {},
    nodeIcons: {},
    nodeHeights: {},
  }
  for (const id of nodeIds) {
    // A node without a label shows its id.
    const lines = wrapText(nodesById[id]?.label || id, nodeLabelLength)
    const icon = icons.find(([pattern]) => pattern.test(id))?.[1]
    // Three lines with an icon need 3 × 16 + 40 = 88. One line without an icon would need 36 and
    // is raised to the minimum of 48.
    const height = Math.max(minNodeHeight, lines.length * labelLineHeight + (icon ? 40 : 20))
    sizes.nodeLines[id] = lines
    sizes.nodeIcons[id] = icon
    sizes.nodeHeights[id] = height
    sizes.nodeH = Math.max(sizes.nodeH, height)
  }
  return sizes
}
