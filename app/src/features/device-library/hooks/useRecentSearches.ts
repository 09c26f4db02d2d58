/*
 * Keeps a short list of search texts in the settings and mirrors it in React state, so that a
 * change is both stored and rendered.
 */
import { useCallback, useState } from 'react'
import { getSetting, setSetting } from '@/shared/services/settings'

const key = 'recentDeviceSearches'
const most = 8

function read(): string[] {
  const saved = getSetting<unknown>(key, [])
  return Array.isArray(saved) ? saved.filter((text) => typeof text === 'string').slice(0, most) : []
}

/** What was searched for in the library on this device, the newest first. */
export function useRecentSearches() {
  const [recentSearches, setRecentSearches] = useState(read)
  const change = useCallback((update: (searches: string[]) => string[]) => {
    // Starts from what is stored, not from the state, so that a list changed elsewhere since the
    // last render is not overwritten.
    const next = update(read())
    setSetting(key, next)
    setRecentSearches(next)
  }, [])
  return {
    recentSearches,
    addSearch: useCallback(
      (text: string) => {
        const search = text.trim()
        if (search.length < 2) return
        const isOther = (other: string) => other.toLowerCase() !== search.toLowerCase()
        // With "Cable" stored, adding "cable" moves it to the front in the new spelling.
        change((searches) => [search, ...searches.filter(isOther)].slice(0, most))
      },
      [change],
    ),
    removeSearch: useCallback(
      (text: string) => change((searches) => searches.filter((other) => other !== text)),
      [change],
    ),
    clearRecent: useCallback(() => change(() => []), [change]),
  }
}
