import { useEffect, useEffectEvent } from 'react'
import { noteHelpSearch } from '@/core/help'
import { helpSearchAnalyticsService } from '@/data/help/services/helpSearchAnalyticsService'

const calmMs = 2000

/**
 * Remembers what somebody looked for, and counts it on the server: as soon as they open a result, which they tell by the
 * function that this answers, or when they have stopped typing. `hadResults` is null as long as nobody knows.
 */
export function useNotedSearch(query: string, hadResults: boolean | null): () => void {
  const note = () => {
    if (hadResults === null || query.trim().length < 2) return
    if (noteHelpSearch(query, hadResults)) void helpSearchAnalyticsService.trackHelpSearch(query, hadResults)
  }
  const noteCalm = useEffectEvent(note)
  // biome-ignore lint/correctness/useExhaustiveDependencies: each key begins the wait anew
  useEffect(() => {
    const timer = setTimeout(noteCalm, calmMs)
    return () => clearTimeout(timer)
  }, [query, hadResults])
  return note
}
