/*
 * Checks the exported table of takes by its text. The project is put into the app state, the hook
 * saves the table, and the mocked export catches the file that would have been handed out.
 */
import { renderHook } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import { replaceAppState } from '@/core/state'
import { noCameraLogFilter } from '@/data/camera-logs'
import { createEmptyState } from '@/data/createEmptyState'
import type { CameraLogRow } from '@/data/records/project-sections/cameraLogs'
import { exportFile } from '@/shared/hooks/documents/exportFile'
import { useCameraLogFiles } from './useCameraLogFiles'

vi.mock('@/shared/hooks/documents/exportFile', () => ({ exportFile: vi.fn() }))

/**
 * The project holds all `rows`, but only the first `shown` are exported, as if a filter had hidden
 * the others.
 */
async function tableOf(rows: readonly Partial<CameraLogRow>[], shown = rows.length) {
  const cameraLogs = rows.map((row, place) => ({ id: `${place}`, ...row })) as CameraLogRow[]
  const project = { id: 'night', name: 'Night', categories: [], temporaryGear: [], cameraLogs }
  replaceAppState({ ...createEmptyState(), projects: [project as never] })
  const { result } = renderHook(() => useCameraLogFiles('night'))
  await result.current.saveTable(cameraLogs.slice(0, shown), noCameraLogFilter)
  const [file] = vi.mocked(exportFile).mock.lastCall ?? []
  return (await (file as Blob).text()).trim().split('\r\n')
}

it('marks a take in the table whose number another one has, also where that one is filtered out', async () => {
  const take = { date: '2027-03-01', camera: 'A', roll: '1', take: '4' }
  // Both takes have the same number and only the first is exported, so the mark can come only from
  // looking at the whole project.
  const [head, line] = await tableOf([take, take], 1)
  expect(head).toMatch(/Number twice"?$/)
  expect(line).toMatch(/x"?$/)
})

it.each([
  ['+4', '4'],
  ['+ 4', '4'],
  ['+4 G', '4 G'],
  ['+1/2 Diopter', '1/2 Diopter'],
  ['-4', '-4'],
  ['-4,5', '-4.5'],
  ['-4 M', '−4 M'],
])('writes a tint of "%s" without the apostrophe that tames formulas', async (tint, cell) => {
  const [head = '', line = ''] = await tableOf([{ camera: 'A', roll: '1', take: '1', tint }])
  // The header gives the position of the tint. Splitting at commas works because no cell before it
  // contains one.
  expect(line.split(',')[head.split(',').indexOf('Tint')]).toBe(cell)
})
