import { periodName, readPeriod, type TaxPeriod } from '@/data/accounting/tax'
import { useTranslation } from '@/i18n'
import { Select, YearSwitch } from '@/shared/components'
import type { ReportPlace } from './useReportPlace'

/** Receipts have to be kept for ten years. */
const keptYears = 10

/** Chooses the year. In reports about shorter times it leads to the same month or quarter of another year. */
export function ReportYear({ place }: { place: ReportPlace }) {
  const { thisYear, lastYear, setPeriod } = place
  const period = place.isOfYear ? { year: place.year } : place.vatPeriod
  const { year } = period
  const stepTo = (next: number) => () => setPeriod({ ...period, year: next })
  return (
    <YearSwitch
      name={`${year}`}
      onBack={year > thisYear - keptYears ? stepTo(year - 1) : undefined}
      onNext={year < lastYear ? stepTo(year + 1) : undefined}
    />
  )
}

/** "March 2026", "1st quarter 2026" */
export function usePeriodText() {
  const { t, locale } = useTranslation()
  return ({ year, month, quarter }: TaxPeriod): string => {
    if (month) {
      return new Intl.DateTimeFormat(locale, { month: 'long', year: 'numeric', timeZone: 'UTC' }).format(
        Date.UTC(year, month - 1, 1),
      )
    }
    if (quarter) return t('reports.quarter', 'Q{quarter} {year}', { quarter, year })
    return `${year}`
  }
}

/** The months and quarters of the year, the latest first. */
export function VatPeriodField({ place: { vatPeriod, setPeriod } }: { place: ReportPlace }) {
  const { t } = useTranslation()
  const textOf = usePeriodText()
  const { year } = vatPeriod
  const periods = [4, 3, 2, 1].flatMap((quarter): TaxPeriod[] => [
    { year, quarter },
    ...[0, 1, 2].map((back) => ({ year, month: quarter * 3 - back })),
  ])
  const value = periodName(vatPeriod)
  return (
    <Select
      aria-label={t('reports.period', 'Period')}
      value={value}
      onChange={(name) => {
        const period = readPeriod(name)
        if (period) setPeriod(period)
      }}
      options={periods.map((period) => ({ value: periodName(period), label: textOf(period) }))}
    />
  )
}
