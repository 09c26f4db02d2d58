import { expect, it, vi } from 'vitest'
import { callOffGear } from './callOffGear'
import { gearRequestService } from './gearRequestService'

vi.mock('@/data/auth', async (load) => ({ ...(await load<object>()), getCurrentUid: () => 'dora' }))

it('calls off what its person has asked for a project, and nothing else', async () => {
  const asked = { requester_user_id: 'dora', project_id: 'turm', version: 1, cancellation_asked_by: null }
  vi.spyOn(gearRequestService, 'listGearRequests').mockResolvedValue([
    { ...asked, id: 'open', status: 'requested' },
    { ...asked, id: 'agreed', status: 'confirmed' },
    { ...asked, id: 'wanted-by-owner', status: 'confirmed', cancellation_asked_by: 'anna' },
    { ...asked, id: 'asked-before', status: 'confirmed', cancellation_asked_by: 'dora' },
    { ...asked, id: 'with-her', status: 'active' },
    { ...asked, id: 'other-project', status: 'confirmed', project_id: 'ufer' },
    { ...asked, id: 'lent-by-her', status: 'confirmed', requester_user_id: 'ben' },
  ] as never)
  const done: unknown[] = []
  vi.spyOn(gearRequestService, 'cancelGearRequest').mockImplementation(async (id, _version, message) => {
    done.push([id, message])
    return { data: null, error: null }
  })
  vi.spyOn(gearRequestService, 'resolveGearRequestCancellation').mockImplementation(async (id) => {
    done.push([id])
    return { data: null, error: null }
  })
  await callOffGear({ projectId: 'turm', message: 'Gone' })
  expect(done).toEqual([['open', 'Gone'], ['agreed', 'Gone'], ['wanted-by-owner']])
})
