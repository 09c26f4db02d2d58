export const clamp = (value: number, low: number, high: number): number =>
  value < low ? low : Math.min(value, high)

export const clamp01 = (value: number): number => clamp(value, 0, 1)

export const easeInOutCubic = (t: number): number => (t < 0.5 ? 4 * t ** 3 : 1 - (2 - 2 * t) ** 3 / 2)

/** Ends at 1 after going a little beyond it; a strength of 0 stays below. */
export function easeOutBack(t: number, strength = 1): number {
  const c = 1.70158 * strength
  return 1 + (c + 1) * (t - 1) ** 3 + c * (t - 1) ** 2
}
