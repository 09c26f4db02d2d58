import { measureText, millimetres } from '@/data/camera-optics'
import type { FloorPlanNode } from '@/data/records/floorPlanNodes'
import { getUserUnits } from '@/shared/utils/units'

export interface SnapGuide {
  type: 'vertical' | 'horizontal'
  /** The place of the line: x of a vertical one, y of the other. */
  at: number
}

/** Pixels of the screen, at every zoom. */
const snapDistance = 8
const snapAngles = [0, 30, 45, 60, 90, 120, 135, 150, 180, 210, 225, 240, 270, 300, 315, 330]

/** Lines something that is dragged up with what stands there already. */
export function computeSnap(
  { id, x, y }: { id: string | null; x: number; y: number },
  others: readonly Pick<FloorPlanNode, 'id' | 'type' | 'x' | 'y'>[],
  scale: number,
  bypass = false,
): { x: number; y: number; guides: SnapGuide[] } {
  const snapped = { x, y, guides: [] as SnapGuide[] }
  if (bypass) return snapped
  const reach = snapDistance / Math.max(scale, 0.0001)
  const best = { x: reach, y: reach }
  for (const other of others) {
    if (other.id === id || other.type === 'background' || other.type === 'floorplan_image') continue
    for (const axis of ['x', 'y'] as const) {
      const distance = Math.abs(other[axis] - (axis === 'x' ? x : y))
      if (distance >= best[axis]) continue
      best[axis] = distance
      snapped[axis] = other[axis]
    }
  }
  if (best.x < reach) snapped.guides.push({ type: 'vertical', at: snapped.x })
  if (best.y < reach) snapped.guides.push({ type: 'horizontal', at: snapped.y })
  return snapped
}

/** Lets a line that is being drawn run in one of the usual directions. */
export function snapToAngle(origin: { x: number; y: number }, x: number, y: number, tolerance = 6) {
  const dx = x - origin.x
  const dy = y - origin.y
  const length = Math.hypot(dx, dy)
  const none = { x, y, snappedAngle: null, didSnap: false }
  if (length < 5) return none
  const angle = ((Math.atan2(dy, dx) * 180) / Math.PI + 360) % 360
  let best = tolerance
  let found: number | null = null
  for (const candidate of snapAngles) {
    const apart = Math.abs(angle - candidate)
    const difference = Math.min(apart, 360 - apart)
    if (difference >= best) continue
    best = difference
    found = candidate
  }
  if (found === null) return none
  const radians = (found * Math.PI) / 180
  return {
    x: origin.x + Math.cos(radians) * length,
    y: origin.y + Math.sin(radians) * length,
    snappedAngle: found,
    didSnap: true,
  }
}

/** Metres between two lines of the grid: as fine as the screen can show. */
export function gridStep(scale: number, unitsPerMetre: number): number {
  const steps = [0.1, 0.25, 0.5, 1, 2, 5, 10, 25]
  return steps.find((step) => step * unitsPerMetre * scale >= 18) ?? 50
}

const metresPerFoot = millimetres.ft / 1000

/** A round length that a scale bar of about a hundred pixels shows. */
export function rulerOf(scale: number, unitsPerMetre: number): { metres: number; pixels: number } {
  const steps =
    getUserUnits() === 'metric'
      ? [0.1, 0.25, 0.5, 1, 2, 5, 10, 25, 50]
      : [0.5, 1, 2, 5, 10, 20, 50, 100, 150].map((feet) => feet * metresPerFoot)
  const metres = steps.findLast((step) => step * unitsPerMetre * scale <= 120) ?? 0.1
  return { metres, pixels: metres * unitsPerMetre * scale }
}

export function formatDistance(units: number, unitsPerMetre: number, locale = 'en', digits = 2): string {
  const metres = units / unitsPerMetre
  if (getUserUnits() === 'metric')
    return `${metres.toLocaleString(locale, { minimumFractionDigits: digits, maximumFractionDigits: digits })} m`
  const feet = Math.round((metres / metresPerFoot) * 1000) / 1000
  return Number.isInteger(feet) ? `${feet} ft` : measureText(metres * 1000, 'imperial', { locale })
}

/** What a distance says that somebody measured on the spot. */
export function calibrate(
  from: { x: number; y: number },
  to: { x: number; y: number },
  metres: number,
): number | null {
  const length = Math.hypot(to.x - from.x, to.y - from.y)
  return metres > 0 && length > 0 ? length / metres : null
}
