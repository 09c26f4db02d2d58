/*
 * Defines what the shimming guide stores, how stored values are read back, and how they become
 * advice. `scaleOf` settles which reading counts, and `adviseOn` passes it on in place of the
 * stored one.
 */
import { computeShimRecommendation, defaultMount } from '@/data/camera-optics'
import { lensMounts } from '@/data/devices'
import { numberOr, oneOf, type ToolSetup } from '../kit'

export interface ShimSetup {
  mount: string
  focalLengthMm: number | null
  chartDistanceMm: number | null
  scaleReadingMm: number | null
  /** The lens is sharpest at its infinity stop. */
  isAtInfinity: boolean
}

export const focalLimits = [4, 2000] as const
/**
 * In millimetres, from 1 cm to 1 km. The fields and `read` share these limits.
 */
export const distanceLimits = [10, 1_000_000] as const

export const shimTool: ToolSetup<ShimSetup> = {
  key: 'shims',
  defaults: {
    mount: defaultMount,
    focalLengthMm: 50,
    chartDistanceMm: 2000,
    scaleReadingMm: null,
    isAtInfinity: false,
  },
  // Only a real `true` counts as infinity; a text such as "yes" gives false.
  read: (stored) => ({
    mount: oneOf(lensMounts, defaultMount, stored.mount),
    focalLengthMm: numberOr(50, stored.focalLengthMm, focalLimits),
    chartDistanceMm: numberOr(2000, stored.chartDistanceMm, distanceLimits),
    scaleReadingMm: numberOr(null, stored.scaleReadingMm, distanceLimits),
    isAtInfinity: stored.isAtInfinity === true,
  }),
}

/**
 * The flag wins over a typed number; null means that nothing was typed yet.
 */
export const scaleOf = ({ isAtInfinity, scaleReadingMm }: ShimSetup) =>
  isAtInfinity ? Number.POSITIVE_INFINITY : scaleReadingMm

export const adviseOn = (setup: ShimSetup) =>
  computeShimRecommendation({ ...setup, scaleReadingMm: scaleOf(setup) })
