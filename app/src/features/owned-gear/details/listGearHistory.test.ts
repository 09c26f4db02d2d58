/*
 * Feeds listGearHistory one item with records that belong in its history and near misses that
 * don't, then compares ids, kinds and last days. Each id says why its record is there, so a
 * failure shows which rule broke.
 */
import { dayNumber } from '@common/wallTime'
import { expect, it } from 'vitest'
import type { RentalTransaction } from '@/data/records/rentalTransactions'
import type { Project } from '@/types'
import { listGearHistory } from './listGearHistory'

/**
 * The row points at the lens through _ownedGearId, and the days come from a shooting period. The
 * spread of more comes last, so a test can mark the project as archived or deleted.
 */
const shoot = (id: string, start: string, end: string, more: Partial<Project> = {}): Project => ({
  id,
  name: id,
  temporaryGear: [],
  categories: [{ id: 'c', name: '', items: [{ id: 'row', name: '', quantity: 2, _ownedGearId: 'lens' }] }],
  shootSchedule: { prepPeriods: [], shootingPeriods: [{ start, end }], returnDays: [] },
  ...more,
})
const rental = (id: string, status: RentalTransaction['status'], gear_id = 'lens'): RentalTransaction => ({
  id,
  status,
  start_date: '2025-06-01',
  end_date: '2025-06-03',
  items: [{ id: 'l', gear_id, quantity: 1 }],
})
const event = (id: string, event_type: string, start_date: string, more = {}) => ({
  id,
  owned_gear_id: 'lens',
  event_type,
  start_date,
  ...more,
})

it('lists all shoots, rentals and repairs of an item once, the latest first', () => {
  // Both entries share this base and differ in completion: the finished one is listed on its
  // completed_at day, and the one still planned is left out.
  const done = { type: 'cleaning', due_date: null, notes: '', completed: true, created_at: '' } as const
  // Archived projects stay in the history, while deleted ones, quoted rentals and anything that
  // concerns item b are left out. Two events point at the rental called out: the rental_out event
  // would tell the same thing twice and is dropped, but the repair is news of its own and stays.
  const history = listGearHistory(
    {
      id: 'lens',
      maintenance_schedule: [
        { ...done, id: 'cleaned', completed_at: '2025-07-01' },
        { ...done, id: 'planned', completed: false, completed_at: null },
      ],
    },
    {
      projects: [
        shoot('archived', '2024-02-01', '2024-02-09', { archived: true }),
        shoot('next', '2027-01-01', '2027-01-02'),
        shoot('in the trash', '2025-01-01', '2025-01-02', { deletedAt: '2025-01-01' }),
      ],
      rentalTransactions: [rental('out', 'completed'), rental('asked', 'quoted'), rental('b', 'active', 'b')],
      timelineEvents: [
        event('repaired', 'repair', '2024-02-12', { transaction_id: 'out' }),
        event('went out', 'rental_out', '2025-06-01', { transaction_id: 'out' }),
        event('of another', 'repair', '2025-01-01', { owned_gear_id: 'b' }),
      ],
      damageReports: [
        { id: 'fell', project_id: 'p', incident_date: '2025-06-20T12:00:00.000Z', affected_items: ['lens'] },
        { id: 'other', project_id: 'p', incident_date: '2025-06-20T12:00:00.000Z', affected_items: ['b'] },
      ],
      ownedGear: [{ id: 'lens' }],
    },
  )
  // toEqual compares the order too, so this also checks that the latest comes first. For the shoot
  // called next, last is the end of its period, 2 January, not its start.
  expect(history.map(({ id, kind, last }) => [id, kind, last])).toEqual([
    ['next', 'project', dayNumber('2027-01-02')],
    ['cleaned', 'maintenance', dayNumber('2025-07-01')],
    ['fell', 'report', dayNumber('2025-06-20')],
    ['out', 'rental', dayNumber('2025-06-03')],
    ['repaired', 'event', dayNumber('2024-02-12')],
    ['archived', 'project', dayNumber('2024-02-09')],
  ])
})
