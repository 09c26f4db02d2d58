import { plainLetters } from '../plainLetters'

export interface MatchPiece {
  text: string
  isMatch: boolean
}

/** Lower case without accents, letter by letter: each one keeps its place. */
const foldLetters = (text: string) =>
  text.replace(/[^\0-\x7f]/g, (letter) => {
    const plain = plainLetters(letter.normalize('NFD').charAt(0).toLowerCase())
    return plain.length === 1 ? plain : letter
  })

/** A text cut at every place where a query, or one of its words, stands in it, for marking. One letter marks nothing. */
export function highlightMatches(text: string, query: string | readonly string[]): MatchPiece[] {
  const words = typeof query === 'string' ? [query] : query
  const folded = foldLetters(text.toLowerCase().length === text.length ? text.toLowerCase() : text)
  const places: [start: number, end: number][] = []
  for (const word of words) {
    const wanted = foldLetters(word.trim().toLowerCase())
    if (wanted.length < 2) continue
    for (let start = folded.indexOf(wanted); start >= 0; start = folded.indexOf(wanted, start + 1))
      places.push([start, start + wanted.length])
  }
  const pieces: MatchPiece[] = []
  let end = 0
  for (const [start, stop] of places.sort((a, b) => a[0] - b[0])) {
    if (stop <= end) continue
    const last = pieces.at(-1)
    // Marks that overlap or touch are one.
    if (last?.isMatch && start <= end) last.text += text.slice(end, stop)
    else {
      if (start > end) pieces.push({ text: text.slice(end, start), isMatch: false })
      pieces.push({ text: text.slice(start, stop), isMatch: true })
    }
    end = stop
  }
  if (end < text.length || !pieces.length) pieces.push({ text: text.slice(end), isMatch: false })
  return pieces
}
