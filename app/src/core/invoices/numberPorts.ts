import { seriesOf } from '@/core/companies'
import { loadBackendClient } from '@/data/backendClient'
import { createNumberRegister } from '@/data/invoices/services/numberRegister'
import { translate } from '@/i18n'
import { reportWarn } from '@/shared/services/logger'
import { showToast } from '@/shared/services/showToast'
import { waitForNumbers } from './canAskForNumbers'
import { payFromPayment } from './fromPayment'
import type { NumberPorts } from './invoiceNumbers'
import { keepInvoicePdf } from './invoicePaper'

let keeping = Promise.resolve()

/** Makes papers one after the other: somebody may finalise 200 invoices at once. */
export function keepPaperSoon(id: string): void {
  keeping = keeping
    .then(() => keepInvoicePdf(id))
    // The invoice has its number, and its frozen contents give the same paper later.
    .catch((error: unknown) =>
      reportWarn({ message: 'The PDF of an invoice was not kept', error, source: 'keepPaperSoon' }),
    )
}

/** The register of whoever is signed in. */
export const numberPorts: NumberPorts = {
  async openRegister() {
    if (!(await waitForNumbers())) return null
    const client = await loadBackendClient()
    return client && createNumberRegister(client)
  },
  seriesOf,
  onIssued(id) {
    keepPaperSoon(id)
    void payFromPayment(id)
  },
  onReturned({ customerSnapshot, isCreditNote }) {
    const { name } = customerSnapshot ?? {}
    const message = isCreditNote
      ? translate(
          'invoices.credit.returned',
          'The credit note for {name} is a draft again: another device has credited the same lines, or canceled the invoice.',
          { name },
        )
      : translate(
          'invoices.twice.returned',
          'The invoice for {name} is a draft again: another device has billed the same.',
          { name },
        )
    showToast({ type: 'warning', persist: true, message })
  },
}
