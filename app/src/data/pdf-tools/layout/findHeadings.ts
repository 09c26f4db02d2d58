/*
 * Sets heading levels on the given blocks in place, measured against the letter size that most
 * characters have. Text in table cells counts towards that size, but only text blocks outside
 * tables can become headings.
 */
import type { FlowBlock } from './joinPages'

const longest = 160

/** Short lines in larger letters than the text. The largest are the highest. */
export function findHeadings(blocks: readonly FlowBlock[]): void {
  const letters = new Map<number, number>()
  const texts = blocks.flatMap((block) => {
    if (block.kind === 'text') return [block]
    if (block.kind === 'table') return block.rows.flat().flatMap((cell) => cell?.texts ?? [])
    return []
  })
  for (const { parts } of texts) {
    for (const { text, look } of parts) letters.set(look.size, (letters.get(look.size) ?? 0) + text.length)
  }
  const [usual = 0] = [...letters].sort((a, b) => b[1] - a[1])[0] ?? []
  const lines = blocks.filter((block) => block.kind === 'text')
  const large = lines.filter(
    ({ size, parts, tabs }) =>
      size > usual * 1.15 &&
      !tabs.length &&
      parts.reduce((length, { text }) => length + text.length, 0) < longest,
  )
  // With usual letters of 10, sizes must exceed 11.5: 24, 18, 14 and 12 give the levels 1, 2, 3
  // and 3.
  const sizes = [...new Set(large.map(({ size }) => size))].sort((a, b) => b - a)
  for (const line of large) line.heading = Math.min(3, sizes.indexOf(line.size) + 1)
}
