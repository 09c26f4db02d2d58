/*
 * Draws the marks of a test picture: a star for focus, an arrow with its measure, and bars for
 * resolution. Each mark sets its styles within onItsOwn, so none of them reach the next drawing.
 * Lengths are in the units the surface has at that moment, and only the resolution scale has to
 * know how many of these make a pixel.
 */
import { fontOf, onItsOwn, type Surface } from './surface'

/** The pattern that turns grey where the picture is not in focus. */
export function drawSiemensStar(surface: Surface, cx: number, cy: number, radius: number, spokes = 36): void {
  const disc = (share: number, color: string) => {
    surface.fillStyle = color
    surface.beginPath()
    surface.arc(cx, cy, share * radius, 0, 2 * Math.PI)
    surface.fill()
  }
  onItsOwn(surface, () => {
    disc(1, '#fff')
    disc(0.94, '#000')
    disc(0.9, '#fff')
    surface.fillStyle = '#000'
    // With 36 spokes a step is 5 degrees: black wedges run from 5 to 10, 15 to 20 and on to 355 to
    // 360, and the white disc shows between them.
    const step = Math.PI / spokes
    for (let spoke = 1; spoke < 2 * spokes; spoke += 2) {
      surface.beginPath()
      surface.moveTo(cx, cy)
      surface.arc(cx, cy, 0.9 * radius, spoke * step, (spoke + 1) * step)
      surface.closePath()
      surface.fill()
    }
    // Covers the centre, where the wedges become too narrow to tell apart.
    disc(0.12, '#fff')
    disc(0.04, '#000')
  })
}

/** A measure between two points, its figure in the middle. */
export function drawDimensionArrow(
  surface: Surface,
  x1: number,
  y1: number,
  x2: number,
  y2: number,
  label: string,
  orientation: 'horizontal' | 'vertical',
  size: number,
): void {
  const head = 0.6 * size
  // The tip lies on the measured point. 1 lets the head reach towards larger coordinates and -1
  // towards smaller ones, so the first point has to be the left or upper one.
  const drawHead = (x: number, y: number, inwards: 1 | -1) => {
    const along = inwards * head
    const aside = head / 2
    surface.beginPath()
    surface.moveTo(x, y)
    if (orientation === 'horizontal') {
      surface.lineTo(x + along, y - aside)
      surface.lineTo(x + along, y + aside)
    } else {
      surface.lineTo(x - aside, y + along)
      surface.lineTo(x + aside, y + along)
    }
    surface.closePath()
    surface.fill()
  }
  onItsOwn(surface, () => {
    surface.strokeStyle = '#fff'
    surface.fillStyle = '#fff'
    surface.lineWidth = 2
    surface.beginPath()
    surface.moveTo(x1, y1)
    surface.lineTo(x2, y2)
    surface.stroke()
    drawHead(x1, y1, 1)
    drawHead(x2, y2, -1)

    surface.font = fontOf(size)
    surface.textAlign = 'center'
    surface.textBaseline = 'middle'
    const x = (x1 + x2) / 2
    const y = (y1 + y2) / 2
    const width = surface.measureText(label).width
    surface.fillStyle = 'rgba(0, 0, 0, 0.7)'
    // The plate is drawn over the line, so that it doesn't run through the figure.
    surface.fillRect(x - width / 2 - 4, y - size / 2 - 4, width + 8, size + 8)
    surface.fillStyle = '#fff'
    surface.fillText(label, x, y)
  })
}

/** Bars of 1, 2, 4 and 8 pixels, upright and lying: what stays apart has come through whole. */
export function drawResolutionScale(
  surface: Surface,
  { x, y, side, pixel }: { x: number; y: number; side: number; pixel: number },
): void {
  // Edges off the pixel grid would be blurred into grey. With a pixel of 0.5, 10.3 becomes 10.5.
  const snap = (place: number) => Math.round(place / pixel) * pixel
  // A side of 44 with a pixel of 0.5 is 5.5 pairs, rounded to 6, and so 96 pixels or a length of
  // 48.
  const length = Math.max(1, Math.round(side / pixel / 16)) * 16 * pixel // whole pairs of the widest bars
  onItsOwn(surface, () => {
    surface.font = fontOf(side * 0.36)
    surface.textAlign = 'center'
    surface.textBaseline = 'middle'
    for (const [row, bar] of [1, 2, 4, 8].entries()) {
      const top = snap(y + row * side * 1.2)
      const upright = snap(x)
      const lying = snap(x + side * 1.7)
      const width = bar * pixel
      surface.fillStyle = '#000'
      surface.fillRect(upright, top, length, length)
      surface.fillRect(lying, top, length, length)
      surface.fillStyle = '#fff'
      // White bars start at 0, 2 and 4 widths, and the black square shows between them. Stopping
      // one width early keeps rounding errors in `place` from adding a bar at the end.
      for (let place = 0; place < length - width; place += 2 * width) {
        surface.fillRect(upright + place, top, width, length)
        surface.fillRect(lying, top + place, length, width)
      }
      surface.fillText(String(bar), x + side * 1.35, top + side / 2)
    }
  })
}
