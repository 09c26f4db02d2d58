/*
 * Keeps one stored list of searches for all projects and shows the part that belongs to the
 * current one. Adding and clearing read the stored list, change it, write it back and then set the
 * state. Pins take another way: they come in as a prop, and changes are handed to the callback as
 * a whole new list, so the owner has to pass them back in.
 */
import { useCallback, useMemo, useState } from 'react'
import { getSetting, setSetting } from '@/shared/services/settings'
import { nowIso } from '@/shared/utils/plain'

export interface SearchHistoryEntry {
  query: string
  /** Milliseconds since 1970. */
  timestamp: number
  projectId: string
}

export interface PinnedSearch {
  id: string
  query: string
  label: string
  createdAt: string
}

const settingKey = 'gearSearchHistory'
const longestHistory = 10
const mostPins = 12

function readHistory(): SearchHistoryEntry[] {
  const stored = getSetting<unknown>(settingKey, [])
  // Anything but a list counts as empty, and entries without a text as query are dropped, so that
  // other code can rely on it.
  return Array.isArray(stored) ? stored.filter((entry) => typeof entry?.query === 'string') : []
}

interface SearchHistoryOptions {
  projectId: string | undefined
  pinnedSearches?: readonly PinnedSearch[]
  onUpdatePinnedSearches?: (searches: PinnedSearch[]) => void
}

/**
 * One shared list, so that the default is the same object in each render.
 */
const noPins: readonly PinnedSearch[] = []

/** What was searched before in a project's gear list on this device, and the searches that the user pinned. */
export function useCategorySearchHistory({
  projectId,
  pinnedSearches = noPins,
  onUpdatePinnedSearches,
}: SearchHistoryOptions) {
  const [all, setAll] = useState(readHistory)
  const history = useMemo(
    () => all.filter((entry) => entry.projectId === projectId).slice(0, longestHistory),
    [all, projectId],
  )

  /** Starts from what is stored: another tab may have searched since. */
  const change = useCallback((update: (entries: SearchHistoryEntry[]) => SearchHistoryEntry[]) => {
    const next = update(readHistory())
    setSetting(settingKey, next)
    setAll(next)
  }, [])

  const addToHistory = useCallback(
    (text: string) => {
      const query = text.trim()
      if (!query || !projectId) return
      // The same search in this project is taken out before it goes to the front; in another
      // project it stays. All projects together keep 10 * 5 = 50 entries, so the oldest drop out
      // whichever project they belong to.
      change((entries) =>
        [
          { query, timestamp: Date.now(), projectId },
          ...entries.filter((entry) => entry.projectId !== projectId || entry.query !== query),
        ].slice(0, longestHistory * 5),
      )
    },
    [projectId, change],
  )

  const clearHistory = useCallback(
    () => change((entries) => entries.filter((entry) => entry.projectId !== projectId)),
    [projectId, change],
  )

  // Spaces at the ends do not matter but case does: "Lens" and "lens" can both be pinned.
  const isPinned = (text: string) =>
    text.trim() !== '' && pinnedSearches.some(({ query }) => query === text.trim())

  const pinSearch = (text: string, label?: string) => {
    const query = text.trim()
    // With 12 pins a further one is ignored without a message.
    if (!query || isPinned(query) || pinnedSearches.length >= mostPins) return
    const pin = { id: `ps_${Date.now()}`, query, label: label || query, createdAt: nowIso() }
    onUpdatePinnedSearches?.([...pinnedSearches, pin])
  }

  const unpinSearch = (id: string) =>
    onUpdatePinnedSearches?.(pinnedSearches.filter((search) => search.id !== id))

  return { history, pinnedSearches, addToHistory, clearHistory, pinSearch, unpinSearch, isPinned }
}
