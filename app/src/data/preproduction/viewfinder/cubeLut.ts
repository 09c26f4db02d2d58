/**
 * Turns the text of a 3D look-up table into a flat array and reads colours from it by
 * interpolation. Parsing goes line by line and ends in either a complete table or a CubeLutError
 * whose reason tells the cases apart. Sampling does no checks of its own: it relies on a size of
 * at least 2 and on size³ × 3 numbers, which parsing enforces.
 */
export interface CubeLut {
  size: number
  /** Least red, green and blue, then the greatest. */
  domain: number[]
  /** Red varies fastest. */
  data: Float32Array
}

/** A look-up table of 129 steps has 6 million numbers: none that is in use is larger. */
const largestSize = 129

/** Why a look-up table can't be used; the screen has the words. */
export class CubeLutError extends Error {
  readonly reason: 'oneDimension' | 'tooLarge' | 'damaged'
  constructor(message: string, reason: CubeLutError['reason'] = 'damaged') {
    super(message)
    this.reason = reason
  }
}

/** Reads a 3D look-up table. */
export function parseCubeLut(text: unknown): CubeLut {
  if (typeof text !== 'string') throw new CubeLutError('Cube LUT must be a string')
  const domain = [0, 0, 0, 1, 1, 1]
  let size = 0
  const samples: number[] = []
  for (const raw of text.split(/\r?\n/)) {
    const line = raw.trim()
    if (!line || line.startsWith('#')) continue
    if (/^LUT_1D_SIZE/i.test(line))
      throw new CubeLutError(
        '1D LUTs (LUT_1D_SIZE) are not supported — use a 3D `.cube` file.',
        'oneDimension',
      )
    const [, wanted] = /^LUT_3D_SIZE\s+(\d+)/i.exec(line) ?? []
    if (wanted) {
      size = Number(wanted)
      if (size > largestSize)
        throw new CubeLutError(`Cube LUT is larger than ${largestSize} steps`, 'tooLarge')
      continue
    }
    // MIN replaces the first three entries of the domain and MAX the last three, so either may be
    // absent and keep its default.
    const [, end, ...values] = /^DOMAIN_(MIN|MAX)\s+(\S+)\s+(\S+)\s+(\S+)/i.exec(line) ?? []
    if (end) {
      domain.splice(end.toUpperCase() === 'MIN' ? 0 : 3, 3, ...values.map(Number))
      continue
    }
    // Skips other keywords, such as TITLE. This has to come after the size and domain lines, which
    // also begin with a letter.
    if (/^[a-z_]/i.test(line)) continue
    const numbers = line.split(/\s+/).map(Number)
    if (numbers.length === 3 && numbers.every(Number.isFinite)) samples.push(...numbers)
    // Beyond this count no permitted size can match, so reading stops early and a check below
    // throws.
    if (samples.length > largestSize ** 3 * 3) break
  }
  if (size < 2) throw new CubeLutError('Cube LUT missing or invalid LUT_3D_SIZE')
  if (samples.length !== size ** 3 * 3)
    throw new CubeLutError(`Cube LUT sample count ${samples.length / 3} does not match SIZE³ = ${size ** 3}`)
  return { size, domain, data: Float32Array.from(samples) }
}

/** The colour that a look-up table makes of another one, between its points too. */
export function sampleCubeLut({ size, domain, data }: CubeLut, ...color: [number, number, number]) {
  const [r, g, b] = color.map((value, channel) => {
    const least = domain[channel] ?? 0
    const most = domain[channel + 3] ?? 1
    // The position in grid steps, held inside the table: with 33 steps and a domain of 0 to 1, 0.5
    // gives 16 and -3 gives 0. The 1e-9 prevents a division by zero when both ends of the domain
    // are equal.
    const place = Math.min(1, Math.max(0, (value - least) / Math.max(1e-9, most - least))) * (size - 1)
    const low = Math.floor(place)
    // At the last step low + 1 would lie outside the table, so high stays on low; part is 0 there
    // anyway.
    return { low, high: Math.min(size - 1, low + 1), part: place - low }
  }) as [Place, Place, Place]
  // With size 2, red 1, green 0 and blue 1 are entry 1 + 2 × (0 + 2 × 1) = 5, whose numbers start
  // at 15.
  const at = (red: number, green: number, blue: number, channel: number) =>
    data[(red + size * (green + size * blue)) * 3 + channel] ?? 0
  const mix = (from: number, to: number, part: number) => from + (to - from) * part
  // Blends the eight surrounding points for each channel: four times along red, twice along green,
  // once along blue.
  return [0, 1, 2].map((channel) => {
    const along = (green: number, blue: number) =>
      mix(at(r.low, green, blue, channel), at(r.high, green, blue, channel), r.part)
    const plane = (blue: number) => mix(along(g.low, blue), along(g.high, blue), g.part)
    return mix(plane(b.low), plane(b.high), b.part)
  }) as [number, number, number]
}

interface Place {
  low: number
  high: number
  part: number
}
