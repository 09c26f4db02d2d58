import { useCallback, useEffect, useState } from 'react'
import { takeAnnouncedBatch } from '@/data/share'
import { eventBus } from '@/shared/services/eventBus'

/** Collects files as they come, also those that came before the page was ready. */
export function useShareReviewBatch() {
  const [batchId, setBatchId] = useState<string | null>(null)
  const open = useCallback((id: string | null | undefined) => {
    if (id) setBatchId(id)
  }, [])
  const close = useCallback(() => setBatchId(null), [])
  useEffect(() => {
    const openLatest = () => open(takeAnnouncedBatch())
    openLatest()
    return eventBus.subscribe('share:received', openLatest)
  }, [open])
  return { batchId, isOpen: batchId !== null, open, close }
}
