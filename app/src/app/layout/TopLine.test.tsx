import { render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { afterEach, expect, it, vi } from 'vitest'
import { createProject } from '@/core/projects'
import { TopLine } from './TopLine'

afterEach(() => void vi.useRealTimers())

it('counts the shooting day of the open project through its night', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2027, 0, 5, 1) })
  const shootingPeriods = [{ id: 'a', start: '2027-01-04', end: '' }]
  const { id } = createProject({
    name: 'Nachtdreh',
    shootSchedule: { prepPeriods: [], shootingPeriods, returnDays: [] },
  })
  render(<TopLine />, {
    wrapper: ({ children }) => <MemoryRouter initialEntries={[`/project/${id}`]}>{children}</MemoryRouter>,
  })
  expect(await screen.findByText(/Day 1 of 1/)).toBeInTheDocument()
})
