import { lazy, Suspense, useEffect, useState } from 'react'
import { eventBus } from '@/shared/services/eventBus'

const UnlockDialog = lazy(async () => ({ default: (await import('@/features/settings')).UnlockDialog }))

export default function UnlockEncryptionModalContainer() {
  const [isOpen, setIsOpen] = useState(false)
  useEffect(() => eventBus.subscribe('encryption:unlock', () => setIsOpen(true)), [])
  return (
    isOpen && (
      <Suspense fallback={null}>
        <UnlockDialog onClose={() => setIsOpen(false)} />
      </Suspense>
    )
  )
}
