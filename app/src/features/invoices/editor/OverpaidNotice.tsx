import { keepRestOnly } from '@/core/invoices'
import { offerUndo, useLoaded } from '@/core/records'
import { fullPaymentOf, overpaidBy } from '@/data/invoices'
import { type Invoice, invoices } from '@/data/records/invoices'
import { useTranslation } from '@/i18n'
import { Button, Notice } from '@/shared/components'
import { formatSum } from '@/shared/components/sales'
import { currencyUnit } from '@/shared/utils/readAmount'

/** Two devices have noted more than was owed. Only a person knows whether all of it came. */
export function OverpaidNotice({ invoice }: { invoice: Invoice }) {
  const { t, locale } = useTranslation()
  const all = useLoaded(invoices)
  const amount = overpaidBy(invoice, all)
  if (!amount) return null
  const isFull = !!fullPaymentOf(invoice)
  const keepRest = () => {
    const message = t('invoices.overpaid.done', 'Counted as the rest')
    offerUndo(message, keepRestOnly(invoice.id, message))
  }
  return (
    <Notice
      tone="warning"
      title={t('invoices.overpaid.title', '{amount} {currency} more noted than owed', {
        amount: formatSum(amount, locale),
        currency: currencyUnit(invoice.currency ?? 'EUR'),
      })}
      actions={
        isFull && (
          <Button size="sm" onClick={keepRest}>
            {t('invoices.overpaid.rest', 'Only the rest came')}
          </Button>
        )
      }
    >
      {isFull
        ? t(
            'invoices.overpaid.text',
            'A full payment and a part were noted on two devices. If both came, the customer gets the difference back.',
          )
        : t(
            'invoices.overpaid.parts',
            'Parts were noted on two devices. If all of them came, the customer gets the difference back.',
          )}
    </Notice>
  )
}
