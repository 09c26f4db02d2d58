import { useEffect, useEffectEvent, useRef } from 'react'
import { translate, translatePlural } from '@/i18n'
import { dismissToast, showToast, whenToastLeaves } from '@/shared/services/showToast'

/**
 * A file may hold several invoices, and a form shows one: while no form is open, this offers to go on with the next.
 * Answers what takes the further invoices of a file.
 */
export function useRestOfFile<Invoice>(isFormOpen: boolean, open: (invoice: Invoice) => void) {
  const rest = useRef<readonly Invoice[]>([])
  const openNext = useEffectEvent(() => {
    const [next, ...others] = rest.current
    rest.current = others
    if (next !== undefined) open(next)
  })
  useEffect(() => {
    if (isFormOpen || !rest.current.length) return
    let isDeclined = true
    const offer = showToast({
      topic: 'restOfFile',
      persist: true,
      message: translatePlural('invoices.eInvoice.more', rest.current.length, {
        one: 'The file holds another invoice.',
        other: 'The file holds {count} more invoices.',
      }),
      action: {
        label: translate('invoices.eInvoice.next', 'Next invoice'),
        onClick: () => {
          isDeclined = false
          openNext()
        },
      },
    })
    void whenToastLeaves(offer).then(() => {
      if (isDeclined) rest.current = []
    })
    return () => {
      // Over a form that is open, the next invoice would take the place of what is typed there. The offer comes back after it.
      isDeclined = false
      dismissToast(offer)
    }
  }, [isFormOpen])
  return (others: readonly Invoice[]) => {
    rest.current = [...rest.current, ...others]
  }
}
