import { renderHook } from '@testing-library/react'
import type { ReactNode } from 'react'
import { expect, it, vi } from 'vitest'
import { replaceAppState } from '@/core/state'
import { createEmptyState } from '@/data/createEmptyState'
import { exportFile } from '@/shared/hooks/documents/exportFile'
import { ShotListContext, useShotListValue } from './shotList'
import { useShotTable } from './useShotTable'

vi.mock('@/shared/hooks/documents/exportFile', () => ({ exportFile: vi.fn() }))

const project_id = 'night'

const List = ({ children }: { children: ReactNode }) => (
  <ShotListContext value={useShotListValue(project_id)}>{children}</ShotListContext>
)

it('writes the shots of a table scene by scene, as the list shows them', async () => {
  const episodes = [1, 2].map((number) => ({ id: `${number}`, project_id, number, name: '' }))
  // The scripts of two episodes begin with the same keys.
  const scenes = ['2', '1'].map((episode_id) => ({
    id: `bar ${episode_id}`,
    project_id,
    episode_id,
    scene_number: '1',
    heading: `BAR ${episode_id}`,
    sort_index: 'a1',
  }))
  const shots = ['a1', 'a2'].flatMap((sort_index) =>
    scenes.map(({ id }) => ({ id: `${id} ${sort_index}`, project_id, scene_id: id, sort_index })),
  )
  replaceAppState({ ...createEmptyState(), episodes, scenes, shots } as never)
  const { result } = renderHook(() => useShotTable(project_id), { wrapper: List })
  await result.current.saveTable()
  const [file] = vi.mocked(exportFile).mock.lastCall ?? []
  expect((await (file as Blob).text()).match(/BAR \d/g)).toEqual(['BAR 1', 'BAR 1', 'BAR 2', 'BAR 2'])
})
