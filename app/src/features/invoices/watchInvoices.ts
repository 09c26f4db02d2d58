import { numberPorts, watchSeals } from '@/core/invoices'
import { subscribeToChanges } from '@/core/records'
import { owedBackOf } from '@/data/invoices'
import { notifyPaymentOwedBack } from '@/data/notifications/factories'
import { type Invoice, invoices } from '@/data/records/invoices'
import { translate, translatePlural } from '@/i18n'
import { eventBus } from '@/shared/services/eventBus'
import { showToast } from '@/shared/services/showToast'

/** A canceled invoice is opened by nobody: whoever noted a payment of it elsewhere has to hear that it goes back. */
function tellOfOwedBack(): void {
  subscribeToChanges((changes, { received }) => {
    for (const { key, before, after } of received ? changes : []) {
      if (key !== invoices.key || !before || !after) continue
      const invoice = after as Invoice
      const { id: invoiceId, invoiceNumber, currency } = invoice
      const amount = owedBackOf(invoice)
      if (amount > owedBackOf(before as Invoice))
        void notifyPaymentOwedBack({ invoiceId, invoiceNumber: invoiceNumber ?? '', amount, currency })
    }
  })
}

/** Says when something happened to closed invoices that must not: they stay as they were. */
export function watchInvoices(): void {
  tellOfOwedBack()
  watchSeals(numberPorts, ({ invoiceNumber }, isRestored) => {
    const number = invoiceNumber ?? ''
    showToast({
      type: 'warning',
      persist: true,
      title: translate('invoices.altered.title', '{number} was changed elsewhere', { number }),
      message: isRestored
        ? translate('invoices.altered.restored', 'It had its number already. What was right stands again.')
        : translate(
            'invoices.altered.unknown',
            'It had its number already, and the right one is not on this device. Compare it with the copy that you sent.',
          ),
    })
  })
  eventBus.subscribe('gobd:invoices-resurrected', ({ invoices }) =>
    showToast({
      type: 'warning',
      message: translatePlural('invoices.kept', invoices.length, {
        one: '{count} invoice was about to be lost, and stays.',
        other: '{count} invoices were about to be lost, and stay.',
      }),
    }),
  )
}
