import { act, renderHook } from '@testing-library/react'
import type { ReactNode } from 'react'
import { expect, it, vi } from 'vitest'
import { getEpisodes, getScenes, getShots } from '@/core/preproduction'
import { replaceAppState } from '@/core/state'
import { createEmptyState } from '@/data/createEmptyState'
import { isInEpisode } from '@/data/preproduction'
import { readShotTable } from '@/data/preproduction/shots/shotTable'
import { exportFile } from '@/shared/hooks/documents/exportFile'
import { ShotListContext, useShotListValue } from './shotList'
import { useShotTable, useTableFile } from './useShotTable'

vi.mock('@/shared/hooks/documents/exportFile', () => ({ exportFile: vi.fn() }))

const project_id = 'night'

const List = ({ children }: { children: ReactNode }) => (
  <ShotListContext value={useShotListValue(project_id)}>{children}</ShotListContext>
)

it('writes the shots of a series scene by scene, as the list shows them, and reads them back into their episodes', async () => {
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
    scenes.map(({ id }) => ({
      id: `${id} ${sort_index}`,
      project_id,
      scene_id: id,
      shot_number: '',
      sort_index,
    })),
  )
  replaceAppState({ ...createEmptyState(), episodes, scenes, shots } as never)
  const { result } = renderHook(() => useShotTable(project_id), { wrapper: List })
  await result.current.saveTable()
  const [file] = vi.mocked(exportFile).mock.lastCall ?? []
  const text = await (file as Blob).text()
  expect(text.match(/BAR \d/g)).toEqual(['BAR 1', 'BAR 1', 'BAR 2', 'BAR 2'])

  const shotsOf = () =>
    getScenes(project_id).map((scene) => [
      getEpisodes(project_id).find((episode) => isInEpisode(scene, episode))?.number,
      scene.heading,
      getShots(project_id).filter((shot) => shot.scene_id === scene.id).length,
    ])
  act(() => result.current.add(readShotTable(text), []))
  expect(shotsOf()).toEqual([
    [1, 'BAR 1', 4],
    [2, 'BAR 2', 4],
  ])
  act(() => replaceAppState(createEmptyState()))
  act(() => result.current.add(readShotTable(text), []))
  expect(shotsOf()).toEqual([
    [1, 'BAR 1', 2],
    [2, 'BAR 2', 2],
  ])
})

it.each([
  ['3/5', '5'],
  ['S1E3/5', '5'],
  ['5', '3/5'],
])('finds scene %s of the script where a table calls it %s', (scene_number, called) => {
  const episodes = [1, 3].map((number) => ({ id: `${number}`, project_id, number, name: '' }))
  const scenes = [{ id: 'bar', project_id, episode_id: '3', scene_number, heading: 'BAR' }]
  replaceAppState({ ...createEmptyState(), episodes, scenes } as never)
  const { result } = renderHook(() => useShotTable(project_id), { wrapper: List })
  const episode = called.includes('/') ? '' : '3'
  act(() => result.current.add(readShotTable(`Episode,Scene,Text\n${episode},${called},Rain`), []))
  expect(getScenes(project_id)).toHaveLength(1)
  expect(getShots(project_id)[0]?.scene_id).toBe('bar')
})

it.each(['12.2', '5/2'])('adds scene %s of a table, and leaves its shots out of scene 2', (called) => {
  const episodes = [{ id: '3', project_id, number: 3, name: '' }]
  const scenes = [{ id: 'bar', project_id, episode_id: '3', scene_number: '2', heading: 'BAR' }]
  replaceAppState({ ...createEmptyState(), episodes, scenes } as never)
  const { result } = renderHook(() => useShotTable(project_id), { wrapper: List })
  act(() => result.current.add(readShotTable(`Episode,Scene,Text\n3,${called},Rain`), []))
  expect(getScenes(project_id).map(({ scene_number }) => scene_number)).toContain(called)
  expect(getShots(project_id)[0]?.scene_id).not.toBe('bar')
})

it.each([
  { has: 'letters', format: 'alphabetic', scheduled: null, numbers: ['C', 'D'], ownColumns: [] },
  { has: 'letters', format: 'alphabetic', scheduled: null, numbers: ['3', '4'], ownColumns: ['Shot'] },
  { has: 'fixed numbers', format: 'numeric', scheduled: 1, numbers: ['6', '7'], ownColumns: [] },
  { has: 'fixed numbers', format: 'numeric', scheduled: 1, numbers: ['3', '4'], ownColumns: ['Shot'] },
])('offers $numbers of a table as $ownColumns where the scene has $has', async (given) => {
  const scenes = [{ id: 'bar', project_id, scene_number: '1', heading: 'BAR' }]
  const shots = ['2', '5'].map((number) => ({
    id: number,
    project_id,
    scene_id: 'bar',
    shot_number: number,
    shoot_day: given.scheduled,
    sort_index: `a${number}`,
  }))
  const projects = [{ id: project_id, name: 'Night', settings: { shotNumberFormat: given.format } }]
  replaceAppState({ ...createEmptyState(), projects, scenes, shots } as never)
  const { result } = renderHook(() => useTableFile(useShotTable(project_id).read), {
    wrapper: List,
  })
  const rows = given.numbers.map((number) => `1;${number};Rain`)
  await act(() => result.current.read(new File([['Scene;Shot;Text', ...rows].join('\n')], 'shots.csv')))
  expect(result.current.table?.ownColumns).toEqual(given.ownColumns)
})
