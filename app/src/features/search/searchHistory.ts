import { useState } from 'react'
import { getSetting, setSetting } from '@/shared/services/settings'

const settingKey = 'searchHistory'
const mostSearches = 10

function readHistory(): string[] {
  const saved = getSetting<unknown>(settingKey, [])
  return Array.isArray(saved) ? saved.filter((query) => typeof query === 'string') : []
}

/** Only what led somewhere is worth keeping: a result was opened, or somebody pressed Enter. */
export function rememberSearch(text: string): void {
  const query = text.trim()
  if (query.length < 2) return
  const others = readHistory().filter((known) => known.toLowerCase() !== query.toLowerCase())
  setSetting(settingKey, [query, ...others].slice(0, mostSearches))
}

/** The last searches on this device. */
export function useSearchHistory() {
  const [searches, setSearches] = useState(readHistory)
  const store = (next: string[]) => {
    setSetting(settingKey, next)
    setSearches(next)
  }
  return {
    searches,
    forget: (query: string) => store(readHistory().filter((known) => known !== query)),
  }
}
