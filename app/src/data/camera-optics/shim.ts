export const isPositive = (value: unknown): value is number =>
  typeof value === 'number' && Number.isFinite(value) && value > 0

/** How far behind a thin lens the picture of an object lies that is `totalMm` before that picture. */
export function imageDistanceForTotal(totalMm: number, focalLengthMm: number): number {
  if (!isPositive(focalLengthMm)) throw new Error('focalLengthMm must be a positive finite number')
  if (totalMm === Number.POSITIVE_INFINITY) return focalLengthMm
  if (!isPositive(totalMm)) throw new Error('totalMm must be positive (or Infinity)')
  if (totalMm < 4 * focalLengthMm)
    throw new Error('totalMm must be at least 4× focalLengthMm for a real image')
  const half = totalMm / 2
  return half - Math.sqrt(half ** 2 - totalMm * focalLengthMm)
}

export interface ShimInput {
  focalLengthMm: number | null
  /** Measured from the sensor plane. */
  chartDistanceMm: number | null
  /** What the focus scale shows where the chart is sharpest; infinite at the infinity stop. */
  scaleReadingMm: number | null
}

export interface Shim {
  thicknessMm: number
  count: number
}

export interface ShimAdvice {
  ok: true
  /** The error of the flange focal distance; positive where that is too long. */
  ffdErrorMm: number
  ffdErrorMicrons: number
  direction: 'remove' | 'add' | 'none'
  severity: 'ok' | 'borderline' | 'shim'
  /** The thickest first. */
  shimPlan: Shim[]
  correctionMm: number
}

export type ShimRecommendation =
  ShimAdvice | { ok: false; code: 'missingInputs' | 'chartTooClose' | 'scaleTooClose' }

/** The shims of a usual kit, in hundredths of a millimetre: fractions would lose a shim to their last digit. */
const kit = [20, 10, 5, 2, 1]

/** The fewest shims of a usual kit that are as thick together. */
export function planShimKit(errorMm: number): Shim[] {
  let rest = Math.round(errorMm * 100)
  return kit.flatMap((thickness) => {
    const count = Math.floor(rest / thickness)
    rest -= count * thickness
    return count > 0 ? [{ thicknessMm: thickness / 100, count }] : []
  })
}

const noiseMm = 0.01
/** What usual cinema cameras are built to. */
export const flangeToleranceMm = 0.02

/** How far a mount is off, from one look at a chart, and which shims put that right. */
export function computeShimRecommendation({
  focalLengthMm,
  chartDistanceMm,
  scaleReadingMm,
}: ShimInput): ShimRecommendation {
  const isScaleRead = scaleReadingMm === Number.POSITIVE_INFINITY || isPositive(scaleReadingMm)
  if (!isPositive(focalLengthMm) || !isPositive(chartDistanceMm) || !isScaleRead)
    return { ok: false, code: 'missingInputs' }
  if (chartDistanceMm < 4 * focalLengthMm) return { ok: false, code: 'chartTooClose' }
  if (scaleReadingMm < 4 * focalLengthMm) return { ok: false, code: 'scaleTooClose' }

  const ffdErrorMm =
    imageDistanceForTotal(chartDistanceMm, focalLengthMm) -
    imageDistanceForTotal(scaleReadingMm, focalLengthMm)
  const size = Math.abs(ffdErrorMm)
  const shimPlan = planShimKit(size)
  const hundredths = shimPlan.reduce(
    (sum, { thicknessMm, count }) => sum + Math.round(thicknessMm * 100) * count,
    0,
  )
  return {
    ok: true,
    ffdErrorMm,
    ffdErrorMicrons: ffdErrorMm * 1000,
    direction: hundredths === 0 ? 'none' : ffdErrorMm > 0 ? 'remove' : 'add',
    severity: size <= noiseMm ? 'ok' : size <= flangeToleranceMm ? 'borderline' : 'shim',
    shimPlan,
    correctionMm: hundredths / 100,
  }
}
