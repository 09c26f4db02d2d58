/** Something on a board: its place is that of its upper left corner before it is turned. */
export interface Box {
  x: number
  y: number
  width: number
  height: number
  /** Degrees, clockwise. */
  rotation: number
}

export interface BoardView {
  scale: number
  panX: number
  panY: number
}

export interface Point {
  x: number
  y: number
}

const usualSize = 200
const smallestSide = 24
const scales = { min: 0.1, max: 5 }

export const boxOf = (item: Partial<Box> & Point): Box => ({
  x: item.x,
  y: item.y,
  width: item.width || usualSize,
  height: item.height || usualSize,
  rotation: item.rotation ?? 0,
})

const turn = ({ x, y }: Point, degrees: number): Point => {
  const angle = (degrees * Math.PI) / 180
  const cos = Math.cos(angle)
  const sin = Math.sin(angle)
  return { x: x * cos - y * sin, y: x * sin + y * cos }
}

const besideHidden = 32

/**
 * New places for what hides another thing. Devices that were apart have laid both into the same free place; all of them
 * find the same new one.
 */
export function placesBesideHidden(
  items: readonly (Partial<Box> & Point & { id: string })[],
): Map<string, Point> {
  const moved = new Map<string, Point>()
  const lying: Box[] = []
  for (const item of items) {
    const box = boxOf(item)
    const hides = (below: Box) =>
      below.x === box.x && below.y === box.y && below.width <= box.width && below.height <= box.height
    while (lying.some(hides)) {
      box.x += besideHidden
      box.y += besideHidden
      moved.set(item.id, { x: box.x, y: box.y })
    }
    lying.push(box)
  }
  return moved
}

export const centerOf = ({ x, y, width, height }: Box): Point => ({ x: x + width / 2, y: y + height / 2 })

/** The place on the board below a point of the screen. */
export const toBoard = ({ x, y }: Point, { scale, panX, panY }: BoardView): Point => ({
  x: (x - panX) / scale,
  y: (y - panY) / scale,
})

/** Zooms while the place below a point stays there. */
export function zoomAt(view: BoardView, factor: number, at: Point): BoardView {
  const scale = Math.min(scales.max, Math.max(scales.min, view.scale * factor))
  const place = toBoard(at, view)
  return { scale, panX: at.x - place.x * scale, panY: at.y - place.y * scale }
}

/** Degrees between two moments of two fingers that count as a wish to turn something. */
const leastTurn = 0.4

/**
 * What two fingers do from one moment to the next. Their middle stays on the same place of the board. They turn something
 * only while they keep their distance.
 */
export function pinch(
  view: BoardView,
  [first, second]: readonly [Point, Point],
  [nextFirst, nextSecond]: readonly [Point, Point],
): { view: BoardView; turn: number } {
  const before = { x: second.x - first.x, y: second.y - first.y }
  const after = { x: nextSecond.x - nextFirst.x, y: nextSecond.y - nextFirst.y }
  const factor = Math.max(1, Math.hypot(after.x, after.y)) / Math.max(1, Math.hypot(before.x, before.y))
  const middle = { x: (first.x + second.x) / 2, y: (first.y + second.y) / 2 }
  const zoomed = zoomAt(view, factor, middle)
  const degrees = ((Math.atan2(after.y, after.x) - Math.atan2(before.y, before.x)) * 180) / Math.PI
  const turn = ((degrees + 540) % 360) - 180
  return {
    view: {
      ...zoomed,
      panX: zoomed.panX + (nextFirst.x + nextSecond.x) / 2 - middle.x,
      panY: zoomed.panY + (nextFirst.y + nextSecond.y) / 2 - middle.y,
    },
    turn: Math.abs(turn) > leastTurn && Math.abs(factor - 1) <= 0.05 ? turn : 0,
  }
}

/** Pulls a corner: the opposite one stays, and so does the shape. `sides` are 1 or -1 for right and lower. */
export function resizeTo(box: Box, sides: { x: 1 | -1; y: 1 | -1 }, pointer: Point): Box {
  const center = centerOf(box)
  const corner = turn({ x: (-sides.x * box.width) / 2, y: (-sides.y * box.height) / 2 }, box.rotation)
  const fixed = { x: center.x + corner.x, y: center.y + corner.y }
  const pull = turn({ x: pointer.x - fixed.x, y: pointer.y - fixed.y }, -box.rotation)
  const factor = Math.max(
    (pull.x * sides.x) / box.width,
    (pull.y * sides.y) / box.height,
    smallestSide / Math.min(box.width, box.height),
  )
  const width = box.width * factor
  const height = box.height * factor
  const half = turn({ x: (sides.x * width) / 2, y: (sides.y * height) / 2 }, box.rotation)
  return { ...box, width, height, x: fixed.x + half.x - width / 2, y: fixed.y + half.y - height / 2 }
}

/** The turn whose upper edge looks at a point; in steps of 15° if wished. */
export function rotationTo(box: Box, pointer: Point, isStepped: boolean): number {
  const center = centerOf(box)
  const degrees = (Math.atan2(pointer.x - center.x, center.y - pointer.y) * 180) / Math.PI
  const rotation = isStepped ? Math.round(degrees / 15) * 15 : Math.round(degrees * 10) / 10
  return ((rotation % 360) + 360) % 360
}

export interface Bounds {
  left: number
  top: number
  right: number
  bottom: number
}

export const boundsBetween = (from: Point, to: Point): Bounds => ({
  left: Math.min(from.x, to.x),
  top: Math.min(from.y, to.y),
  right: Math.max(from.x, to.x),
  bottom: Math.max(from.y, to.y),
})

export const doMeet = (one: Bounds, other: Bounds): boolean =>
  one.left < other.right && one.right > other.left && one.top < other.bottom && one.bottom > other.top

/** The upright box around things that may be turned. */
export function boundsOf(boxes: readonly Box[]): Bounds | null {
  if (!boxes.length) return null
  const corners = boxes.flatMap((box) => {
    const center = centerOf(box)
    return [-1, 1].flatMap((x) =>
      [-1, 1].map((y) => {
        const corner = turn({ x: (x * box.width) / 2, y: (y * box.height) / 2 }, box.rotation)
        return { x: center.x + corner.x, y: center.y + corner.y }
      }),
    )
  })
  const xs = corners.map(({ x }) => x)
  const ys = corners.map(({ y }) => y)
  return { left: Math.min(...xs), top: Math.min(...ys), right: Math.max(...xs), bottom: Math.max(...ys) }
}

/** A view in which everything is seen; margins never take more than a quarter of a side. */
export function fitView(
  boxes: readonly Box[],
  room: { width: number; height: number },
  largest = 1,
  margin = 60,
): BoardView {
  const bounds = boundsOf(boxes)
  if (!bounds || !room.width || !room.height) return { scale: 1, panX: 0, panY: 0 }
  const marginX = Math.min(margin, room.width / 8)
  const marginY = Math.min(margin, room.height / 8)
  const scale = Math.min(
    largest,
    Math.max(
      scales.min,
      Math.min(
        (room.width - 2 * marginX) / (bounds.right - bounds.left),
        (room.height - 2 * marginY) / (bounds.bottom - bounds.top),
      ),
    ),
  )
  return {
    scale,
    panX: room.width / 2 - ((bounds.left + bounds.right) / 2) * scale,
    panY: room.height / 2 - ((bounds.top + bounds.bottom) / 2) * scale,
  }
}
