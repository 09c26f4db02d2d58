/*
 * Turns a node of a floor plan into shapes around its own middle, together with the size of its
 * box. drawNode picks a branch by type: lamps, cameras and people become symbols that grow with
 * the units per metre down to a least scale, while the rest is drawn straight in canvas units at a
 * scale of 1. Text and background images come back with a size but no shapes. inDrawingOrder works
 * on its own and sorts nodes so that those painted later lie on top.
 */
import { type ClassifiableLight, classifyLightFixture, frontOf } from '@/data/lighting'
import {
  disc,
  footprintOf,
  getFixtureComponent,
  type PaintOptions,
  plotSymbol,
  rect,
  type SymbolShape,
  shape,
  spread,
} from '@/data/lighting/symbols'
import type { FloorPlanNode } from '@/data/records/floorPlanNodes'
import { findThing } from './furniture'

export interface NodeDrawing {
  /**
   * Not yet multiplied by the scale, whereas width and height already are. Applying the scale to
   * the box as well would count it twice.
   */
  shapes: readonly SymbolShape[]
  /** Around the node's middle, before it is turned: for hits and for the frame of the selection. */
  width: number
  height: number
  /** The shapes are drawn so much larger. */
  scale: number
  /**
   * Filled in for lamps; the other types leave it empty.
   */
  paint: PaintOptions
}

/** Symbols of lamps, cameras and people are as large as these at so many units to the metre. */
const symbolPpm = 50
/** The least scale of a symbol: on a map of a whole street it would be a dot. */
const smallestSymbol = 0.4
/**
 * At 50 units to the metre the scale is 1 and at 100 it is 2. At 10 it would be 0.2, so the least
 * scale of 0.4 takes over and the symbol is larger than life.
 */
const symbolScale = (ppm: number) => Math.max(smallestSymbol, ppm / symbolPpm)

/**
 * Reaches from -12 to 12 across and from -22 to 14 down, which makes the 24 by 36 given for the
 * camera's box. The wide end lies at the top, so an unturned camera looks up the plan.
 */
const cameraOutline = 'M-6 14L-10 10V-4L-4 -10L-12 -22H12L4 -10L10 -4V10L6 14z'
const usualThickness = 12
/**
 * Zero, an empty string, a missing value and anything that is not a number all give the fallback;
 * numbers stored as text are converted. Negative numbers pass through.
 */
const numberOr = (value: unknown, fallback: number) => Number(value) || fallback

/** The width of a letter as a part of the size of the font: without a canvas nobody can measure text. */
const letterWidth = 0.62
/**
 * In canvas units. It limits both where lines break and how wide the box gets, so the two have to
 * share it.
 */
const widestText = 320

/** The lines of a note, broken between words where it grows too wide. */
export function textLines(text: string, fontSize: number): string[] {
  // At a font size of 16 a letter counts as 9.92 units, so 32 of them fit on a line. At least one
  // is allowed, however large the font.
  const most = Math.max(1, Math.floor(widestText / (fontSize * letterWidth)))
  return text.split('\n').flatMap((paragraph) => {
    // Starting with one empty line keeps blank paragraphs as blank lines.
    const lines = ['']
    for (const word of paragraph.split(' ')) {
      const line = lines.at(-1) ?? ''
      // The equals sign makes room for the space between: with 32 letters to a line, 20 and 11
      // still join to exactly 32, but 20 and 12 break. A word that is too long by itself is not
      // split and gets its own line.
      if (line && line.length + word.length >= most) lines.push(word)
      else lines[lines.length - 1] = line ? `${line} ${word}` : word
    }
    return lines
  })
}

/**
 * Estimated from the longest line and kept between 60 and 320: ten letters at size 16 give 99.2,
 * two letters are raised to 60. The list must not be empty, which textLines guarantees.
 */
const textWidth = (lines: readonly string[], fontSize: number): number =>
  Math.min(widestText, Math.max(60, Math.max(...lines.map(({ length }) => length)) * fontSize * letterWidth))

