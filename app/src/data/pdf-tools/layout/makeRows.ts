import { type Box, type Letter, type Look, type Rule, surround } from './letters'

export interface TextPart {
  text: string
  look: Look
}

/** Words of one line that stand together; a wider gap begins another piece. */
export interface Piece extends Box {
  text: string
  parts: TextPart[]
  /** The size of the largest letters. */
  size: number
  /** The width of the first word: would it have fitted into the line before? */
  firstWord: number
  /** The number or point that stands before the text by itself: "2.", "•". */
  label?: { text: string; width: number }
}

/** All that stands on one line, from left to right. */
export interface Row extends Box {
  base: number
  size: number
  pieces: Piece[]
}

/** Gaps in sizes of the letters. What lies further apart doesn't belong together. */
const pieceGap = 1
const wordGap = 0.18
const bullet = /^[•●◦○▪■‣⁃∙·–—-]$/
const numbered = /^(\(?(\d{1,3}|[a-zA-Z]|[ivxIVX]{2,5})[.)]|(\d{1,2}\.)+\d{1,2}\.?)$/
const labelGap = 5

const isSameLook = (a: Look, b: Look) =>
  a === b ||
  (a.size === b.size &&
    a.font === b.font &&
    a.bold === b.bold &&
    a.italics === b.italics &&
    a.color === b.color &&
    a.link === b.link &&
    a.script === b.script)

/** Letters of one line, from left to right, each once: some programs print them twice to make them bold. */
function inOrder(letters: readonly Letter[]): Letter[] {
  const sorted = [...letters].sort((a, b) => a.left - b.left)
  return sorted.filter((letter, index) => {
    for (let before = index - 1; before >= Math.max(0, index - 3); before--) {
      const other = sorted[before] as Letter
      if (other.text === letter.text && letter.left - other.left < letter.look.size * 0.08)
        return letter.text === ' '
    }
    return true
  })
}

function makePiece(letters: readonly Letter[]): Piece {
  const seen = letters.filter(({ text }) => text.trim())
  // Letters that are set apart have gaps everywhere: only wider ones part words.
  const gaps = seen
    .slice(1)
    .map(({ left }, index) => left - (seen[index]?.right ?? left))
    .sort((a, b) => a - b)
  const usual = Math.max(0, gaps[gaps.length >> 1] ?? 0)
  const hasBlanks = letters.some(({ text }) => !text.trim())
  const parts: TextPart[] = []
  let last: Letter | undefined
  let isApart = false
  let firstWord = 0
  for (const letter of letters) {
    if (!letter.text.trim()) {
      isApart = true
      continue
    }
    const size = Math.min(letter.look.size, last?.look.size ?? letter.look.size)
    const gap = last ? letter.left - last.right : 0
    const limit = (hasBlanks ? wordGap * 1.6 : wordGap) * size
    if (last && (isApart || gap > usual + limit)) {
      firstWord ||= last.right - (seen[0]?.left ?? 0)
      const part = parts.at(-1)
      if (part) part.text += ' '
    }
    const part = parts.at(-1)
    if (part && isSameLook(part.look, letter.look)) part.text += letter.text
    else parts.push({ text: letter.text, look: letter.look })
    last = letter
    isApart = false
  }
  const box = surround(seen)
  return {
    ...box,
    parts,
    text: parts.map(({ text }) => text).join(''),
    size: Math.max(...seen.map(({ look }) => look.size)),
    firstWord: firstWord || box.right - box.left,
  }
}

/** A number or point and the text behind it are one. */
function joinLabel(pieces: Piece[]): Piece[] {
  const [label, text] = pieces
  if (pieces.length !== 2 || !label || !text) return pieces
  const isLabel = bullet.test(label.text) || numbered.test(label.text)
  if (!isLabel || text.left - label.right > labelGap * text.size) return pieces
  return [{ ...text, label: { text: label.text, width: text.left - label.left } }]
}

/** Letters that stand together, however many such groups a line has. */
function groupsOf(line: readonly Letter[]): Letter[][] {
  const groups: Letter[][] = []
  for (const letter of [...line].sort((a, b) => a.left - b.left)) {
    const last = groups.at(-1)?.at(-1)
    if (last && letter.left - last.right < letter.look.size * 0.6) groups.at(-1)?.push(letter)
    else groups.push([letter])
  }
  return groups
}

/** Raised numbers have a line of their own, close to that of their word. */
function joinRaised(lines: readonly Letter[][]): Letter[][] {
  const kept = lines.map((line) => [...line])
  const sizes = lines.map((line) => Math.max(...line.map(({ look }) => look.size)))
  for (const [index, line] of lines.entries()) {
    const size = sizes[index] ?? 0
    const base = line[0]?.base ?? 0
    for (const near of [index + 1, index - 1]) {
      const to = lines[near]
      const large = sizes[near] ?? 0
      const distance = base - (to?.[0]?.base ?? 0)
      if (!to || size > large * 0.8 || Math.abs(distance) > large * 0.6) continue
      for (const group of groupsOf(kept[index] ?? [])) {
        const box = surround(group)
        const touches = to.some(
          ({ left, right }) =>
            Math.abs(box.left - right) < size * 0.6 || Math.abs(left - box.right) < size * 0.6,
        )
        // Small print below a large title is no footnote mark.
        const isBeside = to.every(
          ({ left, right }) => right < box.left + size * 0.3 || left > box.right - size * 0.3,
        )
        if (group.length > 12 || !touches || !isBeside) continue
        const script = distance < 0 ? 'sup' : 'sub'
        kept[near]?.push(
          ...group.map((letter): Letter => ({ ...letter, look: { ...letter.look, size: large, script } })),
        )
        kept[index] = kept[index]?.filter((letter) => !group.includes(letter)) ?? []
      }
    }
  }
  return kept.filter(({ length }) => length)
}

