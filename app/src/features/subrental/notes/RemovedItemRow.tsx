import type { RentalTransactionItem } from '@/data/records/rentalTransactions'
import { useTranslation } from '@/i18n'
import { Badge } from '@/shared/components'
import { formatQuantity } from '@/shared/utils/quantity'
import './RemovedItemRow.css'

/** A line that was agreed on, and has been removed since. */
export function RemovedItemRow({ item }: { item: RentalTransactionItem }) {
  const { t, locale } = useTranslation()
  const { id, name, quantity = 1 } = item
  return (
    <li className="removed-item" data-item={id} aria-label={t('handover.removed.label', 'Removed item')}>
      <s>{name?.trim() || t('handover.removed.unnamed', 'Unnamed item')}</s>
      <Badge>{t('handover.removed.badge', 'removed')}</Badge>
      {quantity > 1 && (
        <small>
          {t('handover.removed.quantity', 'Qty: {count}', { count: formatQuantity(quantity, locale) })}
        </small>
      )}
    </li>
  )
}
