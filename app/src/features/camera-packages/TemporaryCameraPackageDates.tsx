import { useTranslation } from '@/i18n'
import { DayField } from '@/shared/components/DayField'
import { PeriodLength } from '@/shared/components/PeriodLength'

interface RentalPeriod {
  startDate: string
  endDate: string
}

interface TemporaryCameraPackageDatesProps extends RentalPeriod {
  onChange: (period: RentalPeriod) => void
  readOnly?: boolean
}

/** When a temporary package is on set; its gear is booked for these days. */
export function TemporaryCameraPackageDates({
  startDate,
  endDate,
  onChange,
  readOnly,
}: TemporaryCameraPackageDatesProps) {
  const { t } = useTranslation()
  return (
    <>
      <DayField
        label={t('common.startDate', 'Start Date')}
        value={startDate}
        disabled={readOnly}
        // The other day moves along: a period must not end before it starts.
        onChange={(start) =>
          onChange({ startDate: start, endDate: endDate && endDate < start ? start : endDate })
        }
      />
      <DayField
        label={t('common.endDate', 'End Date')}
        min={startDate}
        value={endDate}
        disabled={readOnly}
        onChange={(end) => onChange({ startDate: end && end < startDate ? end : startDate, endDate: end })}
      />
      <PeriodLength start={startDate} end={endDate} />
    </>
  )
}
