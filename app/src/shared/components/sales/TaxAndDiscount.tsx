/*
 * Edits the terms of a whole paper: tax treatment, overall discount and, for invoices, Skonto. It
 * keeps no state of its own: each field reads from record and reports a patch with just the keys
 * it changes. Typed numbers are brought into range before they are reported, so the caller gets
 * limited values from these fields.
 */
import type { Invoice } from '@/data/records/invoices'
import { useTranslation } from '@/i18n'
import { formatQuantity, readQuantity } from '@/shared/utils/quantity'
import { currencyUnit } from '@/shared/utils/readAmount'
import { Segmented } from '..'
import { AmountField } from '../AmountField'
import { type TaxTerms, TaxTreatmentSection } from './TaxTreatmentSection'
import './TaxAndDiscount.css'

type Terms = TaxTerms & Pick<Invoice, 'globalDiscount' | 'skonto' | 'currency'>

interface TaxAndDiscountProps {
  record: Terms
  onChange: (patch: Partial<Terms>) => void
  /** The seller says in the settings that they are a small business. */
  isSmallBusiness?: boolean
  /** Offers a discount for paying early, which only invoices have. */
  hasSkonto?: boolean
  disabled?: boolean
}

/**
 * Days for a Skonto that is given its percentage for the first time; a later change of the
 * percentage keeps the days already set.
 */
const usualDays = 7

/** Asks for what holds for a paper as a whole. */
export function TaxAndDiscount({
  record,
  onChange,
  isSmallBusiness = false,
  hasSkonto = true,
  disabled,
}: TaxAndDiscountProps) {
  const { t } = useTranslation()
  const { globalDiscount, skonto, currency = 'EUR' } = record
  // Without a discount the switch stands on percent, and the first value typed is stored as one.
  const type = globalDiscount?.type ?? 'percent'
  // Skonto takes its percentage without sign and at most 50; 0 or an emptied field stores null,
  // which also disables the days. Days are rounded and kept from 1 to 365, so 0.4 becomes 1 and
  // 400 becomes 365, while 0 or an emptied field changes nothing.
  return (
    <div className="sales-terms">
      <TaxTreatmentSection
        record={record}
        isSmallBusiness={isSmallBusiness}
        disabled={disabled}
        onChange={onChange}
      />
      <div className="discount">
        <AmountField
          label={t('invoices.terms.discount', 'Discount on everything')}
          placeholder={t('invoices.lines.noDiscount', 'None')}
          value={globalDiscount?.value}
          disabled={disabled}
          onChange={(value) => {
            // The sign is dropped and a percentage stops at 100: -10 becomes 10, and 120 becomes
            // 100. An absolute discount has no upper limit here. Zero or an emptied field removes
            // the discount by storing null.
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
            // The number is kept and not converted: 20 in currency becomes 20%, and 250 becomes
            // 100%. Without a discount, one of 0 is stored, because the chosen type lives only in
            // the record and would otherwise be lost at once.
            const value = globalDiscount?.value ?? 0
            // The switch is not given disabled, so a locked paper is guarded here instead.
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
