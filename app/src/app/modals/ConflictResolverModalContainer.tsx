import { lazy, Suspense, useEffect, useState } from 'react'
import { useOpenQuestions } from '@/shared/hooks/sync/useOpenQuestions'
import { eventBus } from '@/shared/services/eventBus'

const ConflictDialog = lazy(async () => ({
  default: (await import('@/features/conflict-resolution')).ConflictDialog,
}))

/** Opens from the mark beside the sync status, never by itself. */
export default function ConflictResolverModalContainer() {
  const [asked] = useOpenQuestions()
  const [isOpen, setIsOpen] = useState(false)
  useEffect(() => eventBus.subscribe('sync:questions-open', () => setIsOpen(true)), [])
  useEffect(() => {
    if (!asked) setIsOpen(false)
  }, [asked])
  return (
    isOpen &&
    asked && (
      <Suspense fallback={null}>
        <ConflictDialog key={asked.kind + asked.entityId} asked={asked} onClose={() => setIsOpen(false)} />
      </Suspense>
    )
  )
}
