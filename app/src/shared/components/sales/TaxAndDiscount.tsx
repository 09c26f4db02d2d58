import { exemptionNote } from '@common/sales/exemptionNote'
import { isAbroad, TAX_TREATMENTS } from '@/data/invoices'
import type { Invoice } from '@/data/records/invoices'
import { useTranslation } from '@/i18n'
import { formatQuantity, readQuantity } from '@/shared/utils/quantity'
import { currencyUnit } from '@/shared/utils/readAmount'
import { Segmented, Select } from '..'
import { AmountField } from '../AmountField'
import { useTaxTreatmentName } from './taxTreatment'
import './TaxAndDiscount.css'

type Terms = Pick<
  Invoice,
  'taxTreatment' | 'intraCommunityKind' | 'globalDiscount' | 'skonto' | 'currency' | 'customerSnapshot'
>

interface TaxAndDiscountProps {
  record: Terms
  onChange: (patch: Partial<Terms>) => void
  /** The seller says in the settings that they are a small business. */
  isSmallBusiness?: boolean
  /** Offers a discount for paying early, which only invoices have. */
  hasSkonto?: boolean
  disabled?: boolean
}

const usualDays = 7

/** Asks for what holds for a paper as a whole. Below stands, in the customer's language, why it charges no tax. */
export function TaxAndDiscount({
  record,
  onChange,
  isSmallBusiness = false,
  hasSkonto = true,
  disabled,
}: TaxAndDiscountProps) {
  const { t } = useTranslation()
  const { taxTreatment = 'standard', intraCommunityKind, globalDiscount, skonto, currency = 'EUR' } = record
  const { countryCode, customerLanguage = 'de' } = record.customerSnapshot ?? {}
  const treatmentName = useTaxTreatmentName()
  const isAllowed = (treatment: string) => treatment !== 'kleinunternehmer' || isSmallBusiness
  const type = globalDiscount?.type ?? 'percent'
  const buyerCountry = countryCode
  const note = exemptionNote({ taxTreatment, intraCommunityKind, buyerCountry }, customerLanguage)
  return (
    <div className="sales-terms">
      <Select
        label={t('invoices.editor.taxTreatment.heading', 'Tax treatment')}
        className="wide"
        value={taxTreatment}
        disabled={disabled}
        hint={note}
        options={TAX_TREATMENTS.map((value) => ({
          value,
          label: treatmentName(value),
          disabled: !isAllowed(value),
          ...(!isAllowed(value) && {
            detail: t('invoices.editor.taxTreatment.kleinunternehmerDisabled', 'enable in settings'),
          }),
        }))}
        onChange={(value) =>
          onChange({
            taxTreatment: value,
            intraCommunityKind: isAbroad(value) ? (intraCommunityKind ?? 'services') : undefined,
          })
        }
      />
      {isAbroad(taxTreatment) && (
        <Select
          label={t('invoices.tax.about', 'For')}
          value={intraCommunityKind ?? 'services'}
          disabled={disabled}
          options={[
            { value: 'services', label: t('invoices.tax.services', 'Services') },
            { value: 'goods', label: t('invoices.tax.goods', 'Goods') },
          ]}
          onChange={(value) => onChange({ intraCommunityKind: value })}
        />
      )}
      <div className="discount">
        <AmountField
          label={t('invoices.terms.discount', 'Discount on everything')}
          placeholder={t('invoices.lines.noDiscount', 'None')}
          value={globalDiscount?.value}
          disabled={disabled}
          onChange={(value) => {
            const most = type === 'percent' ? 100 : Number.POSITIVE_INFINITY
            onChange({ globalDiscount: value ? { type, value: Math.min(most, Math.abs(value)) } : null })
          }}
        />
        <Segmented
          label={t('invoices.lines.discountIn', 'Discount in')}
          value={type}
          segments={[
            { value: 'percent', label: '%' },
            { value: 'absolute', label: currencyUnit(currency) },
          ]}
          onChange={(next) => {
            const value = globalDiscount?.value ?? 0
            if (!disabled) {
              onChange({
                globalDiscount: { type: next, value: next === 'percent' ? Math.min(100, value) : value },
              })
            }
          }}
        />
      </div>
      {hasSkonto && (
        <>
          <AmountField
            label={t('invoices.terms.skonto', 'Skonto')}
            suffix="%"
            placeholder={t('invoices.lines.noDiscount', 'None')}
            value={skonto?.percent}
            format={formatQuantity}
            disabled={disabled}
            onChange={(percent) =>
              onChange({
                skonto: percent
                  ? { percent: Math.min(50, Math.abs(percent)), withinDays: skonto?.withinDays ?? usualDays }
                  : null,
              })
            }
          />
          <AmountField
            label={t('invoices.terms.within', 'within')}
            suffix={t('invoices.terms.days', 'days')}
            value={skonto?.withinDays}
            read={readQuantity}
            format={formatQuantity}
            disabled={disabled || !skonto}
            onChange={(days) =>
              skonto &&
              days &&
              onChange({ skonto: { ...skonto, withinDays: Math.min(365, Math.max(1, Math.round(days))) } })
            }
          />
        </>
      )}
    </div>
  )
}
