/*
 * Checks that names typed on the gear list are offered without any device library, each under the
 * kind its own name suggests.
 */
import { renderHook } from '@testing-library/react'
import type { ReactNode } from 'react'
import { expect, it } from 'vitest'
import { createProject } from '@/core/projects'
import { appContexts, type DevicesSlice } from '@/shared/contexts/appContexts'
import { useLightLibraryLists } from './useLightLibraryLists'

/**
 * An empty slice leaves `deviceCatalog` undefined, which the hook treats as an empty catalogue, so
 * all that is offered comes from the gear list.
 */
const NoLibrary = ({ children }: { children: ReactNode }) => (
  <appContexts.devices value={{} as DevicesSlice}>{children}</appContexts.devices>
)

it('offers what was typed among the lamps of the gear list as a lamp, or to put in front of one', () => {
  const items = ['Studio flash', 'Softbox 90 cm', 'Light stand'].map((name) => ({
    id: name,
    name,
    quantity: 1,
  }))
  const { id } = createProject({ categories: [{ id: 'c', name: 'Lamps', department: 'lighting', items }] })
  const offered = (kind: 'lights' | 'modifiers') => {
    const { result } = renderHook(() => useLightLibraryLists(id, kind), { wrapper: NoLibrary })
    return result.current.map(({ name }) => name)
  }
  // The light stand must be in neither list, although it shares the lighting category with the
  // others.
  expect([offered('lights'), offered('modifiers')]).toEqual([['Studio flash'], ['Softbox 90 cm']])
})
