import { useEffect, useMemo } from 'react'
import { useSingle } from '@/core/records'
import { type DofPreset, dofPresets, readDofPresets } from '@/data/records/dofPresets'
import { compareNames } from '@/shared/utils/compareNames'
import { generateId } from '@/shared/utils/generateId'
import { isRecord } from '@/shared/utils/plain'
import { isSameName } from '@/shared/utils/shape'
import { type DofSetup, readDofSetup } from '../dofSetup'
import { loadDofPresets, saveDofPresets } from './dofPresetStore'

/** A preset of that name takes the new setup. */
export const savePreset = (name: string, setup: DofSetup): void =>
  saveDofPresets((presets) => {
    const values = readDofSetup({ ...setup })
    return presets.some((preset) => isSameName(preset.name, name))
      ? presets.map((preset) => (isSameName(preset.name, name) ? { ...preset, ...values } : preset))
      : [...presets, { ...values, id: generateId(), name: name.trim() }]
  })

export const renamePreset = (id: string, name: string): void =>
  saveDofPresets((presets) => presets.map((preset) => (preset.id === id ? { ...preset, name } : preset)))

export const removePreset = (id: string): void =>
  saveDofPresets((presets) => presets.filter((preset) => preset.id !== id))

export const addPresets = (added: readonly DofPreset[]): void =>
  saveDofPresets((presets) => [
    ...presets.filter(({ id }) => !added.some((preset) => preset.id === id)),
    ...added,
  ])

/** What `exportedPresets` wrote, or somebody else; null for a file without presets. */
export function readPresetFile(text: string): DofPreset[] | null {
  let stored: unknown
  try {
    stored = JSON.parse(text)
  } catch {
    return null
  }
  const presets = readDofPresets(isRecord(stored) ? stored.dofPresets : stored)
    .filter(({ name }) => name.trim())
    .map(({ id, name, ...values }) => ({ ...readDofSetup(values), id, name: name.slice(0, 200) }))
  return presets.length ? presets : null
}

export const exportedPresets = (presets: readonly DofPreset[]): string =>
  JSON.stringify({ dofPresets: presets }, null, 2)

/** All presets by their names. */
export function useDofPresets(): readonly DofPreset[] {
  const { presets } = useSingle(dofPresets)
  useEffect(() => {
    loadDofPresets()
  }, [])
  return useMemo(() => [...(presets ?? [])].sort((a, b) => compareNames(a.name, b.name)), [presets])
}
