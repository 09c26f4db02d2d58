import { lazy, Suspense, useCallback, useEffect, useState } from 'react'
import { eventBus } from '@/shared/services/eventBus'

const DeadletterDialog = lazy(async () => ({
  default: (await import('@/features/conflict-resolution')).DeadletterDialog,
}))

export default function DeadletterReviewModalContainer() {
  const [isOpen, setIsOpen] = useState(false)
  useEffect(() => eventBus.subscribe('sync:deadletter-open', () => setIsOpen(true)), [])
  const close = useCallback(() => setIsOpen(false), [])
  return (
    isOpen && (
      <Suspense fallback={null}>
        <DeadletterDialog onClose={close} />
      </Suspense>
    )
  )
}
