import { type SymbolShape, shape } from './shapes'

/** How far the light of a category spreads, in degrees; 360 goes everywhere and has no wedge. */
const beamAngles: Readonly<Record<string, number>> = {
  tube: 120,
  pixel_tube: 120,
  grid_tube: 60,
  mat: 120,
  strip_cyc: 110,
  panel: 105,
  par: 40,
  ring_light: 100,
  ellipsoidal: 26,
  fresnel: 50,
  directional: 30,
  cob: 55,
  spot: 20,
  bulb: 360,
  softbox_round: 118,
  softbox_rect: 118,
  grid_rect: 60,
  modifier_fresnel: 35,
  default: 60,
}

export const beamAngleOf = (category: string): number => beamAngles[category] ?? beamAngles.default ?? 60

export interface BeamOptions {
  category?: string
  /** Degrees; that of the category without it. */
  angleDeg?: number
  length?: number
  startOffset?: number
  /** Shortens the beam, for tiles. */
  beamScale?: number
}

/** The light in front of a fixture, brighter near it. It ends on a line across its axis. */
export function BeamWedge({
  category = 'default',
  angleDeg,
  length = 90,
  startOffset = 0,
  beamScale = 1,
}: BeamOptions): SymbolShape[] {
  const angle = angleDeg ?? beamAngleOf(category)
  if (angle >= 360 || angle <= 0) return []
  const slope = Math.tan((Math.min(angle, 175) * Math.PI) / 360)
  const wedge = (reach: number, opacity: number) =>
    shape('beam', `M0 ${-startOffset}L${-slope * reach} ${-startOffset - reach}H${slope * reach}z`, {
      opacity,
    })
  const reach = length * beamScale
  return [wedge(reach, 0.55), wedge(reach * 0.62, 0.75)]
}
