/*
 * Runs the hook twice on one app state. The first mount fills the gear list of a project that has
 * a lens in its requirements and sets the preference. The second finds that preference and must
 * leave an emptied list alone, so the order of the two halves matters.
 */
import { renderHook, waitFor } from '@testing-library/react'
import type { ReactNode } from 'react'
import { expect, it, vi } from 'vitest'
import { createProject, findProject, updateProject } from '@/core/projects'
import { getPreference, replaceAppState } from '@/core/state'
import { createEmptyState } from '@/data/migrate'
import { appContexts, type DevicesSlice } from '@/shared/contexts/appContexts'
import '@/data/projects/requirements/migrateRequirementGearLists' // loaded on demand, which a busy machine takes seconds for
import { useRequirementGearLists } from './useRequirementGearLists'

/**
 * One camera is enough: the hook waits until the table of cameras has an entry.
 */
const devices = { deviceCatalog: { cameras: { Body: {} } } } as unknown as DevicesSlice
const wrapper = ({ children }: { children: ReactNode }) => (
  <appContexts.devices value={devices}>{children}</appContexts.devices>
)

it('brings the gear lists of older projects in line, and leaves them to their users from then on', async () => {
  replaceAppState(createEmptyState())
  const lenses = { selectedLenses: [{ name: '50mm' }] }
  const { id } = createProject({ projectRequirements: { lenses } })
  updateProject(id, (project) => ({ ...project, lastEdited: '2026-05-04' }), { keepLastEdited: true })
  const plain = createProject({ name: 'No requirements' })
  const names = () => findProject(id)?.categories.flatMap(({ items }) => items.map(({ name }) => name))

  const first = renderHook(useRequirementGearLists, { wrapper })
  await waitFor(() => expect(names()).toEqual(['50mm']))
  // The preference is set after the migration, so waiting for it here lets the second mount start
  // with the work done.
  await waitFor(() => expect(getPreference('gearListsFollowRequirements', false)).toBe(true))
  // The same object, not an equal one: a project without requirements is not written at all.
  expect(findProject(plain.id)).toBe(plain)
  expect(findProject(id)?.lastEdited).toBe('2026-05-04')
  first.unmount()

  // Stands for a user who deletes the rows.
  updateProject(id, (project) => ({ ...project, categories: [] }))
  vi.useFakeTimers()
  renderHook(useRequirementGearLists, { wrapper })
  await vi.advanceTimersByTimeAsync(60_000)
  expect(names()).toEqual([])
})
