/*
 * Puts sheets with a linked table of contents in front of a PDF. The outline is flattened into
 * lines, a pen is opened with fonts for all their signs, and the lines are spread over sheets
 * before any page is inserted, because the printed numbers depend on how many sheets there are.
 * The outline's page indexes count without the sheets, so numbers, links and bookmarks each add
 * that count.
 */
import fontkit from '@cantoo/fontkit'
import { type PDFDocument, type PDFFont, PDFName, type PDFPage, rgb, StandardFonts } from '@cantoo/pdf-lib'
import { fetchAsianFont } from '../../pdf/fonts/fetchAsianFont'
import { findAsianFamilies } from '../../pdf/pdfText'
import { moveOutline, type OutlineEntry, structureOf, writeOutline } from '../qpdf/structure'
import { PdfToolFailure } from '../toolOutput'
import { embedFont } from './embedContent'
import { uprightMatrix, uprightSize } from './uprightPage'

interface ContentsSettings {
  title: string
  /** The size of the entries in points. */
  fontSize: number
  /** A font that every PDF program has, or nothing for Ubuntu. */
  fontFamily: string
  /** The contents get a bookmark too. */
  addBookmark: boolean
}

interface Line {
  level: number
  title: string
  /** Counted from 0; nothing where a bookmark leads nowhere. */
  page?: number
}

const pageWidth = 595
const pageHeight = 842
const margin = 72
const right = pageWidth - margin
const bottom = pageHeight - margin
/** Deeper bookmarks still need room for their titles. */
const deepest = 10

const ownFonts: Record<string, StandardFonts> = {
  helv: StandardFonts.Helvetica,
  tiro: StandardFonts.TimesRoman,
  cour: StandardFonts.Courier,
}

/**
 * Each entry comes right before its kids, one level deeper. Line breaks within a title become
 * blanks, as an entry has one line only.
 */
const listLines = (entries: readonly OutlineEntry[], level = 1): Line[] =>
  entries.flatMap(({ title, target, kids }) => [
    { level, title: title.replace(/\s+/g, ' ').trim(), page: target?.page },
    ...listLines(kids, level + 1),
  ])

interface PenFont {
  font: PDFFont
  signs: ReadonlySet<number>
}

const penFont = (font: PDFFont): PenFont => ({ font, signs: new Set(font.getCharacterSet()) })
/**
 * Splits behind each blank, which stays with its word: "Akt 1" gives "Akt " and "1", so the pieces
 * joined are the text again.
 */
const wordsOf = (text: string) => text.split(/(?<=\s)/)

/** Embeds the fonts for Chinese, Japanese and Korean that a text needs, as far as they are there. */
const embedAsianFonts = (document: PDFDocument, text: string): Promise<PenFont[]> =>
  Promise.all(
    findAsianFamilies(text).map(async (family) => {
      const bytes = await fetchAsianFont(family)
      return bytes ? [penFont(await document.embedFont(bytes, { subset: true }))] : []
    }),
  ).then((fonts) => fonts.flat())

/** Writes in the chosen font. Words with signs that it lacks come from Ubuntu, or from one that has them. */
async function openPen(document: PDFDocument, texts: string, family: string) {
  document.registerFontkit(fontkit)
  const own = ownFonts[family]
  const fonts = own ? [penFont(await document.embedFont(own))] : []
  // Looks through the fonts present at the time of the call: only the chosen one at first, later
  // also those pushed below. The first font with all the signs wins, so their order matters.
  const fontOf = (text: string) =>
    fonts.find(({ signs }) => [...text].every((sign) => signs.has(sign.codePointAt(0) ?? 0)))?.font
  const others = wordsOf(texts).filter((word) => !fontOf(word))
  if (others.length) {
    const asian = await embedAsianFonts(document, others.join(''))
    const isAsian = (sign: string) => asian.some(({ signs }) => signs.has(sign.codePointAt(0) ?? 0))
    const rest = [...others.join('')].filter((sign) => !isAsian(sign))
    fonts.push(penFont(await embedFont(document, rest.join(''))), ...asian)
  }
  // Signs that no font has are left out. Measuring and writing both go through here, so widths
  // match what is drawn.
  const piecesOf = (text: string) =>
    wordsOf(text)
      .flatMap((word) => {
        const font = fontOf(word)
        // No font has all signs of a word in two scripts.
        return font ? [{ text: word, font }] : [...word].map((sign) => ({ text: sign, font: fontOf(sign) }))
      })
      .flatMap(({ text, font }) => (font ? [{ text, font }] : []))
  const widthOf = (text: string, size: number) =>
    piecesOf(text).reduce((sum, piece) => sum + piece.font.widthOfTextAtSize(piece.text, size), 0)
  return {
    widthOf,
    write(page: PDFPage, text: string, x: number, baseline: number, size: number, color = rgb(0, 0, 0)) {
      let left = x
      for (const piece of piecesOf(text)) {
        page.drawText(piece.text, { x: left, y: pageHeight - baseline, size, font: piece.font, color })
        left += piece.font.widthOfTextAtSize(piece.text, size)
      }
    },
    /** The text, cut to the room that it has. */
    fit(text: string, size: number, room: number): string {
      if (widthOf(text, size) <= room) return text
      const signs = [...text]
      // Takes whole signs off the end, never half of a surrogate pair; where there is hardly any
      // room, only the dots remain.
      while (signs.length && widthOf(`${signs.join('').trimEnd()}…`, size) > room) signs.pop()
      return `${signs.join('').trimEnd()}…`
    },
  }
}

