/*
 * Adds up the widths of a text's signs, taken from the Ubuntu fonts, to tell how long it is on one
 * line. Each measurer reads its font at the first unknown sign and remembers widths as parts of
 * the size, so they serve every size.
 */
import { fromBase64 } from '../../../encryption/ciphertext'
import { ubuntuVfs } from '../../../pdf/fonts/ubuntu-vfs'
import { type FontFacts, readFont } from './readFont'

const makeMeasurer = (file: string) => {
  let font: FontFacts | undefined
  const known = new Map<string, number>()
  return (sign: string): number => {
    let width = known.get(sign)
    if (width === undefined) {
      font ??= readFont(fromBase64(ubuntuVfs[file] ?? ''))
      const codePoint = sign.codePointAt(0) ?? 0
      width = codePoint >= 0x2e80 ? 1 : font.advanceOf(font.glyphOf(codePoint)) // Chinese, Japanese and Korean signs fill a square.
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
  // Goes by code points, so a surrogate pair counts as one sign.
  for (const sign of text) width += widthOf(sign)
  return width * size
}
