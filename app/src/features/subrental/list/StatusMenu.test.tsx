import { fireEvent, render, screen } from '@testing-library/react'
import { beforeEach, expect, it, vi } from 'vitest'
import type { GearRequest } from '@/data/gear-requests'
import { gearRequestService } from '@/data/gear-requests/services/gearRequestService'
import { moveSubrental } from '../moveSubrental'
import { StatusMenu } from './StatusMenu'

const request: Partial<GearRequest> = { id: 'asked', version: 2, status: 'confirmed' }
vi.mock('../moveSubrental', () => ({ moveSubrental: vi.fn() }))
vi.mock('@/core/gear-requests', async (load) => ({
  ...(await load<object>()),
  useGearRequests: () => ({ incoming: [request], uid: 'anna', isKnown: true, refetch: async () => {} }),
}))

beforeEach(() => vi.mocked(moveSubrental).mockClear())

async function choose(name: string, end_date: string) {
  render(<StatusMenu rental={{ id: 'r', gear_request_id: 'asked', status: 'accepted', end_date }} />)
  fireEvent.click(screen.getByRole('button', { name: 'Status: Accepted' }))
  fireEvent.click(await screen.findByRole('menuitemcheckbox', { name }))
}

it.each(['Draft', 'Quoted', 'Archived', 'Canceled'])(
  'asks whoever counts on the gear before “%s” frees it for others',
  async (name) => {
    await choose(name, '9999-03-04')
    await screen.findByRole('dialog', { name: 'Cancel request' })
    expect(moveSubrental).not.toHaveBeenCalled()
  },
)

it.each([
  ['Archived', '2026-03-04'],
  ['Returned', '9999-03-04'],
])('asks nobody about “%s” of gear due back on %s', async (name, end) => {
  await choose(name, end)
  await vi.waitFor(() => expect(moveSubrental).toHaveBeenCalledOnce())
})

it('agrees with whoever has asked to cancel, and doesn’t ask them in turn', async () => {
  const resolve = vi.spyOn(gearRequestService, 'resolveGearRequestCancellation')
  resolve.mockResolvedValue({ data: null, error: null })
  request.cancellation_asked_by = 'dora'
  await choose('Canceled', '9999-03-04')
  await vi.waitFor(() => expect(resolve).toHaveBeenCalledExactlyOnceWith('asked', 2, true))
  expect(moveSubrental).not.toHaveBeenCalled()
})
