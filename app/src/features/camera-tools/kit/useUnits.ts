import { useStore } from 'zustand'
import { createStore } from 'zustand/vanilla'
import { useUserUnits } from '@/core/state'
import type { LengthUnits } from '@/data/camera-optics'
import { getSetting, setSetting } from '@/shared/services/settings'
import { storageNames } from '@/shared/services/storageNames'
import { readUnits } from '@/shared/utils/units'

const key = 'cameraTools.units'
/** Null until somebody chooses here: then the units of the settings count. */
const read = (): LengthUnits | null => {
  const chosen = getSetting<unknown>(key, null)
  return chosen ? readUnits(chosen) : null
}
const store = createStore<{ units: LengthUnits | null }>(() => ({ units: read() }))
// Outside the hook: after each render that brings another function React starts a task of its own.
const unitsOf = ({ units }: { units: LengthUnits | null }) => units

if (typeof window !== 'undefined') {
  window.addEventListener('storage', (event) => {
    if (event.key === storageNames.localPrefix + key) store.setState({ units: read() })
  })
}

export function setUnits(units: LengthUnits): void {
  setSetting(key, units)
  store.setState({ units })
}

/** Metres, or feet with inches: one choice for all camera tools. */
export function useUnits(): LengthUnits {
  const usual = useUserUnits()
  return useStore(store, unitsOf) ?? usual
}
