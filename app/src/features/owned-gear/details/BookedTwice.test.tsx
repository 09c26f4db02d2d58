import { render, screen } from '@testing-library/react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { getAppState, replaceAppState } from '@/core/state'
import type { ListedGear } from '@/shared/hooks/device/useListedGear'
import { BookedTwice } from './BookedTwice'

beforeEach(() => void vi.useFakeTimers({ now: new Date(2026, 2, 15, 12) }))
afterEach(() => void vi.useRealTimers())

it('names the days ahead on which an item is wanted twice, and by whom', () => {
  const project = (name: string, start: string, end: string, pickup = end) => ({
    id: name,
    name,
    temporaryGear: [],
    shootSchedule: {
      prepPeriods: [],
      shootingPeriods: [
        { start, end },
        { start: pickup, end: pickup },
      ],
      returnDays: [],
    },
    categories: [{ id: 'c', name: '', items: [{ id: 'r', name: '', quantity: 1, _ownedGearId: 'drone' }] }],
  })
  replaceAppState({
    ...getAppState(),
    projects: [
      project('Kaltes Ufer', '2026-03-20', '2026-03-24', '2026-03-30'),
      project('Grünspan', '2026-03-23', '2026-03-30'),
      project('Last week', '2026-03-01', '2026-03-02'),
      project('Last week too', '2026-03-02', '2026-03-03'),
    ],
    rentalTransactions: [],
  })
  const { rerender } = render(<BookedTwice item={{ id: 'drone' } as ListedGear} />)
  expect(screen.getAllByRole('listitem').map(({ textContent }) => textContent)).toEqual([
    expect.stringMatching(/^23\s?–\s?24 Mar, 30 MarGrünspan and Kaltes Ufer$/),
  ])
  rerender(<BookedTwice item={{ id: 'drone', quantity: 2 } as ListedGear} />)
  expect(screen.queryByText('Booked twice')).toBeNull()
})
