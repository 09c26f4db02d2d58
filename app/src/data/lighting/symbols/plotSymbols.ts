/*
 * Builds the ink drawing of a fixture or grip as a list of shapes around 0, 0, with the thick
 * 'face' stroke marking where light leaves, towards negative y. `plotSymbol` sends grips to the
 * frame drawing first, then picks a builder by category and feeds it measures from symbolSizes.
 * Builders return shapes in painting order: an outline has a fill, so whatever comes after it lies
 * on top, and whatever comes before may be covered.
 */
import { type FixtureCategory, isGrip } from '../fixtureRules'
import { meshLines } from './gripSymbols'
import { barrel, hexagon } from './lampSymbols'
import { disc, rect, type SymbolShape, shape, spread } from './shapes'
import { boxOf, lengthOf } from './symbolSizes'

const hatchStep = 4

/**
 * Strokes rise to the right at 45°, from the bottom edge at x to the top edge at x + h, cut off at
 * the sides. The loop starts h left of the box so that strokes entering through the left side are
 * included. For w = 10 and h = 4, x runs -9, -5, -1, 3: the first has no length inside and is
 * dropped, the last is cut to M3 2L5 0.
 */
function hatchLines(w: number, h: number): SymbolShape {
  let d = ''
  for (let x = -w / 2 - h; x < w / 2; x += hatchStep) {
    const from = Math.max(x, -w / 2)
    const to = Math.min(x + h, w / 2)
    if (to > from) d += `M${from} ${h / 2 - (from - x)}L${to} ${h / 2 - (to - x)}`
  }
  return shape('hatch', d)
}

/**
 * The edge lies on the top of a box of height h; a smaller w than the body's gives a shorter,
 * centred edge.
 */
const front = (w: number, h: number) => shape('face', `M${-w / 2} ${-h / 2}H${w / 2}`)

export const PlotProfile = (w: number, h: number): SymbolShape[] => [
  shape('outline', barrel(w, h)),
  shape('detail', `M${-w / 2 - 2.5} ${0.16 * h}H${w / 2 + 2.5}`),
  shape(
    'detail',
    `M${0.3 * w} ${-0.06 * h}L${-0.3 * w} ${-0.38 * h}M${-0.3 * w} ${-0.06 * h}L${0.3 * w} ${-0.38 * h}`,
  ),
  front(0.6 * w, h),
]

export function PlotLensedBox(w: number, h: number, isStepped = true): SymbolShape[] {
  const r = (0.88 * Math.min(w, h)) / 2
  return [
    rect('outline', -w / 2, -h / 2, w, h),
    disc('detail', 0, 0, r),
    isStepped ? disc('detail', 0, 0, 0.52 * r) : disc('ink', 0, 0, 0.2 * r),
    front(w, h),
  ]
}

/**
 * Drawn upright. The corner of w / 2 makes both ends half circles, which holds as long as h is at
 * least w, because `rect` limits the corner to half the shorter side. At 9 by 60 the small circle
 * sits at y = -25.5, the centre of the upper end.
 */
export const PlotCapsule = (w: number, h: number): SymbolShape[] => [
  rect('outline', -w / 2, -h / 2, w, h, w / 2),
  disc('detail', 0, -h / 2 + w / 2, 0.33 * w),
  shape('face', `M${-0.39 * w} ${-h / 2 + 0.17 * w}H${0.39 * w}`, { cap: 'round' }),
]

export const PlotHatchedBox = (w: number, h: number): SymbolShape[] => [
  rect('outline', -w / 2, -h / 2, w, h),
  hatchLines(w, h),
  front(w, h),
  shape('detail', `M${-w / 2} ${-h / 2 + 2.6}H${w / 2}`),
]

