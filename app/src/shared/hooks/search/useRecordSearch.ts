import { startTransition, use, useEffect, useMemo, useState } from 'react'
import { useMemory } from '@/core/records'
import {
  prepareSearch,
  type SearchAnswer,
  type Searched,
  type SearchKind,
  searchRecords,
} from '@/core/search'
import { useTranslation } from '@/i18n'
import { SearchKindsContext } from '@/shared/contexts/registries'
import { devicesById, useLibraryDevices } from '../device/useLibraryDevices'

/** What can be searched now; null while its code is fetched. */
export function useSearched(): Searched | null {
  const { t, locale } = useTranslation()
  const { devices } = useLibraryDevices()
  const loadKinds = use(SearchKindsContext)
  const [kinds, setKinds] = useState<readonly SearchKind[] | null>(null)
  const [error, setError] = useState<unknown>(null)
  useEffect(() => {
    loadKinds().then(setKinds, setError)
  }, [loadKinds])
  if (error) throw error
  return useMemo(
    () =>
      kinds && {
        kinds,
        locale,
        surroundings: { t, devices, deviceById: (id) => devicesById(devices).get(id ?? '') },
      },
    [kinds, locale, t, devices],
  )
}

/**
 * Searches all records while somebody types, and again when one of them changes. Until a new answer is there the last one
 * stays; `isSettled` says whether it belongs to this query.
 */
export function useRecordSearch(searched: Searched | null, query: string, { isLiteral = false } = {}) {
  const memory = useMemory(true)
  const [found, setFound] = useState<{ answer: SearchAnswer; isLiteral: boolean } | null>(null)
  const [error, setError] = useState<unknown>(null)
  // biome-ignore lint/correctness/useExhaustiveDependencies: records that changed are a reason to search again
  useEffect(() => {
    if (!searched) return undefined
    const searching = new AbortController()
    const { signal } = searching
    const search = async () => {
      if (query.trim()) {
        const answer = await searchRecords(query, searched, signal, { isLiteral })
        signal.throwIfAborted()
        // Further letters come before drawing what was found.
        startTransition(() => setFound({ answer, isLiteral }))
      } else {
        setFound(null)
        await prepareSearch(searched, signal)
      }
    }
    // A newer query took its place, or the page closed.
    search().catch((failure: unknown) => !signal.aborted && setError(failure))
    return () => searching.abort()
  }, [searched, memory, query, isLiteral])
  if (error) throw error
  return {
    answer: found?.answer ?? null,
    isSettled: found?.answer.asked === query.trim() && found.isLiteral === isLiteral,
  }
}
