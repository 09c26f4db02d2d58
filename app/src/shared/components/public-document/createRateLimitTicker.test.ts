import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { createRateLimitTicker } from './createRateLimitTicker'

beforeEach(() => {
  vi.useFakeTimers({ now: 0 })
})
afterEach(() => {
  vi.useRealTimers()
})

it.each([
  ['counts down, and ends once', 2500, [3, 2, 1, 0], 1],
  ['ends at once where the time is over', -1, [0], 1],
  ['only ends without a valid time', Number.NaN, [], 1],
])('%s', (_, end, ticks, ends) => {
  const onTick = vi.fn()
  const onEnd = vi.fn()
  createRateLimitTicker(end, onTick, onEnd)
  vi.advanceTimersByTime(10_000)
  expect(onTick.mock.calls.flat()).toEqual(ticks)
  expect(onEnd).toHaveBeenCalledTimes(ends)
  expect(vi.getTimerCount()).toBe(0)
})
