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

/** Keeps a page that is read in the dark, and the frame around it, dark as long as it is open. */
export function useDarkPage(): void {
  const { darken } = useTheme()
  useEffect(darken, [darken])
}
