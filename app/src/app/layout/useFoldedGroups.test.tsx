import { act, renderHook } from '@testing-library/react'
import { createElement, type ReactNode } from 'react'
import { MemoryRouter } from 'react-router'
import { expect, test } from 'vitest'
import { addRecord } from '@/core/records'
import { getAppState, replaceAppState } from '@/core/state'
import { contacts } from '@/data/records/contacts'
import { useFoldedGroups } from './useFoldedGroups'

/** The pages that stand in the sidebar below their group. */
function useShownPages() {
  const groups = useFoldedGroups()
  return {
    pages: groups.flatMap(({ shown }) => shown.map(({ to }) => to)),
    fold: (id: string) => groups.find((group) => group.id === id)?.toggle(),
  }
}

const openAt = (path: string) =>
  renderHook(useShownPages, {
    wrapper: ({ children }: { children: ReactNode }) =>
      createElement(MemoryRouter, { initialEntries: [path] }, children),
  }).result

test('a group opens with the first thing in it, stays as the person folds it, and shows the open page', () => {
  replaceAppState(getAppState())
  const dashboard = openAt('/')
  expect(dashboard.current.pages).toEqual([])
  act(() => void addRecord(contacts, { name: 'Tilda Arens' }))
  expect(dashboard.current.pages).toEqual(['/contacts', '/time-tracking'])
  act(() => dashboard.current.fold('crew'))
  expect(dashboard.current.pages).toEqual([])
  expect(openAt('/time-tracking').current.pages).toEqual(['/time-tracking'])
})
