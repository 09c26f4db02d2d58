import { dayNumber } from '@common/wallTime'
import { fireEvent, render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, it, vi } from 'vitest'
import { replaceAppState } from '@/core/state'
import { createEmptyState } from '@/data/createEmptyState'
import { useTimesheet } from '../useTimesheet'
import { DayList } from './DayList'

const sheet = { id: 's', name: 'Kaltes Ufer', agreementId: 'tv-ffs-2025', rate: { amount: 480 } }
const worked = { id: 'e', timesheetProjectId: 's', date: '2026-12-30', callTime: '08:00', wrapTime: '18:00' }
const handIn = vi.fn()

function MonthOf({ date, startDate }: { date: string; startDate?: string }) {
  const day = dayNumber(date)
  const timesheet = useTimesheet(sheet, day)
  return (
    <DayList
      {...{ timesheet, day, today: day, isPhone: false, hasPanel: false, isLocked: false }}
      sheet={{ ...sheet, startDate }}
      clipboard={{ copyWeek: () => {}, pasteInto: () => {}, hasWeek: false }}
      holidays={new Set() as never}
      onHandIn={handIn}
      onDay={() => {}}
    />
  )
}

it('hands in a week from a month in which it has no hours', async () => {
  replaceAppState({ ...createEmptyState(), timesheetProjects: [sheet], timeEntries: [worked as never] })
  render(<MonthOf date="2027-01-02" />, { wrapper: MemoryRouter })
  fireEvent.click(screen.getByLabelText('More for week 53'))
  fireEvent.click(await screen.findByText('Hand in week 53'))
  expect(handIn).toHaveBeenCalledWith(dayNumber('2026-12-28'))
})

it('marks a day that is over and lacks its wrap: it pays nothing', () => {
  const timeEntries = ['2027-01-01', '2027-01-02'].map((date) => ({
    ...worked,
    id: date,
    date,
    wrapTime: '',
  }))
  replaceAppState({ ...createEmptyState(), timesheetProjects: [sheet], timeEntries: timeEntries as never })
  render(<MonthOf date="2027-01-02" />, { wrapper: MemoryRouter })
  expect(screen.getByLabelText('Needs a look').closest('button')).toHaveAttribute('data-day', '2027-01-01')
})

it.each([
  ['2027-01-02', '1 – 3 Jan'],
  ['2026-12-31', '28 – 31 Dec'],
])('names the days whose pay a week has in the month of %s', (date, days) => {
  replaceAppState({ ...createEmptyState(), timesheetProjects: [sheet] })
  render(<MonthOf date={date} />, { wrapper: MemoryRouter })
  expect(screen.getByText('Week 53').closest('header')).toHaveTextContent(days)
})

it('lets somebody note the journey on the evening before the first day', () => {
  replaceAppState({ ...createEmptyState(), timesheetProjects: [sheet] })
  render(<MonthOf date="2026-12-31" startDate="2026-12-30" />, { wrapper: MemoryRouter })
  const dayBefore = () => document.querySelector('[data-day="2026-12-29"]')
  expect(dayBefore()).toBeNull()
  fireEvent.click(screen.getByText('Earlier days'))
  expect(dayBefore()).not.toBeNull()
})
