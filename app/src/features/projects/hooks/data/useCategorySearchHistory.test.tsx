/*
 * Checks the search history through the hook and the real localStorage, and pinning through a
 * mocked callback. The history test switches between two projects to show that their searches stay
 * apart.
 */
import { act, renderHook } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import { type PinnedSearch, useCategorySearchHistory } from './useCategorySearchHistory'

it('keeps each search of a project once, the latest first', () => {
  localStorage.clear()
  const { result, rerender } = renderHook((projectId: string) => useCategorySearchHistory({ projectId }), {
    initialProps: 'p1',
  })
  const queries = () => result.current.history.map(({ query }) => query)
  // " cable " is trimmed to "cable" and moves to the front instead of being added twice; the blank
  // search is dropped.
  for (const query of ['cable', 'lens', ' cable ', ' ']) act(() => result.current.addToHistory(query))
  expect(queries()).toEqual(['cable', 'lens'])
  rerender('p2')
  act(() => result.current.addToHistory('tape'))
  expect(queries()).toEqual(['tape'])
  // Clears while p2 is current; the searches of p1 have to survive it.
  act(() => result.current.clearHistory())
  rerender('p1')
  expect(queries()).toEqual(['cable', 'lens'])
})

it('pins a search once', () => {
  const onUpdatePinnedSearches = vi.fn()
  const pinnedSearches: PinnedSearch[] = [{ id: 'ps_1', query: 'cable', label: 'cable', createdAt: '' }]
  const { result } = renderHook(() =>
    useCategorySearchHistory({ projectId: 'p', pinnedSearches, onUpdatePinnedSearches }),
  )
  // Equals the pinned "cable" once trimmed, so nothing is reported. Pinning sets no state in the
  // hook, which is why no act is needed.
  result.current.pinSearch('cable ')
  expect(onUpdatePinnedSearches).not.toHaveBeenCalled()
  result.current.pinSearch('lens', 'Lenses')
  expect(onUpdatePinnedSearches).toHaveBeenCalledWith([
    pinnedSearches[0],
    expect.objectContaining({ query: 'lens', label: 'Lenses' }),
  ])
})
