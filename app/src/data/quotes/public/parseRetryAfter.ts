/*
 * Turns the "Retry-After" header of a refused call into a moment and a count of seconds, both null
 * when it can't be read.
 */
import { record } from '@/shared/utils/shape'

export interface Lockout {
  lockedUntil: Date | null
  retryAfterSeconds: number | null
}

/** When a locked link may be tried again, by its header "Retry-After": seconds, or a date. */
export function parseRetryAfter(response: unknown): Lockout {
  const { headers } = record(response)
  const given =
    headers instanceof Headers
      ? headers.get('retry-after')
      : (record(headers)['retry-after'] ?? record(headers)['Retry-After'])
  const value = String(given ?? '').trim()
  // Digits are tested first because Date.parse may take a bare number for a date. "120" at
  // 12:00:00 gives 12:02:00 and 120.
  if (/^\d+$/.test(value)) {
    const seconds = Number(value)
    return { lockedUntil: new Date(Date.now() + seconds * 1000), retryAfterSeconds: seconds }
  }
  const time = value ? Date.parse(value) : Number.NaN
  if (Number.isNaN(time)) return { lockedUntil: null, retryAfterSeconds: null }
  return {
    lockedUntil: new Date(time),
    retryAfterSeconds: Math.max(0, Math.ceil((time - Date.now()) / 1000)),
  }
}
