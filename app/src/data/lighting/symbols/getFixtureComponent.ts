/*
 * Finds the function that draws a category. The lookup accepts only the table's own keys, so an
 * unknown name, or an inherited one such as "toString", gives DefaultIcon instead of undefined or
 * a foreign function.
 */
import type { FixtureCategory } from '../fixtureRules'
import { Flag, Floppy, Frame, NetDouble, NetSingle, Scrim, Silk } from './gripSymbols'
import {
  Bulb,
  COB,
  DefaultIcon,
  Directional,
  Ellipsoidal,
  Fresnel,
  GridRect,
  GridTube,
  Mat,
  ModifierFresnel,
  PAR,
  Panel,
  PixelTube,
  RingLight,
  SoftboxRect,
  SoftboxRound,
  Spot,
  StripCyc,
  type SymbolDrawing,
  Tube,
} from './lampSymbols'

/**
 * The Record type demands an entry for each category, so one added to the lists without a drawing
 * fails to compile.
 */
const components: Record<FixtureCategory, SymbolDrawing> = {
  pixel_tube: PixelTube,
  tube: Tube,
  mat: Mat,
  strip_cyc: StripCyc,
  panel: Panel,
  par: PAR,
  ring_light: RingLight,
  ellipsoidal: Ellipsoidal,
  fresnel: Fresnel,
  directional: Directional,
  cob: COB,
  spot: Spot,
  bulb: Bulb,
  default: DefaultIcon,
  softbox_round: SoftboxRound,
  softbox_rect: SoftboxRect,
  grid_tube: GridTube,
  grid_rect: GridRect,
  modifier_fresnel: ModifierFresnel,
  frame: Frame,
  silk: Silk,
  net_single: NetSingle,
  net_double: NetDouble,
  scrim: Scrim,
  flag: Flag,
  floppy: Floppy,
}

/** The drawing of a category; files may name one that this version doesn't know. */
export const getFixtureComponent = (category: string): SymbolDrawing =>
  Object.hasOwn(components, category) ? components[category as FixtureCategory] : DefaultIcon
