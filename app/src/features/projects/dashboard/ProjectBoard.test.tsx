/*
 * Guards the board against rendering all cards when one project changes. The mocked ageText serves
 * as the counter: forty projects are made, the board is rendered, and one project is then updated
 * through the core.
 */
import { act, render, screen } from '@testing-library/react'
import { createMemoryRouter, RouterProvider } from 'react-router'
import { expect, it, vi } from 'vitest'
import { createProject, updateProject } from '@/core/projects'
import { ageText } from '@/shared/components/ageText'
import { type AppContextValue, appContexts } from '@/shared/contexts/appContexts'
import { ProjectBoard } from './ProjectBoard'

vi.mock('@/shared/components/ageText', () => ({ ageText: vi.fn(() => '') })) // called once for each card that renders

it('renders one card again when one project changes', async () => {
  const [first] = Array.from({ length: 40 }, (_, index) => createProject({ name: `Folge ${index + 1}` }))
  const router = createMemoryRouter([{ path: '/', element: <ProjectBoard view="active" /> }])
  render(
    <appContexts.ui value={{ showAutoBackups: false } as AppContextValue['ui']}>
      <RouterProvider router={router} />
    </appContexts.ui>,
  )
  expect(await screen.findByText('Folge 40')).toBeInTheDocument()
  // The first render has called the mock as well; without clearing it here, those calls would be
  // added to the single one expected below.
  vi.mocked(ageText).mockClear()
  act(() => void updateProject(first?.id ?? '', (project) => ({ ...project, client: 'Hallig Film' })))
  // Shows that the update did reach the card, so the count does not pass on a board that ignored
  // it.
  expect(screen.getByText('Hallig Film')).toBeInTheDocument()
  expect(ageText).toHaveBeenCalledTimes(1)
})
