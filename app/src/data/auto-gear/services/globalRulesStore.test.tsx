/*
 * Runs the stores for rules, category order and presets against the real setting storage, mostly
 * for what happens when edits and loads overlap.
 */
import { expect, it, vi } from 'vitest'
import { getAppSetting, putAppSetting } from '@/data/storage'
import { getFactoryRules } from '../autoGearDefaults'
import { categoryOrder, normalizeCategoryOrder } from './autoGearCategoryOrder'
import { computeGlobalRulesHash, globalRules, writeGlobalRules } from './globalRulesStore'
import { createPreset, deletePreset, presets } from './presetStore'

it('keeps rules for the user, and an edit over a slower load', async () => {
  expect(globalRules.get()).toEqual(getFactoryRules())
  await putAppSetting('autoGearGlobalRules', [{ id: 'saved', name: 'Saved' }])
  // Not awaited yet, so that the write below comes while the load is under way. The load must then
  // answer the edit, not the saved rule.
  const loading = globalRules.hydrate()
  expect(writeGlobalRules([{ id: 'new' }])).toEqual({ ok: true, error: null })
  expect((await loading).map(({ id }) => id)).toEqual(['new'])
  await vi.waitFor(async () =>
    expect(await getAppSetting('autoGearGlobalRules')).toMatchObject([{ id: 'new' }]),
  )
  const [a, b] = getFactoryRules()
  // Order matters to the hash, since it is part of what the rules mean.
  expect(computeGlobalRulesHash([a, b])).not.toBe(computeGlobalRulesHash([b, a]))
  // The server answers the same rules with their fields in another order.
  const sorted = Object.fromEntries(Object.entries(a ?? {}).sort())
  expect(computeGlobalRulesHash([sorted, b])).toBe(computeGlobalRulesHash([a, b]))
})

it('takes over the order of an older version, and completes it', async () => {
  localStorage.setItem('kvr:autoGearCategoryOrder', JSON.stringify(['Media', 'Mine']))
  const order = await categoryOrder.hydrate()
  // Only the relative order is compared, because standard categories may be put in between.
  expect(order.filter((name) => ['Media', 'Mine'].includes(name))).toEqual(['Media', 'Mine'])
  expect(order).toHaveLength(18)
  expect(await getAppSetting('autoGearCategoryOrder')).toEqual(order)
  expect(localStorage.getItem('kvr:autoGearCategoryOrder')).toBeNull()
  // A blank and a number leave no name, so nothing is completed.
  expect(normalizeCategoryOrder([' ', 3])).toEqual([])
})

it('adds a preset to those that are still to be loaded', async () => {
  await putAppSetting('autoGearPresets', [{ id: 'saved', name: 'Saved', rules: [] }])
  createPreset(' ', [])
  // The new preset was made before the saved one was loaded, yet comes after it.
  await vi.waitFor(() => expect(presets.get()).toMatchObject([{ id: 'saved' }, { name: 'Untitled Preset' }]))
  // The second call runs the answered undo, which puts the preset back in its old place.
  deletePreset('saved')()
  expect(presets.get().map(({ name }) => name)).toEqual(['Saved', 'Untitled Preset'])
})
