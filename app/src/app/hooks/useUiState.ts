/*
 * Collects theme, sidebar, preferences and a few refs into one object for the interface.
 * Preferences are read from and written to the app state, the sidebar is kept in the settings with
 * a copy in the key-value store, and the status text lives only in this hook. What is passed on at
 * the end has to keep its identity between renders, or the readers render each time.
 */
import { useCallback, useRef, useState } from 'react'
import { setPreferences, useAppState, usePreference } from '@/core/state'
import type { Preferences } from '@/data/records/preferences'
import type { UiSlice } from '@/shared/contexts/appContexts'
import { keyValueStore } from '@/shared/services/keyValueStore'
import { getSetting, setSetting } from '@/shared/services/settings'
import { storageService } from '../boot/loadAppState'
import { useThemeHydration } from '../theme/useThemeHydration'
import { mirroredKeys, useThemeState } from '../theme/useThemeState'
import { useUiViewModel } from './viewModels'

const hardRefresh = async () => (await import('../updates/staleBundleGuard')).hardRefresh()

/** A preference with its setter, kept with the data. */
function usePreferencePair<T>(key: keyof Preferences, fallback: T): [T, (value: T) => void] {
  // `T` comes from the fallback or from the caller and is not checked against the type that
  // `Preferences` gives this key, so the two must be kept in step by hand.
  const value = usePreference<T>(key, fallback)
  // Depends on the key alone, so the setter stays the same function when the value changes.
  const setValue = useCallback((next: T) => setPreferences({ [key]: next }), [key])
  return [value, setValue]
}

function useSidebarCollapsed() {
  // Given as a function, so the setting is read once on mounting and not at each render. `null`
  // means that no choice was saved.
  const [isCollapsed, setIsCollapsed] = useState(() => getSetting<boolean | null>(mirroredKeys.sidebar, null))
  const collapse = useCallback((next: boolean) => {
    setIsCollapsed(next)
    setSetting(mirroredKeys.sidebar, next)
    // Only other windows and workers miss this copy: the setting itself is kept.
    keyValueStore.setItem(mirroredKeys.sidebar, String(next)).catch(() => {})
  }, [])
  // Two setters with different reach: `setIsCollapsed` changes only what is shown, `collapse`
  // saves the choice as well.
  return { isCollapsed, setIsCollapsed, collapse }
}

/** Look, preferences and the like, for `useUiContext`. */
export function useUiState(isHydrated: boolean): UiSlice {
  const { theme, setTheme, setThemeManuallySet, chooseTheme } = useThemeState()
  const { isCollapsed, setIsCollapsed, collapse } = useSidebarCollapsed()
  // Gets the setter that does not save, so a value that hydration puts in is not written back as
  // if somebody had just chosen it.
  useThemeHydration({ setTheme, setThemeManuallySet, setSidebarCollapsed: setIsCollapsed })

  const [status, setStatus] = useState('')
  const storageRef = useRef<unknown>(storageService)
  const fileInputRef = useRef<HTMLInputElement>(null)
  // Reads the whole object, so this hook also renders when a preference changes that has no pair
  // below.
  const preferences = useAppState((state) => state.preferences)
  const [showAutoBackups, setShowAutoBackups] = usePreferencePair('showAutoBackups', false)
  // 168 hours are 7 days.
  const [autoBackupRetentionHours, setAutoBackupRetentionHours] = usePreferencePair(
    'autoBackupRetentionHours',
    168,
  )
  const [undoToastEnabled, setUndoToastEnabled] = usePreferencePair('undoToastEnabled', true)
  const [undoToastDurationMs, setUndoToastDurationMs] = usePreferencePair('undoToastDurationMs', 4000)
  const [calendarRegion, setCalendarRegion] = usePreferencePair('calendarRegion', '')
  // The type is spelled out because a fallback of `null` alone would make `T` just `null`, and the
  // setter would then accept no text.
  const [savedSignature, setSavedSignature] = usePreferencePair<string | null>('savedSignature', null)

  // The fields are compared one by one, so a function written inline here would make a new object
  // at each render. `storageApi` may be new each time, since it is taken apart before the
  // comparison.
  return useUiViewModel({
    status,
    setStatus,
    theme,
    setTheme: chooseTheme,
    storageRef,
    showAutoBackups,
    setShowAutoBackups,
    autoBackupRetentionHours,
    setAutoBackupRetentionHours,
    undoToastEnabled,
    setUndoToastEnabled,
    undoToastDurationMs,
    setUndoToastDurationMs,
    calendarRegion,
    setCalendarRegion,
    savedSignature,
    setSavedSignature,
    preferences,
    setPreferences,
    handleHardRefresh: hardRefresh,
    fileInputRef,
    storageApi: { sidebarCollapsed: isCollapsed, setSidebarCollapsed: collapse },
    isHydrated,
  })
}
