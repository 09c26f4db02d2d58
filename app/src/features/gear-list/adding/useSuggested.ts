import { useDeferredValue, useEffect, useMemo, useState } from 'react'
import { isSearchWorkerAvailable } from '@/core/search'
import type { Suggested } from '@/shared/hooks/projects/createSuggester'
import type { useNewRows } from '@/shared/hooks/projects/useNewRows'

const nothing: Suggested = { query: '', suggestions: [], meant: undefined, named: undefined }

/** What a name may stand for, found beside the page where the browser can. Until then the last answer stays. */
export function useSuggested(rows: ReturnType<typeof useNewRows>, name: string): Suggested {
  const hasWorker = name !== '' && isSearchWorkerAvailable()
  const [received, setReceived] = useState(nothing)
  useEffect(() => {
    if (!hasWorker) return undefined
    let isOutdated = false
    void rows.suggest(name).then((answer) => {
      // Where a newer name took its place, nobody waits for this one.
      if (!isOutdated) setReceived(answer ?? rows.suggestNow(name))
    })
    return () => {
      isOutdated = true
    }
  }, [rows, name, hasWorker])

  const query = useDeferredValue(name)
  const found = useMemo(
    () => (query && !isSearchWorkerAvailable() ? rows.suggestNow(query) : nothing),
    [rows, query],
  )
  return hasWorker ? received : found
}
