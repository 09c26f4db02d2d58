import { beforeEach, expect, it, vi } from 'vitest'
import { addRecord, getRecord } from '@/core/records'
import { type GearEntry, gearEntries } from '@/data/calendar'
import { timelineEvents } from '@/data/records/timelineEvents'
import { placeOfEntry } from './placeOfEntry'
import { canMove, moveEntry } from './saveEvent'

beforeEach(() => void vi.stubGlobal('location', { pathname: '/calendar' }))

it('moves a repair with its last day, and leads to the item', () => {
  addRecord(timelineEvents, {
    id: 'r',
    owned_gear_id: 'dolly',
    event_type: 'repair',
    start_date: '2026-03-30',
    end_date: '2026-04-01T10:00:00.000Z',
  })
  const event = getRecord(timelineEvents, 'r')
  const records = { ownedGear: [], timelineEvents: event ? [event] : [], rentalTransactions: [] }
  const [entry] = gearEntries(records) as [GearEntry]
  expect([canMove(entry), canMove({ ...entry, type: 'purchase' })]).toEqual([true, false])
  moveEntry(entry, 2)
  expect(getRecord(timelineEvents, 'r')).toMatchObject({
    start_date: '2026-04-01',
    end_date: '2026-04-03T10:00:00.000Z',
  })
  expect(placeOfEntry(entry)).toBe('/owned-gear?focus=gear:dolly')
})
