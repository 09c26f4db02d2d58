/*
 * Draws lamps and light-shaping modifiers as lists of shapes around the origin, with the light
 * going towards negative y. A drawing looks up its length or box by category and size, and derives
 * most coordinates from that, so it scales as a whole. Some put a wedge from beamOf first in their
 * list if a beam is wanted; tubes, mats, strips, rings, bulbs and round softboxes have a fixed
 * glow shape instead. Nothing is kept between calls.
 */
import { BeamWedge } from './beamWedge'
import { disc, rect, type SymbolShape, shape, spread } from './shapes'
import { boxOf, lengthOf } from './symbolSizes'

export interface SymbolOptions {
  /**
   * Any text may arrive; the drawings fall back to medium only if it is missing.
   */
  size?: string
  /**
   * Read only by the bulb among the lamps.
   */
  colorTemperature?: string
  gel?: string
  grid?: boolean
  /** Draws the beam too; plans that show coverage leave it to that. */
  hasBeam?: boolean
  beamScale?: number
}

export type SymbolDrawing = (options: SymbolOptions) => SymbolShape[]

/**
 * An empty list without a beam lets callers spread the result unconditionally. The offset is the
 * distance from the centre to where the light leaves, so it has to follow the housing's front
 * edge.
 */
const beamOf = (category: string, length: number, startOffset: number, options: SymbolOptions) =>
  options.hasBeam ? BeamWedge({ category, length, startOffset, beamScale: options.beamScale }) : []

/** The arms that hold a housing, and the stand behind it. */
const yoke = (x: number, from: number, to: number) => [
  shape('arm', `M${-x} ${from}V${to}H${x}V${from}`),
  rect('accessory', -4, to, 8, 5, 1),
]

/**
 * tubeOf is defined further down, which works because it is first called when a tube is drawn,
 * after the module has loaded.
 */
export const Tube: SymbolDrawing = ({ size = 'medium' }) => tubeOf(lengthOf('tube', size))

/**
 * The tube lies along y. With a length of 100 the housing runs from -49 to 49 and the end caps
 * from -51 to -47 and 47 to 51. A given core replaces the plain glowing bar.
 */
const tubeOf = (length: number, core?: SymbolShape[]) => [
  rect('beam', -8, -length / 2, 16, length, 8),
  rect('housing', -4, -length / 2 + 1, 8, length - 2, 4),
  ...(core ?? [rect('glow', -2, -length / 2 + 3, 4, length - 6, 2)]),
  rect('accessory', -5, -length / 2 - 1, 10, 4, 1),
  rect('accessory', -5, length / 2 - 3, 10, 4, 1),
]

/**
 * Any other size counts as medium.
 */
const countOf = (size: string, small: number, medium: number, large: number) => {
  if (size === 'small') return small
  if (size === 'large') return large
  return medium
}

export const PixelTube: SymbolDrawing = ({ size = 'medium' }) => {
  const length = lengthOf('pixel_tube', size)
  return tubeOf(
    length,
    spread(countOf(size, 6, 8, 10), -length / 2 + 4, length / 2 - 4, (y) => disc('glow', 0, y, 1.6)),
  )
}

/**
 * The cover reaches 2 beyond the tube at both ends, past the caps.
 */
export const GridTube: SymbolDrawing = ({ size = 'medium' }) => {
  const length = lengthOf('grid_tube', size)
  return [
    ...tubeOf(length),
    rect('deep', -5, -length / 2 - 2, 10, length + 4, 2, { opacity: 0.85 }),
    ...spread(3, -length / 4, length / 4, (y) => shape('rib', `M-5 ${y}H5`)),
  ]
}

export const Mat: SymbolDrawing = ({ size = 'medium' }) => {
  const [w, h] = boxOf('mat', size)
  return [
    rect('beam', -w / 2, -h / 2, w, h, 4, { opacity: 0.7 }),
    rect('housing', -w / 2, -2, w, 4, 2),
    shape('glowLine', `M${-w / 2 + 2} -2H${w / 2 - 2}`, { strokeWidth: 2 }),
  ]
}