/** Puts a table of contents, made from the bookmarks, in front of the pages. */
export async function drawContents(document: PDFDocument, settings: ContentsSettings): Promise<void> {
  const { title, fontSize: size, fontFamily, addBookmark } = settings
  const { outline } = structureOf(document)
  const lines = listLines(outline)
  if (!lines.length) throw new PdfToolFailure('NO_BOOKMARKS', 'This PDF does not have any bookmarks.')
  // The dots that fit adds and the digits of the page numbers are included, since the pen would
  // drop signs without a font.
  const pen = await openPen(
    document,
    [title, ...lines.map((line) => line.title), '… 0123456789'].join(' '),
    fontFamily,
  )

  const lineHeight = 1.8 * size
  const titleSize = size + 6
  let top = margin + 2 * titleSize
  let sheet = 0
  // At size 12 a line takes 21.6 points and the first begins at 108. Thirty lines end at 756; the
  // next would end at 777.6, beyond 770, so it opens a new sheet at 72.
  const placed = lines.map((line) => {
    if (top + lineHeight > bottom) {
      sheet += 1
      top = margin
    }
    const place = { ...line, sheet, top }
    top += lineHeight
    return place
  })
  const sheets = Array.from({ length: sheet + 1 }, (_, index) =>
    document.insertPage(index, [pageWidth, pageHeight]),
  )
  const [first] = sheets
  if (first)
    pen.write(first, pen.fit(title, titleSize, right - margin), margin, margin + titleSize, titleSize)

  for (const line of placed) {
    const page = sheets[line.sheet]
    if (!page) continue
    const left = margin + Math.min(line.level - 1, deepest) * 20
    // The first page has index 0, so behind two sheets it is shown as 3.
    const number = line.page === undefined ? '' : `${line.page + 1 + sheets.length}`
    // Reserves half the text size for each digit and 10 points more: two digits at size 12 begin
    // 22 points before the right edge.
    const numberLeft = right - number.length * size * 0.5 - 10
    const baseline = line.top + size
    const shown = pen.fit(line.title, size, numberLeft - size - left)
    pen.write(page, shown, left, baseline, size, rgb(0.1, 0.1, 0.3))
    // An entry that leads nowhere shows its title, without number or link.
    if (line.page === undefined) continue
    pen.write(page, number, numberLeft, baseline, size, rgb(0.4, 0.4, 0.4))
    const target = document.getPage(line.page + sheets.length)
    // The point wanted is 0 across and the full height up, so the first two values of the matrix
    // have no part in it.
    const [, , c, d, e, f] = uprightMatrix(target)
    const { height } = uprightSize(target)
    page.node.addAnnot(
      document.context.register(
        document.context.obj({
          Type: 'Annot',
          Subtype: 'Link',
          Rect: [left, pageHeight - line.top - lineHeight, right, pageHeight - line.top],
          Border: [0, 0, 0],
          // The upper left of what people see there.
          Dest: [target.ref, PDFName.of('XYZ'), c * height + e, d * height + f, null],
        }),
      ),
    )
  }
  if (!addBookmark) return
  const moved = moveOutline(outline, (target) => ({ ...target, page: target.page + sheets.length }))
  writeOutline(document, [{ title, target: { page: 0, view: ['Fit'] }, kids: [] }, ...moved])
}
