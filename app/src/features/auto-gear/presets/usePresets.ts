import { useEffect } from 'react'
import { useStore } from 'zustand'
import { type AutoGearPreset, presets } from '@/data/auto-gear/services/presetStore'

/** The user's saved sets of rules. */
export function usePresets(): readonly AutoGearPreset[] {
  useEffect(() => void presets.ensureLoaded(), [])
  return useStore(presets.store, ({ value }) => value)
}
