import { fireEvent, render, screen } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import { createProject, deleteProject, findProject } from '@/core/projects'
import { addRecord, getRecord } from '@/core/records'
import { sharedProjects } from '@/data/records/sharedProjects'
import { timesheetProjects } from '@/data/records/timesheetProjects'
import { toastStore } from '@/shared/services/showToast'
import { ImportDialog } from './ImportDialog'

vi.mock('@/shared/contexts/appContexts', async (load) => ({
  ...(await load<object>()),
  useStorageActionsContext: () => ({ dataStats: { projectsCount: 1 } }),
}))

it('leads whoever looks for a deleted project to the trash, as importing brings nothing back from there', () => {
  const { id, name } = createProject({ name: 'Volta' })
  deleteProject(id)
  const preview = { warnings: [], kinds: [], projectNames: [], trashed: [{ id, name }] }
  const props = { file: new File([], 'backup.zip'), onImported: () => {}, onClose: () => {} }
  render(<ImportDialog {...props} preview={preview} />)
  expect(screen.getByText(/^Everything else in this backup is here/)).toBeTruthy()
  expect(screen.getByText('Import').closest('.primary')).toBeNull()
  fireEvent.click(screen.getByText('Restore'))
  expect(findProject(id)?.deletedAt).toBeNull()
})

it('brings back a timesheet that was deleted since the backup, as it was by then', async () => {
  const { id } = addRecord(timesheetProjects, { name: 'Ufer', role: '1st AC', deleted: true })
  const deleted = [{ stateKey: timesheetProjects.key, id, name: 'Ufer' }]
  const preview = { warnings: [], kinds: [], projectNames: [], deleted }
  const props = { file: new File([], 'backup.zip'), onImported: () => {}, onClose: () => {} }
  render(<ImportDialog {...props} preview={preview} />)
  expect(screen.getByText('Deleted since this backup: Ufer')).toBeTruthy()
  fireEvent.click(screen.getByText('Restore'))
  expect(await screen.findByText('Back again: Ufer')).toBeTruthy()
  expect(getRecord(timesheetProjects, id)).toMatchObject({ role: '1st AC', deleted: false })
})

it('takes over what a phone without a network has noted on takes, and keeps what is written here', () => {
  const { id, name } = createProject({
    name: 'Volta',
    cameraLogs: [{ id: '1', take: '1', lens: '50 mm' }],
  })
  const takes = [
    { id: '1', take: '1', lens: '40 mm', circled: true },
    { id: '2', take: '2' },
  ]
  const lackedTakes = [{ projectId: id, projectName: name, takes }]
  const preview = { warnings: [], kinds: [], projectNames: [], lackedTakes }
  const props = { file: new File([], 'backup.zip'), onImported: () => {}, onClose: () => {} }
  render(<ImportDialog {...props} preview={preview} />)
  expect(screen.getByLabelText(/Circled$/)).toBeTruthy()
  fireEvent.click(screen.getByText('Take over'))
  expect(findProject(id)?.cameraLogs).toEqual([
    { id: '1', take: '1', lens: '50 mm', circled: true },
    { id: '2', take: '2' },
  ])
})

it('goes on offering takes that a project has refused, as somebody may only read it by now', () => {
  const { id, name } = createProject({ name: 'Ufer' })
  const lackedTakes = [{ projectId: id, projectName: name, takes: [{ id: '1', take: '1' }] }]
  const preview = { warnings: [], kinds: [], projectNames: [], lackedTakes }
  const props = { file: new File([], 'backup.zip'), onImported: () => {}, onClose: () => {} }
  render(<ImportDialog {...props} preview={preview} />)
  addRecord(sharedProjects, {
    id,
    ownerUid: 'mira',
    role: 'viewer',
    canViewBudget: false,
    canViewAllContracts: false,
  })
  fireEvent.click(screen.getByText('Add 1 take'))
  expect(toastStore.getState().at(-1)?.message).toBe('You can read this project, but not change it.')
  expect(screen.getByText('Add 1 take')).toBeTruthy()
})
