import type { DayHoursTier } from '@/data/time-tracking'
import { useDayFormats } from '@/shared/hooks/ui/useDayFormats'
import { useHoursText } from '../LoggedHours'
import './HourBars.css'

interface HourBarsProps {
  logged: ReadonlyMap<number, DayHoursTier>
  first: number
  /** How many days are in view. */
  length: number
}

/** As many hours as fill the height of the line. */
const highest = 16

/** The logged hours of each day in a line of a timeline. */
export function HourBars({ logged, first, length }: HourBarsProps) {
  const formats = useDayFormats()
  const textOf = useHoursText()
  return [...logged].map(([day, hours]) => {
    if (day < first || day >= first + length || hours.totalHours <= 0) return null
    const text = `${formats.full(day)}: ${textOf(hours).title}`
    return (
      <i
        key={day}
        role="img"
        aria-label={text}
        title={text}
        className={`hour-bar is-${hours.tier}`}
        style={{
          left: `${((day - first) / length) * 100}%`,
          width: `${100 / length}%`,
          height: `${Math.min(hours.totalHours / highest, 1) * 100}%`,
        }}
      />
    )
  })
}
