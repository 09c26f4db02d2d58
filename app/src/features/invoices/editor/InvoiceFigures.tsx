import type { Totals } from '@common/sales/totals'
import { useLoaded } from '@/core/records'
import { isIssued, openAmountOf } from '@/data/invoices'
import { type Invoice, invoices } from '@/data/records/invoices'
import { useTranslation } from '@/i18n'
import { SlateCell } from '@/shared/components'
import { formatSum, TotalsSlate } from '@/shared/components/sales'
import { formatDate } from '@/shared/utils/dates'

/** What an invoice comes to, what is still open, and until when. */
export function InvoiceFigures({ invoice, totals }: { invoice: Invoice; totals: Totals }) {
  const { t, locale } = useTranslation()
  const all = useLoaded(invoices)
  const { currency = 'EUR', dueDate, isStorno, isCreditNote } = invoice
  const open = isIssued(invoice) && !isCreditNote ? openAmountOf(invoice, all) : 0
  return (
    <TotalsSlate totals={totals} currency={currency}>
      {open > 0 && open !== totals.total && (
        <SlateCell caption={t('invoices.total.open', 'Open')}>{formatSum(open, locale)}</SlateCell>
      )}
      {dueDate && !isStorno && !isCreditNote && (
        <SlateCell caption={t('invoices.terms.due', 'Due')}>{formatDate(dueDate)}</SlateCell>
      )}
    </TotalsSlate>
  )
}
