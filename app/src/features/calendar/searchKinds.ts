import { Calendar } from 'lucide-react'
import { fieldMatcher, searchKind } from '@/core/search'
import { type CalendarEvent, calendarEvents } from '@/data/records/calendarEvents'
import { formatDateSpan } from '@/shared/utils/dates'

const matchEvent = fieldMatcher(({ title, location, notes }: CalendarEvent) => [
  { key: 'name', value: title, weight: 2 },
  { key: 'location', value: location, weight: 1.2 },
  { key: 'notes', value: notes, weight: 0.8 },
])

export const searchKinds = [
  searchKind<CalendarEvent>({
    id: 'event',
    title: (t) => t('navigation.pages.calendar', 'Calendar'),
    icon: Calendar,
    order: 65,
    page: '/calendar',
    records: calendarEvents,
    entriesOf: (event) => (event.deleted ? [] : [event]),
    match: matchEvent,
    toResult: ({ id, title, start, end, location }) => ({
      id,
      name: title,
      to: `/calendar?event=${encodeURIComponent(id)}`,
      place: formatDateSpan(start, end),
      location,
      date: start,
    }),
  }),
]
