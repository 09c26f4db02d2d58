import { useState } from 'react'
import { getSetting, setSetting } from '@/shared/services/settings'
import { nowIso } from '@/shared/utils/plain'

export interface SearchHistoryEntry {
  query: string
  /** Milliseconds since the epoch. */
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
/** Searches that are kept for a project; the device keeps five times as many. */
const mostEntries = 10
const mostPins = 10

const readAll = (): SearchHistoryEntry[] => {
  const saved = getSetting<unknown>(settingKey, [])
  return Array.isArray(saved) ? saved.filter((entry) => typeof entry?.query === 'string') : []
}

interface SearchHistoryOptions {
  projectId: string | null | undefined
  pinnedSearches?: readonly PinnedSearch[]
  onUpdatePinnedSearches?: (searches: PinnedSearch[]) => void
}

/** What was searched in a project's gear list on this device, and the searches that the caller keeps pinned. */
export function useCategorySearchHistory({
  projectId,
  pinnedSearches = [],
  onUpdatePinnedSearches,
}: SearchHistoryOptions) {
  const [all, setAll] = useState(readAll)
  const store = (entries: SearchHistoryEntry[]) => {
    setSetting(settingKey, entries)
    setAll(readAll())
  }
  const isPinned = (query: string) =>
    query.trim() !== '' && pinnedSearches.some((search) => search.query === query.trim())

  return {
    history: all.filter((entry) => entry.projectId === projectId).slice(0, mostEntries),
    pinnedSearches,
    addToHistory(text: string) {
      const query = text.trim()
      if (!query || !projectId) return
      const others = readAll().filter((entry) => entry.projectId !== projectId || entry.query !== query)
      store([{ query, timestamp: Date.now(), projectId }, ...others].slice(0, mostEntries * 5))
    },
    clearHistory: () => store(readAll().filter((entry) => entry.projectId !== projectId)),
    pinSearch(text: string, label?: string) {
      const query = text.trim()
      if (!query || isPinned(query) || pinnedSearches.length >= mostPins) return
      onUpdatePinnedSearches?.([
        ...pinnedSearches,
        { id: `ps_${Date.now()}`, query, label: label || query, createdAt: nowIso() },
      ])
    },
    unpinSearch: (id: string) =>
      onUpdatePinnedSearches?.(pinnedSearches.filter((search) => search.id !== id)),
    isPinned,
  }
}