/**
 * The glow ends exactly at the housing's front edge: for a height of 10 it covers -21 to -5.
 */
export const StripCyc: SymbolDrawing = ({ size = 'medium' }) => {
  const [w, h] = boxOf('strip_cyc', size)
  return [
    rect('beam', -w / 2, -h / 2 - 1.6 * h, w, 1.6 * h, 0, { opacity: 0.35 }),
    rect('housing', -w / 2, -h / 2, w, h, 2),
    ...spread(countOf(size, 5, 7, 9), -w / 2 + 4, w / 2 - 4, (x) => disc('glow', x, 0, 0.35 * h)),
  ]
}

/**
 * The beam is as long as the panel is wide, so larger panels throw further.
 */
export const Panel: SymbolDrawing = (options) => {
  const [w, h] = boxOf('panel', options.size ?? 'medium')
  return [
    ...beamOf('panel', w, h / 2, options),
    ...yoke(w / 2 + 2, 0, h / 2 + 4),
    rect('housing', -w / 2, -h / 2, w, h, 2),
    rect('glow', -w / 2 + 2, -h / 2 - 0.5, w - 4, 4, 1.5),
    ...spread(3, -w / 4, w / 4, (x) => shape('rib', `M${x} 0V${h / 2}`)),
  ]
}

/**
 * The beam starts at 0.95 of the radius, just inside the round housing, which leaves no gap
 * between them.
 */
export const PAR: SymbolDrawing = (options) => {
  const r = lengthOf('par', options.size ?? 'medium')
  return [
    ...beamOf('par', 5.5 * r, 0.95 * r, options),
    ...yoke(r, 0.5 * r, 1.05 * r),
    disc('housing', 0, 0, r),
    disc('glow', 0, -0.05 * r, 0.7 * r, { opacity: 0.85 }),
    ...spread(3, -0.4 * r, 0.4 * r, (x) => shape('rib', `M${x} ${-0.5 * r}V${0.4 * r}`)),
  ]
}

/**
 * The white disc follows the glow in the list to cut the hole into it. For a radius of 20 the hole
 * has 11 and the housing in it 6.05, which is 0.55 applied twice.
 */
export const RingLight: SymbolDrawing = ({ size = 'medium' }) => {
  const r = lengthOf('ring_light', size)
  return [
    disc('beam', 0, 0, r + 6, { opacity: 0.4 }),
    disc('glow', 0, 0, r, { opacity: 0.85 }),
    disc('white', 0, 0, 0.55 * r),
    disc('rim', 0, 0, 0.55 * r),
    disc('housing', 0, 0, 0.3025 * r),
    disc('rim', 0, 0, r),
  ]
}

/**
 * Wide at the rear, narrow in front: for 20 by 30 the rear is 20 wide up to y 4.8, then it tapers
 * until -1.8 to a front 12 wide.
 */
export const barrel = (w: number, h: number) =>
  `M${-w / 2} ${h / 2}V${0.16 * h}L${-0.3 * w} ${-0.06 * h}V${-h / 2}H${0.3 * w}V${-0.06 * h}L${w / 2} ${0.16 * h}V${h / 2}z`

/**
 * The rib sits at 0.16 of the height, where the barrel starts to taper; both have to change
 * together.
 */
export const Ellipsoidal: SymbolDrawing = (options) => {
  const [w, h] = boxOf('ellipsoidal', options.size ?? 'medium')
  return [
    ...beamOf('ellipsoidal', 3 * h, h / 2, options),
    ...yoke(w / 2 + 3, 2, h / 2 + 3),
    shape('housing', barrel(w, h)),
    shape('rib', `M${-w / 2 - 2.5} ${0.16 * h}H${w / 2 + 2.5}`),
    rect('glow', -0.3 * w + 1, -h / 2 - 0.5, 0.6 * w - 2, 4, 1),
  ]
}

