import { act, renderHook } from '@testing-library/react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { addFloorPlan, getFloorPlanNodes } from '@/core/preproduction'
import { createProject } from '@/core/projects'
import { loadRecords } from '@/core/records'
import { floorPlanNodes } from '@/data/records/floorPlanNodes'
import { usePlacing } from './usePlacing'

vi.mock('@/shared/services/imageProcessor', () => ({ compressImageToWebp: async (file: File) => file }))
vi.mock('@/shared/services/imageStorageService', () => ({
  imageStorageService: { saveImage: async ({ name }: File) => `{OPFS}:images/${name}` },
}))

beforeEach(() => void vi.stubGlobal('createImageBitmap', async () => ({ width: 4, height: 3, close() {} })))
afterEach(() => void vi.unstubAllGlobals())

it('leaves one scanned drawing below a plan, also when the next is chosen before the first is there', async () => {
  const plan = addFloorPlan({ project_id: createProject({ name: 'Mist' }).id, name: 'Gorge' })
  await loadRecords(floorPlanNodes)
  const { result } = renderHook(() => usePlacing(plan, [], () => {}))
  const add = (name: string) => result.current.addImage(new File(['drawing'], name), 'floorplan_image')
  await act(() => Promise.all([add('old.webp'), add('new.webp')]))
  expect(getFloorPlanNodes(plan.id).map(({ properties }) => properties.src)).toEqual([
    '{OPFS}:images/new.webp',
  ])
})
