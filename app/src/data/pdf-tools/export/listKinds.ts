/*
 * Sorts the labelled text blocks of a document into lists and names the list each one belongs to.
 * Bullets share one list that is there from the start; a numbered block either goes on with the
 * latest numbered list or opens a new one that starts at its own number. Blocks left out of the
 * map belong to no list.
 */
import type { TextBlock } from '../layout/blocks'
import type { FlowBlock } from '../layout/joinPages'

interface ListKind {
  reference: string
  start: number
  isPoint: boolean
}

/** Lists that a text program can count on: points, and "1." to "9." without a gap. Other labels stay as they were written. */
export function listKinds(blocks: readonly FlowBlock[]): {
  kinds: ListKind[]
  of: ReadonlyMap<TextBlock, string>
} {
  const points: ListKind = { reference: 'points', start: 1, isPoint: true }
  const kinds: ListKind[] = [points]
  const found = new Map<TextBlock, string>()
  let last = { indent: 0, number: 0 }
  for (const block of blocks) {
    if (block.kind !== 'text' || !block.label) continue
    const { text } = block.label
    if (text === '•') found.set(block, points.reference)
    const number = /^\d+\.$/.test(text) ? Number.parseInt(text, 10) : 0
    if (!number) continue
    // Without the last test a first "1." would follow on the 0 that last starts with, and land
    // among the points.
    const goesOn = number === last.number + 1 && Math.abs(block.indent - last.indent) < 3 && kinds.length > 1
    if (!goesOn) kinds.push({ reference: `numbers${kinds.length}`, start: number, isPoint: false })
    found.set(block, kinds.at(-1)?.reference ?? '')
    last = { indent: block.indent, number }
  }
  return { kinds, of: found }
}
