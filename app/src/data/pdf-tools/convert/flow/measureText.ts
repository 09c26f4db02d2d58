import { ubuntuVfs } from '../../../pdf/fonts/ubuntu-vfs'

/** How wide each sign of a TrueType font is, as a part of its size. The generator measures too, but doesn't tell. */
function readAdvances(font: Uint8Array): (codePoint: number) => number {
  const view = new DataView(font.buffer, font.byteOffset, font.byteLength)
  const tables = new Map<string, number>()
  for (let index = 0; index < view.getUint16(4); index++) {
    const entry = 12 + index * 16
    tables.set(String.fromCharCode(...font.subarray(entry, entry + 4)), view.getUint32(entry + 8))
  }
  const at = (name: string) => tables.get(name) ?? 0
  const unitsPerEm = view.getUint16(at('head') + 18)
  const measured = view.getUint16(at('hhea') + 34)
  let map = 0
  for (let index = 0; index < view.getUint16(at('cmap') + 2); index++) {
    const offset = at('cmap') + view.getUint32(at('cmap') + 8 + index * 8)
    if (view.getUint16(offset) === 4) map = offset
  }
  // Four lists of segments, one behind the other: ends, starts, differences, places.
  const length = view.getUint16(map + 6)
  const [ends, starts] = [map + 14, map + 16 + length]
  const [deltas, ranges] = [starts + length, starts + 2 * length]
  const glyphOf = (codePoint: number): number => {
    for (let segment = 0; segment < length; segment += 2) {
      if (codePoint > view.getUint16(ends + segment)) continue
      const start = view.getUint16(starts + segment)
      if (codePoint < start) return 0
      const range = view.getUint16(ranges + segment)
      const glyph = range ? view.getUint16(ranges + segment + range + (codePoint - start) * 2) : codePoint
      return glyph && (glyph + view.getUint16(deltas + segment)) & 0xffff
    }
    return 0
  }
  return (codePoint) =>
    view.getUint16(at('hmtx') + 4 * Math.min(glyphOf(codePoint), measured - 1)) / unitsPerEm
}

const bytesOf = (base64: string) => Uint8Array.from(atob(base64), (sign) => sign.charCodeAt(0))

const makeMeasurer = (file: string) => {
  let advanceOf: ((codePoint: number) => number) | undefined
  const known = new Map<string, number>()
  return (sign: string): number => {
    let width = known.get(sign)
    if (width === undefined) {
      advanceOf ??= readAdvances(bytesOf(ubuntuVfs[file] ?? ''))
      const codePoint = sign.codePointAt(0) ?? 0
      width = codePoint >= 0x2e80 ? 1 : advanceOf(codePoint) // Chinese, Japanese and Korean signs fill a square.
      known.set(sign, width)
    }
    return width
  }
}

const regular = makeMeasurer('Ubuntu-Regular.ttf')
const bold = makeMeasurer('Ubuntu-Bold.ttf')

/** The width of a single line, in points. */
export function measureText(text: string, size: number, isBold = false): number {
  const widthOf = isBold ? bold : regular
  let width = 0
  for (const sign of text) width += widthOf(sign)
  return width * size
}
