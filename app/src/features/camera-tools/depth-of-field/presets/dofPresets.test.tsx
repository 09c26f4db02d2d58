import { beforeEach, expect, it } from 'vitest'
import { getSingle, updateSingle } from '@/core/records'
import { dofPresets } from '@/data/records/dofPresets'
import { readDofSetup } from '../dofSetup'
import { loadDofPresets, saveDofPresets } from './dofPresetStore'
import { exportedPresets, readPresetFile, savePreset } from './useDofPresets'

const olderKey = 'dof-simulator-presets'
beforeEach(() => {
  localStorage.clear()
  updateSingle(dofPresets, () => ({}))
})

it('takes over presets of older versions once, with ids that every device gives them', () => {
  localStorage.setItem(olderKey, JSON.stringify([{ name: 'Interview', focalLength: 85 }]))
  expect(loadDofPresets()).toEqual([{ id: 'Interview', name: 'Interview', focalLength: 85 }])
  expect(localStorage.getItem(olderKey)).toBeNull()

  // An empty list is one too: nothing older comes back.
  saveDofPresets(() => [])
  localStorage.setItem(olderKey, '[{"name":"Old"}]')
  expect(loadDofPresets()).toEqual([])
})

it('leaves an older list that it cannot read where it is', () => {
  localStorage.setItem(olderKey, '[{"name":')
  expect(loadDofPresets()).toEqual([])
  expect(localStorage.getItem(olderKey)).toBe('[{"name":')
})

it('adds to what is there by now, and replaces a preset of the same name', () => {
  const wide = readDofSetup({ focalLength: 24 })
  savePreset('Wide', wide)
  savePreset('Tight ', readDofSetup({ focalLength: 100 }))
  savePreset('wide', { ...wide, aperture: 8 })
  const presets = getSingle(dofPresets).presets ?? []
  expect(presets.map(({ name, focalLength, aperture }) => [name, focalLength, aperture])).toEqual([
    ['Wide', 24, 8],
    ['Tight', 100, 2.8],
  ])
  expect(readPresetFile(exportedPresets(presets))).toEqual(presets)
  expect(readPresetFile('[{"name":"A","focalLength":"<b>"}]')).toMatchObject([{ name: 'A', focalLength: 50 }])
  for (const text of ['', '{}', '[]', '"x"', '[{"focalLength":50}]'])
    expect(readPresetFile(text), text).toBeNull()
})
