import { seriesOf } from '@/core/companies'
import { getCurrentUid } from '@/data/auth'
import { loadBackendClient } from '@/data/backendClient'
import { createNumberRegister } from '@/data/invoices/services/numberRegister'
import { translate } from '@/i18n'
import { showToast } from '@/shared/services/showToast'
import type { NumberPorts } from './invoiceNumbers'

/** The register of whoever is signed in. */
export const numberPorts: NumberPorts = {
  async openRegister() {
    if (!getCurrentUid() || !navigator.onLine) return null
    const client = await loadBackendClient()
    return client && createNumberRegister(client)
  },
  seriesOf,
  onReturned: ({ customerSnapshot }) =>
    void showToast({
      type: 'warning',
      persist: true,
      message: translate(
        'invoices.credit.returned',
        'The credit note for {name} is a draft again: another device has credited the same lines.',
        { name: customerSnapshot?.name },
      ),
    }),
}
