import { getReplacementValue, isEstimatedValue } from '@/data/insurance'
import { countUnits, libraryIdOf } from '@/data/owned-gear'
import { depreciationMethods } from '@/data/records/ownedGear'
import { useTranslation } from '@/i18n'
import { Select, Stepper, TextField, ToggleSwitch } from '@/shared/components'
import { AmountField } from '@/shared/components/AmountField'
import { CompanyField } from '@/shared/components/CompanyField'
import { WeightField } from '@/shared/components/WeightField'
import { useDevicesById } from '@/shared/hooks/device/useListedGear'
import { getCurrencySign } from '@/shared/utils/currency'
import { formatAmount } from '@/shared/utils/readAmount'
import { methodLabel } from '../words'
import type { GearFormPart } from './gearForm'
import { PeriodAmounts } from './PeriodAmounts'

/** What a unit cost, would cost now, and how it loses value. */
export function ValueFields({ item, set, field }: GearFormPart) {
  const { t, locale } = useTranslation()
  const suffix = getCurrencySign(locale)
  const counted = getReplacementValue(item, useDevicesById())
  return (
    <section className="fields">
      {countUnits(item) > 1 && <h3 className="wide">{t('ownedGear.valueEach', 'Value each')}</h3>}
      <AmountField
        label={t('ownedGear.purchasePrice', 'Purchase price')}
        suffix={suffix}
        {...field('purchase_price')}
      />
      <AmountField
        label={t('ownedGear.replacementValue', 'Replacement value')}
        suffix={suffix}
        {...field('replacement_value')}
        hint={
          isEstimatedValue(libraryIdOf(item), item.replacement_value) &&
          (counted === item.replacement_value
            ? t(
                'ownedGear.valueEstimated',
                'Estimated by the device library. Insurers and customs want the real value.',
              )
            : t(
                'ownedGear.valueElsewhere',
                'Only estimated. What counts is {value}, which you have paid or entered in the device library.',
                { value: `${formatAmount(counted ?? 0, locale)} ${suffix}` },
              ))
        }
      />
      <Select
        label={t('ownedGear.depreciation', 'Depreciation')}
        value={item.depreciation_method ?? 'straight-line'}
        onChange={(depreciation_method) => set({ depreciation_method })}
        options={depreciationMethods.map((value) => ({ value, label: methodLabel(t, value) }))}
      />
      {item.depreciation_method !== 'none' && (
        <Stepper
          label={t('ownedGear.years', 'Useful life in years')}
          value={item.depreciation_years ?? 5}
          max={50}
          onChange={(depreciation_years) => set({ depreciation_years })}
        />
      )}
      <CompanyField document={item} onChange={(companyId) => set({ companyId })} />
    </section>
  )
}

/** What a unit costs others: by the list, or as its owner wants it. */
export function RateFields({ item, set, field }: GearFormPart) {
  const { t } = useTranslation()
  const hasOwn = item.use_custom_pricing === true
  return (
    <>
      <ToggleSwitch
        className="wide"
        label={t('ownedGear.ownRates', 'Own rates')}
        checked={hasOwn}
        onChange={() => set({ use_custom_pricing: !hasOwn })}
      />
      <PeriodAmounts
        fieldOf={(period) => field(hasOwn ? `custom_rental_rate_${period}` : `list_price_per_${period}`)}
      />
    </>
  )
}

export function CustomsFields({ item, field }: GearFormPart) {
  const { t } = useTranslation()
  return (
    <>
      <WeightField label={t('ownedGear.weight', 'Weight')} {...field('weight_kg')} />
      <TextField label={t('ownedGear.origin', 'Country of origin')} {...field('country_of_origin')} />
      <TextField label={t('ownedGear.tariff', 'Tariff code')} {...field('hs_tariff_code')} />
      <TextField label={t('ownedGear.assetTag', 'Asset tag')} {...field('asset_tag')} />
      <TextField
        label={t('ownedGear.nameForOthers', 'Name for others')}
        placeholder={item.label}
        {...field('personal_shareable_rental_label')}
      />
    </>
  )
}
