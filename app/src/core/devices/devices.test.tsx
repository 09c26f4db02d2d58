import { act, renderHook, waitFor } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import { findDevice } from '@/data/devices'
import {
  putCustomDevices,
  removeCustomDevices,
  toggleFavoriteDevice,
  useDeviceData,
  useDeviceLibrary,
} from '.'

it('loads the catalogue after the first screen and shows own devices in it at once', async () => {
  const fetchFile = vi.fn(async () =>
    Response.json({ cameras: { 'Cam One': { id: 'cam-1', name: 'Cam One', brand: 'Maker' } } }),
  )
  vi.stubGlobal('fetch', fetchFile)
  const { result } = renderHook(() => ({ ...useDeviceData(), library: useDeviceLibrary() }))
  expect(result.current).toMatchObject({ deviceCatalog: null, stockDeviceLibrary: [], catalogLoading: true })
  await waitFor(() => expect(result.current.catalogLoading).toBe(false))
  // Nothing but the static file is asked for where no backend is configured.
  expect(fetchFile.mock.calls).toEqual([['/data/device-catalog.json']])
  expect(result.current.stockDeviceLibrary).toMatchObject([{ id: 'cam-1', isStock: true }])

  act(() => {
    putCustomDevices([{ id: 'own', name: 'Own Cam', category: 'cameras' }])
    toggleFavoriteDevice('own')
  })
  expect(findDevice(result.current.deviceCatalog, 'cameras', 'Own Cam')).toMatchObject({ isCustom: true })
  expect(result.current.library.favoriteIds).toEqual(['own'])
  act(() => removeCustomDevices(['own', 'cam-1']))
  expect(findDevice(result.current.deviceCatalog, 'cameras', 'Own Cam')).toBeUndefined()
})
