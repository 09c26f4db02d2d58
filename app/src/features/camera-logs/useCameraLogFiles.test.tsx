import { renderHook } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import { replaceAppState } from '@/core/state'
import { noCameraLogFilter } from '@/data/camera-logs'
import { createEmptyState } from '@/data/createEmptyState'
import type { CameraLogRow } from '@/data/records/project-sections/cameraLogs'
import { exportFile } from '@/shared/hooks/documents/exportFile'
import { useCameraLogFiles } from './useCameraLogFiles'

vi.mock('@/shared/hooks/documents/exportFile', () => ({ exportFile: vi.fn() }))

it('marks a take in the table whose number another one has, also where that one is filtered out', async () => {
  const take = { date: '2027-03-01', camera: 'A', roll: '1', take: '4' }
  const rows = ['a', 'b'].map((id) => ({ ...take, id })) as CameraLogRow[]
  const project = { id: 'night', name: 'Night', categories: [], temporaryGear: [], cameraLogs: rows }
  replaceAppState({ ...createEmptyState(), projects: [project as never] })
  const { result } = renderHook(() => useCameraLogFiles('night'))
  await result.current.saveTable(rows.slice(0, 1), noCameraLogFilter)
  const [file] = vi.mocked(exportFile).mock.lastCall ?? []
  const [head, line] = (await (file as Blob).text()).trim().split('\r\n')
  expect(head).toMatch(/Number twice"?$/)
  expect(line).toMatch(/x"?$/)
})
