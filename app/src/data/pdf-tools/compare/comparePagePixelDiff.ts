export interface PageImage {
  width: number
  height: number
  /** Red, green, blue and alpha of each pixel, row by row. */
  data: Uint8ClampedArray<ArrayBuffer>
}

export interface PixelDiffOptions {
  /** The largest difference of one colour that still counts as equal. */
  channelThreshold?: number
  /** Red, green and blue of what differs. */
  highlight?: readonly [number, number, number]
}

export interface PixelDiff {
  diffPixels: number
  totalPixels: number
  diffPercent: number
  /** What differs, over a faded first page. */
  diffBuffer: Uint8ClampedArray<ArrayBuffer>
}

/** Edges of letters differ by less from one program to the next. */
const usualThreshold = 24
const fade = 0.25

export function comparePagePixelDiff(
  a: PageImage,
  b: PageImage,
  { channelThreshold = usualThreshold, highlight: [red, green, blue] = [200, 0, 30] }: PixelDiffOptions = {},
): PixelDiff {
  const fail = (message: string) => new Error(`comparePagePixelDiff: ${message}`)
  if (!a || !b) throw fail('both image data arguments are required')
  const { width, height } = a
  if (width !== b.width || height !== b.height)
    throw fail(`dimensions must match (got A=${width}x${height}, B=${b.width}x${b.height})`)
  if (!a.data || !b.data) throw fail('image data buffers are missing')
  const first = a.data
  const second = b.data
  const totalPixels = width * height
  const diffBuffer = new Uint8ClampedArray(totalPixels * 4)
  let diffPixels = 0
  for (let at = 0; at < totalPixels * 4; at += 4) {
    const r = first[at] as number
    const g = first[at + 1] as number
    const b = first[at + 2] as number
    if (
      Math.abs(r - (second[at] as number)) > channelThreshold ||
      Math.abs(g - (second[at + 1] as number)) > channelThreshold ||
      Math.abs(b - (second[at + 2] as number)) > channelThreshold
    ) {
      diffBuffer[at] = red
      diffBuffer[at + 1] = green
      diffBuffer[at + 2] = blue
      diffPixels++
    } else {
      const grey = Math.round((0.299 * r + 0.587 * g + 0.114 * b) * fade + 255 * (1 - fade))
      diffBuffer[at] = grey
      diffBuffer[at + 1] = grey
      diffBuffer[at + 2] = grey
    }
    diffBuffer[at + 3] = 255
  }
  return {
    diffPixels,
    totalPixels,
    diffPercent: totalPixels ? (diffPixels / totalPixels) * 100 : 0,
    diffBuffer,
  }
}
