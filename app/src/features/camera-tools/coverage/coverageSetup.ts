/*
 * Defines what the coverage page remembers, how a stored setup is read back, and how sensor and
 * lens are rated. The fields, the result and the card build on these functions, so they agree on
 * when a size counts as unknown.
 */
import { type Coverage, calculateImageCircle, rateCoverage } from '@/data/camera-optics'
import { numberOr, type ToolSetup, textOr } from '../kit'

export interface CoverageSetup {
  /** Camera, mode and lens have their names in the catalogue; "" where figures were typed. */
  camera: string
  mode: string
  widthMm: number | null
  heightMm: number | null
  lens: string
  imageCircleMm: number | null
}

/**
 * Smallest and largest millimetres, used both by the number fields and for reading stored values.
 */
export const sensorLimits = [1, 200] as const
export const circleLimits = [1, 500] as const

export const coverageTool: ToolSetup<CoverageSetup> = {
  key: 'coverage',
  defaults: { camera: '', mode: '', widthMm: 36, heightMm: 24, lens: '', imageCircleMm: null },
  // The fallbacks repeat the defaults above, so both places have to change together.
  read: (stored) => ({
    camera: textOr('', stored.camera),
    mode: textOr('', stored.mode),
    widthMm: numberOr(36, stored.widthMm, sensorLimits),
    heightMm: numberOr(24, stored.heightMm, sensorLimits),
    lens: textOr('', stored.lens),
    imageCircleMm: numberOr(null, stored.imageCircleMm, circleLimits),
  }),
}

/** Null while the size of the sensor is not known. */
export const sensorCircleOf = ({ widthMm, heightMm }: CoverageSetup): number | null =>
  widthMm && heightMm ? calculateImageCircle(widthMm, heightMm) : null

/**
 * A circle of null or 0 gives null, not a bad rating.
 */
export function coverageOf(setup: CoverageSetup): Coverage | null {
  const needed = sensorCircleOf(setup)
  return needed && setup.imageCircleMm ? rateCoverage(setup.imageCircleMm, needed) : null
}
