import type { Agreement } from '@/data/records/customAgreements'
import type { BuiltInAgreement } from '@/data/time-tracking'
import { useTranslation } from '@/i18n'
import { formatPercent } from '@/shared/utils/quantity'
import { useFigures } from '../useFigures'

/** The figures of a collective agreement. Those that it was not asked for are marked. */
export function GivenRules({ agreement }: { agreement: BuiltInAgreement }) {
  const { t } = useTranslation()
  const { limit } = useFigures()
  const { overtimeTiers, maxDailyHours, maxOvertimePerYear } = agreement
  const percent = (value = 0) => formatPercent(value)
  const bands = (kind: 'daily' | 'weekly') =>
    (overtimeTiers?.[kind] ?? []).map(
      ({ afterHours, upToHours, surchargePercent }): [string, string, keyof Agreement] => [
        kind === 'daily'
          ? t('timeTracking.agreement.dayFrom', 'Day from {from} h{to}', {
              from: limit(afterHours),
              to: upToHours ? ` – ${limit(upToHours)} h` : '',
            })
          : t('timeTracking.agreement.weekFrom', 'Week from {from} h{to}', {
              from: limit(afterHours),
              to: upToHours ? ` – ${limit(upToHours)} h` : '',
            }),
        percent(surchargePercent),
        'overtimeTiers',
      ],
    )
  const rows: [string, string, keyof Agreement][] = [
    [
      t('timeTracking.agreement.day', 'Standard day and week'),
      `${limit(agreement.standardDailyHours ?? 10)} h / ${limit(agreement.standardWeeklyHours ?? 50)} h`,
      'standardDailyHours',
    ],
    ...bands('daily'),
    ...bands('weekly'),
    [t('timeTracking.pay.night', 'Night'), percent(agreement.nightSurchargePercent), 'nightSurchargePercent'],
    [
      t('timeTracking.pay.saturday', 'Saturday'),
      percent(agreement.saturdaySurchargePercent),
      'saturdaySurchargePercent',
    ],
    [
      t('timeTracking.pay.sunday', 'Sunday'),
      percent(agreement.sundaySurchargePercent),
      'sundaySurchargePercent',
    ],
    [
      t('timeTracking.pay.sixthDay', 'Sixth day'),
      percent(agreement.sixthDaySurchargePercent),
      'sixthDaySurchargePercent',
    ],
    [
      t('timeTracking.pay.holiday', 'Public holiday'),
      percent(agreement.holidaySurchargePercent),
      'holidaySurchargePercent',
    ],
  ]
  if (maxDailyHours) {
    rows.push([
      t('timeTracking.agreement.longest', 'Longest day'),
      `${limit(maxDailyHours)} h`,
      'maxDailyHours',
    ])
  }
  if (maxOvertimePerYear) {
    rows.push([
      t('timeTracking.agreement.year', 'Overtime in a year, at most'),
      `${limit(maxOvertimePerYear)} h`,
      'maxOvertimePerYear',
    ])
  }
  return (
    <dl className="rules-given">
      {rows.map(([name, value, field]) => (
        <div key={name} className="contents">
          <dt>
            {name}
            {agreement.assumed.includes(field) && (
              <small>{t('timeTracking.agreement.assumed', 'Check with your agreement')}</small>
            )}
          </dt>
          <dd>{value}</dd>
        </div>
      ))}
    </dl>
  )
}
