import fontkit, { type Font } from '@cantoo/fontkit'
import type { PDFDocument, PDFFont } from '@cantoo/pdf-lib'
import { fromBase64 } from '../../../encryption/ciphertext'
import { ubuntuVfs } from '../../../pdf/fonts/ubuntu-vfs'
import { toNumber } from '../xps/pathData'

/** Signs that the font may join into one. */
const groups = /f[fijl]+|./gsu

/**
 * Writes lines with the kerning and the joined signs of the font. It is asked once for each pair of signs, not for each
 * line: of these a long sheet has as many as cells.
 */
export class LinePen {
  readonly font: PDFFont
  readonly #facts: Font
  readonly #codes = new Map<string, string>()
  readonly #widths = new Map<string, number>()

  private constructor(font: PDFFont, facts: Font) {
    this.font = font
    this.#facts = facts
  }

  static async open(document: PDFDocument): Promise<LinePen> {
    const bytes = fromBase64(ubuntuVfs['Ubuntu-Regular.ttf'] ?? '')
    document.registerFontkit(fontkit)
    return new LinePen(await document.embedFont(bytes, { subset: true }), fontkit.create(bytes) as Font)
  }

  /** The width of a text in thousandths of its size. */
  #widthOf(text: string): number {
    let width = this.#widths.get(text)
    if (width === undefined) {
      width = (this.#facts.layout(text).advanceWidth / this.#facts.unitsPerEm) * 1000
      this.#widths.set(text, width)
    }
    return width
  }

  #codeOf(group: string): string {
    let code = this.#codes.get(group)
    if (code === undefined) {
      code = this.font.encodeText(group).asString()
      this.#codes.set(group, code)
    }
    return code
  }

  /** A line as pages show it: "[<00010002>55<0003>] TJ". */
  write(line: string): string {
    let written = '[<'
    let last = ''
    for (const group of line.match(groups) ?? []) {
      const kerning = last ? this.#widthOf(last + group) - this.#widthOf(last) - this.#widthOf(group) : 0
      if (Math.abs(kerning) > 0.01) written += `>${toNumber(-kerning)}<`
      written += this.#codeOf(group)
      last = group
    }
    return `${written}>] TJ`
  }
}
