/*
 * Writes an appearance stream for annotations that have none. drawNotes walks the pages, passes
 * over hidden notes and hands the rest to drawNote, which chooses by subtype between text, stamp
 * and shape. The outcome is a Drawing, or undefined for a note that stays as it is; drawNotes
 * wraps a Drawing in a form with its fonts, opacity and blending. The small readers at the top
 * resolve references and replace missing or mistyped entries, so the drawing code can rely on
 * plain numbers and strings.
 */
import {
  layoutMultilineText,
  PDFArray,
  PDFDict,
  type PDFDocument,
  PDFHexString,
  PDFName,
  PDFNumber,
  PDFString,
  TextAlignment,
} from '@cantoo/pdf-lib'
import { drawStamp } from './drawStamp'
import { embedFont } from './embedContent'
import { nameLayer } from './nameLayer'
import { type NoteFacts, noteShapes, type Point, textLineWidth } from './noteShapes'

const name = PDFName.of

/** Flags of notes that nobody sees, or that only show on paper. */
const hiddenFlags = 2 | 32

/**
 * Follows a reference if the entry is one, and gives undefined for a missing key.
 */
const entryOf = (dict: PDFDict, key: string) => dict.context.lookup(dict.get(name(key)))

const numberOf = (dict: PDFDict, key: string, fallback: number) => {
  const value = entryOf(dict, key)
  return value instanceof PDFNumber ? value.asNumber() : fallback
}

/**
 * A missing list is undefined and not empty, a difference that colorOf depends on.
 */
const listOf = (dict: PDFDict, key: string) => {
  const list = entryOf(dict, key)
  return list instanceof PDFArray ? list.asArray().map((part) => dict.context.lookup(part)) : undefined
}

/** Numbers without exponents, which no PDF may contain. */
const numbersOf = (parts: readonly unknown[] = []) =>
  parts.flatMap((part) => (part instanceof PDFNumber ? Math.round(part.asNumber() * 1e4) / 1e4 : []))

const textOf = (dict: PDFDict, key: string) => {
  const value = entryOf(dict, key)
  return value instanceof PDFString || value instanceof PDFHexString ? value.decodeText() : ''
}

/** The operator that chooses a color; empty for none. */
function colorOf(note: PDFDict, key: string, operators: readonly string[], fallback = ''): string {
  const parts = listOf(note, key)
  // The fallback is for a missing entry only; an empty array is a choice of no color.
  if (!parts) return fallback
  const numbers = numbersOf(parts)
  // One number is grey, three are RGB and four CMYK. Another count finds no operator and gives no
  // color. [1, 1, 0] with `fills` becomes "1 1 0 rg".
  const operator = { 1: operators[0], 3: operators[1], 4: operators[2] }[numbers.length]
  return operator ? `${numbers.join(' ')} ${operator}` : ''
}
const fills = ['g', 'rg', 'k']
const strokes = ['G', 'RG', 'K']

/**
 * BS takes precedence over the older Border, and the width is 1 if neither gives one.
 */
function borderOf(note: PDFDict): { width: number; dashes: readonly number[] } {
  const style = entryOf(note, 'BS')
  if (style instanceof PDFDict) {
    // PDFName.of gives the same object for the same name, so identity is enough to compare.
    const isDashed = entryOf(style, 'S') === name('D')
    return {
      width: numberOf(style, 'W', 1),
      dashes: isDashed ? numbersOf(listOf(style, 'D') ?? [PDFNumber.of(3)]) : [],
    }
  }
  // Border holds two corner radii, the width and perhaps an array of dashes: [0, 0, 2] has width
  // 2.
  const border = listOf(note, 'Border')
  const dashes = border?.[3]
  return {
    width: numbersOf(border)[2] ?? 1,
    dashes: dashes instanceof PDFArray ? numbersOf(dashes.asArray()) : [],
  }
}

/**
 * Operators in the coordinates of the page, with the box that becomes both the form's BBox and the
 * note's Rect.
 */
interface Drawing {
  content: string
  /** Left, bottom, right and top. */
  box: readonly number[]
  /**
   * By the name that `content` uses for them.
   */
  fonts?: Record<string, unknown>
  /**
   * Multiplies with what lies beneath, so highlighted text stays readable.
   */
  isMarker?: boolean
}

