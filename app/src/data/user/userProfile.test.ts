import { expect, it, vi } from 'vitest'
import type { BackendClient } from '@/data/backendClient'
import { readProfileRow, writeProfileRow } from './userProfile'
import { createUserProfileService } from './userProfileService'

it('reads profiles of every age, and never writes what is not the person’s to write', () => {
  expect(readProfileRow({ id: 'u', role: 'Gaffer', is_quotes_enabled: 'true' })).toMatchObject({
    roles: ['Gaffer'],
    defaultRole: 'Gaffer',
    calendarRegion: 'de-by',
    email: null,
    isQuotesEnabled: false,
  })
  expect(readProfileRow({ id: 'u', role: 'Gaffer', roles: [] })?.roles).toEqual([])
  expect(
    writeProfileRow('u', { zipCode: '24103', city: '', email: 'x@example.org', isQuotesEnabled: true }),
  ).toEqual({ id: 'u', postal_code: '24103', city: '' })
})

it('looks others up only with enough to go by', async () => {
  const rpc = vi.fn(async (_name: string, _values: object) => ({ data: [] as object[], error: null }))
  const service = createUserProfileService(async () => ({ rpc }) as unknown as BackendClient)
  expect(await service.searchPublicProfiles('a')).toEqual([])
  expect(await service.getPublicProfilesByIds([])).toEqual({})
  expect(rpc).not.toHaveBeenCalled()
  await service.searchPublicProfiles(' a')
  expect(rpc).toHaveBeenLastCalledWith('search_public_profiles', { query_text: 'a' })
  rpc.mockResolvedValueOnce({ data: [{ id: 'u', display_name: 'Ada' }], error: null })
  expect(await service.searchUserByEmail(' ada@example.org ')).toMatchObject({ id: 'u', displayName: 'Ada' })
  expect(rpc).toHaveBeenLastCalledWith('get_public_profile_by_email', { email_input: 'ada@example.org' })
})
