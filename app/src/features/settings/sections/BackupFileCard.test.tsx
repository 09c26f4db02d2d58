import { act, fireEvent, render, screen } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import { BackupFileCard } from './BackupFileCard'

const previewBackup = vi.fn()
vi.mock('@/shared/contexts/appContexts', async (load) => ({
  ...(await load<object>()),
  useStorageActionsContext: () => ({ dataStats: {}, previewBackup }),
  useUiContext: () => ({ fileInputRef: { current: null } }),
}))

it('imports nothing of another account that nobody has seen yet, and stays closed', async () => {
  const preview = {
    warnings: [],
    kinds: [],
    projectNames: [],
    ofAnother: { name: 'Kim', onlyProjects: true },
  }
  previewBackup.mockResolvedValueOnce(preview)
  render(<BackupFileCard onImported={() => {}} />)
  const file = new File([], 'backup.zip')
  fireEvent.change(screen.getByLabelText('Import a backup'), { target: { files: [file] } })
  const box = await screen.findByLabelText('Take over only its projects')

  let answer = (_preview: object) => {}
  previewBackup.mockReturnValueOnce(new Promise((resolve) => (answer = resolve)))
  fireEvent.click(box)
  expect(box).not.toBeChecked()
  const dialog = screen.getByRole('dialog')
  expect(dialog.querySelector('[aria-busy]')).toHaveTextContent('Reading…')
  fireEvent.click(screen.getByText('Cancel', { selector: '[role="dialog"] *' }))
  await act(async () => answer(preview))
  expect(screen.queryByRole('dialog')).toBeNull()
})
