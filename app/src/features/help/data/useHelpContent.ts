import { useCallback, useEffect, useRef, useState } from 'react'
import { reportError } from '@/shared/services/logger'
import { findTopics } from './findTopics'
import { getHelpTopic, type HelpContent, loadHelpContent } from './HelpContentLoader'
import type { HelpSearchResult } from './searchHelpContent'

const source = 'useHelpContent'

/** The topics of a language and the search in them. */
export function useHelpContent(lang = 'en') {
  const [content, setContent] = useState<HelpContent | null>(null)
  const [searchResults, setSearchResults] = useState<HelpSearchResult[]>([])
  const [loading, setLoading] = useState(true)
  const [error, setError] = useState<string | null>(null)
  /** The number of the newest search: only its answer counts, whichever ends last. */
  const newest = useRef(0)

  useEffect(() => {
    let isCurrent = true
    loadHelpContent(lang)
      .then((loaded) => {
        if (isCurrent) setContent(loaded)
      })
      .catch((cause) => {
        reportError({ message: 'Failed to load help content', error: cause, source })
        if (isCurrent) setError('Failed to load help content')
      })
      .finally(() => {
        if (isCurrent) setLoading(false)
      })
    return () => {
      isCurrent = false
    }
  }, [lang])

  const search = useCallback(
    async (query: string): Promise<HelpSearchResult[]> => {
      const request = ++newest.current
      let results: HelpSearchResult[] = []
      try {
        if (query.trim()) results = await findTopics(query, lang)
      } catch (cause) {
        reportError({ message: 'Search failed', error: cause, source })
      }
      if (request === newest.current) setSearchResults(results)
      return results
    },
    [lang],
  )
  const getTopic = useCallback((id: string) => getHelpTopic(id, lang), [lang])
  const clearSearch = useCallback(() => {
    newest.current += 1
    setSearchResults([])
  }, [])
  return { content, searchResults, loading, error, search, getTopic, clearSearch }
}
