import { useTranslation } from '@/i18n'
import { setPurchasePrice } from '../budgetEdits'
import { boughtRowsOf } from '../suggestions'
import type { Budget } from '../useBudget'
import { RowAmounts } from './RowAmounts'

/** What is bought for this project alone: neither own gear nor the library hears of these prices. */
export function PurchaseFields({ budget: { project } }: { budget: Budget }) {
  const { t } = useTranslation()
  const rows = boughtRowsOf(project)
  if (!rows.length)
    return <p className="muted">{t('billing.purchase.none', 'All of the gear list has a provider.')}</p>
  return (
    <RowAmounts
      title={t('billing.purchase.title', 'Purchase prices for all units')}
      label={(name) => t('billing.purchase.of', 'Purchase price: {name}', { name })}
      rows={rows.map(({ price: amount, ...row }) => ({ ...row, amount }))}
      onChange={(id, price) => setPurchasePrice(project.id, id, price)}
    />
  )
}
