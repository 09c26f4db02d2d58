import { fireEvent, render, screen } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import { createProject, deleteProject, findProject } from '@/core/projects'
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