/** Large and small letters side by side stand on lines of their own, which people see as one. */
function joinBeside(rows: readonly Row[]): Row[] {
  const joined: Row[] = []
  for (const row of rows) {
    const above = joined.at(-1)
    const isBeside =
      above &&
      row.base - above.base < 0.4 * Math.min(row.size, above.size) &&
      row.pieces.every((piece) =>
        above.pieces.every(({ left, right }) => right < piece.left || left > piece.right),
      )
    if (!isBeside) {
      joined.push(row)
      continue
    }
    const pieces = [...above.pieces, ...row.pieces].sort((a, b) => a.left - b.left)
    joined[joined.length - 1] = {
      ...surround([above, row]),
      base: above.base,
      size: Math.max(above.size, row.size),
      pieces,
    }
  }
  return joined
}

/** So many lines with the edge of a text at the same place are a column, and no chance. */
const fewestEdges = 3
/** Some programs write each word by itself and no blanks: there a new text says nothing. */
const fewestBlanks = 0.04

/**
 * The columns of a table without rules may lie as near as words: line by line a text of its own begins there, or one ends,
 * as figures do, without a blank between them. Answers whether two letters side by side are parted so.
 */
function findColumnEdges(lines: readonly (readonly Letter[])[]): (last: Letter, next: Letter) => boolean {
  const isApart = (last: Letter, next: Letter) =>
    last.run !== next.run && next.left > last.right && last.text.trim() !== '' && next.text.trim() !== ''
  const all = lines.flat()
  if (all.filter(({ text }) => !text.trim()).length < all.length * fewestBlanks) return () => false
  const starts = new Map<number, number>()
  const ends = new Map<number, number>()
  const count = (places: Map<number, number>, place: number) =>
    places.set(Math.round(place), (places.get(Math.round(place)) ?? 0) + 1)
  for (const line of lines) {
    for (const [index, next] of line.entries()) {
      const last = line[index - 1]
      if (!last || !isApart(last, next)) continue
      count(starts, next.left)
      count(ends, last.right)
    }
  }
  const isEdge = (places: ReadonlyMap<number, number>, place: number) =>
    [-1, 0, 1].reduce((sum, near) => sum + (places.get(Math.round(place) + near) ?? 0), 0) >= fewestEdges
  return (last, next) => isApart(last, next) && (isEdge(starts, next.left) || isEdge(ends, last.right))
}

/** Letters to lines of words. An upright rule parts pieces, however near they stand. */
export function makeRows(letters: readonly Letter[], rules: readonly Rule[] = []): Row[] {
  const lines: Letter[][] = []
  for (const letter of [...letters].filter(({ text }) => text.trim()).sort((a, b) => a.base - b.base)) {
    const line = lines.at(-1)
    const [first] = line ?? []
    if (line && first && letter.base - first.base < 0.25 * Math.min(first.look.size, letter.look.size))
      line.push(letter)
    else lines.push([letter])
  }
  const blanks = letters.filter(({ text }) => !text.trim()).sort((a, b) => a.base - b.base)
  let nextBlank = 0
  const upright = rules.filter(({ isUpright }) => isUpright)
  const ordered = joinRaised(lines).map((line) => {
    const base = line[0]?.base ?? 0
    while ((blanks[nextBlank]?.base ?? Number.POSITIVE_INFINITY) < base - 1) nextBlank++
    const own: Letter[] = []
    for (let index = nextBlank; (blanks[index]?.base ?? Number.POSITIVE_INFINITY) < base + 1; index++)
      own.push(blanks[index] as Letter)
    return { line, base, letters: inOrder([...line, ...own]) }
  })
  const isColumnEdge = findColumnEdges(ordered.map((one) => one.letters))
  const rows = ordered.map(({ line, base, letters: all }): Row => {
    const size = Math.max(...line.map(({ look }) => look.size))
    const pieces: Letter[][] = []
    let last: Letter | undefined
    let before: Letter | undefined
    for (const letter of all) {
      const beside = before
      before = letter
      if (!letter.text.trim()) {
        pieces.at(-1)?.push(letter)
        continue
      }
      const gap = last ? letter.left - last.right : 0
      const isParted =
        !last ||
        (beside && isColumnEdge(beside, letter)) ||
        gap > pieceGap * Math.max(last.look.size, letter.look.size) ||
        upright.some(
          ({ left, right, top, bottom }) =>
            right > (last?.right ?? 0) - 1 &&
            left < letter.left + 1 &&
            top < base &&
            bottom > base - size / 2 &&
            gap > 0,
        )
      if (isParted) pieces.push([letter])
      else pieces.at(-1)?.push(letter)
      last = letter
    }
    return { ...surround(line), base, size, pieces: joinLabel(pieces.map(makePiece)) }
  })
  return joinBeside(rows)
}
