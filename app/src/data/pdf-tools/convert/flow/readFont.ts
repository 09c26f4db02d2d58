/** What a TrueType or OpenType file says of its signs. */
export interface FontFacts {
  /** 0 where it has none for it. */
  glyphOf: (codePoint: number) => number
  /** The width of a glyph as a part of the size. */
  advanceOf: (glyph: number) => number
}

export function readFont(font: Uint8Array): FontFacts {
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
  if (tables.has('cmap')) {
    for (let index = 0; index < view.getUint16(at('cmap') + 2); index++) {
      const offset = at('cmap') + view.getUint32(at('cmap') + 8 + index * 8)
      if (view.getUint16(offset) === 4) map = offset
    }
  }
  // Four lists of segments, one behind the other: ends, starts, differences, places.
  const length = map && view.getUint16(map + 6)
  const ends = map + 14
  const starts = map + 16 + length
  const deltas = starts + length
  const ranges = starts + 2 * length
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
  const advanceOf = (glyph: number) =>
    view.getUint16(at('hmtx') + 4 * Math.min(glyph, measured - 1)) / unitsPerEm
  return { glyphOf, advanceOf }
}
