/*
 * Checks through the rendered table that a day stays visible after its only booking is removed.
 * `Days` reads the project from the store, so each press goes the full way: click, project update,
 * new render.
 */
import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, it } from 'vitest'
import { createProject, useProject } from '@/core/projects'
import { CrewDays } from './CrewDays'

function Days({ projectId }: { projectId: string }) {
  const project = useProject(projectId)
  return project && <CrewDays project={project} canEdit />
}

it('keeps a day in its place that a press has emptied, so that the next press brings it back', async () => {
  const user = userEvent.setup()
  // The only person booked, for three days in a row and without a shoot schedule, so the columns
  // come from this range alone.
  const mia = {
    id: 'm',
    name: 'Mia',
    dateMode: 'range',
    startDate: '2027-01-12',
    endDate: '2027-01-14',
  } as const
  const { id } = createProject({ temporaryCrew: [mia] })
  render(<Days projectId={id} />)
  const names = () => screen.getAllByRole('button').map((button) => button.getAttribute('aria-label'))
  const before = names()
  expect(before).toHaveLength(3)
  await user.click(screen.getByRole('button', { name: /13\.1\./ }))
  // The middle day now has no booking left, yet its button must remain between the two others.
  expect(names()).toEqual([before[0], 'Mia, 13.1.: Off', before[2]])
  await user.click(screen.getByRole('button', { name: /13\.1\./ }))
  expect(names()).toEqual(before)
})
