import { contentWidth } from '../paper/paperPage'
import type { ShotPaper } from './shotPaper'

/** Points of a page. */
export interface PlanRoom {
  width: number
  height: number
}

/** The height of a row in the list of lamps. */
const rowHeight = 19

/**
 * How large a floor plan is printed: above its shots, or alone on its page with the list of its lamps, of which it keeps
 * half.
 */
export function planRoomOf(
  { kind, isLandscape }: Pick<ShotPaper, 'kind' | 'isLandscape'>,
  lamps = 0,
): PlanRoom {
  const width = contentWidth[isLandscape ? 'landscape' : 'portrait']
  if (kind !== 'floorplan_only') return { width, height: 340 }
  const height = isLandscape ? 400 : 640
  return { width, height: lamps ? Math.max(height / 2, height - (lamps + 1) * rowHeight) : height }
}
