import { ChevronRight, TriangleAlert } from 'lucide-react'
import type { DoubleBooking } from '@/data/calendar'
import { useTranslation } from '@/i18n'
import type { Project } from '@/types'
import { useProjectNames } from './BookingWarnings'
import '../agenda/AgendaView.css'

interface DayWarningsProps {
  day: number
  bookings: readonly DoubleBooking[]
  projects: readonly Project[]
  onOpen: (day: number) => void
}

/** In the list, what begins to be booked twice on a day. */
export function DayWarnings({ day, bookings, projects, onOpen }: DayWarningsProps) {
  const { t } = useTranslation()
  const namesOf = useProjectNames(projects)
  return bookings
    .filter(({ days }) => days[0] === day)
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