export const Fresnel: SymbolDrawing = (options) => {
  const [w, h] = boxOf('fresnel', options.size ?? 'medium')
  // Side is -1 or 1 and mirrors the flap. For a box of 20 by 20 the right one goes from 10, -10 to
  // 14.4, -16.8.
  const door = (side: number) => `M${(side * w) / 2} ${-h / 2}l${side * 0.22 * w} ${-0.34 * h}`
  return [
    ...beamOf('fresnel', 3 * h, h / 2, options),
    ...yoke(w / 2 + 3, 0, h / 2 + 3),
    shape('arm', door(-1) + door(1), { strokeWidth: 2.6 }),
    shape(
      'housing',
      `M${-w / 2} ${-h / 2}H${w / 2}V${0.25 * h}L${0.32 * w} ${h / 2}H${-0.32 * w}L${-w / 2} ${0.25 * h}z`,
    ),
    shape(
      'glow',
      `M${-w / 2 + 2} ${-h / 2 + 4}V${-h / 2}Q0 ${-h / 2 - 6} ${w / 2 - 2} ${-h / 2}V${-h / 2 + 4}z`,
    ),
    ...spread(3, -0.22 * w, 0.22 * w, (x) => shape('rib', `M${x} ${0.05 * h}V${0.34 * h}`)),
  ]
}

/**
 * 0.866 is about half the root of 3, which makes the sides equal. Corners lie on the x axis and
 * flat sides face front and rear.
 */
export const hexagon = (r: number) =>
  `M${r} 0L${r / 2} ${0.866 * r}H${-r / 2}L${-r} 0L${-r / 2} ${-0.866 * r}H${r / 2}z`

/**
 * The beam leaves at the flat front side, 0.866 of the radius, and the glow is centred halfway
 * there.
 */
export const Directional: SymbolDrawing = (options) => {
  const r = lengthOf('directional', options.size ?? 'medium')
  return [
    ...beamOf('directional', 4.4 * r, 0.866 * r, options),
    ...yoke(0.55 * r, 0.7 * r, 0.866 * r + 6),
    shape('housing', hexagon(r)),
    disc('glow', 0, -0.433 * r, 0.55 * r, { opacity: 0.85 }),
    disc('rib', 0, -0.433 * r, 0.55 * r),
  ]
}

/**
 * The reflector widens to 2.3 radii at the front, while the body behind it reaches back to 1.7
 * radii.
 */
export const COB: SymbolDrawing = (options) => {
  const r = lengthOf('cob', options.size ?? 'medium')
  return [
    ...beamOf('cob', 5 * r, r, options),
    rect('housing', -0.8 * r, -0.2 * r, 1.6 * r, 1.9 * r, 3),
    shape('housing', `M${-0.7 * r} ${-0.1 * r}L${-1.15 * r} ${-r}H${1.15 * r}L${0.7 * r} ${-0.1 * r}z`),
    rect('glow', -0.95 * r, -r - 1, 1.9 * r, 4, 1.5),
    ...spread(3, 0.5 * r, 1.3 * r, (y) => shape('rib', `M${-0.45 * r} ${y}H${0.45 * r}`)),
  ]
}

/**
 * The outline steps from full width to 0.64 of it just ahead of the centre; the glow stays 1
 * inside that on each side.
 */
export const Spot: SymbolDrawing = (options) => {
  const [w, h] = boxOf('spot', options.size ?? 'medium')
  return [
    ...beamOf('spot', 3.5 * h, h / 2, options),
    ...yoke(w / 2 + 3, 3, h / 2 + 3),
    shape(
      'housing',
      `M${-w / 2} ${h / 2}V${-0.05 * h}H${-0.32 * w}V${-h / 2}H${0.32 * w}V${-0.05 * h}H${w / 2}V${h / 2}z`,
    ),
    rect('glow', -0.32 * w + 1, -h / 2 - 0.5, 0.64 * w - 2, 4, 1),
  ]
}

/**
 * Ignores the size, so bulbs are equally large. As its beam angle of 360 has no wedge, a wanted
 * beam only doubles the glow's radius to 30.
 */
