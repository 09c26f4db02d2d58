import type { ReactNode } from 'react'
import { updateOwnedGear } from '@/core/owned-gear'
import { takeBack } from '@/core/records'
import { type GearStatus, gearConditions, gearStatuses, withCondition } from '@/data/owned-gear'
import type { GearCondition, OwnedGearItem } from '@/data/records/ownedGear'
import { useTranslation } from '@/i18n'
import { BulkField, FormDialog, Select, Stepper, TextField } from '@/shared/components'
import { AmountField } from '@/shared/components/AmountField'
import { conditionLabel, statusLabel } from '@/shared/components/gearStateWords'
import { useDraft } from '@/shared/hooks/forms/useDraft'
import { showToast } from '@/shared/services/showToast'
import { getCurrencySign } from '@/shared/utils/currency'
import { CategoryField } from './CategoryField'

const nothing = {
  category_override: null as string | null,
  condition: 'good' as GearCondition,
  status: 'available' as GearStatus,
  purchase_price: null as number | null,
  replacement_value: null as number | null,
  depreciation_years: 5,
  list_price_per_day: null as number | null,
  country_of_origin: '',
}
type Field = keyof typeof nothing

interface BulkEditDialogProps {
  ids: readonly string[]
  onClose: () => void
}

/** Writes the ticked fields to all selected items. What is each item's own, such as its name, isn't offered. */
export function BulkEditDialog({ ids, onClose }: BulkEditDialogProps) {
  const { t, tPlural, locale } = useTranslation()
  const suffix = getCurrencySign(locale)
  const form = useDraft(
    { ...nothing, applied: [] as readonly Field[] },
    {
      name: null,
      check: ({ applied, ...values }) => {
        const fault = (field: 'purchase_price' | 'replacement_value' | 'list_price_per_day') =>
          applied.includes(field) &&
          (values[field] ?? 0) < 0 &&
          t('ownedGear.negative', 'An amount can’t be below 0.')
        return {
          purchase_price: fault('purchase_price'),
          replacement_value: fault('replacement_value'),
          list_price_per_day: fault('list_price_per_day'),
        }
      },
      save: (_, { applied, condition, ...values }) => {
        const fields = Object.fromEntries(
          Object.entries(values).filter(([field]) => applied.includes(field as Field)),
        )
        const changes = updateOwnedGear(
          ids,
          (item): OwnedGearItem => ({
            ...item,
            ...fields,
            ...(applied.includes('condition') && withCondition(item, condition)),
          }),
        )
        showToast({
          message: tPlural('ownedGear.bulk.done', ids.length, {
            one: '{count} item changed',
            other: '{count} items changed',
          }),
          action: { label: t('common.undo', 'Undo'), onClick: () => takeBack(changes) },
        })
      },
    },
  )
  const { values } = form
  const apply = (field: Field, isWanted: boolean) =>
    form.set(({ applied }) => ({
      applied: isWanted ? [...new Set([...applied, field])] : applied.filter((other) => other !== field),
    }))
  /** Whoever fills a field wants it written. */
  const bound = <Name extends Field>(name: Name) => ({
    ...form.field(name),
    onChange: (value: (typeof nothing)[Name]) => {
      form.set({ [name]: value })
      apply(name, true)
    },
  })
  const row = (field: Field, control: ReactNode) => (
    <BulkField isApplied={values.applied.includes(field)} onApply={(isWanted) => apply(field, isWanted)}>
      {control}
    </BulkField>
  )
  return (
    <FormDialog
      form={form}
      keepsKeyboardClosed
      title={tPlural('ownedGear.bulk.title', ids.length, {
        one: 'Edit {count} item',
        other: 'Edit {count} items',
      })}
      onClose={onClose}
      disabledReason={
        values.applied.length ? undefined : t('ownedGear.bulk.nothing', 'Tick what should change.')
      }
    >
      {row(
        'category_override',
        <CategoryField
          item={{ id: '', category_override: values.category_override }}
          device={undefined}
          onChange={bound('category_override').onChange}
        />,
      )}
      {row(
        'condition',
        <Select
          label={t('ownedGear.condition', 'Condition')}
          {...bound('condition')}
          options={gearConditions.map((value) => ({ value, label: conditionLabel(t, value) }))}
        />,
      )}
      {row(
        'status',
        <Select
          label={t('ownedGear.availability', 'Availability')}
          {...bound('status')}
          options={gearStatuses.map((value) => ({ value, label: statusLabel(t, value) }))}
        />,
      )}
      {row(
        'purchase_price',
        <AmountField
          label={t('ownedGear.purchasePrice', 'Purchase price')}
          suffix={suffix}
          {...bound('purchase_price')}
        />,
      )}
      {row(
        'replacement_value',
        <AmountField
          label={t('ownedGear.replacementValue', 'Replacement value')}
          suffix={suffix}
          {...bound('replacement_value')}
        />,
      )}
      {row(
        'depreciation_years',
        <Stepper
          label={t('ownedGear.years', 'Useful life in years')}
          max={50}
          {...bound('depreciation_years')}
        />,
      )}
      {row(
        'list_price_per_day',
        <AmountField
          label={t('ownedGear.listPriceDay', 'List price a day')}
          suffix={suffix}
          {...bound('list_price_per_day')}
        />,
      )}
      {row(
        'country_of_origin',
        <TextField label={t('ownedGear.origin', 'Country of origin')} {...bound('country_of_origin')} />,
      )}
    </FormDialog>
  )
}
