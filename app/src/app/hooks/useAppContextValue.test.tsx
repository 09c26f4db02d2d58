/*
 * Renders the real providers around three readers of different contexts and counts how often each
 * one renders when a project is created and then renamed. The counters stand at module level, so
 * each change starts by setting them to zero and ends by taking a copy.
 */
import { act, render } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import { createProject, updateProject } from '@/core/projects'
import { getAppState, replaceAppState } from '@/core/state'
import { useStorageActionsContext, useUiContext } from '@/shared/contexts/appContexts'
import { useProjectsContext } from '@/shared/contexts/recordContexts'
import { AppContextProvider } from '../providers/AppContextProvider'
import { useAppContextValue } from './useAppContextValue'

const renders = { projects: 0, statistics: 0, ui: 0 }
let projectsCount = 0

function Projects() {
  useProjectsContext()
  renders.projects++
  return null
}
function Statistics() {
  // Kept outside the component so that the test can check the number that was read, not just that
  // a render took place.
  projectsCount = useStorageActionsContext().dataStats.projectsCount
  renders.statistics++
  return null
}
function Interface() {
  useUiContext()
  renders.ui++
  return null
}

function Providers({ children }: { children: React.ReactNode }) {
  return <AppContextProvider value={useAppContextValue()}>{children}</AppContextProvider>
}

beforeEach(() => {
  // Every media query answers that it does not match and listeners are dropped, so the look of the
  // system cannot add a render.
  vi.stubGlobal('matchMedia', () => ({ matches: false, addEventListener() {}, removeEventListener() {} }))
  replaceAppState(getAppState())
})

test('a change renders only those who read it', async () => {
  const project = { id: 'a', name: 'Ufer', categories: [], temporaryGear: [] }
  await act(async () =>
    render(
      <Providers>
        <Projects />
        <Statistics />
        <Interface />
      </Providers>,
    ),
  )
  const rendersOf = async (change: () => unknown) => {
    // Drops the renders of mounting and of the change before, so that the copy returned below
    // counts this change alone.
    Object.assign(renders, { projects: 0, statistics: 0, ui: 0 })
    await act(async () => void change())
    return { ...renders }
  }
  expect(await rendersOf(() => createProject(project))).toEqual({ projects: 1, statistics: 1, ui: 0 })
  expect(projectsCount).toBe(1)
  // A new name leaves the number of projects at 1. The counts stay equal field by field, so
  // `dataStats` stays the same object and its reader rests at 0.
  expect(await rendersOf(() => updateProject('a', (before) => ({ ...before, name: 'Kaltes Ufer' })))).toEqual(
    {
      projects: 1,
      statistics: 0,
      ui: 0,
    },
  )
})
