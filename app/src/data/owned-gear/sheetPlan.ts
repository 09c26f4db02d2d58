import type { diagramTypeOf } from './condition'
import { mountFaceOf } from './mountFaces'

export type SheetDiagram = NonNullable<ReturnType<typeof diagramTypeOf>>

/** The sizes of drawings, in whose units the marks are stored. */
export const sheetSizes = {
  lens: { width: 200, height: 100 },
  monitor: { width: 192, height: 114 },
} as const

/** A part of a drawing as SVG has it, with the names of React: screens and papers draw the same. */
export interface PlanShape {
  tag: 'circle' | 'line' | 'polygon' | 'rect' | 'text'
  at: Readonly<Record<string, string | number>>
  text?: string
  /** Filled in red, or with the colour of the lines; otherwise only its outline is drawn. */
  fill?: 'red' | 'line'
}

const place = (angle: number, radius: number, x = 50, y = 50) => {
  const turn = (angle * Math.PI) / 180
  return [x + radius * Math.cos(turn), y + radius * Math.sin(turn)].map((value) => value.toFixed(2)) as [
    string,
    string,
  ]
}
const circle = (cx: number, r: number, strokeWidth: number, opacity = 1): PlanShape => ({
  tag: 'circle',
  at: { cx, cy: 50, r, strokeWidth, opacity },
})
const word = (text: string, x: number, y: number, textAnchor = 'middle', fontSize = 4): PlanShape => ({
  tag: 'text',
  at: { x, y, textAnchor, fontSize },
  text,
})

const tickRing = (): PlanShape[] =>
  Array.from({ length: 36 }, (_, index) => {
    const isStrong = index % 9 === 0
    const isMiddle = index % 3 === 0
    const [x1, y1] = place(index * 10, isStrong ? 38 : isMiddle ? 41 : 42.5)
    const [x2, y2] = place(index * 10, 45)
    return {
      tag: 'line',
      at: { x1, y1, x2, y2, strokeWidth: isStrong ? 0.7 : 0.4, opacity: isMiddle ? 1 : 0.5 },
    }
  })

/** A flange of the bayonet. */
function wedge(angle: number): PlanShape {
  const inner = 30
  const outer = 42
  const half = 6
  const corners = [
    place(angle - half, inner, 150),
    place(angle - half, outer, 150),
    place(angle + half, outer, 150),
    place(angle + half, inner, 150),
  ]
  return { tag: 'polygon', at: { points: corners.join(' '), strokeWidth: 0.6 } }
}

/** The mount from behind; its opening is drawn at one unit for a millimetre. */
function mountShapes(mount: string): PlanShape[] {
  const { throat, lugs } = mountFaceOf(mount) ?? { throat: 50, lugs: 0 }
  const first = lugs === 4 ? 45 : -90
  return [
    circle(150, 42, 1.5),
    circle(150, throat / 2, 0.8),
    circle(150, 18, 0.4, 0.3),
    ...Array.from({ length: lugs }, (_, index) => wedge(first + (index * 360) / lugs)),
    ...(mount ? [word(mount, 150, 51.5)] : []),
    word('BACK', 150, 98, 'middle', 6),
  ]
}

/** The drawing of a lens, from the front and from behind, or of a monitor. */
export function sheetPlan(diagram: SheetDiagram, mount: string): PlanShape[] {
  if (diagram === 'monitor') {
    return [
      { tag: 'rect', at: { x: 6, y: 3, width: 180, height: 108, rx: 4, strokeWidth: 1.5 } },
      { tag: 'rect', at: { x: 16, y: 12, width: 160, height: 90, strokeWidth: 0.8 } },
    ]
  }
  return [
    circle(50, 45, 1.5),
    circle(50, 32, 0.4, 0.4),
    circle(50, 18, 0.4, 0.3),
    { ...circle(50, 1.5, 0), fill: 'line' },
    ...tickRing(),
    { tag: 'polygon', at: { points: '50,1 47.5,5.5 52.5,5.5', strokeWidth: 0 }, fill: 'red' },
    word('UP', 50, 9),
    word('DOWN', 50, 98),
    word('L', 2, 51, 'start'),
    word('R', 98, 51, 'end'),
    ...mountShapes(mount),
  ]
}

/** The area of the item that a point of the drawing lies in, as it is stored. */
export function areaAt(diagram: SheetDiagram, x: number, y: number): string {
  if (diagram === 'lens') return x < 100 ? 'front' : 'back'
  return x >= 16 && x <= 176 && y >= 12 && y <= 102 ? 'screen' : 'housing'
}
