/*
 * Lays the elements of a scan out on a flat plan seen from above: x of the scan stays x, z becomes
 * y, and metres become canvas units. `convertRoomScan` first picks the usable walls, since their
 * middle is the origin for everything else, and then adds walls, doors, openings, windows and
 * objects in that order. Each placement goes through `poseOf`, which turns down what has no
 * readable place. The two box functions measure the result, one in metres from the walls, the
 * other in canvas units from the drafts.
 */
import type { NodeDraft } from '../floorplan'
import type { RoomScan, ScanElement } from './parseRoomScan'

export interface PlacedSurface {
  pose: { xM: number; zM: number; rotationDeg: number }
  extents: { widthM?: number }
}

/**
 * The furthest a thing may lie from the origin of the scan along x or z, in metres; one stray
 * placement would otherwise shift the middle and blow up the footprint.
 */
const farthest = 1000

/** Where a surface stands on the floor: its turn on the plan is that in the scan, nothing is mirrored. */
function poseOf({ transform: matrix }: ScanElement): PlacedSurface['pose'] | null {
  if (!matrix) return null
  // The matrix is stored column by column, so entries 12 to 14 are the position. Entry 13 is the
  // height above the ground, which a plan doesn't show.
  const x = matrix[12] ?? 0
  const z = matrix[14] ?? 0
  if (Math.abs(x) > farthest || Math.abs(z) > farthest) return null
  // Entries 0 and 2 are the x and z parts of the element's own width direction. For 0 and 1 this
  // gives atan2(1, 0), a turn of 90 degrees.
  return { xM: x, zM: z, rotationDeg: (Math.atan2(matrix[2] ?? 0, matrix[0] ?? 1) * 180) / Math.PI }
}

/** The box around all walls, in metres. */
export function computeRoomFootprint(walls: readonly PlacedSurface[]) {
  // Without this, the largest and smallest of nothing would give infinite sizes.
  if (!walls.length) return { widthM: 0, depthM: 0, areaM2: 0 }
  // The position is the middle of a wall, so it reaches half its width either way, split by its
  // turn. A 5 m wall at x 2 without a turn spans -0.5 to 4.5; a 4 m wall at z 3 turned by 90
  // degrees spans 1 to 5. Together they make 5 by 4 m, an area of 20. That area is the box's, even
  // where the walls don't form a rectangle.
  const reach = walls.map(({ pose, extents }) => {
    const half = (extents.widthM ?? 0) / 2
    const angle = (pose.rotationDeg * Math.PI) / 180
    const x = Math.abs(Math.cos(angle)) * half
    const z = Math.abs(Math.sin(angle)) * half
    return { left: pose.xM - x, right: pose.xM + x, top: pose.zM - z, bottom: pose.zM + z }
  })
  const widthM = Math.max(...reach.map(({ right }) => right)) - Math.min(...reach.map(({ left }) => left))
  const depthM = Math.max(...reach.map(({ bottom }) => bottom)) - Math.min(...reach.map(({ top }) => top))
  return { widthM, depthM, areaM2: widthM * depthM }
}

/**
 * Things other than walls, doors and windows count as this far in each direction, whatever their
 * real size.
 */
const pointReach = 25

/** The box around things on a plan, in canvas units. */
export function computeNodesBounds(
  nodes: readonly Pick<NodeDraft, 'type' | 'x' | 'y' | 'rotation' | 'properties'>[],
) {
  const points = nodes.flatMap(({ type, x, y, rotation, properties }) => {
    if (type !== 'wall' && type !== 'door' && type !== 'window') {
      return [
        { x: x - pointReach, y: y - pointReach },
        { x: x + pointReach, y: y + pointReach },
      ]
    }
    // For these types `x` and `y` are the middle and `width` the length, so the two ends are
    // enough; their thickness is not counted.
    const half = Number(properties.width ?? 0) / 2
    const angle = (rotation * Math.PI) / 180
    const dx = Math.cos(angle) * half
    const dy = Math.sin(angle) * half
    return [
      { x: x - dx, y: y - dy },
      { x: x + dx, y: y + dy },
    ]
  })
  if (!points.length) return { minX: 0, minY: 0, width: 1, height: 1 }
  const xs = points.map(({ x }) => x)
  const ys = points.map(({ y }) => y)
  const minX = Math.min(...xs)
  const minY = Math.min(...ys)
  // A straight wall has no extent across its length, so both sizes are kept at 1 or more.
  return {
    minX,
    minY,
    width: Math.max(1, Math.round(Math.max(...xs) - minX)),
    height: Math.max(1, Math.round(Math.max(...ys) - minY)),
  }
}