export function PlotHatchedDisc(w: number, h: number): SymbolShape[] {
  const r = Math.min(w, h) / 2
  const lines = []
  // `at` is the distance of a line from the centre, measured along the other diagonal. It stays
  // strictly between -r and r, so the root below is never taken of a negative number. With r = 17
  // the lines run from -15 to 13, eight in all, and the first has a half length of √(289 - 225) =
  // 8.
  for (let at = -r + hatchStep / 2; at < r; at += hatchStep) {
    // Lines at 45°, each as long as the circle is there.
    const half = Math.sqrt(r * r - at * at)
    const x = at * Math.SQRT1_2
    const y = at * Math.SQRT1_2
    lines.push(
      `M${x - half * Math.SQRT1_2} ${y + half * Math.SQRT1_2}L${x + half * Math.SQRT1_2} ${y - half * Math.SQRT1_2}`,
    )
  }
  return [disc('outline', 0, 0, r), shape('hatch', lines.join('')), faceArc(r)]
}

/**
 * Both ends lie on the circle, as 0.94² + 0.34² is about 1, and the flags choose the short way
 * over the top. Change the two factors together, or the arc leaves the outline.
 */
const faceArc = (r: number) =>
  shape('face', `M${-0.94 * r} ${-0.34 * r}A${r} ${r} 0 0 1 ${0.94 * r} ${-0.34 * r}`)

/**
 * `count` is the number of dividers, so the bar shows count + 1 equal cells. Three dividers on a
 * length of 60 stand at -15, 0 and 15. They cross the longer side, whichever that is, but the face
 * is on the top edge either way, which is the short end of an upright tube.
 */
export function PlotSegmentedBar(w: number, h: number, count: number): SymbolShape[] {
  const isUpright = h > w
  const length = Math.max(w, h)
  const dividers = spread(
    count,
    -length / 2 + length / (count + 1),
    length / 2 - length / (count + 1),
    (at) => shape('detail', isUpright ? `M${-w / 2} ${at}H${w / 2}` : `M${at} ${-h / 2}V${h / 2}`),
  )
  return [rect('outline', -w / 2, -h / 2, w, h, Math.min(w, h) / 4), ...dividers, front(w * 0.9, h)]
}

export function PlotCrossedCircle(w: number, h: number): SymbolShape[] {
  const r = Math.min(w, h) / 2
  // At 45° this reaches 0.7 · √2 = 0.99 of the radius, so the cross ends just at the circle.
  const arm = 0.7 * r
  return [
    disc('outline', 0, 0, r),
    shape('detail', `M${-arm} ${-arm}L${arm} ${arm}M${arm} ${-arm}L${-arm} ${arm}`),
  ]
}

export type GripTreatment = 'solid' | 'single' | 'double' | 'silk' | 'open' | 'scrim'

/**
 * Seen from above as a bar of length w and thickness h. 'open' draws its rails first, so that the
 * filled discs cover their ends; 'single' and 'double' differ only in what `meshLines` is told.
 */
export function PlotGripFrame(w: number, h: number, treatment: GripTreatment = 'solid'): SymbolShape[] {
  const edge = h / 2
  const body: SymbolShape[] =
    treatment === 'solid'
      ? [rect('ink', -w / 2, -edge, w, h)]
      : treatment === 'open'
        ? [
            shape('detail', `M${-w / 2} ${-edge}H${w / 2}M${-w / 2} ${edge}H${w / 2}`),
            disc('outline', -w / 2, 0, 1.4 * edge),
            disc('outline', w / 2, 0, 1.4 * edge),
          ]
        : [
            rect('outline', -w / 2, -edge, w, h),
            ...(treatment === 'silk'
              ? [shape('hatch', `M${-w / 2 + 1.5} 0H${w / 2 - 1.5}`, { dash: [3, 3] })]
              : treatment === 'scrim'
                ? [shape('detail', `M${-w / 2} 0H${w / 2}`)]
                : meshLines(w, treatment === 'double', (x) => shape('hatch', `M${x} ${-edge}V${edge}`))),
          ]
  return [...body, shape('detail', `M0 ${-edge}v-4M${w / 2} 0h7`), disc('ink', w / 2 + 7, 0, 2.4)]
}

/**
 * Grips without an entry, such as flag and floppy, fall back to 'solid' in `plotSymbol`.
 */
