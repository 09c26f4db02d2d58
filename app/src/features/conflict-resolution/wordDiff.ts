import { findShared } from '@/shared/utils/findShared'

export interface Piece {
  text: string
  /** The other side lacks this piece. */
  isOwn: boolean
}

/** Blanks, a word, or the signs behind it: "cables" and "cables." are one word. */
const pieceOfText = /\s+|[.,;:!?]+(?=\s|$)|\S+?(?=[.,;:!?]*(?:\s|$))/g

/** The words of one text, and which of them the other lacks. */
export function wordDiff(text: string, other: string): Piece[] {
  const wordsOf = (value: string): string[] => value.match(pieceOfText) ?? []
  const own = wordsOf(text)
  const shared = findShared(own, wordsOf(other))
  const pieces: Piece[] = []
  for (const [index, word] of own.entries()) {
    const isOwn = !shared.has(index)
    const last = pieces.at(-1)
    if (last?.isOwn === isOwn) last.text += word
    else pieces.push({ text: word, isOwn })
  }
  return pieces
}
