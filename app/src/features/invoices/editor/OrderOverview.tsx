import { Link } from 'react-router'
import { useDiscountsKept } from '@/core/banking/bankBooks'
import { useLoaded } from '@/core/records'
import { orderOf } from '@/data/invoices'
import { type Invoice, invoices } from '@/data/records/invoices'
import { useTranslation } from '@/i18n'
import { Facts } from '@/shared/components/Facts'
import { formatSum, HistorySection, useInvoiceStatusName } from '@/shared/components/sales'
import { currencyUnit } from '@/shared/utils/readAmount'
import { useInvoiceKind } from './useInvoiceKind'

/** All invoices of an order that is billed in parts, and how much of it the customer has paid. */
export function OrderOverview({ invoice: { id, chainId, currency = 'EUR' } }: { invoice: Invoice }) {
  const { t, locale } = useTranslation()
  const kindOf = useInvoiceKind()
  const statusName = useInvoiceStatusName()
  const all = useLoaded(invoices)
  const kept = useDiscountsKept(all.filter((one) => chainId && one.chainId === chainId))
  const order = orderOf(all, chainId, (one) => kept(one).gross)
  if (!order.invoices.some((one) => one.id !== id)) return null
  const money = (amount = 0) => `${formatSum(amount, locale)} ${currencyUnit(currency)}`
  return (
    <HistorySection title={t('invoices.order.title', 'The whole order')}>
      <Facts>
        {order.invoices.map((one) => {
          const name = `${kindOf(one)} ${one.invoiceNumber || `(${statusName(one.status)})`}`
          return (
            <li key={one.id}>
              {one.id === id ? <b>{name}</b> : <Link to={`/accounting/invoices/${one.id}`}>{name}</Link>}
              <span className="muted">{money(one.total)}</span>
            </li>
          )
        })}
        <li>
          <span>{t('invoices.order.billed', 'Billed so far')}</span>
          <b>{money(order.billed)}</b>
        </li>
        {order.kept > 0 && (
          <li>
            <span>{t('invoices.order.kept', 'Skonto')}</span>
            <b>{money(order.kept)}</b>
          </li>
        )}
        <li>
          <span>{t('invoices.order.paid', 'Paid of that')}</span>
          <b>{money(order.paid)}</b>
        </li>
      </Facts>
    </HistorySection>
  )
}
