/*
 * Tests the schedule fields as a person uses them: typing days, adding a period, moving its start,
 * and reading the hints. Where a change has to come back into the fields, `Page` holds the
 * schedule; where only the display matters, the fields get a fixed one. One test also merges what
 * separate renders have saved, to prove that first days typed on different devices survive
 * together.
 */
import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { useState } from 'react'
import { expect, test, vi } from 'vitest'
import { merge } from '@/data/changes'
import { translate } from '@/i18n'
import { differenceOf } from '@/shared/utils/difference'
import type { SchedulePeriod, ShootSchedule } from '@/types'
import { ShootScheduleFields } from './ShootScheduleFields'

/**
 * Plays the parent that the fields need: it feeds each change back as the new schedule, and passes
 * it on to `onSaved` for tests that look at the data.
 */
function Page({ start, onSaved }: { start?: ShootSchedule; onSaved?: (schedule: ShootSchedule) => void }) {
  const [schedule, setSchedule] = useState(start)
  const handleChange = (next: ShootSchedule) => {
    setSchedule(next)
    onSaved?.(next)
  }
  return <ShootScheduleFields t={translate} schedule={schedule} onChange={handleChange} />
}

test('only a period that was just added takes the focus', async () => {
  render(<Page />)
  // The empty rows offered at the start must not take the focus.
  expect(document.body).toHaveFocus()
  await userEvent.click(screen.getByRole('button', { name: 'Add period: Prep period' }))
  // New periods are appended, so the last field is the one just added.
  expect(screen.getAllByLabelText('Prep period: Start').at(-1)).toHaveFocus()
})

test('the first days that people type on several devices are joined, and the field keeps the focus', async () => {
  // Each call renders anew and so stands for a device of its own, with its own id for the first
  // row.
  const typeOn = async (list: string, day: string) => {
    const handleSaved = vi.fn<(schedule: ShootSchedule) => void>()
    const { unmount } = render(<Page onSaved={handleSaved} />)
    const field = screen.getByLabelText(`${list}: Start`)
    await userEvent.type(field, `${day}{Enter}`)
    // The first day gives the row an id. That id has to equal the key the row already had, or
    // React would build a new row and the focus would be lost.
    expect(field).toHaveFocus()
    unmount()
    return { schedule: handleSaved.mock.lastCall?.[0] }
  }
  const devices = [
    await typeOn('Shooting period', '6.1.2027'),
    await typeOn('Shooting period', '8.1.2027'),
    await typeOn('Prep period', '4.1.2027'),
  ]
  // The first device's schedule is the base; the others join as differences from an empty project.
  // Equal ids would make the two shooting days one.
  const { schedule } = devices.reduce((joined, one) => merge(joined, differenceOf({}, one)))
  // Sorted, because the order after merging is not what is tested.
  const daysOf = (periods: SchedulePeriod[] = []) => periods.map(({ start }) => start).sort()
  expect(daysOf(schedule?.prepPeriods)).toEqual(['2027-01-04'])
  expect(daysOf(schedule?.shootingPeriods)).toEqual(['2027-01-06', '2027-01-08'])
})

test('says why the days of a period are not counted', async () => {
  const check = (start: string, end: string) => {
    const shootingPeriods = [{ id: 'a', start, end }]
    const schedule = { prepPeriods: [], shootingPeriods, returnDays: [] }
    const { unmount } = render(<ShootScheduleFields t={translate} schedule={schedule} onChange={() => {}} />)
    // Null means that the end field has no error, as the attribute is then missing.
    const said = screen.getByLabelText('Shooting period: End').getAttribute('aria-invalid')
    unmount()
    return said
  }
  // Eight days later is fine; an end before the start is not, nor is one 36 years later, which is
  // over the limit of a year.
  expect(check('2026-12-20', '2026-12-28')).toBeNull()
  expect(check('2026-12-20', '2026-12-02')).toBe('true')
  expect(check('2026-12-20', '2062-12-28')).toBe('true')
})

test('a shoot that begins on another day keeps its length with one press', async () => {
  // Both ends count: 6 - 4 + 1 = 3 days.
  const shootingPeriods = [{ id: 'a', start: '2027-01-04', end: '2027-01-06' }]
  render(<Page start={{ prepPeriods: [], shootingPeriods, returnDays: [] }} />)
  const [first, last] = ['Start', 'End'].map((name) => screen.getByLabelText(`Shooting period: ${name}`))
  const begin = async (day: string) => {
    await userEvent.clear(first as HTMLElement)
    await userEvent.type(first as HTMLElement, `${day}{Enter}`)
  }
  // The start now meets the end, which stays where it was. The period is down to one day, but the
  // 3 days from before are remembered.
  await begin('6.1.2027')
  expect(last).toHaveValue('Wed 6.1.2027')
  // A second move must still offer the first length, not the one day left in between: 11 + 3 - 1 =
  // 13.
  await begin('11.1.2027')
  await userEvent.click(screen.getByRole('button', { name: 'Keep 3 days' }))
  expect(last).toHaveValue('Wed 13.1.2027')
  // The button vanishes once the length is 3 again, so the focus has to have moved to the end
  // field.
  expect(last).toHaveFocus()
  expect(screen.queryByRole('button', { name: 'Keep 3 days' })).toBeNull()
})

test('says so where the only day of a period is left out', () => {
  const period = { id: 'a', start: '2027-02-20', end: '2027-02-20' }
  const schedule = { prepPeriods: [], shootingPeriods: [period], returnDays: [] }
  // The count is handed in, so the hint is tested without any calendar or free-day setting.
  const show = (days: number) => (
    <ShootScheduleFields
      t={translate}
      schedule={schedule}
      onChange={() => {}}
      countShootingDays={() => days}
    />
  )
  const { rerender } = render(show(1))
  expect(screen.queryByText(/^No shooting day/)).toBeNull()
  rerender(show(0))
  expect(screen.getByText(/^No shooting day/)).toBeTruthy()
})
