/*
 * Lets the user change a handful of fields on several items in one go. useBulkDraft keeps the
 * values along with the ticks, and each row joins a control to the tick of the same field. Saving
 * hands the chosen fields to a single updateOwnedGear call, and the changes it returns go to
 * offerUndo.
 */
import type { ReactNode } from 'react'
import { updateOwnedGear } from '@/core/owned-gear'
import { offerUndo } from '@/core/records'
import { type GearStatus, gearConditions, gearStatuses, withCondition } from '@/data/owned-gear'
import type { GearCondition, OwnedGearItem } from '@/data/records/ownedGear'
import { useTranslation } from '@/i18n'
import { BulkField, FormDialog, Select, Stepper, TextField } from '@/shared/components'
import { AmountField } from '@/shared/components/AmountField'
import { conditionLabel, statusLabel } from '@/shared/components/gearStateWords'
import { useBulkDraft } from '@/shared/hooks/forms/useBulkDraft'
import { getCurrencySign } from '@/shared/utils/currency'
import { CategoryField } from './CategoryField'

/**
 * Starting values of the controls; they say nothing about the selected items. The keys must be
 * field names of an item, since saving spreads them into it, and they are also the names that row
 * accepts. The casts widen the types: without them a null field could take nothing but null.
 */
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

interface BulkEditDialogProps {
  /**
   * The title and the undo message count this list, so an id given twice would be counted twice.
   */
  ids: readonly string[]
  onClose: () => void
}

/** Writes the ticked fields to all selected items. What is each item's own, such as its name, isn't offered. */
export function BulkEditDialog({ ids, onClose }: BulkEditDialogProps) {
  const { t, tPlural, locale } = useTranslation()
  const suffix = getCurrencySign(locale)
  const { form, isEmpty, field, tickOf } = useBulkDraft(nothing, {
    check: ({ purchase_price, replacement_value, list_price_per_day }) => {
      // An empty amount counts as 0 and passes, as does 0 itself; -1 gives the message. Without a
      // fault the result is false.
      const fault = (amount: number | null = null) =>
        (amount ?? 0) < 0 && t('ownedGear.negative', 'An amount can’t be below 0.')
      return {
        purchase_price: fault(purchase_price),
        replacement_value: fault(replacement_value),
        list_price_per_day: fault(list_price_per_day),
      }
    },
    // The condition is taken out of the other fields because it isn't simply copied: withCondition
    // works out what to write from each item's own state. When no condition is passed, the spread
    // adds nothing.
    save: ({ condition, ...fields }) => {
      // A function instead of one fixed set of fields, since the result differs from item to item.
      // What withCondition returns is spread last and so wins over fields of the same name.
      const changes = updateOwnedGear(
        ids,
        (item): OwnedGearItem => ({ ...item, ...fields, ...(condition && withCondition(item, condition)) }),
      )
      offerUndo(
        tPlural('ownedGear.bulk.done', ids.length, {
          one: '{count} item changed',
          other: '{count} items changed',
        }),
        changes,
      )
    },
  })
  // The name is checked against the keys of the starting values, so a row for a field that the
  // draft doesn't know won't compile.
  const row = (name: keyof typeof nothing, control: ReactNode) => (
    <BulkField {...tickOf(name)}>{control}</BulkField>
  )
  // Saving is disabled with a reason while the draft is empty. The category row gets a blank item
  // and no device, as the selected items have no single device from which a category could be
  // derived.
  return (
    <FormDialog
      form={form}
      keepsKeyboardClosed
      title={tPlural('ownedGear.bulk.title', ids.length, {
        one: 'Edit {count} item',
        other: 'Edit {count} items',
      })}
      onClose={onClose}
      disabledReason={isEmpty ? t('ownedGear.bulk.nothing', 'Tick what should change.') : undefined}
    >
      {row(
        'category_override',
        <CategoryField
          item={{ id: '', category_override: form.values.category_override }}
          device={undefined}
          onChange={field('category_override').onChange}
        />,
      )}
      {row(
        'condition',
        <Select
          label={t('ownedGear.condition', 'Condition')}
          {...field('condition')}
          options={gearConditions.map((value) => ({ value, label: conditionLabel(t, value) }))}
        />,
      )}
      {row(
        'status',
        <Select
          label={t('ownedGear.availability', 'Availability')}
          {...field('status')}
          options={gearStatuses.map((value) => ({ value, label: statusLabel(t, value) }))}
        />,
      )}
      {row(
        'purchase_price',
        <AmountField
          label={t('ownedGear.purchasePrice', 'Purchase price')}
          suffix={suffix}
          {...field('purchase_price')}
        />,
      )}
      {row(
        'replacement_value',
        <AmountField
          label={t('ownedGear.replacementValue', 'Replacement value')}
          suffix={suffix}
          {...field('replacement_value')}
        />,
      )}
      {row(
        'depreciation_years',
        <Stepper
          label={t('ownedGear.years', 'Useful life in years')}
          max={50}
          {...field('depreciation_years')}
        />,
      )}
      {row(
        'list_price_per_day',
        <AmountField
          label={t('ownedGear.listPriceDay', 'List price a day')}
          suffix={suffix}
          {...field('list_price_per_day')}
        />,
      )}
      {row(
        'country_of_origin',
        <TextField label={t('ownedGear.origin', 'Country of origin')} {...field('country_of_origin')} />,
      )}
    </FormDialog>
  )
}
