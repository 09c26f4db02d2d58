import { useEffect, useEffectEvent } from 'react'
import { registerOpenForm } from '@/shared/utils/openForms'

/** Lets Back close the sheet on top, on a phone, in place of leaving the page below it. */
export function useBackToClose(isOpen: boolean, onClose: () => void): void {
  const close = useEffectEvent(onClose)
  useEffect(() => {
    if (!isOpen || !window.matchMedia('(max-width: 767px)').matches) return
    return registerOpenForm({
      hasChanges: () => false,
      leave: (then) => {
        close()
        then?.()
      },
    })
  }, [isOpen])
}
