import { useEffect } from 'react'
import { inSlices } from '@/shared/utils/inSlices'
import type { ListSearch } from '@/shared/utils/searchUtils'
import { whenIdle } from '@/shared/utils/whenIdle'

/** The first keystroke finds its texts prepared. */
export function usePreparedSearch<Entry>({ prepare }: ListSearch<Entry>, entries: readonly Entry[]): void {
  useEffect(() => {
    if (!prepare) return
    const preparing = new AbortController()
    const cancel = whenIdle(() => {
      inSlices(entries, 50, prepare, preparing.signal).catch(() => {}) // cancelled: other entries are prepared instead
    })
    return () => {
      cancel()
      preparing.abort()
    }
  }, [entries, prepare])
}
