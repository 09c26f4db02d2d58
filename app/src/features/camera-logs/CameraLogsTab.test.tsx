import { act, fireEvent, render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, it } from 'vitest'
import { findProject, updateProject } from '@/core/projects'
import { replaceAppState } from '@/core/state'
import { createEmptyState } from '@/data/createEmptyState'
import type { CameraLogRow } from '@/data/records/project-sections/cameraLogs'
import CameraLogsTab from './CameraLogsTab'

const take = {
  id: 'two',
  createdAt: '2026-02-18T10:00',
  date: '2026-02-18',
  scene: '12',
  take: '2',
  camera: 'A',
}
const takes = () => findProject('night')?.cameraLogs
/** What a colleague does while the form is open. */
const edit = (change: (rows: CameraLogRow[]) => CameraLogRow[]) =>
  act(async () => {
    updateProject('night', (project) => ({ ...project, cameraLogs: change(project.cameraLogs ?? []) }))
  })

it.each([
  [
    'corrects it',
    (rows: CameraLogRow[]) => rows.map((row) => ({ ...row, lens: '50 mm' })),
    { lens: '50 mm' },
  ],
  ['deletes it', () => [], { lens: '40 mm' }],
])('saves only the note of a take while a colleague %s', async (_case, change, expected) => {
  const project = { id: 'night', name: 'Night', categories: [], temporaryGear: [] }
  const cameraLogs = [{ ...take, lens: '40 mm' }]
  replaceAppState({ ...createEmptyState(), projects: [{ ...project, cameraLogs } as never] })
  render(
    <MemoryRouter>
      <CameraLogsTab projectId="night" />
    </MemoryRouter>,
  )
  fireEvent.click(screen.getAllByText('40 mm')[0] as HTMLElement)
  fireEvent.change(screen.getByLabelText('Notes'), { target: { value: 'Good one' } })
  await edit(change)
  expect(screen.queryByText(/This was deleted meanwhile/) !== null).toBe(!change([take]).length)
  await act(async () => fireEvent.click(screen.getByText('Save')))
  expect(takes()).toMatchObject([{ id: 'two', take: '2', notes: 'Good one', ...expected }])
})