const treatments: Record<string, GripTreatment> = {
  frame: 'open',
  silk: 'silk',
  net_single: 'single',
  net_double: 'double',
  scrim: 'scrim',
}

const segments = (size: string) => {
  if (size === 'small') return 4
  if (size === 'large') return 8
  return 6
}

/**
 * The origin is the middle of the flat back, not of the whole symbol: the dome reaches up to -r,
 * the box behind it down to 0.5 · r.
 */
function softFace(r: number): SymbolShape[] {
  const dome = `M${-r} 0A${r} ${r} 0 0 1 ${r} 0`
  return [
    shape('outline', `${dome}z`),
    shape('detail', `M0 0V${-r}M0 0L${-0.7 * r} ${-0.7 * r}M0 0L${0.7 * r} ${-0.7 * r}`),
    shape('face', dome),
    rect('outline', -0.3 * r, 0, 0.6 * r, 0.5 * r),
  ]
}

/**
 * Widens from w / 2 at y = 0 to w at the front, y = -h. The box behind adds 0.4 · h below the
 * origin.
 */
const softBox = (w: number, h: number): SymbolShape[] => [
  shape('outline', `M${-w / 2} ${-h}H${w / 2}L${w / 4} 0H${-w / 4}z`),
  shape('detail', `M${-w / 2} ${-h}L${w / 4} 0M${w / 2} ${-h}L${-w / 4} 0`),
  rect('outline', -0.2 * w, 0, 0.4 * w, 0.4 * h),
  shape('face', `M${-w / 2} ${-h}H${w / 2}`),
]

/** The symbol as drafted on paper: ink only, a thick edge where light leaves. */
export function plotSymbol(category: FixtureCategory, size = 'medium'): SymbolShape[] {
  // Grips must leave before `boxOf`, which would turn their single length into a square of twice
  // that size.
  if (isGrip(category)) {
    const w = lengthOf(category, size)
    const leaf = category === 'floppy' ? [shape('face', `M${-w / 2} 2l${-0.29 * w} ${0.35 * w}`)] : []
    return [...PlotGripFrame(w, 5, treatments[category] ?? 'solid'), ...leaf]
  }
  const [w, h] = boxOf(category, size)
  switch (category) {
    case 'tube':
      // Tubes take `lengthOf` rather than w and h: a medium one is 60 long, while `boxOf` would
      // make it 120 by 120.
      return PlotCapsule(9, lengthOf(category, size))
    case 'pixel_tube':
      return PlotSegmentedBar(9, lengthOf(category, size), segments(size))
    case 'grid_tube':
      return PlotSegmentedBar(10, lengthOf(category, size), 3)
    case 'mat':
      return PlotHatchedBox(w, 0.4 * h)
    case 'panel':
      return PlotHatchedBox(w, h + 2)
    case 'strip_cyc':
      return PlotSegmentedBar(w, h, segments(size))
    case 'par':
      return [...PlotCrossedCircle(w, h), faceArc(w / 2)]
    case 'bulb':
      return PlotCrossedCircle(w, h)
    case 'ring_light':
      // The hole comes last because its fill has to hide the hatching in the middle.
      return [...PlotHatchedDisc(w, h), disc('outline', 0, 0, 0.275 * w)]
    case 'ellipsoidal':
      return PlotProfile(w, h)
    case 'directional':
      // A regular hexagon with corners at w / 2 has sides of w / 2 and measures 0.866 · w between
      // opposite sides, so the face covers exactly a top side at -0.433 · w.
      return [shape('outline', hexagon(w / 2)), disc('ink', 0, 0, 0.12 * w), front(w / 2, 0.866 * w)]
    case 'softbox_round':
      return softFace(w / 2)
    case 'softbox_rect':
      return softBox(w, h)
    case 'grid_rect':
      return [
        ...softBox(w, h),
        ...spread(5, -0.42 * w, 0.42 * w, (x) => shape('detail', `M${x} ${-h - 2}v-5`)),
      ]
    case 'fresnel':
    case 'modifier_fresnel':
      return PlotLensedBox(w, h)
    default:
      return PlotLensedBox(w, h, false)
  }
}