const rectOf = (note: PDFDict): readonly number[] => {
  // A Rect may name any two opposite corners, so they are sorted; missing numbers count as 0.
  const [a = 0, b = 0, c = 0, d = 0] = numbersOf(listOf(note, 'Rect'))
  return [Math.min(a, c), Math.min(b, d), Math.max(a, c), Math.max(b, d)]
}

/**
 * Without points the box would stay infinite, so drawShape returns before it gets here with none.
 */
function boxAround(points: readonly Point[], margin: number): readonly number[] {
  const box = [Infinity, Infinity, -Infinity, -Infinity] as [number, number, number, number]
  for (const [x, y] of points) {
    box[0] = Math.min(box[0], x - margin)
    box[1] = Math.min(box[1], y - margin)
    box[2] = Math.max(box[2], x + margin)
    box[3] = Math.max(box[3], y + margin)
  }
  return box
}

function drawShape(note: PDFDict, kind: string): Drawing | undefined {
  // Asks for own keys, so a subtype such as "constructor" does not find an inherited member.
  if (!Object.hasOwn(noteShapes, kind)) return undefined
  const { width, dashes } = borderOf(note)
  const facts: NoteFacts = {
    rect: rectOf(note),
    quads: numbersOf(listOf(note, 'QuadPoints')),
    vertices: numbersOf(listOf(note, kind === 'Line' ? 'L' : 'Vertices')),
    strokes: (listOf(note, 'InkList') ?? []).map((part) =>
      part instanceof PDFArray ? numbersOf(part.asArray()) : [],
    ),
    endings: (listOf(note, 'LE') ?? []).map((part) => (part instanceof PDFName ? part.decodeText() : '')),
    width,
  }
  // A note whose entries yield no points has nothing to draw and stays unchanged.
  const parts = noteShapes[kind]?.(facts).filter(({ points }) => points.length) ?? []
  if (!parts.length) return undefined
  const isMarker = kind === 'Highlight'
  const isInText = ['Underline', 'StrikeOut', 'Squiggly'].includes(kind)
  // Lines in text take their width from textLineWidth, not from the border.
  const lineWidth = isInText ? textLineWidth(facts) : width
  // Highlights are filled with C, or yellow without it; other shapes with their inner color IC, or
  // not at all.
  const fill = isMarker ? colorOf(note, 'C', fills, '1 1 0 rg') : colorOf(note, 'IC', fills)
  // Width 0 must drop the stroke altogether, since PDF draws such a line as thin as the device
  // can.
  const stroke = isMarker || !lineWidth ? '' : colorOf(note, 'C', strokes, '0 G')
  // Dashes that are all 0 are left out, as PDF does not allow them.
  const look = [
    fill,
    stroke,
    `${lineWidth} w`,
    dashes.some(Boolean) && `[${dashes.join(' ')}] 0 d`,
    kind === 'Ink' && '1 J 1 j',
  ]
  // B fills and strokes, f only fills, S only strokes, and n ends the path unpainted. A part not
  // marked as filled gets no fill even if the note has one.
  const paint = (isFilled = false) => {
    if (isFilled && fill) return stroke ? 'B' : 'f'
    return stroke ? 'S' : 'n'
  }
  return {
    content: [
      ...look.filter(Boolean),
      ...parts.map(({ path, isFilled }) => `${path} ${paint(isFilled)}`),
    ].join('\n'),
    // Sharp corners reach further than half the line.
    box: boxAround(
      parts.flatMap(({ points }) => points),
      lineWidth * 2 + 1,
    ),
    isMarker,
  }
}

/**
 * In the order of the values 0, 1 and 2 of Q.
 */
const alignments = [TextAlignment.Left, TextAlignment.Center, TextAlignment.Right]

