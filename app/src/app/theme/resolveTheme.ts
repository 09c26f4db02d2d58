/*
 * Turns a choice into the theme to show: "system" asks the device through a media query, the other
 * choices stand for themselves. The watcher uses the same query, so a listener that resolves again
 * gets the new answer.
 */
import type { ThemeChoice, ThemeName } from '@/shared/contexts/appContexts'

const darkPreference = '(prefers-color-scheme: dark)'

export const prefersDark = (): boolean => window.matchMedia?.(darkPreference).matches === true

export const resolveTheme = (choice: ThemeChoice): ThemeName => {
  if (choice === 'system') return prefersDark() ? 'dark' : 'light'
  return choice
}

export const isThemeChoice = (value: unknown): value is ThemeChoice =>
  value === 'light' || value === 'dark' || value === 'pink' || value === 'system'

/** Calls back whenever the device switches between light and dark. */
export function watchDarkPreference(listener: () => void): () => void {
  const list = window.matchMedia?.(darkPreference)
  // Without `matchMedia` there is nothing to watch, and `prefersDark` answers false, so "system"
  // means light.
  if (!list) return () => {}
  if (typeof list.addEventListener !== 'function') {
    list.addListener(listener) // Browsers from before 2020 know only this one.
    return () => list.removeListener(listener)
  }
  list.addEventListener('change', listener)
  return () => list.removeEventListener('change', listener)
}