/**
 * Scan categories on the left, icons of the plan on the right; several share an icon. Stairs are
 * missing because they become a type of their own.
 */
const furnitureOf: Record<string, string> = {
  bed: 'bed',
  table: 'table',
  chair: 'chair',
  sofa: 'sofa',
  sink: 'sink',
  toilet: 'toilet',
  bathtub: 'bathtub',
  television: 'television',
  refrigerator: 'refrigerator',
  storage: 'storage',
  stove: 'stove',
  oven: 'stove',
  dishwasher: 'storage',
  washerDryer: 'storage',
  fireplace: 'shelf',
}

export type ScanGroup = 'walls' | 'doors' | 'windows' | 'stairs' | 'furniture'

export interface ConvertedScan {
  nodes: { group: ScanGroup; draft: NodeDraft }[]
  footprint: ReturnType<typeof computeRoomFootprint>
  /** Categories that no symbol stands for. */
  unknown: string[]
  /** How many walls were left out, since the file lacks their size or place. */
  brokenWalls: number
}

/** The things of a scan as things of a plan, the middle of its walls at 0, 0. */
export function convertRoomScan(scan: RoomScan, ppm: number): ConvertedScan {
  // A width of 0 is the parser's sign for a size it couldn't read, so such walls go as well as
  // those without a pose. Only the walls kept here shape the middle and the footprint.
  const walls = scan.walls.flatMap((element) => {
    const pose = poseOf(element)
    return pose && element.width ? { element, pose, extents: { widthM: element.width } } : []
  })
  // The average of the wall positions, each counting the same whatever its length. With no usable
  // wall the divisor of 1 leaves it at 0, 0, so things keep the coordinates of the scan.
  const center = {
    x: walls.reduce((sum, { pose }) => sum + pose.xM, 0) / (walls.length || 1),
    z: walls.reduce((sum, { pose }) => sum + pose.zM, 0) / (walls.length || 1),
  }
  const nodes: ConvertedScan['nodes'] = []
  const unknown = new Set<string>()
  // Adds nothing if the element has no usable placement. Its identifier and height go along in the
  // properties, as the plan itself has no place for them.
  const add = (
    group: ScanGroup,
    element: ScanElement,
    type: NodeDraft['type'],
    properties: NodeDraft['properties'],
  ) => {
    const pose = poseOf(element)
    if (!pose) return
    nodes.push({
      group,
      draft: {
        type,
        label: '',
        x: (pose.xM - center.x) * ppm,
        y: (pose.zM - center.z) * ppm,
        rotation: pose.rotationDeg,
        properties: { ...properties, scanIdentifier: element.identifier, scanHeightM: element.height },
      },
    })
  }
  // Rounds to whole units with a lower limit, so that a thing whose size reads 0 can still be
  // seen: at 50 units a metre, 0.9 m gives 45 and 0 gives 5.
  const units = (metres: number, least = 5) => Math.max(least, Math.round(metres * ppm))
  for (const { element } of walls)
    add('walls', element, 'wall', { width: units(element.width), thickness: 12 })
  for (const door of scan.doors) {
    add('doors', door, 'door', {
      width: units(door.width),
      swing: 'right',
      host_wall_id: door.parentIdentifier,
    })
  }
  // Openings are drawn as doors, but without a `swing`.
  for (const opening of scan.openings) {
    add('doors', opening, 'door', {
      width: units(opening.width),
      host_wall_id: opening.parentIdentifier,
    })
  }
  for (const pane of scan.windows) {
    add('windows', pane, 'window', {
      width: units(pane.width),
      host_wall_id: pane.parentIdentifier,
    })
  }
  // Objects get a least size of 10 a side. A category that is neither stairs nor in the table adds
  // no node and is reported once, however many objects have it; an empty one shows as "?".
  for (const object of scan.objects) {
    const size = { width: units(object.width, 10), depth: units(object.depth, 10) }
    const icon = furnitureOf[object.category]
    if (object.category === 'stairs') add('stairs', object, 'stairs', { ...size, steps: 8 })
    else if (icon) {
      add('furniture', object, 'furniture', {
        iconType: icon,
        ...size,
      })
    } else unknown.add(object.category || '?')
  }
  return {
    nodes,
    footprint: computeRoomFootprint(walls),
    unknown: [...unknown],
    brokenWalls: scan.walls.length - walls.length,
  }
}
