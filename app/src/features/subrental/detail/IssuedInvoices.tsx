import type { Invoice } from '@/data/records/invoices'
import type { RentalTransaction } from '@/data/records/rentalTransactions'
import { issuedInvoicesOf } from '@/data/rental'
import { useTranslation } from '@/i18n'
import { Button } from '@/shared/components'

interface IssuedInvoicesProps {
  rental: RentalTransaction
  onSave: (invoice: Invoice) => void
}

/** Everything that a customer got once there is more than one invoice, as each of them has to be kept. */
export function IssuedInvoices({ rental, onSave }: IssuedInvoicesProps) {
  const { t } = useTranslation()
  const issued = issuedInvoicesOf(rental)
  if (issued.length < 2) return null
  const stateOf = ({ isStorno, status }: Invoice) => {
    if (isStorno) return t('subrentals.issued.cancellation', 'Cancellation')
    return status === 'cancelled'
      ? t('subrentals.issued.cancelled', 'Canceled invoice')
      : t('subrentals.document.invoice', 'Invoice')
  }
  return (
    <ul className="subrental-issued">
      {issued.map((invoice) => (
        <li key={invoice.id}>
          <Button size="sm" variant="quiet" onClick={() => onSave(invoice)}>
            {invoice.invoiceNumber}
          </Button>
          <span className="muted">{stateOf(invoice)}</span>
        </li>
      ))}
    </ul>
  )
}
