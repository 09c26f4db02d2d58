import { toDay } from '@common/wallTime'
import { TriangleAlert } from 'lucide-react'
import { memo } from 'react'
import { dayTypeName, hasTimes, isComputed, isDayOfWork } from '@/data/time-tracking'
import { useTranslation } from '@/i18n'
import { useDayFormats } from '@/shared/hooks/ui/useDayFormats'
import { isWeekend } from '@/shared/utils/calendarDays'
import { classNames } from '@/shared/utils/classNames'
import { useFigures } from '../useFigures'
import type { AnyEntry } from '../useTimesheet'
import type { Axis } from './axis'
import { DayBars } from './DayBars'
import './DayRow.css'

interface DayRowProps {
  day: number
  entry?: AnyEntry
  axis: Axis
  isPicked: boolean
  isHoliday: boolean
  /** It may lack its wrap while people still work. */
  isOver: boolean
  onDay: (day: number) => void
}

/** One day of the list. It is drawn again only when its own record or its week has changed. */
export const DayRow = memo(function DayRow({
  day,
  entry,
  axis,
  isPicked,
  isHoliday,
  isOver,
  onDay,
}: DayRowProps) {
  const { t } = useTranslation()
  const { hours, money } = useFigures()
  const formats = useDayFormats()
  const computed = entry && isComputed(entry) ? entry : null
  const { callTime = '', wrapTime = '' } = entry ?? {}
  const times = callTime || wrapTime ? `${callTime || '–'} – ${wrapTime || '…'}` : ''
  const type = entry && !isDayOfWork(entry.dayType) ? dayTypeName(t, entry.dayType) : ''
  const hasWarning =
    computed?.hasTurnaroundViolation ||
    computed?.hasMealPenalty ||
    computed?.hasMaxHoursViolation ||
    (entry && hasTimes(entry.dayType) && (isOver ? !(callTime && wrapTime) : !times))
  return (
    <button
      type="button"
      className={classNames('time-day', !entry && 'is-empty', (isHoliday || isWeekend(day)) && 'is-weekend')}
      aria-current={isPicked ? 'date' : undefined}
      data-day={toDay(day)}
      onClick={() => onDay(day)}
    >
      <span className="date" title={isHoliday ? t('timeTracking.pay.holiday', 'Public holiday') : undefined}>
        <b>{Number(toDay(day).slice(8))}</b> {formats.weekday(day)}
      </span>
      <span className="bars desk">{computed && <DayBars entry={computed} axis={axis} />}</span>
      <span className="times">{times || type}</span>
      <span className="hours">
        {computed && computed.netHours > 0 && (
          <>
            {hours(computed.netHours)}
            <span className="unit"> h</span>
          </>
        )}
      </span>
      <span className="over">
        {hasWarning && (
          <TriangleAlert
            className="warn"
            role="img"
            aria-label={t('timeTracking.day.needsLook', 'Needs a look')}
          />
        )}
        {times && type ? type : computed && computed.overtimeHours > 0 && `+${hours(computed.overtimeHours)}`}
      </span>
      <span className="pay">{computed && computed.totalEarnings > 0 && money(computed.totalEarnings)}</span>
    </button>
  )
})
