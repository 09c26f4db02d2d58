/*
 * Computes where a box may go when it is moved or resized, in points of the page. Each function
 * returns a new box and leaves the given one untouched.
 */
import type { Box } from '@/data/pdf-tools'
import type { PageShape } from '../shell/LargePage'

const smallest = 6

/**
 * If the limits cross, the lower one wins.
 */
const between = (value: number, low: number, high: number) => Math.max(low, Math.min(high, value))

/** Nothing is lost beyond the edge. */
export const keepOnPage = <Placed extends Box>(box: Placed, page: PageShape): Placed => ({
  ...box,
  x: between(box.x, 0, Math.max(0, page.width - box.width)),
  y: between(box.y, 0, Math.max(0, page.height - box.height)),
})

/** Resizes a box by its lower right corner. */
export function resizeBox(box: Box, right: number, down: number, page: PageShape, keepsAspect: boolean): Box {
  const most = { width: page.width - box.x, height: page.height - box.y }
  if (!keepsAspect) {
    return {
      ...box,
      width: between(box.width + right, smallest, most.width),
      height: between(box.height + down, smallest, most.height),
    }
  }
  // The side pulled further decides for both: 100 by 50, pulled 20 right and 20 down, wants 1.2
  // and 1.4, and becomes 140 by 70 if the page has room.
  const wanted = Math.max((box.width + right) / box.width, (box.height + down) / box.height)
  const factor = between(
    wanted,
    smallest / Math.min(box.width, box.height),
    Math.min(most.width / box.width, most.height / box.height),
  )
  return { ...box, width: box.width * factor, height: box.height * factor }
}

/** Resizes a box by its upper left corner. */
export function resizeFromStart(box: Box, right: number, down: number): Box {
  // The lower right corner stays put, so the start must stop 6 points before it.
  const x = between(box.x + right, 0, box.x + box.width - smallest)
  const y = between(box.y + down, 0, box.y + box.height - smallest)
  return { x, y, width: box.width + box.x - x, height: box.height + box.y - y }
}
