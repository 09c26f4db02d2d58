import { highlightMatches } from '@/shared/utils/searchUtils'

/** A text with what was searched for marked in it: one phrase, or several words. */
export const Marked = ({ text, query }: { text: string; query: string | readonly string[] }) =>
  highlightMatches(text, query).map(({ text: piece, isMatch }, index) =>
    // biome-ignore lint/suspicious/noArrayIndexKey: a piece is its place in the text
    isMatch ? <mark key={index}>{piece}</mark> : piece,
  )