export const Bulb: SymbolDrawing = ({ colorTemperature, hasBeam }) => {
  const isWire = colorTemperature === 'tungsten' || colorTemperature === 'daylight'
  return [
    disc('beam', 0, 0, hasBeam ? 30 : 15, { opacity: 0.6 }),
    rect('accessory', -4, 7, 8, 6, 1),
    shape('rib', 'M-4 9H4M-4 11H4'),
    disc('glow', 0, 0, 8),
    shape('rim', isWire ? 'M-4 1c2-5 3 4 4-1s2 3 4-1' : 'M-4 0H4'),
    disc('white', -2, -2, 2, { opacity: 0.7 }),
  ]
}

export const DefaultIcon: SymbolDrawing = (options) => {
  const r = lengthOf('default', options.size ?? 'medium')
  return [
    ...beamOf('default', 2.1 * r, 0.83 * r, options),
    disc('beam', 0, 0, 1.5 * r, { opacity: 0.3 }),
    disc('housing', 0, 0, r),
    disc('glow', 0, 0, 0.6 * r),
    disc('white', 0, -r + 2, 0.25 * r, { opacity: 0.8 }),
  ]
}

/**
 * The arc bulges towards the front. Closed with z it makes the filled half disc, while left open
 * it lights only the curved edge.
 */
export const SoftboxRound: SymbolDrawing = ({ size = 'medium' }) => {
  const r = lengthOf('softbox_round', size)
  const dome = `M${-r} 0A${r} ${r} 0 0 1 ${r} 0`
  return [
    rect('housing', -0.3 * r, 0, 0.6 * r, 0.5 * r, 2),
    shape('beam', `${dome}z`),
    shape('rim', `${dome}z`, { dash: [4, 4], strokeWidth: 1 }),
    shape('glowLine', dome, { opacity: 0.6 }),
  ]
}

/**
 * Lies wholly in front of the origin, from half the width at 0 to the full width at -h. Beams
 * therefore start at h, not at h / 2 as for a centred box.
 */
const softbox = (w: number, h: number, opacity: number) => [
  rect('housing', -0.2 * w, 0, 0.4 * w, 0.4 * h, 2),
  shape('deep', `M${-w / 2} ${-h}H${w / 2}L${w / 4} 0H${-w / 4}z`),
  shape('glowLine', `M${-w / 2} ${-h}H${w / 2}`, { opacity }),
]

export const SoftboxRect: SymbolDrawing = (options) => {
  const [w, h] = boxOf('softbox_rect', options.size ?? 'medium')
  return [...beamOf('softbox_rect', 1.2 * h, h, options), ...softbox(w, h, 1)]
}

/**
 * The grid's line is 2 ahead of the softbox, and its ticks reach 8 ahead.
 */
export const GridRect: SymbolDrawing = (options) => {
  const [w, h] = boxOf('grid_rect', options.size ?? 'medium')
  return [
    ...beamOf('grid_rect', 2 * h, h, options),
    ...softbox(w, h, 0.8),
    shape('arm', `M${-w / 2} ${-h - 2}H${w / 2}`, { strokeWidth: 1.5 }),
    ...spread(3, -0.3 * w, 0.3 * w, (x) => shape('arm', `M${x} ${-h - 2}v-6`, { strokeWidth: 1.4 })),
  ]
}

/**
 * The lens curve peaks at about 0.83 of the radius, since a quadratic curve goes only halfway to
 * its control point; the beam starts beyond it, at the full radius.
 */
export const ModifierFresnel: SymbolDrawing = (options) => {
  const r = lengthOf('modifier_fresnel', options.size ?? 'medium')
  return [
    ...beamOf('modifier_fresnel', 4 * r, r, options),
    rect('housing', -0.5 * r, 0.3 * r, r, 0.9 * r, 2),
    shape('housing', `M${-0.5 * r} ${0.4 * r}L${-r} ${-0.5 * r}H${r}L${0.5 * r} ${0.4 * r}z`),
    shape('glow', `M${-r} ${-0.5 * r}Q0 ${-1.15 * r} ${r} ${-0.5 * r}z`),
    shape('rib', `M${-0.5 * r} ${-0.5 * r}Q0 ${-0.85 * r} ${0.5 * r} ${-0.5 * r}`),
  ]
}
