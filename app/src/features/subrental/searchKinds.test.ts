/*
 * Checks that a deleted sub-rental and the history of deleted gear drop out of the search. Both
 * are found first, so the empty result at the end comes from the deletions and not from a query
 * that never matched.
 */
import { expect, it } from 'vitest'
import { addRecord, updateRecord } from '@/core/records'
import { searchRecords } from '@/core/search'
import { ownedGear } from '@/data/records/ownedGear'
import { rentalTransactions } from '@/data/records/rentalTransactions'
import { timelineEvents } from '@/data/records/timelineEvents'
import { translate as t } from '@/i18n'
import { searchKinds } from './searchKinds'

const surroundings = { t, devices: [], deviceById: () => undefined }
const kindsWith = async (query: string) => {
  const searched = { kinds: searchKinds, locale: 'en' as const, surroundings }
  const { hits } = await searchRecords(query, searched, new AbortController().signal)
  // Sorted, so that the ranking of the hits doesn't matter to the test.
  return hits.map(({ kind }) => kind.id).sort()
}

it('finds no sub-rental that was deleted, and no history of gear that was', async () => {
  addRecord(ownedGear, { id: 'crane', label: 'Crane' })
  addRecord(timelineEvents, { id: 'repair', owned_gear_id: 'crane', event_type: 'maintenance' })
  // The item has a name but no gear id, so it is found without a lookup of owned gear.
  addRecord(rentalTransactions, { id: 'lent', renter_name: 'Nord', items: [{ id: '1', name: 'Crane' }] })
  expect(await kindsWith('crane')).toEqual(['subrental', 'timeline'])
  // The event itself isn't touched: it disappears because its gear is marked as deleted.
  updateRecord(ownedGear, 'crane', { deleted_at: '2027-02-03T10:00:00Z' })
  updateRecord(rentalTransactions, 'lent', { deleted: true })
  expect(await kindsWith('crane')).toEqual([])
})
