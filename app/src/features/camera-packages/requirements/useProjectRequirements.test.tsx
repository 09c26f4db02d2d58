import { act, renderHook } from '@testing-library/react'
import { expect, it } from 'vitest'
import { addShot, findShot } from '@/core/preproduction'
import { createProject, findProject, openHistory, undo } from '@/core/projects'
import { useProjectRequirements } from './useProjectRequirements'

it('brings a chosen lens into the gear list and the shots that name it, and takes all back in one step', () => {
  const { id, settings } = createProject({ name: 'Nordlicht' })
  const packageId = settings?.cameraPackages?.[0]?.id as string
  openHistory(id)
  const shot = addShot({ project_id: id, equipment: [{ name: '50 mm' }] })
  const lensOfShot = () => findShot(id, shot.id)?.lens_gear_id
  const { result } = renderHook(() => useProjectRequirements(id))
  const names = () => findProject(id)?.categories.flatMap(({ items }) => items.map(({ name }) => name))

  act(() => result.current.setPackageRequirement(packageId, 'matteboxFilter.mattebox', 'Box'))
  const lens = { id: 'lens', name: '50mm', cameraPackageIds: [] }
  act(() => result.current.setRequirement('lenses.selectedLenses', [lens]))
  expect(names()).toEqual(['50mm', 'Box'])
  expect(result.current.getRequirement('lenses.selectedLenses.0.name')).toBe('50mm')
  expect(lensOfShot()).toBe('lens')
  act(() => void undo())
  expect(names()).toEqual(['Box'])
  expect(result.current.getRequirement('lenses.selectedLenses')).toEqual([])
  expect(lensOfShot()).toBeFalsy()
})