async function drawText(document: PDFDocument, note: PDFDict): Promise<Drawing | undefined> {
  // embedFont excuses only \n from its check for lacking signs, so other line ends are turned into
  // it first.
  const text = textOf(note, 'Contents').replace(/\r\n?/g, '\n')
  if (!text.trim()) return undefined
  const look = textOf(note, 'DA')
  // From "1 0 0 rg /Helv 10 Tf" come size 10 and, below, the color "1 0 0 rg"; the named font is
  // not used.
  const [, size] = /([\d.]+)\s+Tf/.exec(look) ?? []
  const [color = '0 g'] = /(?:[\d.]+\s+){1,4}(?:g|rg|k)\b/.exec(look) ?? []
  const font = await embedFont(document, text)
  const box = rectOf(note)
  const [left = 0, bottom = 0, right = 0, top = 0] = box
  const bounds = { x: left + 2, y: bottom + 2, width: right - left - 4, height: top - bottom - 4 }
  const alignment = alignments[numberOf(note, 'Q', 0)] ?? TextAlignment.Left
  // A missing size, or 0, becomes 12.
  const { lines, fontSize } = layoutMultilineText(text, {
    alignment,
    fontSize: Number(size) || 12,
    font,
    bounds,
  })
  const background = colorOf(note, 'C', fills)
  const { width } = borderOf(note)
  // borderOf answers 1 even for a note without border entries, so a frame also needs one of them
  // to be present.
  const hasBorder = width > 0 && (entryOf(note, 'BS') || entryOf(note, 'Border'))
  // Moved inward by half the line, so the outer edge of the stroke meets the Rect.
  const frame = `${left + width / 2} ${bottom + width / 2} ${right - left - width} ${top - bottom - width} re`
  // Background, frame and text lie over each other in this order. In capitals the text's fill
  // operator is the one for strokes: "rg" becomes "RG".
  const content = [
    background && `${background} ${left} ${bottom} ${right - left} ${top - bottom} re f`,
    hasBorder && `${color.toUpperCase()} ${width} w ${frame} S`,
    `BT /F ${fontSize} Tf ${color}`,
    ...lines.map(({ x, y, encoded }) => `1 0 0 1 ${x} ${y} Tm ${encoded} Tj`),
    'ET',
  ]
  return { content: content.filter(Boolean).join('\n'), box, fonts: { F: font.ref } }
}

async function drawNote(document: PDFDocument, note: PDFDict, kind: string): Promise<Drawing | undefined> {
  // Letters that the font lacks: it stays a note, which viewers show in their own way.
  if (kind === 'FreeText') return drawText(document, note).catch(() => undefined)
  if (kind !== 'Stamp') return drawShape(note, kind)
  const stamp = entryOf(note, 'Name')
  const box = rectOf(note)
  // Viewers take one without a name for a draft.
  const drawn = await drawStamp(document, stamp instanceof PDFName ? stamp.decodeText() : 'Draft', box)
  // A stamp name that drawStamp does not know gives undefined, and the note is left alone.
  return drawn && { content: drawn.content, box, fonts: { F: drawn.font.ref } }
}

/**
 * Draws notes of which the file has no drawing, as each viewer does by itself: highlights, strokes, shapes, stamps and texts.
 * Otherwise the engines leave them out. Those that are hidden stay so, also by their layer. Answers whether there were any.
 */
export async function drawNotes(document: PDFDocument): Promise<boolean> {
  const { context } = document
  let hasDrawn = false
  for (const { node } of document.getPages()) {
    for (const ref of node.Annots()?.asArray() ?? []) {
      const note = context.lookup(ref)
      if (!(note instanceof PDFDict) || numberOf(note, 'F', 0) & hiddenFlags) continue
      if (entryOf(note, 'AP')) {
        // nameLayer stands first because the other order would skip its call once something has
        // been drawn.
        hasDrawn = nameLayer(note) || hasDrawn
        continue
      }
      const kind = entryOf(note, 'Subtype')
      if (!(kind instanceof PDFName)) continue
      const drawing = await drawNote(document, note, kind.decodeText())
      if (!drawing) continue
      const { content, box, fonts = {}, isMarker } = drawing
      const opacity = numberOf(note, 'CA', 1)
      // The state G sets opacity and blending before the content, for strokes and fills alike.
      const form = context.stream(`/G gs\n${content}`, {
        Type: 'XObject',
        Subtype: 'Form',
        BBox: [...box],
        Resources: {
          ExtGState: { G: { CA: opacity, ca: opacity, BM: isMarker ? 'Multiply' : 'Normal' } },
          Font: fonts as Record<string, never>,
        },
      })
      // Viewers fit the BBox into the Rect, so both must be the same box or the drawing would be
      // moved or scaled.
      note.set(name('Rect'), context.obj([...box]))
      note.set(name('AP'), context.obj({ N: context.register(form) }))
      // Works on the appearance, so it has to follow the line that sets it.
      nameLayer(note)
      hasDrawn = true
    }
  }
  return hasDrawn
}
