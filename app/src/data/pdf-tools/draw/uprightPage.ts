import {
  concatTransformationMatrix,
  type PDFPage,
  popGraphicsState,
  pushGraphicsState,
} from '@cantoo/pdf-lib'

/**
 * Lets `draw` work on the page as people see it: upright, its visible part beginning at 0, 0 in the lower left. Pages
 * may be turned, and their visible part may begin anywhere.
 */
export function drawUpright(page: PDFPage, draw: (width: number, height: number) => void): void {
  const { x, y, width, height } = page.getCropBox()
  const turn = ((page.getRotation().angle % 360) + 360) % 360
  const matrix = {
    0: [1, 0, 0, 1, x, y],
    90: [0, 1, -1, 0, x + width, y],
    180: [-1, 0, 0, -1, x + width, y + height],
    270: [0, -1, 1, 0, x, y + height],
  }[turn] ?? [1, 0, 0, 1, x, y]
  page.pushOperators(
    pushGraphicsState(),
    concatTransformationMatrix(...(matrix as [number, number, number, number, number, number])),
  )
  if (turn % 180 === 0) draw(width, height)
  else draw(height, width)
  page.pushOperators(popGraphicsState())
}
