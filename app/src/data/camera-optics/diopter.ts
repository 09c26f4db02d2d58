import { imageDistanceForTotal, isPositive } from './shim'

/** All places are in mm from the sensor, towards the subject. */
export interface Diopter {
  /** The strength in dioptres (1/m). */
  strength: number
  sensorDistanceMm: number
}

/** Strengths that rental houses have. */
export const diopterStrengths: readonly number[] = [0.25, 0.5, 1, 2, 3, 4]

interface LensFocus {
  focalLengthMm: number
  /** Closest focus. */
  mfdMm: number
}

export interface FocusResult {
  subjectFromSensorMm: number
  /** What crews measure on set. */
  subjectFromFrontDiopterMm: number
  subjectFromLensFrontMm: number
  lensPositionMm: number
  frontDiopterPositionMm: number | null
  magnifications: number[]
  steps: DiopterStep[]
}

interface DiopterStep {
  /** The distance from the point on which the elements behind are focused to the diopter. */
  d_i: number
  /** The distance from the diopter to the subject. */
  d_o: number
}

/** Throws where a diopter can't be one. */
export function validateDiopter(diopter: Diopter, index: number): void {
  if (typeof diopter !== 'object' || diopter === null || Array.isArray(diopter))
    throw new Error(`diopter[${index}] must be an object`)
  if (!isPositive(diopter.strength))
    throw new Error(`diopter[${index}].strength must be a positive finite number (1/m)`)
  if (!isPositive(diopter.sensorDistanceMm))
    throw new Error(`diopter[${index}].sensorDistanceMm must be a positive finite number (mm)`)
}

/** Answers them in their order, nearest the sensor first. */
export function validateDiopterStack(diopters: readonly Diopter[], lensPositionMm: number): Diopter[] {
  diopters.forEach(validateDiopter)
  const sorted = diopters.toSorted((a, b) => a.sensorDistanceMm - b.sensorDistanceMm)
  const index = sorted.findIndex(({ sensorDistanceMm }) => sensorDistanceMm <= lensPositionMm)
  const behind = sorted[index]
  if (behind) {
    throw new Error(
      `diopter[${index}] at ${behind.sensorDistanceMm} mm is at or behind the lens (${lensPositionMm.toFixed(2)} mm). ` +
        'A diopter must be physically in front of the camera lens.',
    )
  }
  return sorted
}

/** Follows the light outwards from the point on which the lens is focused, through one diopter after the other. */
export function traceDiopterChain(sorted: readonly Diopter[], startMm: number) {
  let subjectMm = startMm
  const steps = sorted.map(({ strength, sensorDistanceMm }): DiopterStep => {
    const image = sensorDistanceMm - subjectMm
    const vergence = strength / 1000 - 1 / image
    if (!Number.isFinite(vergence) || vergence === 0)
      throw new Error('telescopic configuration — object at the diopter focal point')
    const subject = 1 / vergence
    if (!Number.isFinite(subject)) throw new Error('numerical degeneracy in chain trace')
    subjectMm = sensorDistanceMm + subject
    return { d_i: image, d_o: subject }
  })
  return { subjectMm, steps, magnifications: steps.map(({ d_i, d_o }) => -d_i / d_o) }
}

/** Nearer than four focal lengths a thin lens has no picture: real ones are then about half-way, as at 1:1. */
export const isLensPositionEstimated = ({ focalLengthMm, mfdMm }: LensFocus) => mfdMm < 4 * focalLengthMm

/** How far before the sensor the lens stands when it is focused as near as it goes. */
export const lensPositionOf = ({ focalLengthMm, mfdMm }: LensFocus): number =>
  isLensPositionEstimated({ focalLengthMm, mfdMm }) ? mfdMm / 2 : imageDistanceForTotal(mfdMm, focalLengthMm)

