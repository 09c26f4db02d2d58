export interface MatchPiece {
  text: string
  isMatch: boolean
}

/** A text cut at every place where the query stands in it, for marking. One letter marks nothing. */
export function matchPieces(text: string, query: string): MatchPiece[] {
  const wanted = query.trim().toLowerCase()
  const lower = text.toLowerCase()
  // Few letters change their length in lower case; then the places would not fit.
  if (wanted.length < 2 || lower.length !== text.length) return [{ text, isMatch: false }]
  const pieces: MatchPiece[] = []
  let end = 0
  for (let start = lower.indexOf(wanted); start >= 0; start = lower.indexOf(wanted, end)) {
    if (start > end) pieces.push({ text: text.slice(end, start), isMatch: false })
    end = start + wanted.length
    pieces.push({ text: text.slice(start, end), isMatch: true })
  }
  if (end < text.length || !pieces.length) pieces.push({ text: text.slice(end), isMatch: false })
  return pieces
}
