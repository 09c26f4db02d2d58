import { dayNumber, toDay, weekdayOf } from '@common/wallTime'
import type { CSSProperties } from 'react'
import type { RentalTransaction } from '@/data/records/rentalTransactions'
import { isBooked, isInTab, isOverdue } from '@/data/rental'
import { useToday } from '@/shared/hooks/ui/useToday'
import { classNames } from '@/shared/utils/classNames'

const weeks = 8
const length = weeks * 7
const mondays = Array.from({ length: weeks }, (_, week) => week * 7)

/** The Monday two weeks ago, on the left edge. */
const firstDay = (today: string): number => {
  const day = dayNumber(today)
  return day - ((weekdayOf(day) + 6) % 7) - 14
}

const share = (days: number) => `${(Math.min(length, Math.max(0, days)) / length) * 100}%`

const shortDay = (day: number) => {
  const [, month, date] = toDay(day).split('-').map(Number)
  return `${date}.${month}.`
}

/** The weeks above the bars. */
export function TimeAxis() {
  const today = useToday()
  const first = firstDay(today)
  return (
    <span className="subrental-axis" aria-hidden="true">
      {mondays.map((days) => (
        <i key={days} style={{ left: share(days) }}>
          {shortDay(first + days)}
        </i>
      ))}
    </span>
  )
}

const lookOf = (rental: RentalTransaction): string => {
  if (rental.status === 'active') return 'is-out'
  if (isBooked(rental.status)) return 'is-booked'
  return isInTab(rental, 'active') ? 'is-offer' : 'is-over'
}

/** When the gear is away: the same pitch in all rows, with today through them. */
export function TimeBar({ rental }: { rental: RentalTransaction }) {
  const today = useToday()
  const first = firstDay(today)
  const start = dayNumber(rental.start_date?.slice(0, 10)) - first
  const end =
    (dayNumber(rental.end_date?.slice(0, 10)) || dayNumber(rental.start_date?.slice(0, 10))) - first + 1
  const now = dayNumber(today) - first + 0.5
  const bar = (from: number, to: number): CSSProperties => ({
    left: share(from),
    right: `calc(100% - ${share(to)})`,
  })
  const isShown = end > start && end > 0 && start < length
  return (
    <span className="subrental-time" aria-hidden="true" style={{ '--now': share(now) } as CSSProperties}>
      {isShown && <i className={classNames('bar', lookOf(rental))} style={bar(start, end)} />}
      {isOverdue(rental) && end < now && <i className="bar is-late" style={bar(end, now)} />}
    </span>
  )
}
