/*
 * Checks what follows from moving between pages: scrolling, the remembered last place and the list
 * of recent projects. Each test mounts one component in a memory router and moves with the
 * function that `openPage` returns.
 */
import { act, render } from '@testing-library/react'
import { createMemoryRouter, RouterProvider } from 'react-router'
import { expect, test, vi } from 'vitest'
import { createProject } from '@/core/projects'
import { getAppState, replaceAppState } from '@/core/state'
import { type AuthSlice, appContexts } from '@/shared/contexts/appContexts'
import { lastPlace } from '@/shared/services/lastPlace'
import { RecentProjects } from './RecentProjects'
import { ScrollToTop } from './ScrollToTop'

/**
 * The route '*' matches every path, so the element stays mounted and sees each change as an
 * update. `act` lets effects finish before a test goes on.
 */
function openPage(element: React.ReactNode, path = '/') {
  const router = createMemoryRouter([{ path: '*', element }], { initialEntries: [path] })
  render(<RouterProvider router={router} />)
  return (next: string) => act(() => router.navigate(next))
}

test('another page begins at its top, another tab keeps its place', async () => {
  const scrollTo = vi.spyOn(window, 'scrollTo').mockImplementation(() => {})
  const open = openPage(<ScrollToTop />, '/p/ufer?tab=crew')
  const scrolls = async (path: string) => {
    // Forgets the calls of earlier moves, so the answer is about this one alone.
    scrollTo.mockClear()
    await open(path)
    return scrollTo.mock.calls.length > 0
  }
  expect(await scrolls('/p/ufer?tab=gear-list')).toBe(false)
  // The path is the same, but a new `view` counts as another page.
  expect(await scrolls('/p/ufer?tab=crew&view=list')).toBe(true)
  // `view` stays 'list'; losing `tab` and gaining `focus` doesn't scroll.
  expect(await scrolls('/p/ufer?view=list&focus=crew:1')).toBe(false)
  expect(await scrolls('/device-library')).toBe(true)
  // Going from the library to one of its devices keeps the position.
  expect(await scrolls('/device-library/some-camera')).toBe(false)
  expect(await scrolls('/')).toBe(true)
})

test('help knows the section of the page that somebody came from', async () => {
  vi.spyOn(window, 'scrollTo').mockImplementation(() => {})
  const open = openPage(<ScrollToTop />)
  await open('/settings#backup')
  await open('/help')
  // The hash has to survive, as it names the section.
  expect(lastPlace()).toBe('/settings#backup')
})

test('opened projects are remembered, by either of their addresses', async () => {
  replaceAppState(getAppState())
  for (const id of ['a', 'b']) createProject({ id, slug: `slug-${id}`, categories: [], temporaryGear: [] })
  const open = openPage(
    <appContexts.auth.Provider value={{ auth: { user: null } } as AuthSlice}>
      <RecentProjects />
    </appContexts.auth.Provider>,
  )
  await open('/project/a')
  await open('/p/slug-b')
  await open('/settings')
  // The newest comes first. 'b' was opened by its slug but is stored by its id, and the settings
  // page adds nothing. Without a user the key ends in 'anonymous'.
  expect(localStorage.getItem('kvr:recentProjects_v2_anonymous')).toBe('["b","a"]')
})
