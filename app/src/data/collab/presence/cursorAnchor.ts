import { isRecord } from '@/shared/utils/plain'

/**
 * Where somebody points, told by the element below their pointer: it stands elsewhere on other screens, or has another
 * size there.
 */
export interface CursorAnchor {
  id: string
  /** The place within the element, from 0 to 1. */
  dx: number
  dy: number
  /** The place in pixels from the element's top left corner. */
  ox: number
  oy: number
  /** How large the element is there. */
  aw: number
  ah: number
}

/** Rows of long lists have the id of their record anyway. */
const attributes = ['data-cursor-anchor', 'data-row-id'] as const
const anyAnchor = attributes.map((name) => `[${name}]`).join()

/** The place of a pointer, in the coordinates of the window; null where it points at nothing that others may have. */
export function anchorCursor(target: unknown, x: number, y: number): CursorAnchor | null {
  const anchor = target instanceof Element ? target.closest(anyAnchor) : null
  const id = attributes.map((name) => anchor?.getAttribute(name)).find(Boolean)
  if (!anchor || !id) return null
  const { left, top, width, height } = anchor.getBoundingClientRect()
  if (!width || !height) return null
  const right = Math.min(width, Math.max(0, x - left))
  const down = Math.min(height, Math.max(0, y - top))
  return {
    id,
    dx: right / width,
    dy: down / height,
    ox: Math.round(right),
    oy: Math.round(down),
    aw: Math.round(width),
    ah: Math.round(height),
  }
}

/** The element on this page that somebody else points at. */
export const findCursorAnchor = (container: Element, id: string): Element | null =>
  container.querySelector(attributes.map((name) => `[${name}="${CSS.escape(id)}"]`).join())

/** What stands at the end of a row keeps its distance to that end, all else to the beginning. */
function placeWithin(size: number, share: number, offset = share * size, theirSize = size): number {
  return share < 0.5 ? Math.min(offset, size / 2) : Math.max(size - (theirSize - offset), size / 2)
}

/** Where an anchor is on this screen, from the top left corner of what the container holds. */
export function resolveCursorPosition(
  container: Element | null,
  anchor: Element | null,
  { dx, dy, ox, oy, aw, ah }: Pick<CursorAnchor, 'dx' | 'dy'> & Partial<CursorAnchor>,
): { left: number; top: number } | null {
  if (!container || !anchor) return null
  const here = anchor.getBoundingClientRect()
  if (!here.width || !here.height) return null
  const frame = container.getBoundingClientRect()
  return {
    left: here.left - frame.left + container.scrollLeft + placeWithin(here.width, dx, ox, aw),
    top: here.top - frame.top + container.scrollTop + placeWithin(here.height, dy, oy, ah),
  }
}

/** Messages come from the pages of others. */
export function readCursorAnchor(value: unknown): CursorAnchor | null {
  if (!isRecord(value) || typeof value.id !== 'string') return null
  const { id, dx, dy, ox, oy, aw, ah } = value as unknown as CursorAnchor
  return [dx, dy, ox, oy, aw, ah].every(Number.isFinite) ? { id, dx, dy, ox, oy, aw, ah } : null
}
