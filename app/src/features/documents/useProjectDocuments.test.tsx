import { act, renderHook } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import { createProject, findProject, openHistory, undo, updateProject } from '@/core/projects'
import { deleteDocument } from '@/data/documents/services/projectDocumentService'
import type { ProjectDocument } from '@/data/records/project-sections/documents'
import { type AuthSlice, appContexts } from '@/shared/contexts/appContexts'
import { toastStore } from '@/shared/services/showToast'
import { useProjectDocuments } from './useProjectDocuments'

vi.mock('@/data/documents/services/projectDocumentService')

it('brings a deleted paper back by the undo key as long as its file is there, and leaves earlier steps', async () => {
  const permit = { id: 'permit', file_name: 'Permit.pdf', document_type: 'permit' } as ProjectDocument
  const { id } = createProject({ name: 'Ufre', documents: [permit] })
  openHistory(id)
  updateProject(id, (project) => ({ ...project, name: 'Ufer' }))
  const { result } = renderHook(() => useProjectDocuments(id), {
    wrapper: ({ children }) => (
      <appContexts.auth value={{ auth: { user: null } } as AuthSlice}>{children}</appContexts.auth>
    ),
  })
  const state = () => [findProject(id)?.name, findProject(id)?.documents?.length]
  act(() => void result.current.remove(permit))
  act(() => void undo())
  expect(state()).toEqual(['Ufer', 1])
  await act(async () => toastStore.setState([], true))
  expect(deleteDocument).not.toHaveBeenCalled()

  act(() => void result.current.remove(permit))
  await act(async () => toastStore.setState([], true))
  await vi.waitFor(() => expect(deleteDocument).toHaveBeenCalledOnce())
  act(() => void undo())
  expect(state()).toEqual(['Ufre', 0])
})
