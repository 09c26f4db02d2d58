import { isRecord } from '@/shared/utils/plain'

/** A value of something that happened, as one text. */
export function formatAuditValue(value: unknown): string {
  if (value === null || value === undefined) return '—'
  if (Array.isArray(value)) return value.map(formatAuditValue).join(', ')
  if (!isRecord(value)) return String(value)
  if ('from' in value || 'to' in value)
    return `${formatAuditValue(value.from)} → ${formatAuditValue(value.to)}`
  return Object.entries(value)
    .map(([name, entry]) => `${name}: ${formatAuditValue(entry)}`)
    .join(', ')
}
