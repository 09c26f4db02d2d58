/*
 * Puts a class in place of `IntersectionObserver` that hands its callback to the test, which then
 * decides itself what is in view.
 */
import { act, renderHook } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { useActiveSectionId } from './useActiveSectionId'

test('the first card that comes into view is the active one, until another list is shown', () => {
  document.body.innerHTML = '<div id="a"></div><div id="b"></div><div id="c"></div>'
  let report = (_entries: { target: Element; isIntersecting: boolean }[]) => {}
  vi.stubGlobal(
    'IntersectionObserver',
    class {
      constructor(listener: typeof report) {
        report = listener
      }
      observe() {}
      disconnect() {}
    },
  )
  // Reports all three cards in page order; with `b` and `c` in view, the hook takes the first
  // match, `b`.
  const inView = (...ids: string[]) =>
    act(() =>
      report(
        ['a', 'b', 'c'].map((id) => ({
          target: document.getElementById(id) as HTMLElement,
          isIntersecting: ids.includes(id),
        })),
      ),
    )
  // The list comes in as a prop because the hook compares lists by identity: one written inside
  // the callback would be new on each render and drop the active id.
  const { result, rerender } = renderHook(({ ids }) => useActiveSectionId(ids), {
    initialProps: { ids: ['a', 'b', 'c'] },
  })
  expect(result.current).toBe('a')
  inView('b', 'c')
  expect(result.current).toBe('b')
  inView()
  expect(result.current).toBe('b')
  rerender({ ids: ['c'] })
  expect(result.current).toBe('c')
  rerender({ ids: [] })
  expect(result.current).toBeNull()
})
