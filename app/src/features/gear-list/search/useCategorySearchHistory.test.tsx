import { act, renderHook } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import { type PinnedSearch, useCategorySearchHistory } from './useCategorySearchHistory'

it('remembers a search once, the latest first, for its own project', () => {
  const { result } = renderHook(() => useCategorySearchHistory({ projectId: 'a' }))
  const other = renderHook(() => useCategorySearchHistory({ projectId: 'b' }))
  act(() => {
    for (const query of ['cable', ' ', 'bolt', ' cable ']) result.current.addToHistory(query)
    other.result.current.addToHistory('lens')
  })
  expect(result.current.history.map(({ query }) => query)).toEqual(['cable', 'bolt'])
  act(() => result.current.clearHistory())
  expect(result.current.history).toEqual([])
  other.rerender()
  expect(other.result.current.history.map(({ query }) => query)).toEqual(['lens'])
})

it('pins a search once, and not more than fit', () => {
  const handleUpdate = vi.fn()
  const pin = (query: string): PinnedSearch => ({ id: query, query, label: query, createdAt: '' })
  const { result, rerender } = renderHook(
    ({ pinned }) =>
      useCategorySearchHistory({
        projectId: 'a',
        pinnedSearches: pinned,
        onUpdatePinnedSearches: handleUpdate,
      }),
    { initialProps: { pinned: [pin('bolt')] } },
  )
  result.current.pinSearch(' bolt ')
  expect(handleUpdate).not.toHaveBeenCalled()
  result.current.pinSearch('cable')
  expect(handleUpdate).toHaveBeenCalledWith([
    pin('bolt'),
    expect.objectContaining({ query: 'cable', label: 'cable', id: expect.stringMatching(/^ps_\d+$/) }),
  ])
  rerender({ pinned: Array.from({ length: 10 }, (_, index) => pin(String(index))) })
  result.current.pinSearch('one more')
  expect(handleUpdate).toHaveBeenCalledOnce()
})
