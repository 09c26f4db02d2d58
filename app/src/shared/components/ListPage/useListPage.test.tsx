/*
 * Runs `useListPage` in a `MemoryRouter`, reveals an entry its list lacks and counts the calls of
 * `showAll`.
 */
import { act, renderHook } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, it, vi } from 'vitest'
import { useListPage } from './useListPage'

it('takes filters back for a new entry, but not those that somebody chooses before the list has followed', () => {
  const all = [{ id: 'old' }, { id: 'new' }]
  const showAll = vi.fn()
  const search = (entries: readonly { id: string }[]) => [...entries]
  const { result, rerender } = renderHook(
    (entries: typeof all) =>
      useListPage({
        entries,
        search,
        showAll,
        address: 'test',
        // Must know 'new' although `entries` lacks it: the hook gives up before `showAll` when
        // `find` returns nothing.
        find: (id) => all.find((one) => one.id === id),
      }),
    { initialProps: all.slice(0, 1), wrapper: MemoryRouter },
  )
  act(() => result.current.reveal('new'))
  expect(showAll).toHaveBeenCalledOnce()
  // Another list without 'new' makes the effect look again; `isSought`, set the first time, stops
  // a second call.
  rerender([])
  expect(showAll).toHaveBeenCalledOnce()
})
