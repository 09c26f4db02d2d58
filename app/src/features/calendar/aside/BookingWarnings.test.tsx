import { dayNumber } from '@common/wallTime'
import { fireEvent, render, screen } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import type { DoubleBooking } from '@/data/calendar'
import { BookingWarnings } from './BookingWarnings'

it.each([
  ['in one piece', [4, 5, 6], 'Mon 4 January – Wed 6 January'],
  ['with free days between', [4, 5, 7, 8, 11], '4 – 5 Jan, 7 – 8 Jan, 11 Jan'],
  ['since before today', [1, 2, 3, 4], 'Sun 3 January – Mon 4 January'],
])('names the days ahead on which somebody is booked twice, %s', (_, days, expected) => {
  const today = dayNumber('2027-01-03')
  const booking = { key: 'k', name: 'Ines', projectIds: [], days: days.map((day) => today - 3 + day) }
  const onDay = vi.fn()
  const bookings = [booking as unknown as DoubleBooking]
  render(
    <BookingWarnings
      {...{ bookings, dismissedCount: 0, projects: [], today, onDay }}
      dismissals={{ dismissConflict: vi.fn() } as never}
    />,
  )
  const warning = screen.getByRole('button', { name: /^Ines/ })
  expect(warning).toHaveTextContent(`Ines, ${expected}:`)
  fireEvent.click(warning)
  expect(onDay).toHaveBeenCalledWith(today - 3 + Math.max(3, days[0] ?? 0))
})
