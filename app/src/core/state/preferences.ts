import { applyCameraColors } from '@/shared/utils/cameraColors'
import { setUserCurrency } from '@/shared/utils/currency'
import type { OpenRecord } from '@/types'
import { appStore, getAppState, useAppState, writeAppState } from './appStore'

// Amounts are formatted, and tapes painted, in places that know no state.
appStore.subscribe(({ state: { preferences } }, { state: previous }) => {
  setUserCurrency(preferences.currency)
  if (preferences.cameraColors !== previous.preferences.cameraColors)
    applyCameraColors(preferences.cameraColors)
})

/** What the user prefers, kept with the data and synced once per user. */
export function setPreferences(update: OpenRecord | ((preferences: OpenRecord) => OpenRecord)): void {
  writeAppState((state) => {
    const preferences =
      typeof update === 'function' ? update(state.preferences) : { ...state.preferences, ...update }
    return preferences === state.preferences ? state : { ...state, preferences }
  }, [])
}

export const getPreference = <T>(key: string, fallback: T): T =>
  (getAppState().preferences[key] as T | undefined) ?? fallback

export const usePreference = <T>(key: string, fallback: T): T =>
  useAppState((state) => (state.preferences[key] as T | undefined) ?? fallback)
