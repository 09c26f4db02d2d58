import { contentWidth } from '../paper/paperPage'
import type { ShotPaper } from './shotPaper'

/** Points of a page. */
export interface PlanRoom {
  width: number
  height: number
}

/** How large a floor plan is printed: alone on its page, or above its shots. */
export function planRoomOf({ kind, isLandscape }: Pick<ShotPaper, 'kind' | 'isLandscape'>): PlanRoom {
  const width = contentWidth[isLandscape ? 'landscape' : 'portrait']
  return { width, height: kind === 'floorplan_only' ? (isLandscape ? 400 : 640) : 340 }
}
