/*
 * Writes the nodes of a floor plan as one SVG string. The coordinates of the nodes and of their
 * points are gathered first, to find a frame that holds them, and the viewBox then fits this frame
 * into the size asked for. Nodes are drawn in the order given, so later ones cover earlier ones.
 */
import type { FloorPlanNode } from '@/data/records/floorPlanNodes'
import { escapeHtml } from '@/shared/utils/escapeHtml'

type Drawn = Pick<FloorPlanNode, 'type' | 'label' | 'x' | 'y' | 'properties'>

const margin = 40

function shapeOf({ type, label, x = 0, y = 0, properties }: Drawn): string {
  const { points } = properties
  const color = escapeHtml(properties.color ?? '#666')
  const at = `transform="translate(${x} ${y})"`
  const text = (down: number, fill: string) =>
    `<text y="${down}" text-anchor="middle" font-size="8" fill="${fill}">${escapeHtml(label || type)}</text>`
  if (type === 'wall') {
    // The points are a flat list of x and y in turn, so a line needs at least four numbers.
    if (!points || points.length < 4) return ''
    return `<polyline points="${points.join(' ')}" fill="none" stroke="#374151" stroke-width="3" stroke-linecap="round"/>`
  }
  if (type === 'camera')
    return `<g ${at}><rect x="-8" y="-6" width="16" height="12" rx="2" fill="${color}"/>${text(20, color)}</g>`
  if (type === 'light')
    return `<g ${at}><circle r="8" fill="${color}" fill-opacity="0.4" stroke="${color}"/>${text(18, '#666')}</g>`
  return `<g ${at}><rect x="-10" y="-10" width="20" height="20" rx="3" fill="${color}" fill-opacity="0.3" stroke="${color}"/>${text(22, '#666')}</g>`
}

/** A plan in plain shapes, for papers where the browser could not draw the real one. */
export function floorPlanSvg(
  nodes: readonly Drawn[],
  { width = 800, height = 600, bgColor = '#f8fafc' } = {},
): string | undefined {
  // Without nodes the smallest and largest values below would be infinite.
  if (!nodes.length) return undefined
  // Even positions start a pair and odd ones add nothing: 0, 0, 100, 50 gives the points 0, 0 and
  // 100, 50.
  const places = nodes.flatMap(({ x = 0, y = 0, properties: { points = [] } }) => [
    { x, y },
    ...points.flatMap((value, index) => (index % 2 ? [] : { x: value, y: points[index + 1] ?? 0 })),
  ])
  const xs = places.map(({ x }) => x)
  const ys = places.map(({ y }) => y)
  // The margin makes room for shapes and captions around their points and keeps the frame from
  // having no size: a single node at 100, 100 gives a frame from 60, 60 that is 80 wide and high.
  const left = Math.min(...xs) - margin
  const top = Math.min(...ys) - margin
  const wide = Math.max(...xs) + margin - left
  const high = Math.max(...ys) + margin - top
  return [
    `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="${left} ${top} ${wide} ${high}">`,
    `<rect x="${left}" y="${top}" width="${wide}" height="${high}" fill="${bgColor}"/>`,
    ...nodes.map(shapeOf).filter(Boolean),
    '</svg>',
  ].join('\n')
}
