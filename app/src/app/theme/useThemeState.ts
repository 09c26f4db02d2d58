import { useCallback, useEffect, useEffectEvent, useState } from 'react'
import type { ThemeChoice } from '@/shared/contexts/appContexts'
import { keyValueStore } from '@/shared/services/keyValueStore'
import { getSetting, setSetting } from '@/shared/services/settings'
import { isThemeChoice, prefersDark, resolveTheme, watchDarkPreference } from './resolveTheme'

export const mirroredKeys = {
  theme: 'rigsheet-theme',
  isManual: 'rigsheet-theme-manual',
  sidebar: 'sidebarCollapsed',
} as const

function readLegacy(key: string): string | null {
  try {
    return localStorage.getItem(key)
  } catch {
    return null
  }
}

function readTheme(): ThemeChoice {
  const stored = getSetting<unknown>('theme', null) ?? readLegacy(mirroredKeys.theme)
  return isThemeChoice(stored) ? stored : 'system'
}

function readIsManual(): boolean {
  const stored = getSetting<unknown>('themeManuallySet', null) ?? readLegacy(mirroredKeys.isManual)
  return stored === true || stored === 'true'
}

/** Remembers a choice that the user made, here and in the store that outlives local storage. */
function rememberTheme(theme: ThemeChoice): void {
  setSetting('theme', theme)
  setSetting('themeManuallySet', true)
  Promise.all([
    keyValueStore.setItem(mirroredKeys.theme, theme),
    keyValueStore.setItem(mirroredKeys.isManual, 'true'),
  ]).catch(() => {}) // The copy in local storage is enough for the next start.
}

/** The chosen look. Until the user chooses one, it follows the device. */
export function useThemeState() {
  const [theme, setTheme] = useState(readTheme)
  const [themeManuallySet, setThemeManuallySet] = useState(readIsManual)

  useEffect(() => {
    document.documentElement.dataset.theme = resolveTheme(theme)
  }, [theme])

  const followDevice = useEffectEvent(() => {
    // The choice "system" follows by itself. Named by what it shows now, it would darken other
    // devices, too.
    if (theme === 'system') return
    // The setting may be lost while the other store still knows of the choice; another tab may have made it.
    if (!themeManuallySet && !readIsManual()) setTheme(prefersDark() ? 'dark' : 'light')
  })
  useEffect(() => watchDarkPreference(() => followDevice()), [])

  const chooseTheme = useCallback((next: ThemeChoice) => {
    setTheme(next)
    setThemeManuallySet(true)
    rememberTheme(next)
  }, [])

  return { theme, setTheme, themeManuallySet, setThemeManuallySet, chooseTheme }
}
