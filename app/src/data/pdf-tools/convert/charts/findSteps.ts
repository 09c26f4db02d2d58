/** Finds round steps from `least` to `most`, so that every value has its place between the first and the last. */
export function findSteps(
  values: readonly number[],
  most: number,
  given: { least?: number; most?: number } = {},
): number[] {
  let low = given.least ?? Math.min(...values)
  let high = given.most ?? Math.max(...values)
  if (!Number.isFinite(low) || !Number.isFinite(high)) return [0, 1]
  if (high <= low) high = low + (Math.abs(low) || 1)
  const rough = (high - low) / most
  const power = 10 ** Math.floor(Math.log10(rough))
  const step = power * ([1, 2, 5].find((factor) => factor * power >= rough * 0.999) ?? 10)
  low = given.least ?? Math.floor(low / step + 1e-9) * step
  const count = Math.max(1, Math.ceil((high - low) / step - 1e-9))
  // Rounded, or 0.1 + 0.2 would show.
  return Array.from({ length: count + 1 }, (_, index) => Number((low + index * step).toPrecision(12)))
}
