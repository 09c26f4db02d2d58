/**
 * Splits a leading block of `key: value` lines from a document's text and reads each value as a
 * boolean, number or string. A text without such a block comes back whole, with empty data.
 */
type FrontMatterValue = string | number | boolean

interface ParsedText {
  data: Record<string, FrontMatterValue>
  content: string
}

const isNumber = /^([+-]?(\d+\.?\d*|\.\d+)(e[+-]?\d+)?|[+-]?Infinity|0x[\da-f]+|0o[0-7]+|0b[01]+)$/i

function readValue(text: string): FrontMatterValue {
  if (text === 'true' || text === 'false') return text === 'true'
  // The pattern ignores case, so "infinity" passes it, but Number() gives NaN and the word stays
  // text; "0x1F" becomes 31.
  if (isNumber.test(text) && !Number.isNaN(Number(text))) return Number(text)
  return /^(["'])(.*)\1$/.exec(text)?.[2] ?? text
}

/** Parts what stands between two lines of three hyphens at the start of a document from its text. */
export function parseFrontMatter(text: string): ParsedText {
  const [block, lines = ''] = /^---\n([\s\S]*?)\n---\n/.exec(text) ?? []
  if (block === undefined) return { data: {}, content: text }
  const pairs = lines.split('\n').flatMap((line) => {
    const colon = line.indexOf(':')
    // Only the first colon parts: "time: 10:30" gives "10:30". Lines without one are dropped.
    return colon < 0 ? [] : [[line.slice(0, colon).trim(), readValue(line.slice(colon + 1).trim())]]
  })
  return { data: Object.fromEntries(pairs), content: text.slice(block.length) }
}
