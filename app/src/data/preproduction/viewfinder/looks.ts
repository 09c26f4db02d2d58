/*
 * Defines the preset looks and applies them to RGBA pixels in place. A look is an ordered list of
 * steps; each becomes a 3×3 matrix, with an offset for contrast, and a colour passes through them
 * in turn before the optional look-up table. Results are kept per colour for the length of one
 * call, so repeated colours are worked out once.
 */
import { type CubeLut, sampleCubeLut } from './cubeLut'

/**
 * Hue is in degrees, the others are factors. Hue, sepia and grey change nothing at 0; saturation,
 * brightness and contrast change nothing at 1.
 */
type Step = ['hue' | 'saturation' | 'brightness' | 'sepia' | 'grey' | 'contrast', number]

export interface ViewfinderLook {
  id: string
  label: string
  steps: readonly Step[]
}

const look = (id: string, label: string, ...steps: Step[]): ViewfinderLook => ({ id, label, steps })

/**
 * The first entry is what an unknown id falls back to, so it should stay the one without steps.
 * The order of steps within a look affects the result.
 */
export const VIEWFINDER_LOOKS: readonly ViewfinderLook[] = [
  look('neutral', 'Neutral'),
  look('cool', 'Cool', ['hue', 180], ['saturation', 1.05], ['brightness', 0.96]),
  look('warm', 'Warm', ['sepia', 0.18], ['saturation', 1.18], ['brightness', 1.02]),
  look('mono', 'Mono', ['grey', 1], ['contrast', 1.08]),
  look('high-contrast', 'High Contrast', ['contrast', 1.4], ['saturation', 1.1]),
  look('bleach-bypass', 'Bleach Bypass', ['saturation', 0.5], ['contrast', 1.35], ['brightness', 1.05]),
  look('cinema', 'Cinema', ['contrast', 1.1], ['saturation', 0.9], ['sepia', 0.1], ['brightness', 0.98]),
]

export const resolveViewfinderLook = (id: string): ViewfinderLook =>
  (VIEWFINDER_LOOKS.find((known) => known.id === id) ?? VIEWFINDER_LOOKS[0]) as ViewfinderLook

const luma = [0.2126, 0.7152, 0.0722] as const
/**
 * Blends the identity matrix with another one, given row by row. An empty list counts as zeros,
 * which leaves a plain scaling by 1 - part.
 */
const mixWith = (other: readonly number[], part: number) =>
  [0, 1, 2].map((row) =>
    [0, 1, 2].map((column) => (row === column ? 1 - part : 0) + (other[row * 3 + column] ?? 0) * part),
  )
const sepia = [0.393, 0.769, 0.189, 0.349, 0.686, 0.168, 0.272, 0.534, 0.131]
const grey = [...luma, ...luma, ...luma]

function matrixOf([kind, amount]: Step): number[][] {
  if (kind === 'sepia') return mixWith(sepia, amount)
  if (kind === 'grey') return mixWith(grey, amount)
  // Above 1 the part turns negative and pushes colours away from grey: 1.18 gives -0.18.
  if (kind === 'saturation') return mixWith(grey, 1 - amount)
  // Each row adds up to 1, so greys stay grey whatever the angle.
  if (kind === 'hue') {
    const cos = Math.cos((amount * Math.PI) / 180)
    const sin = Math.sin((amount * Math.PI) / 180)
    const r = 0.213
    const g = 0.715
    const b = 0.072
    return [
      [r + cos * (1 - r) - sin * r, g - cos * g - sin * g, b - cos * b + sin * (1 - b)],
      [r - cos * r + sin * 0.143, g + cos * (1 - g) + sin * 0.14, b - cos * b - sin * 0.283],
      [r - cos * r - sin * (1 - r), g - cos * g + sin * g, b + cos * (1 - b) + sin * b],
    ]
  }
  // Brightness and contrast both scale the channels: 0.96 passes 0.04 and gets 0.96 on the
  // diagonal.
  return mixWith([], 1 - amount)
}

/**
 * Gives the pixels of a picture a look, then a look-up table. Not every browser has filters for a canvas, so the same
 * arithmetic serves the screen and the exported file everywhere.
 */
export function gradePixels(
  pixels: Uint8ClampedArray,
  { steps }: ViewfinderLook,
  lut?: CubeLut | null,
): void {
  if (!steps.length && !lut) return
  // The offset keeps middle grey in place under contrast: at 1.4 it is -0.2, and 0.5 × 1.4 - 0.2
  // is 0.5 again.
  const work = steps.map((step) => ({
    matrix: matrixOf(step),
    lift: step[0] === 'contrast' ? (1 - step[1]) / 2 : 0,
  }))
  // A drawing has few colours.
  const known = new Map<number, readonly [number, number, number]>()
  for (let index = 0; index < pixels.length; index += 4) {
    const r = pixels[index] ?? 0
    const g = pixels[index + 1] ?? 0
    const b = pixels[index + 2] ?? 0
    // Alpha is not part of the key, since grading neither reads nor changes it.
    const key = (r << 16) | (g << 8) | b
    let graded = known.get(key)
    if (!graded) {
      let color: [number, number, number] = [r / 255, g / 255, b / 255]
      for (const { matrix, lift } of work) {
        // All three rows read the old colour, which is replaced only once they are done. Clamping
        // after each step means that a later one can't bring back what was cut off.
        color = matrix.map((row) =>
          Math.min(
            1,
            Math.max(
              0,
              row.reduce((sum, part, channel) => sum + part * (color[channel] ?? 0), lift),
            ),
          ),
        ) as typeof color
      }
      graded = lut ? sampleCubeLut(lut, ...color) : color
      known.set(key, graded)
    }
    // Only three channels are written, so alpha stays. The clamped array rounds and limits
    // whatever a look-up table returns.
    for (const [channel, value] of graded.entries()) pixels[index + channel] = value * 255
  }
}
