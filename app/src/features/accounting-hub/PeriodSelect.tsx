/*
 * Lets the user pick a period by year arrows, by a named preset or by two days of their own. It
 * keeps no state: the period comes in as a prop and each choice goes out through onChange as a
 * whole new period.
 */
import {
  isWholeYear,
  type OverviewPeriod,
  type OverviewPreset,
  overviewPresets,
} from '@/data/accounting/overview'
import { type Translate, useTranslation } from '@/i18n'
import { Select, YearSwitch } from '@/shared/components'
import { DayField } from '@/shared/components/DayField'
import { useToday } from '@/shared/hooks/ui/useToday'

/**
 * Translates all the names on each call and returns the one asked for.
 */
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

/** Receipts have to be kept for ten years. */
const keptYears = 10

export function PeriodSelect({ period, onChange }: PeriodSelectProps) {
  const { t } = useTranslation()
  const thisYear = Number(useToday().slice(0, 4))
  // The end of the period decides the year shown: 2023-11-01 to 2024-02-10 counts as 2024.
  const year = Number(period.to.slice(0, 4))
  // An earlier year has no name of its own among the choices.
  const isEarlierYear = period.preset === 'custom' && isWholeYear(period)
  // Returns a click handler for the given year. If this year is 2025, 2024 becomes "last-year" and
  // 2023 becomes "custom" from 2023-01-01 to 2023-12-31, which isEarlierYear then recognises and
  // shows as a year without day fields. The back arrow works down to 2015 and the next arrow stops
  // at 2025.
  const stepTo = (next: number) => () =>
    onChange({
      preset: next === thisYear ? 'this-year' : next === thisYear - 1 ? 'last-year' : 'custom',
      from: `${next}-01-01`,
      to: `${next}-12-31`,
    })
  return (
    <>
      <YearSwitch
        name={`${year}`}
        onBack={year > thisYear - keptYears ? stepTo(year - 1) : undefined}
        onNext={year < thisYear ? stepTo(year + 1) : undefined}
      />
      {period.preset === 'custom' && !isEarlierYear && (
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
        value={isEarlierYear ? 'year' : period.preset}
        options={[
          ...(isEarlierYear ? [{ value: 'year' as const, label: `${year}` }] : []),
          ...overviewPresets.map((preset) => ({ value: preset, label: presetName(t, preset) })),
        ]}
        onChange={(preset) => preset !== 'year' && onChange({ ...period, preset })}
      />
    </>
  )
}
