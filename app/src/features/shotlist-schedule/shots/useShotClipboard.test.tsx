import { act, renderHook } from '@testing-library/react'
import type { ReactNode } from 'react'
import { expect, it } from 'vitest'
import { getScenes, getShots } from '@/core/preproduction'
import { findProject } from '@/core/projects'
import { replaceAppState } from '@/core/state'
import { createEmptyState } from '@/data/createEmptyState'
import { groupShots } from './shotGroups'
import { ShotListContext, useShotListValue } from './shotList'
import { useShotActions } from './useShotActions'
import { useShotClipboard } from './useShotClipboard'

const projectId = 'night'

const List = ({ children }: { children: ReactNode }) => (
  <ShotListContext value={useShotListValue(projectId)}>{children}</ShotListContext>
)

function usePlace() {
  const scenes = getScenes(projectId)
  const groups = groupShots({ projectId, scenes, shown: scenes, shots: getShots(projectId), isWhole: true })
  return useShotClipboard(
    projectId,
    groups,
    (id) => [id],
    useShotActions(projectId),
    () => {},
  )
}

it.each([
  ['of one scene where the keys are', 'Shot\tText\n3\tRain\n4A\tTin', ['7 3 Rain', '7 4A Tin']],
  ['of several scenes into these', 'Scene\tShot\tText\n12\t3\tRain\n14\t7\tHand', ['12 3 Rain', '14 7 Hand']],
])('puts a director’s list %s, with their own numbers', (_case, text, expected) => {
  const scenes = [{ id: 'bar', project_id: projectId, scene_number: '7', heading: 'BAR', sort_index: 'a1' }]
  const projects = [{ id: projectId, name: 'Night', categories: [], temporaryGear: [] }]
  replaceAppState({ ...createEmptyState(), projects, scenes } as never)
  renderHook(usePlace, { wrapper: List })
  document.body.innerHTML = '<div class="shot-grid"><div data-row-id="add bar" tabindex="0"></div></div>'
  document.querySelector<HTMLElement>('[data-row-id]')?.focus()
  const paste = Object.assign(new Event('paste'), { clipboardData: { getData: () => text } })
  act(() => void document.dispatchEvent(paste))
  const [column] = findProject(projectId)?.shotList?.columns ?? []
  const sceneOf = (id: string | null | undefined) => getScenes(projectId).find((scene) => scene.id === id)
  const found = getShots(projectId).map(({ scene_id, custom_fields, action_description }) =>
    [sceneOf(scene_id)?.scene_number, custom_fields?.[column?.id ?? ''], action_description].join(' '),
  )
  expect(found).toEqual(expected)
})
