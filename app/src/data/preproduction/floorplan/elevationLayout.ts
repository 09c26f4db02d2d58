/*
 * Places one tick per distinct height on a vertical strip, with the ceiling at y 0 and the floor
 * at the bottom. Nodes are grouped by height and sorted from the top down, and the rows are then
 * spread so that labels keep their gap where the strip has room.
 */
import type { FloorPlanNode } from '@/data/records/floorPlanNodes'

type Rigged = Pick<FloorPlanNode, 'id' | 'properties'>

export interface HeightBand<Node> {
  heightCm: number
  members: Node[]
  /** Where the height is on the strip. */
  tickY: number
  /** Where the band's row is drawn. */
  y: number
  nudged: boolean
}

const clamp = (value: number, low: number, high: number) => Math.min(high, Math.max(low, value))

/** The ticks of an elevation, one for each height, moved apart just enough to be read. */
export function layoutHeightTicks<Node extends Rigged>(
  nodes: readonly Node[],
  { height, ceiling, gap = 14 }: { height: number; ceiling: number; gap?: number },
): HeightBand<Node>[] {
  if (!(height > 0) || !(ceiling > 0)) return []
  const groups = new Map<number, Node[]>()
  for (const node of nodes) {
    const { heightCm } = node.properties
    // Number(null) is 0, which would put a node without a height on the floor.
    const value = heightCm === undefined || heightCm === null ? Number.NaN : Number(heightCm)
    if (Number.isFinite(value)) groups.set(value, [...(groups.get(value) ?? []), node])
  }
  const bands = [...groups]
    .map(([heightCm, members]) => {
      // With a ceiling of 300 on a strip of 600, a height of 100 lands at 400; heights above the
      // ceiling stay at 0.
      const tickY = clamp(((ceiling - heightCm) / ceiling) * height, 0, height)
      return { heightCm, members, tickY, y: tickY, nudged: false }
    })
    .sort((first, second) => first.tickY - second.tickY || second.heightCm - first.heightCm)
  const top = gap / 2
  const bottom = height - gap / 2
  const room = bottom - top
  // Too many bands for the full gap share the room evenly.
  if ((bands.length - 1) * gap > room) {
    const step = bands.length > 1 ? room / (bands.length - 1) : 0
    for (const [index, band] of bands.entries()) band.y = top + index * step
  } else {
    let last = Number.NEGATIVE_INFINITY
    for (const band of bands) {
      band.y = Math.max(clamp(band.tickY, top, bottom), last + gap)
      last = band.y
    }
    // The pass downwards may push rows past the bottom; this one pulls them back up.
    let next = bottom + gap
    for (const band of bands.toReversed()) {
      band.y = Math.min(band.y, next - gap)
      next = band.y
    }
  }
  for (const band of bands) band.nudged = Math.abs(band.y - band.tickY) > 0.5
  return bands
}
