import type { LineInsurance } from '@/data/records/project-sections/budget'
import { useTranslation } from '@/i18n'
import { Segmented, Select } from '@/shared/components'
import { AmountField } from '@/shared/components/AmountField'
import { Fold } from '@/shared/components/Fold'
import { formatCurrency } from '@/shared/utils/currency'
import { setDayRate, setLineInsurance } from '../budgetEdits'
import { FieldPair } from '../FieldPair'
import { rentedRowsOf } from '../suggestions'
import type { Budget } from '../useBudget'
import { RowAmounts } from './RowAmounts'

/** What a rental house asks for each of its things, and for their insurance. */
export function HouseFields({ budget, lineKey }: { budget: Budget; lineKey: string }) {
  const { t, locale } = useTranslation()
  const { project, currency } = budget
  const rows = rentedRowsOf(project, lineKey)
  const insurance = project.billingSettings?.lineInsurance?.[lineKey]
  const set = (fields: LineInsurance) => setLineInsurance(project.id, lineKey, fields)
  const isFlat = insurance?.insuranceMode === 'flat'
  const base = insurance?.insuranceBase ?? 'rental'
  return (
    <>
      {rows.length > 0 && (
        <RowAmounts
          title={t('billing.rates.title', 'Agreed rates per day')}
          label={(name) => t('billing.rates.of', 'Rate per day: {name}', { name })}
          rows={rows.map(({ assignmentId: id, rate: amount, foreign, ...row }) => ({
            ...row,
            id,
            amount,
            note:
              foreign &&
              t('billing.rates.foreign', '{price} agreed', {
                price: formatCurrency(foreign.rate, foreign.currency, { locale }),
              }),
          }))}
          onChange={(id, rate) => setDayRate(project.id, id, rate)}
        />
      )}
      <Fold title={t('billing.line.insurance', 'Insurance')} isOpen={!!insurance}>
        <Segmented
          label={t('billing.overtime.mode', 'Planned as')}
          value={isFlat ? 'flat' : 'percent'}
          onChange={(insuranceMode) => set({ insuranceMode })}
          segments={[
            { value: 'percent', label: t('billing.insurance.percent', 'Share') },
            { value: 'flat', label: t('billing.overtime.fixed', 'Amount') },
          ]}
        />
        {isFlat ? (
          <AmountField
            label={t('billing.overtime.fixed', 'Amount')}
            suffix={currency}
            value={insurance?.insuranceCost}
            onChange={(insuranceCost) => set({ insuranceCost })}
          />
        ) : (
          <>
            <FieldPair>
              <AmountField
                label={t('billing.insurance.percent', 'Share')}
                suffix="%"
                value={insurance?.insurancePercent}
                onChange={(insurancePercent) => set({ insurancePercent })}
              />
              <Select
                label={t('billing.insurance.base', 'Of')}
                value={base}
                onChange={(insuranceBase) => set({ insuranceBase })}
                options={[
                  { value: 'rental', label: t('billing.insurance.ofRental', 'Rental') },
                  { value: 'purchase', label: t('billing.insurance.ofPurchase', 'Purchase price') },
                  { value: 'custom', label: t('billing.insurance.ofValue', 'Insured value') },
                ]}
              />
            </FieldPair>
            {base !== 'rental' && (
              <AmountField
                label={
                  base === 'purchase'
                    ? t('billing.insurance.ofPurchase', 'Purchase price')
                    : t('billing.insurance.ofValue', 'Insured value')
                }
                suffix={currency}
                value={base === 'purchase' ? insurance?.purchaseCost : insurance?.insuredValue}
                onChange={(value) =>
                  set(base === 'purchase' ? { purchaseCost: value ?? 0 } : { insuredValue: value ?? 0 })
                }
              />
            )}
          </>
        )}
      </Fold>
    </>
  )
}
