import { setExchangeRate } from '@/core/invoices'
import { inEuros } from '@/data/invoices'
import type { Invoice } from '@/data/records/invoices'
import { useTranslation } from '@/i18n'
import { RateField } from '@/shared/components/RateField'
import { formatSum } from '@/shared/components/sales'

/** What an invoice in another currency is worth in the books, which are in euros. Its paper never says so. */
export function ExchangeRate({ invoice }: { invoice: Invoice }) {
  const { t, locale } = useTranslation()
  const { id, currency = 'EUR', fxRate, total = 0 } = invoice
  if (currency === 'EUR') return null
  return (
    <section>
      <RateField
        currency={currency}
        value={fxRate}
        hint={
          fxRate
            ? t('invoices.rate.worth', '{amount} € in your books', {
                amount: formatSum(inEuros(total, invoice), locale),
              })
            : t('invoices.rate.why', 'Your books and tax reports count the invoice once you enter the rate.')
        }
        onChange={(rate) =>
          void setExchangeRate(id, rate ?? null, {
            description: t('invoices.editor.step', 'Edit invoice'),
            history: id,
            field: 'fxRate',
          })
        }
      />
    </section>
  )
}
