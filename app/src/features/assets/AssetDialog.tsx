import { useMemo } from 'react'
import { isPurchaseOf, noteOnGear, saveAsset } from '@/core/assets'
import { useCompanyScope, useIssuer } from '@/core/companies'
import { useLoaded, useRecord } from '@/core/records'
import { assetClassName, longestLife } from '@/data/billing'
import { isSmallOn } from '@/data/companies'
import { expenses } from '@/data/records/expenses'
import { assetClasses, type FixedAsset, fixedAssets } from '@/data/records/fixedAssets'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import { useTranslation } from '@/i18n'
import { Combobox, FormDialog, Select, Stepper, TextArea, TextField, ToggleSwitch } from '@/shared/components'
import { AmountField } from '@/shared/components/AmountField'
import { DayField } from '@/shared/components/DayField'
import { formatSum } from '@/shared/components/sales'
import { useDraft } from '@/shared/hooks/forms/useDraft'
import { formatDate, toIsoDay } from '@/shared/utils/dates'
import { costOf, fieldsOf, valuesOf } from './assetForm'

interface AssetDialogProps {
  /** An asset without an id is a new one. */
  asset: Partial<FixedAsset>
  /** Price, dates and units are then its own. */
  gear?: OwnedGearItem | undefined
  onCreated: (id: string) => void
  onClose: () => void
}

/** The form of an asset, or of what the books add to a piece of own gear. */
export function AssetDialog({ asset: opened, gear, onCreated, onClose }: AssetDialogProps) {
  const asset = useRecord(fixedAssets, opened.id ?? '') ?? opened
  const { t, locale } = useTranslation()
  const { vatStatus } = useIssuer()
  const { scope } = useCompanyScope()
  const all = useLoaded(expenses)
  const { id = '' } = asset
  const purchases = useMemo(
    () =>
      scope(all)
        .filter(
          (expense) =>
            !expense.deleted &&
            expense.autoSource !== 'afa' &&
            expense.kind !== 'travel' &&
            (!expense.linkedAssetId || isPurchaseOf(expense, id)),
        )
        .sort((one, other) => ((one.occurredAt ?? '') < (other.occurredAt ?? '') ? 1 : -1)),
    [scope, all, id],
  )
  // Each letter in another field draws the form anew.
  const options = useMemo(
    () =>
      purchases.map((expense) => ({
        value: expense.id,
        label: expense.vendor || expense.description || t('assets.form.nameless', 'Expense'),
        keywords: [expense.description, expense.receiptNumber].filter(Boolean).join(' '),
        detail: [
          expense.occurredAt && formatDate(expense.occurredAt),
          `${formatSum(expense.amountEur ?? 0, locale)} €`,
        ]
          .filter(Boolean)
          .join(' · '),
      })),
    [purchases, locale, t],
  )
  const purchaseId = (id && purchases.find((expense) => isPurchaseOf(expense, id))?.id) || null
  const stored = useMemo(() => valuesOf(asset, purchaseId), [asset, purchaseId])
  const form = useDraft(stored, {
    name: gear ? `assetOfGear:${gear.id}` : 'fixedAsset',
    check: ({ name, cost, date }) =>
      gear
        ? {}
        : {
            name: !name.trim() && t('assets.form.needsName', 'Name is required.'),
            cost: !(cost !== null && cost >= 0) && t('assets.form.needsCost', 'Cost must be ≥ 0.'),
            date: !date && t('assets.form.needsDate', 'Acquisition date is required.'),
          },
    save: (_, values) => {
      if (gear) return noteOnGear(gear, fieldsOf(values))
      const { cost, date, life } = values
      const saved = saveAsset(
        asset.id,
        { ...fieldsOf(values), acquisitionCost: cost ?? 0, acquisitionDate: date, usefulLifeYears: life },
        values.purchaseId,
      )
      if (!asset.id) onCreated(saved)
    },
  })
  const { field, values, set } = form
  const choosePurchase = (chosen: string | null) => {
    const expense = purchases.find((other) => other.id === chosen)
    set((before) => ({
      purchaseId: chosen,
      ...(expense && {
        name: before.name || expense.description || expense.vendor || '',
        cost: before.cost ?? costOf(expense, vatStatus),
        date: before.date || expense.occurredAt || '',
      }),
    }))
  }
  return (
    <FormDialog
      form={form}
      className="asset-form"
      title={asset.id || gear ? t('assets.form.edit', 'Edit asset') : t('assets.form.add', 'Add fixed asset')}
      onClose={onClose}
    >
      <div className="asset-fields">
        <TextField
          className="whole"
          label={t('assets.form.name', 'Name')}
          placeholder={gear?.label}
          autoFocus={!asset.id}
          {...field('name')}
        />
        <Select
          label={t('assets.form.class', 'Class')}
          options={assetClasses.map((value) => ({ value, label: assetClassName(t, value) }))}
          {...field('assetClass')}
        />
        {gear ? (
          <p className="whole secondary">
            {t('assets.form.ofGear', 'Price, date, units and useful life are those of your own gear.')}
          </p>
        ) : (
          <>
            <Stepper
              label={t('assets.form.life', 'Useful life in years')}
              max={longestLife}
              value={values.life}
              onChange={(life) => set({ life })}
            />
            <AmountField
              label={
                isSmallOn(vatStatus, values.date || toIsoDay())
                  ? t('assets.form.costGross', 'Cost with VAT')
                  : t('assets.form.costNet', 'Cost without VAT')
              }
              suffix="€"
              {...field('cost')}
            />
            <DayField label={t('assets.form.date', 'Bought on')} {...field('date')} />
            <Combobox
              className="whole"
              label={t('assets.form.purchase', 'Bought with')}
              hint={t('assets.form.purchaseHint', 'This expense then isn’t deducted a second time.')}
              value={values.purchaseId}
              options={options}
              onChange={choosePurchase}
            />
          </>
        )}
        <ToggleSwitch
          className="whole"
          label={t('assets.form.adopted', 'Depreciated before, in other books')}
          checked={values.isAdopted}
          onChange={() => set({ isAdopted: !values.isAdopted })}
        />
        {values.isAdopted && (
          <>
            <Stepper
              label={t('assets.form.openingYear', 'First year in these books')}
              min={1990}
              max={2100}
              value={values.asOfYear}
              onChange={(asOfYear) => set({ asOfYear })}
            />
            <AmountField
              label={t('assets.form.openingValue', 'Book value when it began')}
              suffix="€"
              {...field('restbuchwert')}
            />
            <AmountField
              label={t('assets.form.openingAfa', 'AfA taken before')}
              suffix="€"
              {...field('accumulatedAfa')}
            />
          </>
        )}
        <TextArea className="whole" label={t('assets.form.notes', 'Notes')} {...field('notes')} />
      </div>
    </FormDialog>
  )
}
