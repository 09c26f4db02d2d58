/*
 * Checks which value copyOfDevice gives a copy, against a small catalogue from a stubbed fetch
 * that has to be in place before loadDeviceCatalog runs.
 */
import { expect, it, onTestFinished, vi } from 'vitest'
import { loadDeviceCatalog } from '@/data/devices'
import type { LibraryItem } from '@/types'
import { copyOfDevice } from './ownDevices'

it('copies what a device really costs, and no estimate: that would pass for a known value', async () => {
  const catalog = { cameras: { Body: { id: 'body', name: 'Body', brand: 'Halde', stockValue: 38_000 } } }
  vi.stubGlobal('fetch', async () => Response.json(catalog))
  onTestFinished(() => void vi.unstubAllGlobals())
  await loadDeviceCatalog()
  const costOfCopy = (device: Partial<LibraryItem>) =>
    copyOfDevice({ name: 'Body', ...device } as LibraryItem, (_, text) => text).stockValue
  // The values are equal; isEstimatedValue gets only id and value, so the id decides, not isStock.
  expect(costOfCopy({ id: 'body', isStock: true, stockValue: 38_000 })).toBeNull()
  expect(costOfCopy({ id: 'own', stockValue: 38_000 })).toBe(38_000)
})
