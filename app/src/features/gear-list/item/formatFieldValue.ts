/*
 * Turns a value of unknown type into a line of text, with a dash for nothing; ItemFacts drops the
 * facts that yield this dash.
 */
import { isRecord } from '@/shared/utils/plain'

const nameOf = (value: unknown) => (isRecord(value) ? value.label || value.name : undefined)

/** How the item dialog shows a value that is not edited there. */
export function formatFieldValue(value: unknown): string | undefined {
  if (value === undefined || value === null || value === '') return '—'
  if (Array.isArray(value)) {
    const texts = value
      .map((entry: unknown) =>
        typeof entry === 'string' || typeof entry === 'number' ? entry : nameOf(entry),
      )
      .filter((text) => text !== undefined && text !== '')
    return texts.length ? texts.join(', ') : '—'
  }
  // An object without label and name gives undefined here, not the dash.
  if (typeof value === 'object') return nameOf(value) as string | undefined
  return String(value)
}
