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

interface SearchedNow extends Searched {
  /** Whether the devices of the catalogue are among it: until then, nobody can say that nothing fits. */
  isComplete: boolean
}

/** What can be searched now; null while its code is fetched. */
export function useSearched(): SearchedNow | null {
  const { t, locale } = useTranslation()
  const { devices, isLoading } = useLibraryDevices()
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
        isComplete: !isLoading,
        locale,
        surroundings: { t, devices, deviceById: (id) => devicesById(devices).get(id ?? '') },
      },
    [kinds, locale, t, devices, isLoading],
  )
}

/**
 * Searches all records while somebody types, and again when one of them changes. Until a new answer is there the last one
 * stays; `isSettled` says whether it is the last word on this query.
 */
export function useRecordSearch(searched: SearchedNow | null, query: string, { isLiteral = false } = {}) {
  const memory = useMemory(true)
  const [found, setFound] = useState<{
    answer: SearchAnswer
    isLiteral: boolean
    isComplete: boolean
  } | null>(null)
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
        startTransition(() => setFound({ answer, isLiteral, isComplete: searched.isComplete }))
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
    isSettled: found?.answer.asked === query.trim() && found.isLiteral === isLiteral && found.isComplete,
  }
}
