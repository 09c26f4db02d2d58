import { render, screen } from '@testing-library/react'
import { MemoryRouter, Route, Routes } from 'react-router'
import { expect, it, vi } from 'vitest'
import { fetchSharedPage, type SharedPage } from '@/data/collab/publicLink'
import ShareRoute from './ShareRoute'

vi.mock('@/core/collab/askCollab', () => ({ askCollab: (ask: (client: object) => unknown) => ask({}) }))
vi.mock('@/data/collab/publicLink', () => ({ fetchSharedPage: vi.fn() }))

it('names no day that was dropped from the calendar', async () => {
  const days = [{ id: 'a', start: '2027-03-26', end: '2027-03-27' }]
  const page: SharedPage = {
    name: 'Fog',
    shootSchedule: { prepPeriods: [], shootingPeriods: days, returnDays: [] },
    locations: [],
    crew: [],
    scenes: [],
    shots: [1, 2, 3].map((shoot_day) => ({ project_id: 'p', shoot_day })),
  }
  vi.mocked(fetchSharedPage).mockResolvedValue(page)
  render(
    <MemoryRouter initialEntries={['/share/p/token']}>
      <Routes>
        <Route path="/share/:projectId/:token" element={<ShareRoute />} />
      </Routes>
    </MemoryRouter>,
  )
  expect(await screen.findAllByText(/^Day \d/)).toHaveLength(2)
})
