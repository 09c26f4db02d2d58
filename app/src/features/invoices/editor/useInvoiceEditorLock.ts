import { useState } from 'react'
import type { BackendClient } from '@/data/backendClient'
import { useSessionLock } from '@/shared/hooks/documents/useSessionLock'

interface LockOptions {
  onCancel?: () => void
  backendClient?: BackendClient
  /** Whether it matters who has the invoice open: nobody edits a closed one. */
  asks?: boolean
}

type Choice = 'read-only' | 'take-over' | 'cancel'

/** Holds an invoice for this window, and asks once what to do while another one has it. */
export function useInvoiceEditorLock(
  invoiceId: string,
  { onCancel, backendClient, asks = true }: LockOptions,
) {
  const lock = useSessionLock('invoice', invoiceId, backendClient)
  const isForeign = lock.lockState === 'foreign'
  const [hasChosen, setHasChosen] = useState(false)
  // Another window that opens the invoice later is a new question.
  if (hasChosen && !isForeign) setHasChosen(false)
  return {
    ...lock,
    showCollisionModal: asks && isForeign && !hasChosen,
    onCollisionModalChoice(choice: Choice) {
      setHasChosen(true)
      if (choice === 'take-over') void lock.takeOver()
      if (choice === 'cancel') onCancel?.()
    },
  }
}
