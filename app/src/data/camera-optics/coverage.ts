const hundredths = (mm: number) => Math.round(mm * 100) / 100

/** The diameter of the smallest circle around a picture, to 0.01 mm. */
export const calculateImageCircle = (widthMm: number, heightMm: number): number =>
  hundredths(Math.hypot(widthMm, heightMm))

export interface Coverage {
  /** "marginal" from 95 % on: only the last corners may go dark. */
  level: 'full' | 'marginal' | 'insufficient'
  /** What the circle has more than the sensor needs, or, below 0, what it lacks. */
  spareMm: number
}

/** How well the circle of a lens covers a sensor. */
export function rateCoverage(imageCircleMm: number, sensorCircleMm: number): Coverage {
  const spareMm = hundredths(imageCircleMm - sensorCircleMm)
  const level = spareMm >= 0 ? 'full' : imageCircleMm >= 0.95 * sensorCircleMm ? 'marginal' : 'insufficient'
  return { level, spareMm }
}

/** Usual sensors, in mm. */
export const sensorPresets = [
  { id: 'fullFrame', widthMm: 36, heightMm: 24 },
  { id: 'super35', widthMm: 24.89, heightMm: 18.66 },
  { id: 'super16', widthMm: 12.52, heightMm: 7.41 },
  { id: 'microFourThirds', widthMm: 17.3, heightMm: 13 },
] as const
