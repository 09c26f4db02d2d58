import { expect, it } from 'vitest'
import { replaceAppState } from '@/core/state'
import { createEmptyState } from '@/data/createEmptyState'
import { newDraft, withName } from './eventDraft'

it('plans no days by typing in a project that somebody may only read', () => {
  const project = (id: string, name: string) => ({ id, name, categories: [], temporaryGear: [] })
  const projects = [project('ufer', 'Kaltes Ufer'), project('volta', 'Volta')]
  const sharedProjects = [{ id: 'ufer', ownerUid: 'mira', role: 'viewer', canViewBudget: false }]
  replaceAppState({ ...createEmptyState(), projects, sharedProjects } as never)
  const typed = (name: string) => withName(newDraft(20_000), name, projects)
  expect(typed('Prep Volta')).toMatchObject({ type: 'prep', projectId: 'volta' })
  expect(typed('Prep Ufer')).toMatchObject({ type: 'event', projectId: '', name: 'Prep Ufer' })
})
