const shortestPart = 3

interface ReadName {
  text: string
  words: string[]
  known: ReadonlySet<string>
}

/** Long lists are compared word by word: each name is taken apart once. */
export function readName(name: unknown): ReadName {
  const text = typeof name === 'string' ? name.toLowerCase().trim() : ''
  const words = text.split(/\s+/).filter(Boolean)
  return { text, words, known: new Set(words) }
}

/** "FX3" is no part of "FX30", nor "50mm" one of "150mm". */
function contains(longer: string, shorter: string): boolean {
  const start = longer.indexOf(shorter)
  const isCut = (place: number) => /^\d\d$/.test(longer.slice(place - 1, place + 1))
  return start >= 0 && !isCut(start) && !isCut(start + shorter.length)
}

/** How much two names have in common, from 0 to 1. The order of their words doesn't count. */
export function quoteNameSimilarity(a: ReadName, b: ReadName): number {
  if (a.text === b.text) return 1
  const [shorter, longer] = a.text.length <= b.text.length ? [a.text, b.text] : [b.text, a.text]
  if (shorter.length >= shortestPart && contains(longer, shorter)) return 0.9
  const most = Math.max(a.words.length, b.words.length)
  const common = a.words.filter((word) => b.known.has(word)).length
  return most ? Math.round((common / most) * 100) / 100 : 0
}
