// What somebody looked for in Help, on all their devices.

import { useMemo } from 'react'
import { addRecord, getRecords, inOneStep, removeRecord, updateRecord, useRecords } from '@/core/records'
import type { Changes } from '@/data/changes'
import { helpSavedSearches } from '@/data/records/helpSavedSearches'
import { type HelpSearch, helpSearchHistory } from '@/data/records/helpSearchHistory'
import { stableId } from '@/shared/utils/stableId'

const mostSearches = 20
/** Whoever comes back from an answer, or types on, is still at the same search. */
const sameSearchMs = 60_000
const quietly = { isAutomatic: true }

const wordsOf = (query: string) => query.trim().toLowerCase()
const idOf = (query: string) => stableId(wordsOf(query))

const latestFirst = <Search extends { searchedAt?: string; createdAt?: string }>(
  searches: readonly Search[],
) =>
  searches.toSorted((a, b) =>
    (b.searchedAt ?? b.createdAt ?? '').localeCompare(a.searchedAt ?? a.createdAt ?? ''),
  )

const isJustNow = ({ searchedAt = '' }: HelpSearch) => Date.now() - Date.parse(searchedAt) < sameSearchMs

/** Puts a search at the top of the last ones. Answers false when it was there just now. */
export function noteHelpSearch(query: string, hadResults: boolean): boolean {
  const id = idOf(query)
  const known = latestFirst(getRecords(helpSearchHistory))
  const last = known[0] && isJustNow(known[0]) ? known[0] : undefined
  if (last?.id === id) return false
  const isTypedOn = last !== undefined && wordsOf(query).startsWith(wordsOf(last.query))
  const others = known.filter((search) => search.id !== id && !(isTypedOn && search === last))
  const kept = new Set([id, ...others.slice(0, mostSearches - 1).map((search) => search.id)])
  inOneStep(() => {
    if (known.some((search) => search.id === id))
      updateRecord(helpSearchHistory, id, (search) => ({ ...search, hadResults }))
    else addRecord(helpSearchHistory, { id, query: query.trim(), hadResults })
    for (const search of known) {
      if (!kept.has(search.id)) removeRecord(helpSearchHistory, search.id)
    }
  }, quietly)
  return true
}

/** Out of both lists: as one of the last ones, a saved search would stand there again. */
export const forgetHelpSearch = (id: string): void => {
  inOneStep(() => {
    removeRecord(helpSavedSearches, id)
    removeRecord(helpSearchHistory, id)
  })
}

/** Answers what it changed, for a way back. */
export const clearHelpSearches = (): Changes =>
  inOneStep(() => {
    for (const { id } of getRecords(helpSearchHistory)) removeRecord(helpSearchHistory, id)
  })

/** Keeps a search. Of more than 20 the oldest go. */
export function saveHelpSearch(query: string): void {
  const known = latestFirst(getRecords(helpSavedSearches))
  inOneStep(() => {
    addRecord(helpSavedSearches, { id: idOf(query), query: query.trim() })
    for (const { id } of known.slice(mostSearches - 1)) removeRecord(helpSavedSearches, id)
  })
}

export const dropSavedHelpSearch = (query: string): void => removeRecord(helpSavedSearches, idOf(query))

/** Kept and earlier searches, the latest first. What was kept is not in the history, too. */
export function useHelpSearches() {
  const history = useRecords(helpSearchHistory)
  const savedSearches = useRecords(helpSavedSearches)
  return useMemo(() => {
    const saved = latestFirst(savedSearches).slice(0, mostSearches)
    const others = history.filter(({ id }) => !saved.some((search) => search.id === id))
    return { saved, recent: latestFirst(others).slice(0, mostSearches) }
  }, [history, savedSearches])
}

export const useIsSavedHelpSearch = (query: string): boolean =>
  useRecords(helpSavedSearches).some(({ id }) => id === idOf(query))
