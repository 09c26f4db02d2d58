import { isCharacterCue } from './characterCue'
import { goesOn } from './parsePrintedScript'
import { readSceneHeading } from './sceneHeading'

/** Words that were set in one go, with the place of their first and last letter. */
export interface Piece {
  x: number
  end: number
  text: string
}

export interface Row {
  y: number
  pieces: readonly Piece[]
  /** It begins a paragraph, however near the row before it stands. */
  isApart?: boolean
}

/** A letter of the typewriter face in which scripts are set. */
export const letterWidth = 7.2
export const lineHeight = 12

export const isFarBelow = (row: Row, previous: Row): boolean => previous.y - row.y > lineHeight * 1.5
export const wordsOf = ({ pieces }: Pick<Row, 'pieces'>): string => pieces.map(({ text }) => text).join(' ')

/** How far speeches and names stand from the text of the action, in letters. */
const speechIndent = 12
const asideIndent = 16
const nameIndent = 24

/** Where the text of the action begins. Scene numbers stand left of it, and a stray line must not move it. */
export function leftEdgeOf(rows: readonly Row[]): number {
  const counts = new Map<number, number>()
  const written = rows.filter((row) => !readSceneHeading(wordsOf(row)))
  for (const { pieces } of written) {
    const column = Math.round((pieces[0]?.x ?? 0) / letterWidth)
    counts.set(column, (counts.get(column) ?? 0) + 1)
  }
  const usual = [...counts].filter(([, count]) => count >= written.length * 0.05)
  return Math.min(...usual.map(([column]) => column)) * letterWidth
}

/** Where the right one of two columns begins in a row; nothing where it has only one. */
function rightColumnOf({ pieces }: Row): number | undefined {
  return pieces.find(({ x }, index) => x - (pieces[index - 1]?.end ?? x) > letterWidth * 2.5)?.x
}

function splitRow(row: Row, edge: number): [left: Piece[], right: Piece[]] {
  return [row.pieces.filter(({ x }) => x < edge), row.pieces.filter(({ x }) => x >= edge)]
}

const isName = (pieces: readonly Piece[]) => isCharacterCue(wordsOf({ pieces }), 'they speak')

/** One of two columns, in the place where a single speaker would stand. */
function asOneSpeaker(rows: readonly Row[], leftEdge: number): Row[] {
  return rows.map((row, index) => {
    const words = wordsOf(row)
    const indent = index === 0 ? nameIndent : words.startsWith('(') ? asideIndent : speechIndent
    const x = leftEdge + indent * letterWidth
    return {
      y: row.y,
      isApart: index === 0,
      pieces: [{ x, end: x + words.length * letterWidth, text: words }],
    }
  })
}

/** Two people who speak at once stand side by side: reads one after the other. */
export function separateSpeakers(rows: readonly Row[], leftEdge: number): Row[] {
  const separated: Row[] = []
  let rest = rows
  while (rest[0]) {
    const [first] = rest
    const nameEdge = rightColumnOf(first)
    const names = nameEdge === undefined ? null : splitRow(first, nameEdge)
    if (!names?.every(isName)) {
      separated.push(first)
      rest = rest.slice(1)
      continue
    }
    const end = rest.findIndex((row, index) => index > 0 && isFarBelow(row, rest[index - 1] ?? row))
    const speeches = rest.slice(1, end < 0 ? undefined : end)
    const edge = Math.min(nameEdge ?? 0, ...speeches.flatMap((row) => rightColumnOf(row) ?? []))
    for (const side of [0, 1] as const) {
      const column = speeches.map((row) => ({ ...row, pieces: splitRow(row, edge)[side] }))
      // What both say overleaf stands below their names again: "(MORE)" would join it to the last speech alone.
      const said = column.filter((row) => row.pieces.length && !goesOn.test(wordsOf(row)))
      separated.push(...asOneSpeaker([{ ...first, pieces: names[side] }, ...said], leftEdge))
    }
    rest = rest.slice(speeches.length + 1)
  }
  return separated
}
