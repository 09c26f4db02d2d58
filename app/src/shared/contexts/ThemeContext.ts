import { createContext, useContext, useEffect } from 'react'
import type { ThemeChoice } from './appContexts'

export interface ThemeContextValue {
  theme: ThemeChoice
  setTheme: (theme: ThemeChoice) => void
  /** Keeps everything dark, whatever was chosen, until the answer is called. */
  darken: () => () => void
}

export const ThemeContext = createContext<ThemeContextValue | null>(null)

/** The look that is shown, and how to choose another. */
export function useTheme(): ThemeContextValue {
  const value = useContext(ThemeContext)
  if (!value) throw new Error('useTheme must be used within a ThemeProvider')
  return value
}

/** For pages that are read in the dark: they and their frame are dark as long as they are open. */
export function useDarkPage(): void {
  const { darken } = useTheme()
  useEffect(darken, [darken])
}
