import { useMemo } from 'react'
import { overbilledOf } from '@/core/invoices'
import { useIfLoaded } from '@/core/records'
import { invoices } from '@/data/records/invoices'
import type { RentalTransaction } from '@/data/records/rentalTransactions'
import { useTranslation } from '@/i18n'
import { ButtonLink, Notice } from '@/shared/components'
import { formatSum } from '@/shared/components/sales'
import { currencyUnit } from '@/shared/utils/readAmount'

/** A rental that has lost a day or a lens after its invoice: nothing else says that the customer pays for it. */
export function OverbilledNotice({ rental }: { rental: RentalTransaction }) {
  const { t, locale } = useTranslation()
  const all = useIfLoaded(invoices)
  const found = useMemo(() => all && overbilledOf(rental, all), [rental, all])
  if (!found) return null
  const { invoice, amount } = found
  return (
    <Notice
      tone="warning"
      actions={
        <ButtonLink size="sm" to={`/accounting/invoices/${encodeURIComponent(invoice.id)}`}>
          {t('subrentals.invoice.open', 'Open it')}
        </ButtonLink>
      }
    >
      {t(
        'subrentals.overbilled',
        '{number} bills {amount} net more than this comes to by now. Credit that part, unless it was agreed.',
        {
          number: invoice.invoiceNumber ?? '',
          amount: `${formatSum(amount, locale)} ${currencyUnit(invoice.currency)}`,
        },
      )}
    </Notice>
  )
}
