import { afterEach, expect, it, vi } from 'vitest'
import { keepDocument } from '@/core/documents'
import { createEmptyState } from '@/data/createEmptyState'
import { newProject } from '@/data/projects'
import { replaceAppState } from '../state'
import { findProject, hasChanged, keepVersion, updateProject } from '.'

afterEach(() => vi.restoreAllMocks())

it('tells whoever edits a project that they may only read that nothing was stored', async () => {
  const project = newProject({ id: 'ufer', name: 'Ufer' }, [])
  const sharedProjects = [{ id: 'ufer', role: 'viewer', ownerUid: 'kim' }]
  replaceAppState({ ...createEmptyState(), projects: [project], sharedProjects } as never)
  expect(updateProject('ufer', (one) => ({ ...one, client: 'Fjordlys' }))).toBe(findProject('ufer'))
  expect(findProject('ufer')?.client).not.toBe('Fjordlys')
  expect(hasChanged('ufer', () => keepVersion('ufer', 'Keep'))).toBe(false)
  // Where somebody keeps the project is their own.
  expect(hasChanged('ufer', () => updateProject('ufer', (one) => ({ ...one, archived: true })))).toBe(true)
  await expect(keepDocument('ufer', new File(['x'], 'plan.pdf'), {})).rejects.toMatchObject({
    reason: 'readOnly',
  })
})
