import { isRecord } from '@/shared/utils/plain'
import { needsRuns, pdfRuns } from './pdfText'

type Node = Record<string, unknown>

const lists = ['stack', 'columns', 'ul', 'ol', 'section'] as const

/**
 * Gives every text of a definition fonts that have all its signs, in place. One sign without a font prints an
 * empty box, and makes an archived invoice invalid. Texts within an SVG stay as they are.
 */
export function fitText(content: unknown): unknown {
  if (typeof content === 'string') return needsRuns(content) ? { text: pdfRuns(content) } : content
  if (Array.isArray(content)) {
    content.forEach((node, index) => {
      const fitted = fitText(node)
      if (fitted !== node) content[index] = fitted
    })
    return content
  }
  if (!isRecord(content)) return content
  const node: Node = content
  if (typeof node.text === 'string') {
    if (needsRuns(node.text)) node.text = pdfRuns(node.text)
  } else if (Array.isArray(node.text)) {
    if (node.text.some(isUnfit)) node.text = node.text.flatMap(fitInline)
  }
  for (const key of lists) if (node[key]) node[key] = fitText(node[key])
  if (isRecord(node.table)) fitText(node.table.body)
  return node
}

const isUnfit = (inline: unknown): boolean => {
  const text = isRecord(inline) ? inline.text : inline
  return typeof text === 'string' ? needsRuns(text) : Array.isArray(text)
}

/** An array inside an inline text would lose its style: each run gets the whole of it. */
function fitInline(inline: unknown): unknown[] {
  if (typeof inline === 'string') return pdfRuns(inline)
  if (!isRecord(inline)) return [inline]
  const { text, ...style } = inline
  if (typeof text === 'string') return needsRuns(text) ? pdfRuns(text, style) : [inline]
  if (!Array.isArray(text)) return [inline]
  return text.flatMap((part) => fitInline({ ...style, ...(isRecord(part) ? part : { text: part }) }))
}
