import { highlightMatches, type MatchPiece } from '@/shared/utils/searchUtils'
import type { LibraryItem } from '@/types'

/** The first `length` letters of the pieces, and the rest. */
function cut(pieces: readonly MatchPiece[], length: number): [MatchPiece[], MatchPiece[]] {
  const before: MatchPiece[] = []
  const after: MatchPiece[] = []
  let rest = length
  for (const { text, isMatch } of pieces) {
    if (rest > 0) before.push({ text: text.slice(0, rest), isMatch })
    if (text.length > rest) after.push({ text: text.slice(Math.max(0, rest)), isMatch })
    rest -= text.length
  }
  return [before, after]
}

/** The name begins with its maker, or with the maker's first word ("Blackmagic" of Blackmagic Design). */
function withMaker(name: string, brand = ''): { text: string; makerLength: number } {
  if (!brand || brand === 'Generic') return { text: name, makerLength: 0 }
  for (const maker of [brand, brand.split(' ')[0] ?? '']) {
    if (name.toLowerCase().startsWith(`${maker.toLowerCase()} `))
      return { text: name, makerLength: maker.length + 1 }
  }
  return { text: `${brand} ${name}`, makerLength: brand.length + 1 }
}

const show = (pieces: readonly MatchPiece[]) =>
  pieces.map(({ text, isMatch }, index) =>
    // biome-ignore lint/suspicious/noArrayIndexKey: a piece is its place in the name
    isMatch ? <mark key={index}>{text}</mark> : text,
  )

/** Maker and model of a device, the maker quieter; `query` marks what was searched for. */
export function DeviceName({
  device: { name, brand },
  query = '',
}: {
  device: Pick<LibraryItem, 'name' | 'brand'>
  query?: string
}) {
  const { text, makerLength } = withMaker(name, brand)
  const [first, rest] = cut(highlightMatches(text, query), makerLength)
  return (
    <span className="clip" title={text}>
      {first.length > 0 && <span className="secondary">{show(first)}</span>}
      <b>{show(rest)}</b>
    </span>
  )
}
