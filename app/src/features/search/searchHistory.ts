import { useState } from 'react'
import { personalRanker } from '@/core/search'
import { getSetting, setSetting } from '@/shared/services/settings'

const settingKey = 'searchHistory'
const mostSearches = 10

function readHistory(): string[] {
  const saved = getSetting<unknown>(settingKey, [])
  return Array.isArray(saved) ? saved.filter((query) => typeof query === 'string') : []
}

const keyOf = (query: string) => `search/${query.toLowerCase()}`

/** Only what led somewhere is worth keeping: a result was opened, or somebody pressed Enter. */
export function rememberSearch(text: string): void {
  const query = text.trim()
  if (query.length < 2) return
  personalRanker.noteUse(keyOf(query))
  const others = readHistory().filter((known) => keyOf(known) !== keyOf(query))
  if (others.length >= mostSearches) {
    const often = personalRanker.readOften()
    const oldest = others.findLastIndex((known) => !often.has(keyOf(known)))
    others.splice(oldest, 1) // The last one, where all are made often.
  }
  setSetting(settingKey, [query, ...others])
}

const readSearches = () => {
  const often = personalRanker.readOften()
  return readHistory()
    .map((query) => ({ query, isOften: often.has(keyOf(query)) }))
    .sort((a, b) => Number(b.isOften) - Number(a.isOften))
}

/** The last searches on this device, first those that are made often. */
export function useSearchHistory() {
  const [searches, setSearches] = useState(readSearches)
  const [hasUses, setHasUses] = useState(personalRanker.hasUses)
  const readAgain = () => {
    setSearches(readSearches())
    setHasUses(personalRanker.hasUses())
  }
  return {
    searches,
    /** Whether results move up because they are opened often. */
    hasUses,
    forget(query: string) {
      setSetting(
        settingKey,
        readHistory().filter((known) => known !== query),
      )
      personalRanker.forget(keyOf(query))
      readAgain()
    },
    forgetUses() {
      personalRanker.forget()
      readAgain()
    },
  }
}
