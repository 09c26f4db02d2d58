import { useStore } from 'zustand'
import { createStore } from 'zustand/vanilla'
import type { LengthUnits } from '@/data/camera-optics'
import { getSetting, setSetting } from '@/shared/services/settings'
import { storageNames } from '@/shared/services/storageNames'

const key = 'cameraTools.units'
const read = (): LengthUnits => (getSetting<unknown>(key, null) === 'imperial' ? 'imperial' : 'metric')
const store = createStore<{ units: LengthUnits }>(() => ({ units: read() }))
// Outside the hook: after each render that brings another function React starts a task of its own.
const unitsOf = ({ units }: { units: LengthUnits }) => units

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
export const useUnits = (): LengthUnits => useStore(store, unitsOf)
