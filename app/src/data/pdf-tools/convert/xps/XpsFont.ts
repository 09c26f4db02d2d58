/*
 * Turns one font part into a PDF composite font whose character codes are glyph numbers. The
 * constructor reserves the reference, restores the bytes and reads the font's facts, so pages can
 * point to the font before it is written. Placing a glyph goes through use, which gathers the text
 * per glyph; write then builds the widths and the text map from that collection. A glyph first
 * used after write would be in neither.
 */
import { type PDFContext, type PDFRef, PDFString } from '@cantoo/pdf-lib'
import { readFont } from '../flow/readFont'

/** Fonts are scrambled with the number that is their name. */
function unscramble(font: Uint8Array, name: string): Uint8Array {
  const view = new DataView(font.buffer, font.byteOffset, font.byteLength)
  // Bytes that already begin as a plain font are returned as they are; another XOR would destroy
  // them.
  if ([0x00010000, 0x4f54544f, 0x74727565].includes(view.getUint32(0))) return font
  const digits = /([\da-f]{8}(?:-[\da-f]{4}){3}-[\da-f]{12})/i.exec(name)?.[1]?.replaceAll('-', '')
  if (!digits) throw new Error(`No font: ${name}`)
  // Works on a copy, so the caller's bytes stay as they came.
  const plain = font.slice()
  for (let index = 0; index < 32; index++) {
    // Digits are taken from the end: a name ending in eeff gives ff for bytes 0 and 16, and ee for
    // bytes 1 and 17.
    const place = (15 - (index % 16)) * 2
    plain[index] = (plain[index] ?? 0) ^ Number.parseInt(digits.slice(place, place + 2), 16)
  }
  return plain
}

const hex = (value: number) => value.toString(16).padStart(4, '0')
const utf16 = (text: string) =>
  Array.from({ length: text.length }, (_, index) => hex(text.charCodeAt(index))).join('')

/** A font of the document, embedded whole. Its signs are named by their numbers, and keep their text for the search. */
export class XpsFont {
  readonly ref: PDFRef
  readonly #file: Uint8Array
  readonly #facts: ReturnType<typeof readFont>
  readonly #texts = new Map<number, string>()

  constructor(context: PDFContext, font: Uint8Array, name: string) {
    this.ref = context.nextRef()
    this.#file = unscramble(font, name)
    this.#facts = readFont(this.#file)
  }

  /** Fonts of signs keep them elsewhere. */
  glyphOf(text: string): number {
    const codePoint = text.codePointAt(0) ?? 0
    // Glyph 0 counts as missing, so a code below 256 gets a second try higher up: A, 0x41, is
    // sought at 0xf041.
    return this.#facts.glyphOf(codePoint) || (codePoint < 256 ? this.#facts.glyphOf(0xf000 + codePoint) : 0)
  }

  advanceOf = (glyph: number): number => this.#facts.advanceOf(glyph)

  /** Answers how the sign is written in a page. */
  use(glyph: number, text: string): string {
    // An empty text never replaces a known one, but it still enters a new glyph, whose width write
    // must list.
    if (text || !this.#texts.has(glyph)) this.#texts.set(glyph, text)
    return hex(glyph)
  }

  /** Writes the font, once all pages are drawn. */
  write(context: PDFContext): void {
    const isCff = String.fromCharCode(...this.#file.subarray(0, 4)) === 'OTTO'
    const file = context.register(
      context.flateStream(this.#file, isCff ? { Subtype: 'OpenType' } : { Length1: this.#file.length }),
    )
    const name = `XPS${this.ref.objectNumber}`
    const glyphs = [...this.#texts].sort(([a], [b]) => a - b)
    const descriptor = context.register(
      context.obj({
        Type: 'FontDescriptor',
        FontName: name,
        Flags: 4,
        FontBBox: [-500, -300, 1500, 1100],
        ItalicAngle: 0,
        Ascent: 900,
        Descent: -250,
        CapHeight: 700,
        StemV: 80,
        [isCff ? 'FontFile3' : 'FontFile2']: file,
      }),
    )
    // W counts in thousandths of the font size, so an advance of 0.5 becomes 500.
    const descendant = context.register(
      context.obj({
        Type: 'Font',
        Subtype: isCff ? 'CIDFontType0' : 'CIDFontType2',
        BaseFont: name,
        CIDSystemInfo: { Registry: PDFString.of('Adobe'), Ordering: PDFString.of('Identity'), Supplement: 0 },
        FontDescriptor: descriptor,
        W: glyphs.flatMap(([glyph]) => [glyph, [Math.round(this.advanceOf(glyph) * 1000)]]),
        ...(!isCff && { CIDToGIDMap: 'Identity' }),
      }),
    )
    const known = glyphs.filter(([, text]) => text)
    // One bfchar list may hold no more than 100 pairs: 250 glyphs with text make lists of 100, 100
    // and 50.
    const lists = Array.from({ length: Math.ceil(known.length / 100) }, (_, index) => {
      const part = known.slice(index * 100, index * 100 + 100)
      const lines = part.map(([glyph, text]) => `<${hex(glyph)}> <${utf16(text)}>`)
      return `${part.length} beginbfchar\n${lines.join('\n')}\nendbfchar`
    })
    const map = `/CIDInit /ProcSet findresource begin 12 dict begin begincmap
/CMapName /Custom def /CMapType 2 def
1 begincodespacerange <0000> <ffff> endcodespacerange
${lists.join('\n')}
endcmap CMapName currentdict /CMap defineresource pop end end`
    context.assign(
      this.ref,
      context.obj({
        Type: 'Font',
        Subtype: 'Type0',
        BaseFont: name,
        Encoding: 'Identity-H',
        DescendantFonts: [descendant],
        ToUnicode: context.register(context.flateStream(map)),
      }),
    )
  }
}
