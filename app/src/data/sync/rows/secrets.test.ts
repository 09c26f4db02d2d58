import { IDBFactory } from 'fake-indexeddb'
import { beforeEach, expect, it, vi } from 'vitest'
import type { Changes } from '@/data/changes'
import { STORAGE_VERSION } from '@/data/schema'
import { InMemorySyncServer } from '../testing/InMemorySyncServer'
import { SharedVault } from '../testing/SharedVault'
import { SimulatedDevice } from '../testing/SimulatedDevice'

beforeEach(() => {
  vi.stubGlobal('BroadcastChannel', undefined)
  vi.stubGlobal('indexedDB', new IDBFactory())
})

it('takes bank and tax details out of what the server can read, and shows the rest without the password', async () => {
  const server = new InMemorySyncServer()
  const account = new SharedVault()
  const open = async (name: string, brought?: Changes) => {
    let page: ReturnType<SharedVault['open']> | undefined
    const openVault = () => {
      page = account.open(() => {})
      return page.vault
    }
    const device = new SimulatedDevice(name, { server, now: Date.now, beforeStep: () => false, openVault })
    await device.start(brought)
    await device.synchronize()
    return { device, page, preferences: () => device.memory.state.preferences }
  }
  const details = { financials: { iban: 'DE02' }, cameraColors: { A: 'red' } }
  const phone = await open('phone', [{ key: 'preferences', id: 'global', after: details }])
  const row = server.rows.get('userPreferences::global')
  // As an older version has left it: the next device with this one writes it anew.
  if (row) Object.assign(row, { data: details, schema_version: STORAGE_VERSION })
  const laptop = await open('laptop')
  expect(laptop.preferences()).toMatchObject(details)
  const sealed = () => server.rows.get('userPreferences::global')
  expect(sealed()?.data).toMatchObject({ cameraColors: { A: 'red' } })
  expect(sealed()?.data).not.toHaveProperty('financials')
  // Older versions leave it alone.
  expect(sealed()?.schema_version).toBeGreaterThan(STORAGE_VERSION)

  await phone.device.synchronize()
  phone.page?.setPassword()
  await phone.device.synchronize()
  const before = server.lastRev
  const tablet = await open('tablet')
  expect(tablet.preferences()).toMatchObject({ cameraColors: { A: 'red' } })
  expect(tablet.preferences()).not.toHaveProperty('financials')
  expect(server.lastRev).toBe(before)
  tablet.page?.unlock()
  await tablet.device.synchronize()
  expect(tablet.preferences()).toMatchObject(details)
})
