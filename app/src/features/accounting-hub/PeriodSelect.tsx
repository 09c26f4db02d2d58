import { type OverviewPeriod, type OverviewPreset, overviewPresets } from '@/data/accounting/overview'
import { type Translate, useTranslation } from '@/i18n'
import { Select } from '@/shared/components'
import { DayField } from '@/shared/components/DayField'

export const presetName = (t: Translate, preset: OverviewPreset): string =>
  ({
    'this-month': t('accountingHub.period.thisMonth', 'This month'),
    'last-month': t('accountingHub.period.lastMonth', 'Last month'),
    'this-quarter': t('accountingHub.period.thisQuarter', 'This quarter'),
    'this-year': t('accountingHub.period.thisYear', 'This year'),
    'last-year': t('accountingHub.period.lastYear', 'Last year'),
    custom: t('accountingHub.period.custom', 'Own days'),
  })[preset]

interface PeriodSelectProps {
  period: OverviewPeriod
  onChange: (period: OverviewPeriod) => void
}

export function PeriodSelect({ period, onChange }: PeriodSelectProps) {
  const { t } = useTranslation()
  return (
    <>
      {period.preset === 'custom' && (
        <>
          <DayField
            aria-label={t('invoices.filter.from', 'From')}
            value={period.from}
            onChange={(from) => onChange({ ...period, from })}
          />
          <DayField
            aria-label={t('invoices.filter.to', 'To')}
            value={period.to}
            onChange={(to) => onChange({ ...period, to })}
          />
        </>
      )}
      <Select
        aria-label={t('accountingHub.period.label', 'Period')}
        data-tour="period"
        value={period.preset}
        options={overviewPresets.map((preset) => ({ value: preset, label: presetName(t, preset) }))}
        onChange={(preset) => onChange({ ...period, preset })}
      />
    </>
  )
}
