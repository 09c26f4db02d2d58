import {
  calculateCoC,
  calculateDoFDistribution,
  calculateEffectiveAperture,
  calculateFarLimit,
  calculateHorizontalFoV,
  calculateHyperfocalDistance,
  calculateMagnification,
  calculateNearLimit,
  calculateTotalDoF,
  calculateVerticalFoV,
  checkDiffractionLimit,
} from './depthOfField'

/** What the simulator is set to. Distances are in metres from the lens, everything else in mm. */
export interface DofState {
  focalLength: number
  /** 1 for none. */
  teleconverter: number
  /** The aperture as set on the lens. */
  aperture: number
  focusDistance: number
  subjectDistance: number
  backgroundDistance: number
  sensorWidthMm: number
  sensorHeightMm: number
  /** Circle of confusion; 0 takes it from the sensor. */
  customCoC: number
}

const distanceText = (metres: number) => (Number.isFinite(metres) ? `${metres.toFixed(2)}m` : '∞')

/**
 * The texts are short and the same in every language; whoever needs finer steps, feet or a decimal comma words the
 * numbers. Only those of `visProsp` and `rawHyperfocal` are in metres. An anamorphic lens sees as much wider as it
 * squeezes.
 */
export function calculateDof(state: DofState, squeeze = 1) {
  const { aperture, focusDistance, subjectDistance, backgroundDistance, sensorWidthMm, sensorHeightMm } =
    state
  const focalLength = state.focalLength * state.teleconverter
  // The light that is lost close up makes nothing sharper: it counts for stops and diffraction alone.
  const convertedAperture = aperture * state.teleconverter
  const focus = focusDistance * 1000
  const magnification = calculateMagnification(focalLength, focus)
  const isTooClose = !Number.isFinite(magnification)
  const effectiveAperture = calculateEffectiveAperture(convertedAperture, isTooClose ? 0 : magnification)
  const coc = state.customCoC > 0 ? state.customCoC : calculateCoC(Math.hypot(sensorWidthMm, sensorHeightMm))
  const diffraction = checkDiffractionLimit(effectiveAperture, coc)

  const hyperfocal = calculateHyperfocalDistance(focalLength, convertedAperture, coc)
  const near = calculateNearLimit(hyperfocal, focus, focalLength)
  const far = calculateFarLimit(hyperfocal, focus, focalLength)
  const total = calculateTotalDoF(near, far)
  const { frontPercent, rearPercent, front, rear } = calculateDoFDistribution(near, far, focus)
  const hFovDegrees = calculateHorizontalFoV(sensorWidthMm * squeeze, focalLength)
  const vFovDegrees = calculateVerticalFoV(sensorHeightMm, focalLength)

  return {
    coc: coc.toFixed(3),
    hyperfocal: distanceText(hyperfocal / 1000),
    rawHyperfocal: hyperfocal / 1000,
    nearLimit: distanceText(near / 1000),
    farLimit: distanceText(far / 1000),
    dofTotal: distanceText(total / 1000),
    hFov: `${hFovDegrees.toFixed(1)}°`,
    vFov: `${vFovDegrees.toFixed(1)}°`,
    dofFront: `${frontPercent.toFixed(0)}%`,
    dofRear: `${rearPercent.toFixed(0)}%`,
    dofFrontDist: distanceText(front / 1000),
    dofRearDist: distanceText(rear / 1000),
    effectiveFocalLength: focalLength,
    effectiveAperture,
    magnification: isTooClose ? 0 : magnification,
    stopsLoss: Math.log2((effectiveAperture / aperture) ** 2),
    isDiffractionLimited: diffraction.isLimited,
    diffractionLimit: diffraction.limitAperture,
    visProsp: {
      nearLimit: near / 1000,
      farLimit: far / 1000,
      focusDistance,
      subjectDistance,
      backgroundDistance,
      hyperfocal: hyperfocal / 1000,
    },
    /** The lens can't focus there, and no figure about the depth has a meaning. */
    isTooClose,
    exact: {
      coc,
      near,
      far,
      total,
      front,
      rear,
      frontPercent,
      rearPercent,
      hFovDegrees,
      vFovDegrees,
      convertedAperture,
      /** The stop on the lens from which on diffraction softens: less than `diffractionLimit` close up. */
      softFromStop: (diffraction.limitAperture * aperture) / effectiveAperture,
    },
  }
}

export type DofResult = ReturnType<typeof calculateDof>
