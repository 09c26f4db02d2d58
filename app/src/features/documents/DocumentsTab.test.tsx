import { fireEvent, render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, it } from 'vitest'
import { getAppState, replaceAppState } from '@/core/state'
import { type AuthSlice, appContexts } from '@/shared/contexts/appContexts'
import type { Project } from '@/types'
import DocumentsTab from './DocumentsTab'

it('shows a document that was added while a search hides others', async () => {
  const documents = Array.from({ length: 8 }, (_, index) => ({
    id: `${index}`,
    kind: 'link',
    file_name: `Permit ${index}`,
    document_type: 'permit',
    folder_id: 'permits',
    notes: '',
  }))
  const documentFolders = [{ id: 'permits', name: 'Permits' }]
  const project = { id: 'p', name: 'P', categories: [], temporaryGear: [], documents, documentFolders }
  replaceAppState({ ...getAppState(), projects: [project as unknown as Project] })
  render(
    <appContexts.auth value={{ auth: { user: null } } as AuthSlice}>
      <DocumentsTab projectId="p" />
    </appContexts.auth>,
    { wrapper: MemoryRouter },
  )
  fireEvent.change(screen.getByLabelText('Search names and notes'), { target: { value: 'permit 3' } })
  expect(screen.queryByText('Permit 4')).toBeNull()
  fireEvent.click(screen.getByRole('button', { name: 'Add to Permits' }))
  fireEvent.click(screen.getByText('Link'))
  fireEvent.change(screen.getByLabelText('Address'), { target: { value: 'https://example.org' } })
  fireEvent.change(screen.getByLabelText('Name'), { target: { value: 'Tide table' } })
  fireEvent.click(screen.getByRole('button', { name: 'Add link' }))
  expect(await screen.findByText('Tide table')).toBeVisible()
})
