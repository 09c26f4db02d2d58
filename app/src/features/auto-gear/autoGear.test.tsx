/*
 * Checks three parts of the feature through what callers see of them: the search over rules, the
 * hook that reports outdated rules, and the undo of applied gear. The search is called as a plain
 * function, while the other two run as hooks under `renderHook`. The last test works on the real
 * project store and toast store, so its steps depend on each other: create, open, apply, leave,
 * undo.
 */
import { act, renderHook } from '@testing-library/react'
import type { ReactNode } from 'react'
import { expect, it, vi } from 'vitest'
import { createProject, findProject, openHistory } from '@/core/projects'
import { getFactoryRules, normalizeRules } from '@/data/auto-gear'
import { type AuthSlice, appContexts, type DevicesSlice } from '@/shared/contexts/appContexts'
import { toastStore } from '@/shared/services/showToast'
import type { Project } from '@/types'
import { useApplyGear } from './generate/useApplyGear'
import { searchRules } from './rules/useRuleSearch'
import { useAutoGearStaleRules } from './useAutoGearStaleRules'

it('finds rules in which every word occurs, the best first', () => {
  const rules = normalizeRules([
    { id: 'value', name: 'Tent', triggers: [{ type: 'scenario', values: ['Rain'] }] },
    { id: 'other', name: 'Sun', triggers: [{ type: 'always' }] },
    { id: 'name', name: 'Rain', items: [{ name: 'Tent' }] },
  ])
  // Reduces the result to ids, so that one comparison covers both which rules are found and their
  // order.
  const found = (query: string) => searchRules(rules, query).map(({ id }) => id)
  // The two words may come from different places of a rule: 'value' has Tent as its name and Rain
  // in its trigger, 'name' has Rain as its name and Tent among its items. Neither occurs in
  // 'other'.
  expect(found('rain tent')).toEqual(['value', 'name'])
  // One word without a match is enough to drop a rule, and a blank query below keeps all three in
  // their given order.
  expect(found('rain zebra')).toEqual([])
  expect(found(' ')).toEqual(['value', 'other', 'name'])
})

it('tells which rules a change of the project concerns, and when the shared rules changed', () => {
  // `other: 1` stands for metadata that the hook does not own. It has to survive when the hook
  // writes its hash.
  const project = (cameraPackage: object, hash?: string): Project => ({
    id: 'p',
    name: '',
    categories: [],
    temporaryGear: [],
    settings: { cameraPackages: [{ id: 'a', camera: 'Body', ...cameraPackage }] },
    autoGearMeta: { other: 1, lastSeenGlobalRulesHash: hash },
  })
  const onUpdateProject = vi.fn()
  const options = {
    onUpdateProject,
    deviceCatalog: {},
    effectiveRules: getFactoryRules(),
    currentGlobalHash: 'new',
  }
  // The first render is the baseline. The project has no stored hash yet, and that alone does not
  // count as a change of the shared rules.
  const { result, rerender } = renderHook(useAutoGearStaleRules, {
    initialProps: { ...options, activeProject: project({}) },
  })
  expect(result.current).toMatchObject({ staleRuleIds: [], hasGlobalChanges: false })

  // The same hook instance now sees a project with a card medium, which concerns the reader rule,
  // and the stored hash 'old' against the current 'new'.
  rerender({ ...options, activeProject: project({ storageMedia: [{ mediaType: 'SD' }] }, 'old') })
  expect(result.current).toMatchObject({
    staleRuleIds: ['factory-suggestMediaReaders'],
    hasGlobalChanges: true,
  })
  act(() => {
    result.current.dismissStaleWarning()
    result.current.dismissGlobalChanges()
  })
  expect(result.current.staleRuleIds).toEqual([])
  // The hook hands over an update function, not a finished project, so the test calls it with a
  // project and looks at what comes back.
  expect(onUpdateProject.mock.calls[0]?.[0](project({}, 'old')).autoGearMeta).toEqual({
    other: 1,
    lastSeenGlobalRulesHash: 'new',
  })
})

it('takes generated gear back also for who has left the project meanwhile', () => {
  const wrapper = ({ children }: { children: ReactNode }) => (
    <appContexts.auth value={{ auth: { user: null } } as AuthSlice}>
      <appContexts.devices value={{ stockDeviceLibrary: [] } as unknown as DevicesSlice}>
        {children}
      </appContexts.devices>
    </appContexts.auth>
  )
  const { id } = createProject({ name: 'Nordlicht' })
  openHistory(id)
  const { result } = renderHook(() => useApplyGear(id), { wrapper })
  const row = {
    key: 'a',
    name: 'Umbrella',
    quantity: 2,
    category: 'Rigging',
    notes: [],
    slots: [],
    replaces: [],
    ruleId: 'r',
  }
  act(() => result.current([], { rows: [row], surplus: [], reworded: [], removedIds: new Set() }))
  expect(findProject(id)?.categories).toMatchObject([{ items: [{ name: 'Umbrella', quantity: 2 }] }])
  // Closes the history before the undo is pressed. The toast outlives the page, so its action must
  // still reach the project by id.
  openHistory(null)
  act(() => toastStore.getState().at(-1)?.action?.onClick())
  expect(findProject(id)?.categories).toEqual([])
})
