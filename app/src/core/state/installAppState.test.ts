import { expect, it, vi } from 'vitest'
import { createStorageService } from '@/data/storageService'
import { syncEngine } from '@/data/sync'
import { connectStorage, getAppState, installAppState } from '.'

it('saves an imported state and hands all that it changes to sync, preferences and own devices too', async () => {
  const service = createStorageService()
  await connectStorage(service)
  const enqueue = vi.spyOn(syncEngine, 'enqueueChange')
  const state = getAppState()
  const device = { id: 'd', name: 'Slider', category: 'grip' }
  const library = { ...state.deviceLibrary, items: [device] }
  installAppState({
    ...state,
    preferences: { currency: 'CHF' },
    deviceLibrary: library,
    contacts: [{ id: 'ida', name: 'Ida' }],
    unknownList: [{ id: 'a list that no kind describes' }],
  })
  expect(enqueue).toHaveBeenCalledWith('deviceLibrary', 'main', false)
  expect(enqueue).toHaveBeenCalledWith('userPreferences', 'global', false)
  expect(enqueue).toHaveBeenCalledWith('contacts', 'ida', false)
  expect(enqueue).toHaveBeenCalledTimes(3)
  enqueue.mockClear()
  installAppState({ ...getAppState(), contacts: [] })
  expect(enqueue.mock.calls).toEqual([['contacts', 'ida', true]])

  await service.dispose()
  const next = createStorageService()
  expect((await next.loadState()).state).toMatchObject({
    contacts: [],
    deviceLibrary: { items: [device] },
    preferences: { currency: 'CHF' },
    unknownList: [{ id: 'a list that no kind describes' }],
  })
  await next.dispose()
})
