import { Suspense, useCallback, useEffect, useState } from 'react'
import { eventBus } from '@/shared/services/eventBus'
import { lazyWithRetry } from '@/shared/utils/lazyWithRetry'

const DeadletterDialog = lazyWithRetry(async () => ({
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
