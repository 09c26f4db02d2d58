import { type Block, type PageLayout, type TableBlock, type TextBlock, textOf } from './blocks'

/** A block of the whole document. */
export type FlowBlock = Block & {
  /** The page on which the block begins, from 0. */
  page: number
  /** The points between it and what stands above. */
  space: number
  /** The page before was left before its end. */
  startsPage: boolean
  /** Rows that each page begins with anew. */
  headRows?: number
}

const textOfRow = (table: TableBlock, row: number) =>
  table.rows[row]?.map((cell) => cell?.texts.map(textOf).join(' ') ?? '').join('\t') ?? ''

/** A table that goes on: under the same head, or with the same columns. Its head isn't said again. */
function joinTables(table: FlowBlock & TableBlock, next: TableBlock): boolean {
  if (table.widths.length !== next.widths.length) return false
  const heads = [0, 1, 2].filter(
    (row) => textOfRow(table, row) === textOfRow(next, 0) && textOfRow(next, 0).trim(),
  )
  const [head] = heads
  const isAlike =
    Math.abs(table.left - next.left) < 3 &&
    Math.abs(table.right - next.right) < 3 &&
    table.widths.every((width, index) => Math.abs(width - (next.widths[index] ?? 0)) < 4)
  if (head === undefined && !isAlike) return false
  table.rows.push(...next.rows.slice(head === undefined ? 0 : 1))
  if (head !== undefined) table.headRows = head + 1
  return true
}

/** A sentence that the page's end broke. */
function joinTexts(text: TextBlock, next: TextBlock): boolean {
  const end = textOf(text)
  const start = textOf(next)
  const goesOn =
    /[\p{L},;-]$/u.test(end) &&
    /^\p{Ll}/u.test(start) &&
    text.size === next.size &&
    !next.label &&
    !next.tabs.length
  if (!goesOn || end.length < 60) return false
  const isParted = /\p{L}-$/u.test(end)
  const last = text.parts.at(-1)
  if (last) last.text = isParted ? last.text.slice(0, -1) : `${last.text} `
  text.parts.push(...next.parts)
  return true
}

/** Pages one after the other. What a page's end parted is one again. */
export function joinPages(pages: readonly PageLayout[]): FlowBlock[] {
  const flow: FlowBlock[] = []
  for (const [index, { blocks, width }] of pages.entries()) {
    const before = pages[index - 1]
    const lowest = Math.max(0, ...(before?.blocks.map(({ bottom }) => bottom) ?? []))
    const [first, ...others] = blocks
    if (!first) continue
    const last = flow.at(-1)
    const isJoined =
      last &&
      before?.width === width &&
      ((last.kind === 'table' && first.kind === 'table' && joinTables(last, first)) ||
        (last.kind === 'text' && first.kind === 'text' && joinTexts(last, first)))
    const wasLeft = before !== undefined && lowest < before.height * 0.75
    if (!isJoined) flow.push({ ...first, page: index, space: 0, startsPage: index > 0 && wasLeft })
    let above: Block = first
    for (const block of others) {
      flow.push({ ...block, page: index, space: Math.max(0, block.top - above.bottom), startsPage: false })
      above = block
    }
  }
  return flow
}
