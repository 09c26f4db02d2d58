/*
 * Draws a shape with an outline of its own as an SVG, by turning its list of steps into path data
 * and stretching that to the frame. It gives null wherever the outline can't be followed or the
 * frame is too small, and the caller then draws a ready-made form instead.
 */
import type { Content as Node } from 'pdfmake/interfaces'
import { childOf, elementsNamed, type XmlElement } from '@/shared/utils/parseXml'
import type { Paint } from './colors'
import type { Frame } from './source'

const letters: Readonly<Record<string, string>> = {
  moveTo: 'M',
  lnTo: 'L',
  cubicBezTo: 'C',
  quadBezTo: 'Q',
  close: 'Z',
}

/** The path of a shape; null where it is worked out from other values, or drawn with arcs. */
function readPath(path: XmlElement): string | null {
  const steps = path.children.map((step) => {
    const letter = letters[step.name]
    const points = step.children.flatMap(({ attributes }) => [Number(attributes.x), Number(attributes.y)])
    // One step that can't be read spoils the whole path, as leaving it out would bend the outline.
    return letter && !points.some(Number.isNaN) ? `${letter}${points.join(' ')}` : null
  })
  return steps.includes(null) ? null : steps.join('')
}

/** A shape that somebody has drawn: as a rectangle it would cover what lies around it. */
export function setFreeform(
  shape: XmlElement,
  { x, y, width, height }: Frame,
  { fill, edge, lineWidth }: { fill?: Paint | null; edge?: Paint | null; lineWidth: number },
): Node | null {
  const geometry = elementsNamed('custGeom', shape)[0]
  const list = geometry && childOf(geometry, 'pathLst')
  const [path] = list?.children ?? []
  const data = path && readPath(path)
  const across = Number(path?.attributes.w ?? 0)
  const down = Number(path?.attributes.h ?? 0)
  if (!data || !across || !down || width < 0.5 || height < 0.5) return null
  const { flipH, flipV } = elementsNamed('xfrm', shape)[0]?.attributes ?? {}
  const right = flipH === '1' ? -1 : 1
  const below = flipV === '1' ? -1 : 1
  // A mirrored side is scaled backwards and then moved back into view. With a path 200 wide in a
  // frame of 100, the scale is -0.5 and the shift 100: 0 lands at 100, and 200 at 0.
  const move = `translate(${right < 0 ? width : 0} ${below < 0 ? height : 0}) scale(${(right * width) / across} ${(below * height) / down})`
  const paint = fill ? `fill="${fill.color}" fill-opacity="${fill.opacity}"` : 'fill="none"'
  // The scale also shrinks the line, so its width is given in units of the path: 1 point becomes 2
  // there, and 0.5 times that is 1 again.
  const line = edge ? `stroke="${edge.color}" stroke-width="${(lineWidth * across) / width}"` : ''
  return {
    svg: `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}"><path transform="${move}" d="${data}" ${paint} ${line}/></svg>`,
    width,
    height,
    absolutePosition: { x, y },
  }
}
