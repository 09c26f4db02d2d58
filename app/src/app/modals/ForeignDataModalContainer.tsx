import { Suspense, useEffect, useState } from 'react'
import { type AppEvents, eventBus } from '@/shared/services/eventBus'
import { lazyWithRetry } from '@/shared/utils/lazyWithRetry'

const ForeignDataDialog = lazyWithRetry(async () => ({
  default: (await import('@/features/conflict-resolution')).ForeignDataDialog,
}))

export default function ForeignDataModalContainer() {
  const [found, setFound] = useState<AppEvents['sync:foreign-data'] | null>(null)
  useEffect(() => eventBus.subscribe('sync:foreign-data', setFound), [])
  return (
    found && (
      <Suspense fallback={null}>
        <ForeignDataDialog {...found} onClose={() => setFound(null)} />
      </Suspense>
    )
  )
}
