import { TriangleAlert } from 'lucide-react'
import { useRecords } from '@/core/records'
import { type DoubleBooking, entryOfSubRental } from '@/data/calendar'
import { rentalTransactions } from '@/data/records/rentalTransactions'
import { useTranslation } from '@/i18n'
import { Button } from '@/shared/components'
import { useDayFormats } from '@/shared/hooks/ui/useDayFormats'
import { oncePerPress } from '@/shared/hooks/ui/useSteadyPress'
import { runsOf } from '@/shared/utils/dayRuns'
import type { Project } from '@/types'
import type { useDoubleBookings } from './useDoubleBookings'
import './BookingWarnings.css'

type BookingWarningsProps = Pick<
  ReturnType<typeof useDoubleBookings>,
  'bookings' | 'dismissals' | 'dismissedCount'
> & {
  projects: readonly Project[]
  today: number
  onDay: (day: number) => void
}

const shownAtOnce = 5

/** "Kaltes Ufer and Grünspan" */
export function useProjectNames(projects: readonly Project[]) {
  const { t, locale } = useTranslation()
  const rentals = useRecords(rentalTransactions)
  const list = new Intl.ListFormat(locale, { type: 'conjunction' })
  return ({ projectIds }: DoubleBooking) => {
    const isMeant = ({ id }: { id: string }) => projectIds.includes(id)
    return list.format([
      ...projects.filter(isMeant).map(({ name }) => name || t('project.untitled', 'Untitled project')),
      ...rentals.filter(isMeant).map((rental) => entryOfSubRental(rental)?.name ?? ''),
    ])
  }
}

/** Who and what is booked twice, in words. */
export function BookingWarnings({
  bookings,
  dismissals,
  dismissedCount,
  projects,
  today,
  onDay,
}: BookingWarningsProps) {
  const { t, tPlural } = useTranslation()
  const formats = useDayFormats()
  const namesOf = useProjectNames(projects)
  if (!bookings.length && !dismissedCount) return null
  const daysAhead = ({ days }: DoubleBooking) => days.filter((day) => day >= today)
  const textOf = (booking: DoubleBooking) => {
    const runs = runsOf(daysAhead(booking))
    // Between them somebody is free: over weekends, or on a day off.
    if (runs.length > 1) return formats.shortRuns(daysAhead(booking))
    const [[first, last] = [today, today]] = runs
    return first === last ? formats.full(first) : `${formats.full(first)} – ${formats.full(last)}`
  }
  return (
    <section className={bookings.length ? 'ui-card cal-warnings' : 'cal-warnings'}>
      {bookings.length > 0 && (
        <>
          <h2>
            <TriangleAlert size={16} />
            {t('calendar.twice.title', 'Booked twice')}
          </h2>
          <ul>
            {bookings.slice(0, shownAtOnce).map((booking) => (
              <li key={booking.key}>
                <button type="button" onClick={() => onDay(daysAhead(booking)[0] ?? today)}>
                  <b>{booking.name || t('calendar.untitled', 'Untitled')}</b>, {textOf(booking)}:{' '}
                  {namesOf(booking)}.
                </button>
                <Button
                  variant="quiet"
                  size="sm"
                  onClick={oncePerPress(() =>
                    dismissals.dismissConflict(booking.key, { days: booking.days.length }),
                  )}
                >
                  {t('ui.dismiss', 'Dismiss')}
                </Button>
              </li>
            ))}
          </ul>
          {bookings.length > shownAtOnce && (
            <p className="muted">
              {tPlural('calendar.twice.more', bookings.length - shownAtOnce, {
                one: 'and {count} more',
                other: 'and {count} more',
              })}
            </p>
          )}
        </>
      )}
      {dismissedCount > 0 && (
        <Button variant="quiet" size="sm" onClick={dismissals.clearAll}>
          {t('calendar.twice.showDismissed', 'Show dismissed warnings ({count})', { count: dismissedCount })}
        </Button>
      )}
    </section>
  )
}
