import { beforeEach, expect, it, vi } from 'vitest'
import { applyStateChanges, compareStates } from '@/data/persistence'

type State = { preferences: { theme: string } }
const withTheme = (theme: string): State => ({ preferences: { theme } })

/** A page that finds a theme in the database, and is gone right after the user has chosen others. */
async function visit(stored: string, ...chosen: string[]): Promise<string> {
  vi.resetModules()
  const page = await import('./leavingEdits')
  const found = applyStateChanges<State>(withTheme(stored), page.findLeavingEdits(withTheme(stored)))
  for (const theme of chosen)
    page.keepLeavingEdits(withTheme(stored), compareStates(withTheme(stored), withTheme(theme)))
  return found.preferences.theme
}

beforeEach(() => localStorage.clear())

it('brings back an edit that the database lacks, and the last one of several pages', async () => {
  await visit('light', 'dark')
  expect(await visit('light', 'pink')).toBe('dark')
  expect(await visit('light')).toBe('pink')
})

it('does not bring back an edit that was saved, once the user has undone it', async () => {
  await visit('light', 'dark')
  expect(await visit('dark', 'light')).toBe('dark')
  expect(await visit('light')).toBe('light')
})
