import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, it, vi } from 'vitest'
import { createProject } from '@/core/projects'
import { loadRecords } from '@/core/records'
import { customerQuotes, type Quote } from '@/data/records/customerQuotes'
import { MovedDaysNotice } from './MovedDaysNotice'

it('names days that are over, as on the copy for the next job', () => {
  const onDay = (leistungsdatumStart: string) => (
    <MovedDaysNotice quote={{ id: 'q', leistungsdatumStart }} onChange={vi.fn()} />
  )
  const { container, rerender } = render(onDay('2999-01-14'))
  expect(container.textContent).toBe('')
  rerender(onDay('2020-12-03'))
  expect(container.textContent).toMatch(/are over: .*3\.12\.2020/)
})

it('offers the days of a shoot that has moved since, and says nothing of one that has not', async () => {
  await loadRecords(customerQuotes)
  const { id: projectId } = createProject({
    name: 'Sturm',
    shootSchedule: {
      prepPeriods: [],
      shootingPeriods: [{ id: 's', start: '2027-01-14', end: '2027-01-16' }],
      returnDays: [],
    },
  })
  const onChange = vi.fn()
  const from = (leistungsdatumStart: string, leistungsdatumEnd: string): Quote => ({
    id: 'q',
    projectId,
    sourceRefs: [{ kind: 'project', id: projectId }],
    leistungsdatumStart,
    leistungsdatumEnd,
  })
  const { rerender } = render(
    <MovedDaysNotice quote={from('2027-01-14', '2027-01-16')} onChange={onChange} />,
  )
  expect(screen.queryByRole('button')).toBeNull()
  rerender(<MovedDaysNotice quote={from('2027-01-13', '2027-01-15')} onChange={onChange} />)
  await userEvent.click(screen.getByRole('button', { name: 'Take them' }))
  expect(onChange).toHaveBeenCalledWith({
    leistungsdatumStart: '2027-01-14',
    leistungsdatumEnd: '2027-01-16',
  })
})
