import { expect, it, vi } from 'vitest'
import { addRecord, getRecords, removeRecord } from '@/core/records'
import { rentalHouseMergeMap } from '@/data/records/rentalHouseMergeMap'
import { userRentalHouses } from '@/data/records/userRentalHouses'
import type { CatalogueCopies } from '@/data/rental-houses/catalogue'
import { setPreferences } from '../state'
import { addRentalHouse, deleteRentalHouse } from '.'
import { publishCatalogues } from './publishCatalogues'

/** What the server has, by the id of the house. */
const rows = new Map<string, { contentHash: string; writes: number; currency?: string }>()

vi.mock('@/data/backendClient', () => ({
  loadBackendClient: vi.fn(),
  needBackendClient: vi.fn(async () => ({})),
}))
vi.mock('@/core/devices/catalogParts', () => ({
  loadDeviceCatalog: async () => ({ cameras: {} }),
  withStockOverrides: (catalog: object) => catalog,
  toLibraryItems: () => [],
}))
vi.mock('@/data/rental-houses/services/catalogues', () => ({
  fetchOwnCatalogues: async () =>
    [...rows].map(([houseId, { contentHash }]) => ({
      houseId,
      contentHash,
      publicEnabled: true,
      sharedUserIds: [],
    })),
  removeCatalogue: async (_: object, houseId: string) => void rows.delete(houseId),
  moveCatalogue: async (_: object, from: string, to: string) => {
    rows.set(to, rows.get(from) ?? { contentHash: '', writes: 0 })
    rows.delete(from)
  },
  sendCatalogue: async (
    _: object,
    { houseId, contentHash }: { houseId: string; contentHash: string },
    { crew: { currency } }: CatalogueCopies,
  ) => {
    rows.set(houseId, { contentHash, writes: (rows.get(houseId)?.writes ?? 0) + 1, currency })
    return {}
  },
}))

it('sends a catalogue only when it differs, takes that of a deleted house away, and moves that of a merged one', async () => {
  const [kept, deleted, successor] = ['Kranich', 'Mole', 'Pier'].map((name) => addRentalHouse({ name }))
  for (const house of [kept, deleted, { id: 'merged' }])
    rows.set(house?.id ?? '', { contentHash: '', writes: 0 })
  await publishCatalogues('u')
  await publishCatalogues('u')
  expect(rows.get(kept?.id ?? '')).toMatchObject({ writes: 1 })
  expect(rows.has('merged')).toBe(false) // a house that nobody knows any more

  // Whoever supplies its rows from now on has nothing to do with its page.
  deleteRentalHouse(deleted?.id ?? '', successor)
  rows.set('joined', { contentHash: '', writes: 0 })
  const other = addRentalHouse({ name: 'Joined' })
  const merge = { id: 'joined', from_house_id: 'joined', to_house_id: other.id, reason: 'equal' }
  addRecord(rentalHouseMergeMap, merge)
  await publishCatalogues('u')
  expect([...rows.keys()].sort()).toEqual([kept?.id, other.id].sort())
  for (const { id } of getRecords(userRentalHouses)) removeRecord(userRentalHouses, id)
})

it('names the money of the prices, which a business abroad has in that of its papers', async () => {
  setPreferences({ financials: { currency: 'CHF' } })
  const { id } = addRentalHouse({ name: 'Säntis' })
  rows.set(id, { contentHash: '', writes: 0 })
  await publishCatalogues('u')
  expect(rows.get(id)?.currency).toBe('CHF')
})
