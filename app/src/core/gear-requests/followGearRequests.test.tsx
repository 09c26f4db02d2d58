import { expect, it, vi } from 'vitest'
import { createEmptyState } from '@/data/createEmptyState'
import { type GearRequest, rentalIdOf } from '@/data/gear-requests'
import { gearRequestService } from '@/data/gear-requests/services/gearRequestService'
import { rentalTransactions } from '@/data/records/rentalTransactions'
import { addRecord, loadRecords, updateRecord } from '../records'
import { replaceAppState } from '../state'
import { followGearRequests } from './followGearRequests'

it('tells the requester also of what changes while they are being told of something else', async () => {
  replaceAppState(createEmptyState())
  await loadRecords(rentalTransactions)
  const request = {
    id: 'lens',
    version: 1,
    status: 'confirmed',
    acknowledged_at: '2026-03-01T08:00:00Z',
    owner_user_id: 'me',
    requester_user_id: 'jon',
    shoot_start: '2026-03-02',
    shoot_end: '2026-03-03',
    prep_days: 0,
    return_days: 0,
  } as GearRequest
  const id = rentalIdOf(request)
  const moveEnd = (end_date: string) => updateRecord(rentalTransactions, id, { end_date })
  const told: (string | null)[] = []
  vi.spyOn(gearRequestService, 'listGearRequests').mockImplementation(async () => [{ ...request }])
  vi.spyOn(gearRequestService, 'subscribeToRequests').mockResolvedValue({ unsubscribe: () => {} } as never)
  vi.spyOn(gearRequestService, 'changeAgreedGear').mockImplementation(async (_id, _version, { days }) => {
    if (!told.length) moveEnd('2026-03-05')
    told.push(days.shoot_end)
    Object.assign(request, days)
    return { data: {}, error: null } as never
  })
  const start_date = '2026-03-02'
  addRecord(rentalTransactions, { id, gear_request_id: 'lens', status: 'accepted', start_date } as never)
  const stop = await followGearRequests('me')
  moveEnd('2026-03-04')
  await vi.waitFor(() => expect(told).toEqual(['2026-03-04', '2026-03-05']))
  stop()
})
