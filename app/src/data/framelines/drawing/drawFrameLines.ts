/*
 * Shades the picture around the outlines, strokes and names each one in its own colour, and adds
 * the centre cross on request. The shades of all outlines come before the first stroke, so that no
 * shade darkens the line or name of another outline.
 */
import type { PictureSize } from '../geometry'
import type { Outline } from '../outlines'
import { centerArm, lineWidthOn } from '../strokes'
import { fontOf, onItsOwn, type Surface } from './surface'

/** What a monitor lays over the picture; everything else stays transparent. In pixels of the picture. */
export function drawFrameLines(
  surface: Surface,
  size: PictureSize,
  outlines: readonly Outline[],
  { centerMarker = false } = {},
): void {
  const { width, height } = size
  onItsOwn(surface, () => {
    surface.fillStyle = 'rgba(0, 0, 0, 0.5)'
    for (const line of outlines) {
      if (!line.isShaded) continue
      surface.beginPath()
      surface.rect(0, 0, width, height)
      // Under the even-odd rule the area inside both rectangles stays unfilled, so only the
      // surroundings get darker.
      surface.rect(line.x, line.y, line.width, line.height)
      surface.fill('evenodd')
    }
    // A picture 3840 wide gives 2 and so text of 32 pixels; below 1920 it stays at 16.
    const grown = Math.max(1, width / 1920)
    surface.font = fontOf(16 * grown)
    for (const line of outlines) {
      surface.strokeStyle = line.color
      surface.fillStyle = line.color
      surface.lineWidth = line.lineWidth
      surface.setLineDash(line.dashes)
      surface.strokeRect(line.x, line.y, line.width, line.height)
      // A line may begin outside of the picture; its name never does.
      surface.fillText(line.label, Math.max(0, line.x) + 5 * grown, Math.max(0, line.y) + 18 * grown)
    }
    if (centerMarker) drawCenter(surface, size)
  })
}

function drawCenter(surface: Surface, size: PictureSize): void {
  const x = size.width / 2
  const y = size.height / 2
  const arm = centerArm(size)
  // The dashes of the last outline are still set here.
  surface.setLineDash([])
  surface.strokeStyle = '#FFFFFF'
  surface.lineWidth = lineWidthOn(size)
  surface.beginPath()
  surface.moveTo(x - arm, y)
  surface.lineTo(x + arm, y)
  surface.moveTo(x, y - arm)
  surface.lineTo(x, y + arm)
  surface.stroke()
}
