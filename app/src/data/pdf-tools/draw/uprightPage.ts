import {
  concatTransformationMatrix,
  type PDFPage,
  popGraphicsState,
  pushGraphicsState,
} from '@cantoo/pdf-lib'

interface Edges {
  left: number
  bottom: number
  right: number
  top: number
}

export type Matrix = readonly [number, number, number, number, number, number]

/** How far people see a page turned, clockwise: 0, 90, 180 or 270. */
export const turnOf = (page: PDFPage): number => ((page.getRotation().angle % 360) + 360) % 360

/** What people see of a page before it is turned: a crop box may reach beyond the paper, or miss it. */
export function visibleBox(page: PDFPage): { x: number; y: number; width: number; height: number } {
  const [crop, paper] = [page.getCropBox(), page.getMediaBox()].map(({ x, y, width, height }) => ({
    left: Math.min(x, x + width),
    bottom: Math.min(y, y + height),
    right: Math.max(x, x + width),
    top: Math.max(y, y + height),
  })) as [Edges, Edges]
  const seen = {
    left: Math.max(crop.left, paper.left),
    bottom: Math.max(crop.bottom, paper.bottom),
    right: Math.min(crop.right, paper.right),
    top: Math.min(crop.top, paper.top),
  }
  const { left, bottom, right, top } = seen.left < seen.right && seen.bottom < seen.top ? seen : paper
  return { x: left, y: bottom, width: right - left, height: top - bottom }
}

/** From the page as people see it, upright and from 0, 0 in the lower left, to where its content stands. */
export function uprightMatrix(page: PDFPage): Matrix {
  const { x, y, width, height } = visibleBox(page)
  const matrices: Record<number, Matrix> = {
    90: [0, 1, -1, 0, x + width, y],
    180: [-1, 0, 0, -1, x + width, y + height],
    270: [0, -1, 1, 0, x, y + height],
  }
  return matrices[turnOf(page)] ?? [1, 0, 0, 1, x, y]
}

/** The size of a page as people see it. */
export function uprightSize(page: PDFPage): { width: number; height: number } {
  const { width, height } = visibleBox(page)
  return turnOf(page) % 180 === 0 ? { width, height } : { width: height, height: width }
}

/** Lets `draw` work on the page as people see it. Pages may be turned, and their visible part may begin anywhere. */
export function drawUpright(page: PDFPage, draw: (width: number, height: number) => void): void {
  const { width, height } = uprightSize(page)
  page.pushOperators(pushGraphicsState(), concatTransformationMatrix(...uprightMatrix(page)))
  draw(width, height)
  page.pushOperators(popGraphicsState())
}
