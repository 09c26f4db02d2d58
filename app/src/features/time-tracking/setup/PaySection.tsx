import { useTranslation } from '@/i18n'
import { Segmented, TextField } from '@/shared/components'
import { AmountField } from '@/shared/components/AmountField'
import { formatDate } from '@/shared/utils/dates'
import { useFigures } from '../useFigures'
import { LeastRateRow } from './LeastRateRow'
import { OffDayRate } from './OffDayRate'
import { OptionRow } from './OptionRow'
import type { SectionProps } from './ProjectSection'

export function PaySection({ form: sheet }: SectionProps) {
  const { t } = useTranslation()
  const { money } = useFigures()
  const { form, rate = {}, rules, setRate, setConditions } = sheet
  const { conditions = {}, earlierRates = [] } = form
  const type = rate.type ?? 'daily'
  const { hourlyRateOverride, turnaroundPenaltyCost } = conditions
  return (
    <>
      <Segmented
        label={t('timeTracking.project.payBy', 'Paid by')}
        value={type}
        onChange={(next) => setRate({ type: next })}
        segments={[
          { value: 'daily', label: t('timeTracking.project.byDay', 'Day') },
          { value: 'weekly', label: t('timeTracking.project.byWeek', 'Week') },
          { value: 'hourly', label: t('timeTracking.project.byHour', 'Hour') },
        ]}
      />
      <div className="two">
        <AmountField
          label={t('timeTracking.project.rate', 'Rate')}
          value={rate.amount ?? null}
          onChange={(amount) => setRate({ amount: Math.max(0, amount ?? 0) })}
        />
        <TextField
          label={t('timeTracking.project.currency', 'Currency')}
          maxLength={3}
          value={rate.currency ?? 'EUR'}
          onChange={(currency) => setRate({ currency: currency.toUpperCase().replace(/[^A-Z]/g, '') })}
        />
        <AmountField
          label={t('timeTracking.project.hourPrice', 'Price of an hour of overtime')}
          hint={t('timeTracking.project.hourPriceHint', 'Empty: the rate by its hours.')}
          value={hourlyRateOverride || null}
          onChange={(amount) => setConditions({ hourlyRateOverride: amount || null })}
        />
        <AmountField
          label={t('timeTracking.project.shortRest', 'For a short rest')}
          hint={t(
            'timeTracking.project.shortRestHint',
            'Paid when there were less than 11 hours before a call.',
          )}
          value={turnaroundPenaltyCost || null}
          onChange={(amount) => setConditions({ turnaroundPenaltyCost: amount || null })}
        />
      </div>
      {type === 'weekly' && (
        <div className="two">
          <AmountField
            label={t('timeTracking.project.coversHours', 'Covers up to … h')}
            hint={t(
              'timeTracking.project.coversHoursHint',
              'Only hours above are overtime. Empty: those above a standard day.',
            )}
            value={rate.coversHours || null}
            onChange={(coversHours) => setRate({ coversHours })}
          />
          {!!rate.coversHours && (
            <>
              <AmountField
                label={t('timeTracking.project.longWeek', 'Rate of a longer week')}
                hint={t('timeTracking.project.longWeekHint', 'Empty: all hours above are overtime.')}
                value={rate.longWeekAmount || null}
                onChange={(longWeekAmount) => setRate({ longWeekAmount })}
              />
              {!!rate.longWeekAmount && (
                <AmountField
                  label={t('timeTracking.project.longWeekHours', 'It covers up to … h')}
                  hint={t('timeTracking.project.longWeekHoursHint', 'Empty: all hours of that week.')}
                  value={rate.longWeekHours || null}
                  onChange={(longWeekHours) => setRate({ longWeekHours })}
                />
              )}
            </>
          )}
        </div>
      )}
      {earlierRates.length > 0 && (
        <p className="secondary">
          {earlierRates
            .map(({ until, amount = 0 }) =>
              t('timeTracking.rate.until', 'Until {day}: {amount}', {
                day: formatDate(until),
                amount: money(amount),
              }),
            )
            .join(' · ')}
        </p>
      )}
      <LeastRateRow form={form} />
      <OffDayRate form={rules.form} setField={rules.setField} t={t} />
      <div className="options">
        <OptionRow
          checked={conditions.flatRate === true}
          onChange={(flatRate) => setConditions({ flatRate })}
          label={t('timeTracking.project.flatRate', 'Flat rate')}
          hint={t('timeTracking.project.flatRateHint', 'Overtime is counted, and costs nothing.')}
        />
        {type !== 'daily' && (
          <OptionRow
            checked={conditions.guaranteedDay === true}
            onChange={(guaranteedDay) => setConditions({ guaranteedDay })}
            label={t('timeTracking.project.guaranteed', 'A short day is paid whole')}
          />
        )}
        <OptionRow
          checked={conditions.mealPenalties !== false}
          onChange={(mealPenalties) => setConditions({ mealPenalties })}
          label={t('timeTracking.project.mealPenalties', 'A missed break costs an hour')}
        />
      </div>
    </>
  )
}
