/*
 * Drives the hook through a memory router and reads the ids it lists from an output element. The
 * user is a module variable, so a change of it shows with the next navigation, which renders the
 * list again.
 */
import { act, render, screen } from '@testing-library/react'
import { createMemoryRouter, RouterProvider } from 'react-router'
import { beforeEach, expect, test } from 'vitest'
import { useRecentProjects } from './useRecentProjects'

const projects = [{ id: 'a', slug: 'ufer' }, { id: 'b', archived: true }, { id: 'c' }]
let user: { id: string } | null = null

function List() {
  const { recentProjects } = useRecentProjects(projects, user)
  return <output>{recentProjects.map(({ id }) => id).join(' ')}</output>
}

beforeEach(() => localStorage.clear())

test('lists what each user opened, the latest first and without archived projects', async () => {
  // The list without a user in its key is taken over; "gone" belongs to no project and is not
  // shown.
  localStorage.setItem('kvr:recentProjects', '["c","gone"]')
  const router = createMemoryRouter([{ path: '*', element: <List /> }])
  const view = render(<RouterProvider router={router} />)
  const open = (path: string) => act(() => router.navigate(path))
  const shown = () => screen.getByRole('status').textContent

  expect(shown()).toBe('c')
  await open('/p/ufer')
  await open('/project/b')
  // The address with the slug "ufer" counts as project a; b was opened last but is archived.
  expect(shown()).toBe('a c')

  user = { id: 'maja' }
  await open('/')
  expect(shown()).toBe('')
  await open('/project/c')
  user = null
  await open('/')
  expect(shown()).toBe('a c')
  // A fresh mount has to find the list in storage, not in React state.
  view.unmount()
  render(<RouterProvider router={router} />)
  expect(shown()).toBe('a c')
})
