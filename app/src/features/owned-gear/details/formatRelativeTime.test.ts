/*
 * Fixes now, so each offset gives the same text on any day.
 */
import { expect, it } from 'vitest'
import { formatRelativeTime } from './formatRelativeTime'

// Halves round upwards: -1.5 minutes become -1, but 1.5 become 2.
it.each([
  [-90, '1 minute ago'],
  [90, 'in 2 minutes'],
  [-40 * 86_400, 'last month'],
  [-3 * 86_400, '3 days ago'],
  [-800 * 86_400, '2 years ago'],
  [Number.NaN, ''],
])('%s seconds from now', (seconds, text) => {
  const now = Date.UTC(2026, 2, 5)
  // NaN stands for text that doesn't parse as a time.
  const time = Number.isNaN(seconds) ? 'never' : new Date(now + seconds * 1000).toISOString()
  expect(formatRelativeTime(time, 'en', now)).toBe(text)
})
