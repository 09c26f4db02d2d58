/*
 * Holds the chosen look as React state and carries it out to the document. Each change of the
 * shown look runs an effect that sets the root's classes and data attribute, stores the resolved
 * name and then passes the new background on to the browser, the status bar and the shell. While
 * the shown look is "system", the effect also listens to the device and repeats that pass when its
 * preference changes.
 */
import { type ReactNode, useCallback, useEffect, useMemo, useState } from 'react'
import { setShellAppearance } from '@/data/desktopShell'
import type { ThemeChoice } from '@/shared/contexts/appContexts'
import { ThemeContext } from '@/shared/contexts/ThemeContext'
import { colorToHex } from './colorToHex'
import { resolveTheme, watchDarkPreference } from './resolveTheme'
import { syncStatusBar } from './statusBar'

/** The script in the page's head reads this before the first paint. */
const paintedThemeKey = 'kvr-theme'

function applyTheme(choice: ThemeChoice): void {
  const root = document.documentElement
  const theme = resolveTheme(choice)
  const isDark = theme === 'dark'
  root.classList.toggle('dark', isDark)
  // "pink" counts as light here: the class becomes `light`, while `data-theme` still says "pink".
  root.classList.toggle('light', !isDark)
  root.dataset.theme = theme
  try {
    localStorage.setItem(paintedThemeKey, theme)
  } catch {
    // The next start then follows the device's preference until the application runs.
  }
  // Has to follow the class changes above, because the computed style reflects them at once.
  // Without the token the colours of the bars stay untouched.
  const background = getComputedStyle(root).getPropertyValue('--v2-surface-base').trim()
  if (background) {
    const meta = document.querySelector<HTMLMetaElement>('meta[name="theme-color"]')
    if (meta) meta.content = colorToHex(background) ?? background
    void syncStatusBar(background, isDark)
  }
  setShellAppearance(isDark ? 'dark' : 'light')
}

interface ThemeProviderProps {
  children: ReactNode
  initialTheme?: ThemeChoice
  onThemeChange?: (theme: ThemeChoice) => void
}

/** Puts the chosen look on the page and keeps everything around the page in step with it. */
export function ThemeProvider({ children, initialTheme = 'system', onThemeChange }: ThemeProviderProps) {
  const [theme, setThemeState] = useState(initialTheme)
  const [followed, setFollowed] = useState(initialTheme)
  // Comparing with `followed` instead of `theme` lets a choice made through `setTheme` stand until
  // the prop itself changes.
  if (initialTheme && followed !== initialTheme) {
    setFollowed(initialTheme)
    setThemeState(initialTheme)
  }

  const [isDarkened, setIsDarkened] = useState(false)
  const shown = isDarkened ? 'dark' : theme

  useEffect(() => {
    applyTheme(shown)
    return shown === 'system' ? watchDarkPreference(() => applyTheme(shown)) : undefined
  }, [shown])

  const setTheme = useCallback(
    (next: ThemeChoice) => {
      setThemeState(next)
      onThemeChange?.(next)
    },
    [onThemeChange],
  )
  const darken = useCallback(() => {
    setIsDarkened(true)
    return () => setIsDarkened(false)
  }, [])
  const value = useMemo(() => ({ theme, setTheme, darken }), [theme, setTheme, darken])
  return <ThemeContext value={value}>{children}</ThemeContext>
}