interface DiopterSetup extends LensFocus {
  diopters?: readonly Diopter[]
  /**
   * Where the real lens ends. A zoom at its long end is far shorter than a thin lens of that focal length would stand
   * from the sensor: diopters on its front would count as inside it.
   */
  lensFrontMm?: number
}

function focusAt(
  subject: number,
  lens: number,
  front: number | null,
  trace?: Pick<FocusResult, 'magnifications' | 'steps'>,
): FocusResult {
  return {
    subjectFromSensorMm: subject,
    subjectFromFrontDiopterMm: subject - (front ?? lens),
    subjectFromLensFrontMm: subject - lens,
    lensPositionMm: lens,
    frontDiopterPositionMm: front,
    magnifications: trace?.magnifications ?? [],
    steps: trace?.steps ?? [],
  }
}

const frontOf = (sorted: readonly Diopter[]) => sorted.at(-1)?.sensorDistanceMm ?? 0

/** Where a lens with diopters is sharp while it is focused as near as it goes. */
export function computeCloseFocus({
  focalLengthMm,
  mfdMm,
  diopters = [],
  lensFrontMm = Number.POSITIVE_INFINITY,
}: DiopterSetup): FocusResult {
  if (!isPositive(mfdMm)) throw new Error('mfdMm must be a positive finite number (mm)')
  const lens = lensPositionOf({ focalLengthMm, mfdMm })
  if (!diopters.length) return focusAt(mfdMm, lens, null)
  const sorted = validateDiopterStack(diopters, Math.min(lens, lensFrontMm))
  // The closest focus is measured from the sensor, and so is everything here.
  const trace = traceDiopterChain(sorted, mfdMm)
  const front = frontOf(sorted)
  if (trace.subjectMm <= front) {
    throw new Error(
      'Configuration not focusable — the diopter stack is too strong for this lens, or positioned too far forward.',
    )
  }
  return focusAt(trace.subjectMm, lens, front, trace)
}

/** Where a lens with diopters is sharp while it is focused on infinity. */
export function computeFarFocus({
  focalLengthMm,
  diopters = [],
  lensFrontMm = Number.POSITIVE_INFINITY,
}: Omit<DiopterSetup, 'mfdMm'>): FocusResult {
  if (!diopters.length) return focusAt(Number.POSITIVE_INFINITY, focalLengthMm, null)
  const [first, ...others] = validateDiopterStack(diopters, Math.min(focalLengthMm, lensFrontMm))
  if (!first) return focusAt(Number.POSITIVE_INFINITY, focalLengthMm, null)
  // Seen through the diopter next to the lens, its focal point is infinitely far away.
  const start = first.sensorDistanceMm + 1000 / first.strength
  const { subjectMm } = traceDiopterChain(others, start)
  return focusAt(subjectMm, focalLengthMm, frontOf([first, ...others]))
}

export interface Magnification {
  /** The size of the picture to that of the subject, at the new closest focus. */
  ratio: number
  /** The ratio of the lens alone. */
  lensOnly: number
}

function magnificationOf({ mfdMm, ...lens }: LensFocus, magnifications: readonly number[]): Magnification {
  const position = lensPositionOf({ mfdMm, ...lens })
  const lensOnly = position / (mfdMm - position)
  return { ratio: magnifications.reduce((product, each) => product * each, lensOnly), lensOnly }
}

export type DiopterResult =
  | { close: FocusResult; far: FocusResult; magnification: Magnification; totalDiopterStrength: number }
  | { error: string }

/** What a stack of diopters does to a lens. It never throws. */
export function computeDiopterResult({ diopters = [], ...lens }: DiopterSetup): DiopterResult {
  try {
    const close = computeCloseFocus({ ...lens, diopters })
    return {
      close,
      far: computeFarFocus({ ...lens, diopters }),
      magnification: magnificationOf(lens, close.magnifications),
      totalDiopterStrength: diopters.reduce((sum, { strength }) => sum + strength, 0),
    }
  } catch (error) {
    return { error: error instanceof Error ? error.message : String(error) }
  }
}
