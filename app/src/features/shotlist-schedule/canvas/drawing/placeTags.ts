import { lampName } from '@/data/preproduction/floorplan'
import type { Point } from '@/data/preproduction/moodboard'
import { drawingOf, overhang, type PlanContent, type PlanFrame, pixelOf, radians } from './frame'

/** Beside a list of all lamps their channel is enough, or the name of those without one. */
export const listedTags = ({ nodes, tags }: PlanContent): PlanContent['tags'] =>
  new Map(
    nodes
      .filter(({ type }) => type === 'light')
      .map((light) => {
        const channel = String(light.properties.channel ?? '')
        const isDoubled = tags.get(light.id)?.isDoubled ?? false
        return [light.id, { channel, isDoubled, look: channel ? '' : lampName(light) }]
      }),
  )

/** Left, top, right and bottom. */
type Box = readonly [number, number, number, number]

const shared = (a: Box, b: Box) =>
  Math.max(0, Math.min(a[2], b[2]) - Math.max(a[0], b[0])) *
  Math.max(0, Math.min(a[3], b[3]) - Math.max(a[1], b[1]))

/** Where the tag of each lamp hides least: below it, or else at its sides or above. Answers the middle of its top. */
export function placeTags(frame: PlanFrame): ReadonlyMap<string, Point> {
  const unit = pixelOf(frame)
  const boxes = new Map(
    frame.nodes.flatMap((node): [string, Box][] => {
      if (!['light', 'camera', 'actor', 'wall', 'door'].includes(node.type)) return []
      const { width, height, scale } = drawingOf(node, frame.isPlot, frame.ppm)
      // No name lies across the yoke of its lamp.
      const more = node.type === 'light' ? overhang * scale : 0
      const cos = Math.abs(Math.cos(radians(node.rotation)))
      const sin = Math.abs(Math.sin(radians(node.rotation)))
      const x = (width * cos + height * sin) / 2 + more
      const y = (width * sin + height * cos) / 2 + more
      // Names of people stand above them.
      const above = node.type === 'actor' ? 18 * unit : 0
      return [[node.id, [node.x - x, node.y - y - above, node.x + x, node.y + y]]]
    }),
  )
  const taken = [...boxes.values()]
  const places = new Map<string, Point>()
  for (const [id, { channel, look }] of frame.tags) {
    const box = boxes.get(id)
    if (!box) continue
    const width = Math.max(channel ? 20 : 0, channel.length * 7 + 8, look.length * 5.8) * unit
    const height = (channel && look ? 29 : 15) * unit
    const [left, top, right, bottom] = box
    const middle = { x: (left + right) / 2, y: (top + bottom) / 2 - height / 2 }
    const gap = 4 * unit
    const [best] = [
      { x: middle.x, y: bottom + gap },
      { x: right + gap + width / 2, y: middle.y },
      { x: left - gap - width / 2, y: middle.y },
      { x: middle.x, y: top - gap - height },
    ]
      .map(({ x, y }) => {
        const own: Box = [x - width / 2, y, x + width / 2, y + height]
        return { x, y, own, hidden: taken.reduce((sum, other) => sum + shared(own, other), 0) }
      })
      .sort((one, other) => one.hidden - other.hidden)
    if (!best) continue
    taken.push(best.own)
    places.set(id, best)
  }
  return places
}
