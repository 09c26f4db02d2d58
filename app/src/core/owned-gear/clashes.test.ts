/*
 * Checks which own gear a shoot lacks, with a fixed clock and one project that plans two of the
 * item 'cam'. Each row gives the gear records, the last day of the shoot and the expected planned
 * and left units.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { getAppState, replaceAppState } from '@/core/state'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import { readGearShortages } from './clashes'

// Months count from 0, so this is the evening of 2 January 2027: a shoot until 8 January still
// runs, one until 1 January is over.
beforeEach(() => void vi.useFakeTimers({ now: new Date(2027, 0, 2, 20) }))
afterEach(() => void vi.useRealTimers())

const pair = { id: 'cam', quantity: 2 }
/**
 * One unit is in the item itself and one is kept apart under 'gone', so together they cover the
 * two planned unless 'gone' is lost.
 */
const one = { id: 'cam', quantity: 1, units_apart: [{ id: 'gone', since: 'report', count: 1 }] }

it.each<[string, readonly OwnedGearItem[], string, [planned: number, left: number] | undefined]>([
  ['is all there', [pair], '2027-01-08', undefined],
  ['was stolen', [{ ...pair, status: 'lost' }], '2027-01-08', [2, 0]],
  ['was sold', [{ ...pair, deleted_at: '2027-01-02' }], '2027-01-08', [2, 0]],
  ['was stolen after the last day', [{ ...pair, status: 'lost' }], '2027-01-01', undefined],
  ['lacks a unit that was stolen', [one, { id: 'gone', status: 'lost' }], '2027-01-08', [2, 1]],
  ['has its broken unit back', [one, { id: 'gone' }], '2027-01-08', undefined],
  ['was never enough', [{ id: 'cam', quantity: 1 }], '2027-01-08', undefined],
])('says what a shoot lacks whose own gear %s', (_, ownedGear, end, expected) => {
  const items = [{ id: 'i', name: '', quantity: 2, _ownedGearId: 'cam' }]
  const shootSchedule = { prepPeriods: [], shootingPeriods: [{ start: '2026-12-31', end }], returnDays: [] }
  const project = { id: 'p', name: '', temporaryGear: [], categories: [{ id: 'c', name: '', items }] }
  replaceAppState({ ...getAppState(), projects: [{ ...project, shootSchedule }], ownedGear: [...ownedGear] })
  const found = readGearShortages('p').get('cam')
  expect(found && [found.planned, found.left]).toEqual(expected)
})
