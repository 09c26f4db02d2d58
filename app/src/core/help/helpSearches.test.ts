import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { getRecords } from '@/core/records'
import { helpSavedSearches } from '@/data/records/helpSavedSearches'
import { helpSearchHistory } from '@/data/records/helpSearchHistory'
import { clearHelpSearches, forgetHelpSearch, noteHelpSearch, saveHelpSearch } from '.'

beforeEach(() => void vi.useFakeTimers({ toFake: ['Date'] }))
afterEach(() => {
  clearHelpSearches()
  vi.useRealTimers()
})

const queries = () => getRecords(helpSearchHistory).map(({ query }) => query)

test('keeps the last 20 searches, each once, and of one that is typed on only the end', () => {
  noteHelpSearch('akku', true)
  vi.advanceTimersByTime(3000)
  expect([noteHelpSearch('Akku leer', true), noteHelpSearch('akku leer ', true)]).toEqual([true, false])
  expect(queries()).toEqual(['Akku leer'])
  for (let count = 0; count < 20; count++) {
    vi.advanceTimersByTime(60_000)
    noteHelpSearch(`search ${count}`, false)
  }
  vi.advanceTimersByTime(60_000)
  noteHelpSearch('search 3', true)
  expect(queries()).toHaveLength(20)
  expect(queries()).not.toContain('Akku leer')
  expect(getRecords(helpSearchHistory).filter(({ query }) => query === 'search 3')).toMatchObject([
    { hadResults: true, searchedAt: new Date().toISOString() },
  ])
})

test('a saved search that is forgotten doesn’t come back as one of the last', () => {
  noteHelpSearch('akku', true)
  saveHelpSearch('Akku')
  const [saved] = getRecords(helpSavedSearches)
  forgetHelpSearch(saved?.id ?? '')
  expect([getRecords(helpSavedSearches), queries()]).toEqual([[], []])
})
