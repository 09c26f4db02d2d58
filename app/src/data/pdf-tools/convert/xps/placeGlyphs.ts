import type { XpsFont } from './XpsFont'

export interface PlacedGlyph {
  code: string
  /** The place from the beginning of the text, as parts of its size; upwards. */
  x: number
  y: number
  /** The glyph's width as the font has it. */
  advance: number
}

const pattern = /^(?:\((\d+)(?::(\d+))?\))?(\d*)(?:,([^,]*))?(?:,([^,]*))?(?:,([^,]*))?$/

/** Which sign of the font stands where: "Indices" names them and their distances, the text and the font say the rest. */
export function placeGlyphs(attributes: Readonly<Record<string, string>>, font: XpsFont): PlacedGlyph[] {
  const text = (attributes.UnicodeString ?? '').replace(/^\{\}/, '')
  const entries = attributes.Indices ? attributes.Indices.split(';') : []
  const isFromRight = Number(attributes.BidiLevel ?? 0) % 2 === 1
  const placed: PlacedGlyph[] = []
  let letter = 0
  let pen = 0
  /** Signs that still belong to the same letters. */
  let open = 0
  for (let index = 0; index < entries.length || letter < text.length; index++) {
    const [, letters, signs, glyph, advance, right, up] = pattern.exec((entries[index] ?? '').trim()) ?? []
    let own = ''
    if (open) open--
    else {
      const pair = (text.codePointAt(letter) ?? 0) > 0xffff ? 2 : 1
      own = text.slice(letter, letter + (letters ? Number(letters) : pair))
      letter += own.length
      open = letters ? Math.max(0, Number(signs ?? 1) - 1) : 0
    }
    if (!own && !glyph) continue
    const number = glyph ? Number(glyph) : font.glyphOf(own)
    const natural = font.advanceOf(number)
    const step = advance ? Number(advance) / 100 : natural
    const x = isFromRight ? pen - step : pen
    placed.push({
      code: font.use(number, own),
      x: x + Number(right || 0) / 100,
      y: Number(up || 0) / 100,
      advance: Math.round(natural * 1000) / 1000,
    })
    pen += isFromRight ? -step : step
  }
  return placed
}
