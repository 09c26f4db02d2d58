/*
 * Turns the lines of one column into paragraphs. Lines with wide gaps are kept apart, each as a
 * block of its own with tabs; the others gather in `lines` until something shows that a new
 * paragraph begins, and `close` then joins them into one block. Whether a line goes on is judged
 * by where the line before ended and how wide this one's first word is, so the caller's `edge`
 * decides much. Rows must come from top to bottom.
 */
import type { TextBlock } from './blocks'
import { type Box, surround } from './letters'
import type { Piece, Row, TextPart } from './makeRows'

const isNear = (a: number, b: number, distance = 2) => Math.abs(a - b) <= distance

/** "Kamera-" and "assistent" are one word; in "Kamera- und Lichtassistent" and "E-Mail" the hyphen stays. */
function joinLines(parts: TextPart[], next: readonly TextPart[]): void {
  // Changes the last of `parts` in place, so the caller has to hand over copies.
  const last = parts.at(-1)
  const [first, ...others] = next
  if (!last || !first) return
  const isParted =
    /\p{L}{2}[-\u00AD]$/u.test(last.text) &&
    /^\p{Ll}{2}/u.test(first.text) &&
    !/^(und|oder|and|or)\b/.test(first.text)
  // "Licht-" and "assistent" become "Lichtassistent". Two letters are asked for before the hyphen
  // and two small ones behind it, which leaves "E-" and "Mail" as they are.
  if (isParted) last.text = last.text.slice(0, -1)
  else if (!/[-–/]$/.test(last.text)) last.text += ' '
  // Looks are compared as objects: equal ones from different places stay two parts.
  if (last.look === first.look) last.text += first.text
  else parts.push({ ...first })
  parts.push(...others.map((part) => ({ ...part })))
}

function alignOf(pieces: readonly Piece[], column: Box): TextBlock['align'] {
  const middle = (column.left + column.right) / 2
  const isIndented = pieces.every(({ left }) => left - column.left > 12)
  // Right comes before centred, and both need every line set in by more than 12 points. Lines that
  // fill the column are therefore neither.
  if (isIndented && pieces.every(({ right }) => isNear(right, column.right))) return 'right'
  const isCentered = pieces.every(({ left, right }) => isNear((left + right) / 2, middle, 3))
  if (isIndented && isCentered) return 'center'
  // A justified paragraph's last line may end anywhere, so it isn't asked. Two full lines must
  // remain, which takes three lines in all.
  const full = pieces.slice(0, -1)
  if (full.length > 1 && full.every(({ right }) => isNear(right, column.right, 1.5))) return 'justify'
  return 'left'
}

/** A point with a mere blank behind it. A dash may as well stand within a sentence. */
const beginsItem = ({ parts }: Piece): boolean => /^[•●◦○▪■‣⁃∙](?:\s|$)/.test(parts[0]?.text ?? '')

/** Several pieces on one line, with tabs between. */
function setApart({ pieces, size, ...box }: Row, column: Box): TextBlock {
  const parts = pieces.flatMap(({ parts }, index) =>
    parts.map((part, place) => (index && !place ? { ...part, text: `\t${part.text}` } : { ...part })),
  )
  // Places count from the column's left edge. In a column from 50 to 550, a piece from 300 to 340
  // gets a left tab at 250, one from 480 to 549 a right tab at 499.
  const tabs = pieces.slice(1).map(({ left, right }) => {
    const isRight = isNear(right, column.right, 3)
    return { at: (isRight ? right : left) - column.left, isRight }
  })
  return {
    ...surround([box]),
    kind: 'text',
    parts,
    size,
    align: 'left',
    indent: Math.max(0, box.left - column.left),
    tabs,
  }
}

/** Justified lines have wide gaps of their own: no word stands apart there. */
const justifiedGap = 2.5
function joinWide(row: Row): Row {
  const [first, ...others] = row.pieces
  if (!first || !others.length) return row
  // `others` begins at the second piece, so the same index in `row.pieces` is the piece before. At
  // size 10 a gap of 26 keeps the row apart, one of 25 doesn't.
  const isWide = others.some(
    (piece, index) => piece.left - (row.pieces[index]?.right ?? 0) > justifiedGap * row.size,
  )
  if (isWide) return row
  const parts = first.parts.map((part) => ({ ...part }))
  for (const piece of others) {
    const last = parts.at(-1)
    if (last) last.text += ' '
    parts.push(...piece.parts)
  }
  return { ...row, pieces: [{ ...first, ...surround(row.pieces), parts }] }
}

/** Whether a word found room at a line's end: then the next line begins on purpose. */
function hasRoom(line: Piece, word: Piece, column: Box, edge: number): boolean {
  const middle = (column.left + column.right) / 2
  const isCentered = [line, word].every(
    ({ left, right }) =>
      left - column.left > 6 && (isNear((left + right) / 2, middle, 3) || isNear(right, column.right)),
  )
  // A centred line, or one at the right, has its room on the left too: it is measured as if it
  // began at the column's left edge.
  const end = isCentered ? column.left + line.right - line.left : line.right
  // A quarter of the size stands for the blank. With the edge at 550, a line of size 12 that ends
  // at 500 has room for a word of 40 (543 < 549), but not for one of 50.
  return end + line.size * 0.25 + word.firstWord < edge - 1
}

/**
 * Lines to paragraphs: a line goes on where the next word found no room before `edge`, and nothing sets it apart.
 */
export function makeParagraphs(rows: readonly Row[], column: Box, edge = column.right): TextBlock[] {
  const blocks: TextBlock[] = []
  let lines: { row: Row; piece: Piece }[] = []
  const close = () => {
    // Without lines nothing happens, so `close` may be called at any time.
    const [first] = lines
    if (!first) return
    const pieces = lines.map(({ piece }) => piece)
    const parts = first.piece.parts.map((part) => ({ ...part }))
    for (const { parts: next } of pieces.slice(1)) joinLines(parts, next)
    const align = first.piece.label ? 'left' : alignOf(pieces, column)
    const left = Math.min(...pieces.map((piece) => piece.left))
    blocks.push({
      ...surround(lines.map(({ row }) => row)),
      kind: 'text',
      parts,
      size: first.piece.size,
      align,
      indent: align === 'left' || align === 'justify' ? Math.max(0, left - column.left) : 0,
      label: first.piece.label,
      tabs: [],
    })
    lines = []
  }
  for (const row of rows.map(joinWide)) {
    const [piece] = row.pieces
    if (!piece) continue
    if (row.pieces.length > 1) {
      close()
      blocks.push(setApart(row, column))
      continue
    }
    const last = lines.at(-1)
    if (last) {
      const step = row.base - last.row.base
      // The second line has no earlier step to compare with. After steps of 14 a third line may
      // follow at 16, but at 17 (over 16.8) a new paragraph begins.
      const steps = lines.length > 1 ? last.row.base - (lines.at(-2)?.row.base ?? 0) : undefined
      const isClose = step < 1.9 * last.row.size && (steps === undefined || step < steps * 1.2)
      // A second line may stand further in than the first; from the third on, that starts a
      // paragraph.
      const isIndented = piece.left - last.piece.left > 3 && lines.length > 1
      const goesOn =
        isClose &&
        !hasRoom(last.piece, piece, column, edge) &&
        !isIndented &&
        !piece.label &&
        !beginsItem(piece) &&
        isNear(piece.size, last.piece.size, 0.6)
      if (!goesOn) close()
    }
    lines.push({ row, piece })
  }
  close()
  return blocks
}
