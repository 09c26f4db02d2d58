// Thin-lens relations. Lengths are in mm unless a name says otherwise, and distances count from the lens.

/** The blur that nobody sees is a 1500th of the sensor's diagonal, or 0.03 mm while no sensor is known. */
export const calculateCoC = (diagonal: number): number => (diagonal > 0 ? diagonal / 1500 : 0.03)

/** Infinite where the lens can't focus: at its focal length and closer. */
export const calculateMagnification = (focalLength: number, focusDistance: number): number =>
  focusDistance > focalLength ? focalLength / (focusDistance - focalLength) : Number.POSITIVE_INFINITY

/** Close up the lens stands further from the sensor, which gets less light. */
export const calculateEffectiveAperture = (aperture: number, magnification: number): number =>
  aperture * (1 + magnification)

/** Green light spreads this far for each stop number: past the limit its disc is wider than the accepted blur. */
const airyDiscPerStop = 0.001342

export function checkDiffractionLimit(effectiveAperture: number, coc: number) {
  const limitAperture = coc / airyDiscPerStop
  return { isLimited: effectiveAperture > limitAperture, limitAperture }
}

export const calculateHyperfocalDistance = (focalLength: number, aperture: number, coc: number): number =>
  focalLength ** 2 / (aperture * coc) + focalLength

export const calculateNearLimit = (hyperfocal: number, focusDistance: number, focalLength: number): number =>
  focusDistance > focalLength
    ? (focusDistance * (hyperfocal - focalLength)) / (hyperfocal + focusDistance - 2 * focalLength)
    : focusDistance

export function calculateFarLimit(hyperfocal: number, focusDistance: number, focalLength: number): number {
  if (focusDistance <= focalLength) return focusDistance
  if (focusDistance >= hyperfocal) return Number.POSITIVE_INFINITY
  return (focusDistance * (hyperfocal - focalLength)) / (hyperfocal - focusDistance)
}

export const calculateTotalDoF = (nearLimit: number, farLimit: number): number => farLimit - nearLimit

/** How the depth is shared out. All of it counts as behind once that has no end. */
export function calculateDoFDistribution(nearLimit: number, farLimit: number, focusDistance: number) {
  const front = focusDistance - nearLimit
  const rear = farLimit - focusDistance
  const total = front + rear
  const frontPercent = total > 0 ? (front / total) * 100 : 0
  return { frontPercent, rearPercent: total > 0 ? 100 - frontPercent : 0, front, rear }
}

const angleAcross = (size: number, focalLength: number) =>
  (2 * Math.atan(size / (2 * focalLength)) * 180) / Math.PI

export const calculateHorizontalFoV = (sensorWidth: number, focalLength: number): number =>
  angleAcross(sensorWidth, focalLength)

export const calculateVerticalFoV = (sensorHeight: number, focalLength: number): number =>
  angleAcross(sensorHeight, focalLength)

/** How wide a point at `distance` becomes on the sensor. */
export const calculateBlurDisc = (
  focalLength: number,
  aperture: number,
  focusDistance: number,
  distance: number,
): number =>
  ((focalLength ** 2 / (aperture * (focusDistance - focalLength))) * Math.abs(distance - focusDistance)) /
  distance
