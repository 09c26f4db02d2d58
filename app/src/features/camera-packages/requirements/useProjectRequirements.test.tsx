import { act, renderHook } from '@testing-library/react'
import { expect, it } from 'vitest'
import { createProject, findProject, openHistory, undo } from '@/core/projects'
import { useProjectRequirements } from './useProjectRequirements'

it('brings a chosen lens into the gear list, and takes both back in one step', () => {
  const { id, settings } = createProject({ name: 'Nordlicht' })
  const packageId = settings?.cameraPackages?.[0]?.id as string
  openHistory(id)
  const { result } = renderHook(() => useProjectRequirements(id))
  const names = () => findProject(id)?.categories.flatMap(({ items }) => items.map(({ name }) => name))

  act(() => result.current.setPackageRequirement(packageId, 'matteboxFilter.mattebox', 'Box'))
  act(() => result.current.setRequirement('lenses.selectedLenses', [{ name: '50mm', cameraPackageIds: [] }]))
  expect(names()).toEqual(['50mm', 'Box'])
  expect(result.current.getRequirement('lenses.selectedLenses.0.name')).toBe('50mm')
  act(() => void undo())
  expect(names()).toEqual(['Box'])
  expect(result.current.getRequirement('lenses.selectedLenses')).toEqual([])
})
