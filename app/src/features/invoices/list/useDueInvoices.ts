import { useEffect } from 'react'
import { writeDueInvoices } from '@/core/invoices'
import { translatePlural } from '@/i18n'
import { reportError } from '@/shared/services/logger'
import { showToast } from '@/shared/services/showToast'

/** The day on which this page has looked last. */
let lookedOn = ''

async function write(today: string) {
  const count = await writeDueInvoices(today)
  if (count) {
    showToast({
      type: 'success',
      message: translatePlural('invoices.recurring.written', count, {
        one: '{count} recurring invoice is ready as a draft',
        other: '{count} recurring invoices are ready as drafts',
      }),
    })
  }
}

/** Whoever opens the list finds the drafts that have come due. */
export function useDueInvoices(today: string): void {
  useEffect(() => {
    if (lookedOn === today) return
    lookedOn = today
    write(today).catch((error: unknown) => {
      lookedOn = ''
      reportError({ message: 'Recurring invoices were not written', error, source: 'useDueInvoices' })
    })
  }, [today])
}
