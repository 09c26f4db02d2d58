/*
 * Shows an item's name as option A beside its alternative as option B, with the reason if there is
 * one.
 */
import { useTranslation } from '@/i18n'
import type { GearItem } from '@/types'
import './AlternativeItemRow.css'

/** The item and what may come instead, side by side. */
export function AlternativeItemRow({ item }: { item: GearItem }) {
  const { t } = useTranslation()
  const { name, alternativeName, alternativeReason } = item
  // GearRow draws this for any alternative name that isn't empty; one of spaces alone is stopped
  // here.
  if (!alternativeName?.trim()) return null
  return (
    <dl className="alternative-row" data-testid={`alternative-${item.id}`}>
      <div>
        <dt>{t('items.alternative.optionA', 'Option A')}</dt>
        <dd>{name}</dd>
      </div>
      <div>
        <dt>{t('items.alternative.optionB', 'Option B')}</dt>
        <dd>
          {alternativeName}
          {alternativeReason?.trim() && <small className="muted">{alternativeReason}</small>}
        </dd>
      </div>
    </dl>
  )
}
