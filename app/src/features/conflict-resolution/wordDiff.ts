export interface Piece {
  text: string
  /** Only this side has it. */
  isOwn: boolean
}

const mostWords = 600

/** The words of one text, and which of them the other lacks. */
export function wordDiff(text: string, other: string): Piece[] {
  const wordsOf = (value: string): string[] => value.match(/\s+|\S+/g) ?? []
  const [own, others] = [wordsOf(text), wordsOf(other)]
  const shortest = Math.min(own.length, others.length)
  // Long texts are mostly alike: only what lies between their equal ends is compared word by word.
  let start = 0
  while (start < shortest && own[start] === others[start]) start++
  let end = 0
  while (end < shortest - start && own.at(-1 - end) === others.at(-1 - end)) end++
  const between = (words: string[]) => words.slice(start, words.length - end)
  const shared = (words: string[]) => ({ text: words.join(''), isOwn: false })
  return [
    shared(own.slice(0, start)),
    ...compareWords(between(own), between(others)),
    shared(own.slice(own.length - end)),
  ].filter((piece) => piece.text)
}

function compareWords(own: readonly string[], others: readonly string[]): Piece[] {
  if (own.length > mostWords || others.length > mostWords) return [{ text: own.join(''), isOwn: true }]
  const lengths = Array.from({ length: own.length + 1 }, () => new Uint16Array(others.length + 1))
  const at = (row: number, column: number) => lengths[row]?.[column] ?? 0
  for (let row = own.length - 1; row >= 0; row--)
    for (let column = others.length - 1; column >= 0; column--)
      (lengths[row] as Uint16Array)[column] =
        own[row] === others[column]
          ? at(row + 1, column + 1) + 1
          : Math.max(at(row + 1, column), at(row, column + 1))

  const pieces: Piece[] = []
  for (let row = 0, column = 0; row < own.length; ) {
    const isShared = own[row] === others[column]
    if (!isShared && at(row, column + 1) >= at(row + 1, column) && column < others.length) {
      column++
      continue
    }
    const last = pieces.at(-1)
    const word = own[row] as string
    if (last?.isOwn === !isShared) last.text += word
    else pieces.push({ text: word, isOwn: !isShared })
    row++
    if (isShared) column++
  }
  return pieces
}
