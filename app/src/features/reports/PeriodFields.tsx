import { periodName, readPeriod, type TaxPeriod } from '@/data/accounting/tax'
import { useTranslation } from '@/i18n'
import { Select } from '@/shared/components'
import type { ReportPlace } from './useReportPlace'

/** So long receipts have to be kept. */
const keptYears = 10

const yearsUntil = (last: number) => Array.from({ length: keptYears }, (_, ago) => last - ago)

export function YearField({ place: { year, thisYear, setPeriod } }: { place: ReportPlace }) {
  const { t } = useTranslation()
  return (
    <Select
      aria-label={t('reports.year', 'Year')}
      value={year}
      onChange={(chosen) => setPeriod({ year: chosen })}
      options={yearsUntil(Math.max(thisYear, year)).map((value) => ({ value, label: `${value}` }))}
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

/** The months and quarters of three years, the latest first. */
export function VatPeriodField({ place: { vatPeriod, thisYear, setPeriod } }: { place: ReportPlace }) {
  const { t } = useTranslation()
  const textOf = usePeriodText()
  const periods = [0, 1, 2].flatMap((ago) =>
    [4, 3, 2, 1].flatMap((quarter): TaxPeriod[] => [
      { year: thisYear - ago, quarter },
      ...[0, 1, 2].map((back) => ({ year: thisYear - ago, month: quarter * 3 - back })),
    ]),
  )
  const value = periodName(vatPeriod)
  const all = periods.some((period) => periodName(period) === value) ? periods : [vatPeriod, ...periods]
  return (
    <Select
      aria-label={t('reports.period', 'Period')}
      value={value}
      onChange={(name) => {
        const period = readPeriod(name)
        if (period) setPeriod(period)
      }}
      options={all.map((period) => ({ value: periodName(period), label: textOf(period) }))}
    />
  )
}