/** How something on a plan is drawn around its own middle. Units are those of the canvas. */
export function drawNode(
  node: Pick<FloorPlanNode, 'type' | 'label' | 'properties'>,
  isPlot = false,
  ppm = 50,
): NodeDrawing {
  const { type, properties } = node
  const drawing = (shapes: SymbolShape[], width: number, height: number) => ({
    shapes,
    width,
    height,
    scale: 1,
    paint: {},
  })
  // Scales the box here but leaves the shapes as they are; the returned scale tells the painter
  // how far to enlarge them.
  const symbol = (shapes: SymbolShape[], width: number, height: number, paint: PaintOptions = {}) => {
    const scale = symbolScale(ppm)
    return { shapes, width: width * scale, height: height * scale, scale, paint }
  }
  switch (type) {
    case 'light': {
      const { category, size, colorTemperature, baseCategory, baseSize } = classifyLightFixture(
        properties as ClassifiableLight,
      )
      const { gel, grid } = frontOf(node)
      const options = { colorTemperature, gel, grid }
      const own = isPlot ? plotSymbol(category, size) : getFixtureComponent(category)({ size, ...options })
      // The base goes first in the list of shapes so that the lamp itself is painted over it. A
      // plot shows just the lamp's own symbol.
      const behind =
        !baseCategory || isPlot ? [] : getFixtureComponent(baseCategory)({ size: baseSize, ...options })
      // Measured from the lamp's own category and size; a base behind it does not widen the box.
      const [width, height] = footprintOf(category, size)
      return symbol([...behind, ...own], width, height, { colorTemperature, gel })
    }
    case 'camera':
      return symbol(
        isPlot
          ? [shape('outline', cameraOutline, { strokeWidth: 1.6 }), shape('face', 'M-12 -22H12')]
          : [shape('camera', cameraOutline)],
        24,
        36,
      )
    case 'actor':
      return symbol(
        isPlot
          ? [
              shape('outline', 'M-13 0a13 6 0 1 0 26 0a13 6 0 1 0 -26 0z'),
              disc('outline', 0, -1, 6.5),
              shape('ink', 'M-3.2 -6.4h6.4L0 -12.6z'),
            ]
          : [
              shape('person', 'M-13.5 0a13.5 6.5 0 1 0 27 0a13.5 6.5 0 1 0 -27 0z'),
              shape('person', 'M-4 -6h8L0 -14z'),
              disc('person', 0, -1, 7),
            ],
        28,
        24,
      )
    case 'wall': {
      const { points } = properties
      // The points are a flat list of x and y in turn, so a line needs at least four numbers.
      // Anything shorter falls through to the straight wall below.
      if (Array.isArray(points) && points.length >= 4) {
        // Takes each even index as an x and joins it with the number after it: 0, 0, 100, 50
        // becomes "M0 0L100 50". A last x without a partner gets a y of 0.
        const pairs = points.flatMap((value, index) =>
          index % 2 ? [] : `${value} ${points[index + 1] ?? 0}`,
        )
        // The box is centred on the node, so it has to be twice the farthest distance from the
        // middle: an x range of -30 to 50 makes it 100 wide, not 80.
        const xs = points.filter((_, index) => index % 2 === 0).map(Math.abs)
        const ys = points.filter((_, index) => index % 2 === 1).map(Math.abs)
        return drawing(
          [shape('detail', `M${pairs.join('L')}`, { strokeWidth: 3, cap: 'round' })],
          Math.max(...xs) * 2,
          Math.max(...ys) * 2,
        )
      }
      const width = numberOr(properties.width, 100)
      const thickness = numberOr(properties.thickness, usualThickness)
      // Corners close: each wall reaches half its thickness beyond its ends.
      return drawing(
        [
          rect(
            isPlot ? 'ink' : 'wall',
            -(width + thickness) / 2,
            -thickness / 2,
            width + thickness,
            thickness,
          ),
        ],
        width + thickness,
        thickness,
      )
    }
    case 'door': {
      const width = numberOr(properties.width, 40)
      const side = properties.swing === 'left' ? -1 : 1
      // The hinge sits at the end opposite to where the arc closes. For a door 40 wide that does
      // not swing left it is at -20: the leaf rises from there to a y of -40 and the arc comes
      // down to 20. For "left" the signs of x turn round, and the sweep flag of the arc with them.
      const hinge = (-side * width) / 2
      return drawing(
        [
          rect('surface', -width / 2, -usualThickness / 2 - 1, width, usualThickness + 2),
          ...(properties.swing
            ? [
                shape('thingLine', `M${hinge} 0V${-width}`, { strokeWidth: 2.5 }),
                shape(
                  'thingLine',
                  `M${hinge} ${-width}A${width} ${width} 0 0 ${side > 0 ? 1 : 0} ${hinge + side * width} 0`,
                  {
                    dash: [4, 3],
                  },
                ),
              ]
            : []),
        ],
        width,
        usualThickness + 4,
      )
    }
    case 'window': {
      const width = numberOr(properties.width, 60)
      return drawing(
        [
          rect('thing', -width / 2, -usualThickness / 2, width, usualThickness),
          shape('thingLine', `M${-width / 2} 0H${width / 2}`),
        ],
        width,
        usualThickness + 4,
      )
    }
    case 'stairs': {
      const width = numberOr(properties.width, 60)
      const depth = numberOr(properties.depth, 80)
      // The limit keeps a huge number from producing as many shapes. One more line than steps is
      // requested below, since 8 steps have 9 edges.
      const steps = Math.min(60, numberOr(properties.steps, 8))
      return drawing(
        [
          rect('thing', -width / 2, -depth / 2, width, depth, 2),
          ...spread(steps + 1, -depth / 2, depth / 2, (y) =>
            shape('thingLine', `M${-width / 2} ${y}H${width / 2}`, { opacity: 0.6 }),
          ),
          shape('thingLine', `M0 ${depth / 2}V${-depth / 2}`, { dash: [4, 4], opacity: 0.4 }),
          shape('thingLine', `M-6 ${-depth / 2 + 2}L0 ${-depth / 2 - 8}L6 ${-depth / 2 + 2}`, {
            strokeWidth: 1.5,
          }),
        ],
        width,
        depth,
      )
    }
    case 'compass':
      return drawing(
        [
          disc('surface', 0, 0, 18),
          shape(isPlot ? 'ink' : 'north', 'M0 -16L-5 6L0 0L5 6z'),
          shape('detail', 'M0 16L-5 -6M0 16L5 -6', { opacity: 0.55 }),
          shape('face', 'M-4 -22V-30L4 -22V-30', { strokeWidth: 1.6 }),
        ],
        36,
        50,
      )
    case 'arrow': {
      const length = Math.max(20, numberOr(properties.length, 80))
      // The shaft stops 8 before the tip while the head is 12 long, so its round end hides under
      // the head. With a length of 80 it runs from -40 to 32 and the head from 28 to 40.
      const end = length / 2
      return drawing(
        [
          shape('face', `M${-end} 0H${end - 8}`, { strokeWidth: 3, cap: 'round' }),
          shape('ink', `M${end} 0l-12 -5v10z`),
        ],
        length,
        14,
      )
    }
    case 'text': {
      const size = numberOr(properties.fontSize, 16)
      const lines = textLines(node.label || 'Text', size)
      // Each line takes 1.25 times the font size, plus a quarter for the margin: two lines at size
      // 16 are 44 high.
      return drawing([], textWidth(lines, size), size * (0.25 + 1.25 * lines.length))
    }
    case 'background':
    case 'floorplan_image':
      return drawing([], numberOr(properties.width, 400), numberOr(properties.height, 300))
    default: {
      // An unknown name falls back to the general prop, so the node still shows up and can be
      // selected.
      const thing =
        findThing(type === 'furniture' ? properties.iconType : properties.prop) ?? findThing('prop')
      // A size stored on the node is in canvas units already; the one from the furniture list is
      // in metres and has to be multiplied. With neither, half a metre at 50 units to the metre
      // gives 25.
      const width = numberOr(properties.width, (thing?.width ?? 0.5) * ppm)
      const depth = numberOr(properties.depth, (thing?.depth ?? 0.5) * ppm)
      return drawing(thing?.draw(width, depth) ?? [], width, depth)
    }
  }
}

/** Things further down come first; of one kind, those that were placed earlier. */
const layers: readonly (readonly FloorPlanNode['type'][])[] = [
  ['floorplan_image', 'background'],
  ['stairs', 'furniture', 'prop'],
  ['wall'],
  ['door', 'window'],
  ['light', 'camera', 'actor', 'compass', 'arrow', 'text'],
]
const levels = new Map(layers.flatMap((types, level) => types.map((type) => [type, level] as const)))
/**
 * Sorts a copy and leaves the given list alone. Nodes of one level keep their order because the
 * sort is stable, and a type without a level goes to the top with the lamps.
 */
export const inDrawingOrder = <Node extends Pick<FloorPlanNode, 'type'>>(nodes: readonly Node[]): Node[] =>
  [...nodes].sort((first, second) => (levels.get(first.type) ?? 4) - (levels.get(second.type) ?? 4))
