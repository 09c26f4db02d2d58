import { owedBackOf } from '@/data/invoices'
import type { Invoice } from '@/data/records/invoices'
import { useTranslation } from '@/i18n'
import { Notice } from '@/shared/components'
import { formatSum } from '@/shared/components/sales'
import { currencyUnit } from '@/shared/utils/readAmount'

/** One device has noted a payment, and another has canceled the invoice meanwhile: neither knew what to do with the money. */
export function OwedBackNotice({ invoice }: { invoice: Invoice }) {
  const { t, locale } = useTranslation()
  const amount = owedBackOf(invoice)
  if (!amount) return null
  return (
    <Notice
      tone="warning"
      title={t('invoices.owedBack.title', '{amount} {currency} to pay back', {
        amount: formatSum(amount, locale),
        currency: currencyUnit(invoice.currency ?? 'EUR'),
      })}
    >
      {t(
        'invoices.owedBack.text',
        'One device noted this payment, and another canceled the invoice. The customer gets the money back.',
      )}
    </Notice>
  )
}
