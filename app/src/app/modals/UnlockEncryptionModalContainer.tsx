/*
 * Opens the unlock dialog when 'encryption:unlock' is published. The open state lives here alone,
 * so other code asks through the event.
 */
import { Suspense, useEffect, useState } from 'react'
import { eventBus } from '@/shared/services/eventBus'
import { lazyWithRetry } from '@/shared/utils/lazyWithRetry'

const UnlockDialog = lazyWithRetry(async () => ({
  default: (await import('@/features/settings')).UnlockDialog,
}))

export default function UnlockEncryptionModalContainer() {
  const [isOpen, setIsOpen] = useState(false)
  // A second event while the dialog is open changes nothing.
  useEffect(() => eventBus.subscribe('encryption:unlock', () => setIsOpen(true)), [])
  return (
    isOpen && (
      <Suspense fallback={null}>
        <UnlockDialog onClose={() => setIsOpen(false)} />
      </Suspense>
    )
  )
}
