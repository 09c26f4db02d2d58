import { ChevronRight, TriangleAlert } from 'lucide-react'
import type { DoubleBooking } from '@/data/calendar'
import { useTranslation } from '@/i18n'
import type { Project } from '@/types'
import { useProjectNames } from './BookingWarnings'
import '../agenda/AgendaView.css'

interface DayWarningsProps {
  day: number
  today: number
  bookings: readonly DoubleBooking[]
  projects: readonly Project[]
  onOpen: (day: number) => void
}

/** In the list, what is booked twice from this day on; what has begun already stands at today. */
export function DayWarnings({ day, today, bookings, projects, onOpen }: DayWarningsProps) {
  const { t } = useTranslation()
  const namesOf = useProjectNames(projects)
  return bookings
    .filter(({ days }) => days.find((shared) => shared >= today) === day)
    .map((booking) => (
      <button key={booking.key} type="button" className="cal-item is-clash" onClick={() => onOpen(day)}>
        <TriangleAlert size={20} />
        <span className="grow">
          <b className="clip">{t('calendar.twice.one', '{name} is booked twice', { name: booking.name })}</b>
          <span className="clip">{namesOf(booking)}</span>
        </span>
        <ChevronRight size={20} />
      </button>
    ))
}
