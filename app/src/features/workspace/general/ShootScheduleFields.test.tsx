import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { useState } from 'react'
import { expect, test, vi } from 'vitest'
import { translate } from '@/i18n'
import type { ShootSchedule } from '@/types'
import { ShootScheduleFields } from './ShootScheduleFields'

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
  expect(document.body).toHaveFocus()
  await userEvent.click(screen.getByRole('button', { name: 'Add period: Prep period' }))
  expect(screen.getAllByLabelText('Prep period: Start').at(-1)).toHaveFocus()
})

test('the first day that somebody types can be joined with those of other devices, and keeps the focus', async () => {
  const handleSaved = vi.fn()
  render(<Page onSaved={handleSaved} />)
  const field = screen.getByLabelText('Shooting period: Start')
  await userEvent.type(field, '6.1.2027{Enter}')
  expect(handleSaved).toHaveBeenLastCalledWith(
    expect.objectContaining({ shootingPeriods: [{ id: expect.any(String), start: '2027-01-06', end: '' }] }),
  )
  expect(field).toHaveFocus()
})

test('says why the days of a period are not counted', async () => {
  const check = (start: string, end: string) => {
    const shootingPeriods = [{ id: 'a', start, end }]
    const schedule = { prepPeriods: [], shootingPeriods, returnDays: [] }
    const { unmount } = render(<ShootScheduleFields t={translate} schedule={schedule} onChange={() => {}} />)
    const said = screen.getByLabelText('Shooting period: End').getAttribute('aria-invalid')
    unmount()
    return said
  }
  expect(check('2026-12-20', '2026-12-28')).toBeNull()
  expect(check('2026-12-20', '2026-12-02')).toBe('true')
  expect(check('2026-12-20', '2062-12-28')).toBe('true')
})

test('a shoot that begins on another day keeps its length with one press', async () => {
  const shootingPeriods = [{ id: 'a', start: '2027-01-04', end: '2027-01-06' }]
  render(<Page start={{ prepPeriods: [], shootingPeriods, returnDays: [] }} />)
  const [first, last] = ['Start', 'End'].map((name) => screen.getByLabelText(`Shooting period: ${name}`))
  const begin = async (day: string) => {
    await userEvent.clear(first as HTMLElement)
    await userEvent.type(first as HTMLElement, `${day}{Enter}`)
  }
  await begin('6.1.2027')
  expect(last).toHaveValue('Wed 6.1.2027')
  await begin('11.1.2027')
  await userEvent.click(screen.getByRole('button', { name: 'Keep 3 days' }))
  expect(last).toHaveValue('Wed 13.1.2027')
  expect(last).toHaveFocus()
  expect(screen.queryByRole('button', { name: 'Keep 3 days' })).toBeNull()
})
