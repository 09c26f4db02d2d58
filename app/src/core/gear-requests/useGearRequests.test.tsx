import { renderHook, waitFor } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import { createEmptyState } from '@/data/createEmptyState'
import type { GearRequest } from '@/data/gear-requests'
import { gearRequestService } from '@/data/gear-requests/services/gearRequestService'
import { replaceAppState } from '../state'
import { useRequestStates } from '.'

vi.mock('@/data/auth', async (load) => ({
  ...(await load<object>()),
  getCurrentUid: () => 'me',
  useCurrentUid: () => 'me',
}))

it('knows that gear is agreed for the shoot which also comes for a day after it', async () => {
  const lent = { id: 'a', type: 'shared_connected_crew', _sharedFromUserId: 'mira', ownedGearItemId: 'drone' }
  const items = [{ id: 'd', name: 'Drone', quantity: 1, providerAssignments: [lent] }]
  const project = {
    id: 'p',
    name: 'Kaltes Ufer',
    categories: [{ id: 'c', name: 'Camera', items }],
    temporaryGear: [{ id: 't', name: 'Air', startDate: '2026-03-09', endDate: '2026-03-09', items }],
    shootSchedule: {
      prepPeriods: [],
      shootingPeriods: [{ id: 's', start: '2026-03-02', end: '2026-03-04' }],
      returnDays: [],
    },
  }
  replaceAppState({ ...createEmptyState(), projects: [project] })
  const request = {
    id: 'r',
    requester_user_id: 'me',
    owner_user_id: 'mira',
    project_id: 'p',
    status: 'confirmed',
    shoot_start: '2026-03-02',
    shoot_end: '2026-03-04',
    gear_request_items: [{ id: 'i', owned_gear_id: 'drone', quantity: 1, item_status: 'accepted' }],
  } as GearRequest
  vi.spyOn(gearRequestService, 'listGearRequests').mockResolvedValue([request])
  const { result } = renderHook(() => useRequestStates('p'))
  await waitFor(() => expect(result.current?.get('mira:drone')).toMatchObject({ agreed: 1 }))
})
