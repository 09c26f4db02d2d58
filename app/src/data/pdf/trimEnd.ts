import { isRecord } from '@/shared/utils/plain'

const withoutBottom = (margin: unknown): unknown => {
  if (typeof margin === 'number') return [margin, margin, margin, 0]
  if (!Array.isArray(margin)) return margin
  const [left = 0, top = 0, right = left] = margin
  return [left, top, right, 0]
}

/**
 * Takes away the space below the last line of a definition, in place: where it doesn't fit, the generator begins an
 * empty page for it.
 */
export function trimEnd(content: unknown): void {
  if (Array.isArray(content)) {
    while (content.length > 1 && content.at(-1) === '') content.pop()
    trimEnd(content.at(-1))
  } else if (isRecord(content)) {
    if (content.margin) content.margin = withoutBottom(content.margin)
    trimEnd(content.stack)
    if (Array.isArray(content.columns)) for (const column of content.columns) trimEnd(column)
  }
}
