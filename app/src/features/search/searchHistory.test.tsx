/*
 * Checks which searches stay once the history is full, on a faked clock.
 */
import { renderHook } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import { rememberSearch, useSearchHistory } from './searchHistory'

it('keeps searches that are made often, and the latest one also where all others are', () => {
  vi.useFakeTimers({ now: new Date('2027-03-01') })
  const often = Array.from({ length: 9 }, (_, index) => `often ${index}`)
  for (const query of [...often, ...often, ...often, 'once', 'twice', 'twice']) {
    rememberSearch(query)
    vi.advanceTimersByTime(60_000)
  }
  const read = () => renderHook(() => useSearchHistory()).result.current.searches.map(({ query }) => query)
  // Nine often ones and "once" fill the ten places, so "twice" pushes out "once", the only one not
  // made often.
  expect(read()).toEqual([...often.toReversed(), 'twice'])
  // A third time makes "twice" often too, so "new" has to push out an often one.
  rememberSearch('twice')
  rememberSearch('new')
  expect(read()).toContain('new')
})
