import { act, renderHook } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import { addRecord } from '@/core/records'
import { getAppState } from '@/core/state'
import { deviceTable } from '@/data/devices'
import { mergePayloads } from '@/data/mergePayloads'
import { userRentalHouses } from '@/data/records/userRentalHouses'
import {
  putCustomDevices,
  removeCustomDevices,
  toggleFavoriteDevice,
  useDeviceCatalog,
  useDeviceLibrary,
} from '.'
import { catalogStore } from './catalogStore'

it('shows own devices in one catalogue with the stock devices, and without them while offline', async () => {
  await import('./catalogParts') // No fake clock waits for a file.
  vi.useFakeTimers()
  vi.spyOn(console, 'error').mockReturnValue()
  const answers = [
    new Response(null, { status: 503 }),
    Response.json({ cameras: { 'Cam One': { id: 'cam-1', name: 'Cam One', brand: 'Maker' } } }),
  ]
  const fetchFile = vi.fn(async () => answers.shift())
  vi.stubGlobal('fetch', fetchFile)
  const { result } = renderHook(() => ({ ...useDeviceCatalog(true), library: useDeviceLibrary() }))
  const cameras = () => Object.keys(deviceTable(result.current.deviceCatalog, 'cameras'))
  expect(result.current).toMatchObject({ deviceCatalog: null, stockDeviceLibrary: [], catalogLoading: true })

  act(() => {
    putCustomDevices([{ id: 'own', name: 'Own Cam', category: 'cameras' }])
    toggleFavoriteDevice('own')
  })
  await act(() => vi.advanceTimersByTimeAsync(1000))
  expect([result.current.catalogLoading, cameras()]).toEqual([false, ['Own Cam']])
  expect(result.current.library).toMatchObject({ items: [{ isCustom: true }], favoriteIds: ['own'] })

  window.dispatchEvent(new Event('online'))
  await act(() => vi.waitFor(() => expect(catalogStore.getState().loaded?.catalog).toHaveProperty('cameras')))
  expect(cameras()).toEqual(['Cam One', 'Own Cam'])
  expect(result.current.stockDeviceLibrary).toMatchObject([{ id: 'cam-1', isStock: true }])
  // Where no backend is configured nothing but the static file is asked for.
  expect(new Set(fetchFile.mock.calls.flat())).toEqual(new Set(['/data/device-catalog.json']))

  act(() => removeCustomDevices(['own', 'cam-1']))
  expect(cameras()).toEqual(['Cam One'])
})

it('keeps what was edited since a backup when that is imported', () => {
  const device = { id: 'own', name: 'Own Cam', category: 'cameras' }
  const house = { id: 'house', name: 'Kranich' }
  const backup = { ...getAppState(), userRentalHouses: [house] }
  backup.deviceLibrary = { ...backup.deviceLibrary, items: [device] }
  putCustomDevices([{ ...device, name: 'Own Cam 2' }])
  addRecord(userRentalHouses, { ...house, name: 'Kranich Verleih' })
  const merged = mergePayloads(getAppState(), backup)
  expect(merged.deviceLibrary.items.map(({ name }) => name)).toEqual(['Own Cam 2'])
  expect(merged.userRentalHouses).toMatchObject([{ name: 'Kranich Verleih' }])
})
