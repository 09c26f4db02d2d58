import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { createHelpSearchAnalytics } from './helpSearchAnalyticsService'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

test('a term counts once in five seconds, however it is typed, and nothing that may be somebody’s', async () => {
  const send = vi.fn<(report: object) => Promise<void>>().mockRejectedValueOnce(new Error('offline'))
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  const { trackHelpSearch } = createHelpSearchAnalytics(send)
  await trackHelpSearch('  Akku ')
  await trackHelpSearch('akku')
  for (const left of ['a', ' ', 'ada@example.org', 'call 0170123456', '0170 123 456', 7 as never])
    await trackHelpSearch(left)
  vi.advanceTimersByTime(5000)
  await trackHelpSearch('AKKU', false)
  await trackHelpSearch('x'.repeat(300))
  expect(send.mock.calls.map(([report]) => report)).toEqual([
    { term: 'akku', had_results: true },
    { term: 'akku', had_results: false },
    { term: 'x'.repeat(200), had_results: true },
  ])
})
