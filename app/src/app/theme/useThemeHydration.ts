/*
 * Reads three remembered values from the key-value store once after mounting and hands each to its
 * setter. They arrive one after the other, and unmounting ends the run before the next is handed
 * over.
 */
import { useEffect, useEffectEvent } from 'react'
import type { ThemeChoice } from '@/shared/contexts/appContexts'
import { keyValueStore } from '@/shared/services/keyValueStore'
import { isThemeChoice } from './resolveTheme'
import { mirroredKeys } from './useThemeState'

interface Setters {
  setTheme: (theme: ThemeChoice) => void
  setSidebarCollapsed: (isCollapsed: boolean) => void
  setThemeManuallySet: (isManual: boolean) => void
}

/** Takes over what the asynchronous store remembers, which may outlive a cleared local storage. */
export function useThemeHydration(setters: Setters): void {
  // An effect event sees the setters of the latest render, so the effect below needs no
  // dependencies and doesn't read again when they change.
  const take = useEffectEvent((name: keyof typeof mirroredKeys, text: string) => {
    if (name === 'theme' && isThemeChoice(text)) setters.setTheme(text)
    if (name === 'sidebar') setters.setSidebarCollapsed(text === 'true')
    if (name === 'isManual') setters.setThemeManuallySet(text === 'true')
  })

  useEffect(() => {
    let isGone = false
    const hydrate = async () => {
      for (const name of ['theme', 'sidebar', 'isManual'] as const) {
        const text = await keyValueStore.getItem(mirroredKeys[name])
        if (isGone) return
        // A missing value leaves the state alone, whereas the text "false" is not empty and does
        // get through.
        if (text) take(name, text)
      }
    }
    hydrate().catch(() => {}) // The theme from local storage stays.
    return () => {
      isGone = true
    }
  }, [])
}
