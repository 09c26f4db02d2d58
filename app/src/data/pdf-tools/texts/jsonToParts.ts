import { isRecord } from '@/shared/utils/plain'

const step = '    '

/** Each pair on a line of its own, deeper ones indented. */
function listLines(value: unknown): string[] {
  if (typeof value !== 'object' || value === null) return [String(value)]
  return Object.entries(value).flatMap(([key, part]) => {
    const [first = '', ...others] = listLines(part)
    if (Array.isArray(value)) return [`• ${first}`, ...others.map((line) => step + line)]
    const isList = typeof part === 'object' && part !== null
    return isList ? [`${key}:`, ...[first, ...others].map((line) => step + line)] : [`${key}: ${first}`]
  })
}

/** What "PDF to JSON" wrote has its pages again; all else becomes a list. */
export function jsonToParts(value: unknown): string[] {
  const pages = isRecord(value) && Array.isArray(value.pages) ? value.pages : []
  const texts = pages.map((page) => isRecord(page) && typeof page.text === 'string' && page.text)
  if (texts.length && texts.every((text) => text !== false)) return texts
  return [listLines(value).join('\n')]
}
