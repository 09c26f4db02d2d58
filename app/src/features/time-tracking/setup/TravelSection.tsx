import { useTranslation } from '@/i18n'
import { AmountField } from '@/shared/components/AmountField'
import { TravelRules } from '@/shared/components/rate-rules'
import type { SectionProps } from './ProjectSection'

export function TravelSection({ form: { rules } }: SectionProps) {
  const { t } = useTranslation()
  return (
    <>
      <h3>{t('timeTracking.project.travelDays', 'Travel days')}</h3>
      <TravelRules rules={rules} />
      <div className="two">
        <AmountField
          label={t('billing.km.rate', 'For a kilometer')}
          value={rules.form.mileageRate}
          onChange={(rate) => rules.setField('mileageRate', Math.max(0, rate ?? 0))}
        />
        <AmountField
          label={t('billing.rateRules.vacation', 'Vacation')}
          suffix={t('billing.rateRules.vacationUnit', 'days')}
          value={rules.form.vacationEntitlement}
          onChange={(days) => rules.setField('vacationEntitlement', Math.max(0, days ?? 0))}
        />
      </div>
    </>
  )
}
