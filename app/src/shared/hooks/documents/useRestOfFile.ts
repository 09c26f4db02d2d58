import { useEffect, useRef } from 'react'
import { translate, translatePlural } from '@/i18n'
import { dismissToast, showToast } from '@/shared/services/showToast'

/** A file may hold several invoices, and a form shows one: once it is closed, this leads on to the next. */
export function useRestOfFile<Invoice>(open: (invoice: Invoice) => void) {
  const rest = useRef<readonly Invoice[]>([])
  const offered = useRef('')
  // On another page nothing could open them.
  useEffect(() => () => dismissToast(offered.current), [])
  const keep = (others: readonly Invoice[] = []) => {
    rest.current = others
  }
  /** Call it when the form is closed. */
  const offerNext = () => {
    const [next, ...others] = rest.current
    keep()
    if (next === undefined) return
    offered.current = showToast({
      topic: 'restOfFile',
      persist: true,
      message: translatePlural('invoices.eInvoice.more', others.length + 1, {
        one: 'The file holds another invoice.',
        other: 'The file holds {count} more invoices.',
      }),
      action: {
        label: translate('invoices.eInvoice.next', 'Next invoice'),
        onClick: () => {
          keep(others)
          open(next)
        },
      },
    })
  }
  return { keep, offerNext }
}
