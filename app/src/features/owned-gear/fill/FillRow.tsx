import { memo } from 'react'
import { updateOwnedGear } from '@/core/owned-gear'
import { countUnits, unitValues, withUnitValue } from '@/data/owned-gear'
import { useTranslation } from '@/i18n'
import { Button, TextField } from '@/shared/components'
import { AmountField } from '@/shared/components/AmountField'
import { DayField } from '@/shared/components/DayField'
import { WeightField } from '@/shared/components/WeightField'
import type { ListedGear } from '@/shared/hooks/device/useListedGear'
import { getCurrencySign } from '@/shared/utils/currency'
import { CategoryField } from '../editor/CategoryField'
import { type MissingField, missingLabel } from './missingFields'

interface FillRowProps {
  item: ListedGear
  field: MissingField
  onEdit: (id: string, from: MissingField['key']) => void
}

/** One item with what it lacks: a field for each unit where each has its own. */
export const FillRow = memo(function FillRow({ item, field, onEdit }: FillRowProps) {
  const { t } = useTranslation()
  const units = countUnits(item)
  return (
    <div className="gear-fill-row">
      <span className="clip" title={item.__title}>
        {units > 1 && (
          <span className="muted">
            <b>{units}</b>×{' '}
          </span>
        )}
        {item.__title}
      </span>
      <span className="inputs">
        {field.kind === 'editor' ? (
          <Button size="sm" onClick={() => onEdit(item.id, field.key)}>
            {t('ownedGear.fill.openEditor', 'Open editor')}
          </Button>
        ) : (
          <Inputs item={item} field={field} />
        )}
      </span>
    </div>
  )
})

function Inputs({ item, field }: Pick<FillRowProps, 'item' | 'field'>) {
  const { t, locale } = useTranslation()
  const label = `${item.__title}: ${missingLabel(t, field)}`
  const { key } = field
  if (key === 'serial' || key === 'purchaseDate') {
    const Input = key === 'serial' ? TextField : DayField
    return unitValues(item, key).map((value, index) => (
      <Input
        // biome-ignore lint/suspicious/noArrayIndexKey: a unit is its place
        key={index}
        aria-label={`${label} ${index + 1}`}
        autoComplete="off"
        value={value}
        onChange={(text) =>
          updateOwnedGear([item.id], (stored) => ({ ...stored, ...withUnitValue(stored, key, index, text) }))
        }
      />
    ))
  }
  if (key === 'category_override') {
    return (
      <CategoryField
        item={item}
        device={item.__device}
        onChange={(slug) => updateOwnedGear([item.id], { category_override: slug })}
      />
    )
  }
  if (field.kind === 'weight') {
    return (
      <WeightField
        aria-label={label}
        value={item[field.key]}
        onChange={(weight) => updateOwnedGear([item.id], { [key]: weight })}
      />
    )
  }
  if (field.kind === 'amount') {
    return (
      <AmountField
        aria-label={label}
        suffix={getCurrencySign(locale)}
        value={item[field.key]}
        onChange={(amount) => (amount ?? 0) >= 0 && updateOwnedGear([item.id], { [key]: amount })}
      />
    )
  }
  const text = item[key as 'asset_tag']
  return (
    <TextField
      aria-label={label}
      autoComplete="off"
      value={text ?? ''}
      onChange={(next) => updateOwnedGear([item.id], { [key]: next })}
    />
  )
}
