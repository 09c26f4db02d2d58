import type { Style } from 'pdfmake/interfaces'
import { isRecord } from '@/shared/utils/plain'
import { type AsianFamily, needsRuns, pdfRuns } from './pdfText'

type Node = Record<string, unknown>

const lists = ['stack', 'columns', 'ul', 'ol', 'section'] as const

/**
 * Gives every text of a definition fonts that have all its signs, in place. One sign without a font prints an
 * empty box, and makes an archived invoice invalid. Texts within an SVG stay as they are.
 * `families`: those that were fetched for this document.
 */
export function fitText(content: unknown, families: readonly AsianFamily[] = []): unknown {
  if (typeof content === 'string')
    return needsRuns(content) ? { text: pdfRuns(content, {}, undefined, families) } : content
  if (Array.isArray(content)) {
    content.forEach((node, index) => {
      const fitted = fitText(node, families)
      if (fitted !== node) content[index] = fitted
    })
    return content
  }
  if (!isRecord(content)) return content
  const node: Node = content
  if (typeof node.text === 'string') {
    if (needsRuns(node.text)) node.text = pdfRuns(node.text, {}, undefined, families)
  } else if (Array.isArray(node.text)) {
    if (node.text.some(isUnfit)) node.text = node.text.flatMap((inline) => fitInline(inline, families))
  }
  for (const key of lists) {
    if (node[key]) node[key] = fitText(node[key], families)
  }
  if (isRecord(node.table)) fitText(node.table.body, families)
  return node
}

const isUnfit = (inline: unknown): boolean => {
  const text = isRecord(inline) ? inline.text : inline
  return typeof text === 'string' ? needsRuns(text) : Array.isArray(text)
}

/** An array inside an inline text would lose its style: each run gets the whole of it. */
function fitInline(inline: unknown, families: readonly AsianFamily[]): unknown[] {
  const runsOf = (text: string, style?: Style) => pdfRuns(text, style, undefined, families)
  if (typeof inline === 'string') return runsOf(inline)
  if (!isRecord(inline)) return [inline]
  const { text, ...style } = inline
  if (typeof text === 'string') return needsRuns(text) ? runsOf(text, style) : [inline]
  if (!Array.isArray(text)) return [inline]
  return text.flatMap((part) =>
    fitInline({ ...style, ...(isRecord(part) ? part : { text: part }) }, families),
  )
}
