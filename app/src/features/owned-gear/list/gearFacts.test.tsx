/*
 * Checks which sub-rental `useReadGearFacts` names as the one to take gear back, depending on its
 * status, dates, return notes and linked project. Each case puts one rental of three lenses into
 * the app state, runs the hook and compares the places found for `lens`.
 */
import { renderHook } from '@testing-library/react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { getAppState, replaceAppState } from '@/core/state'
import type { RentalTransaction } from '@/data/records/rentalTransactions'
import { useReadGearFacts } from './gearFacts'

// Months count from 0, so this is noon on 15 March 2026, in the middle of the default rental and
// of the shoot.
beforeEach(() => void vi.useFakeTimers({ now: new Date(2026, 2, 15, 12) }))
afterEach(() => void vi.useRealTimers())

const rental = (fields: Partial<RentalTransaction>): RentalTransaction => ({
  id: 'r',
  status: 'active',
  start_date: '2026-03-14',
  end_date: '2026-03-16',
  items: [{ id: 'line', gear_id: 'lens', name: 'Lens', quantity: 3 }],
  ...fields,
})
const shoot = {
  id: 'shoot',
  name: 'Kaltes Ufer',
  temporaryGear: [],
  shootSchedule: {
    prepPeriods: [],
    shootingPeriods: [{ start: '2026-03-14', end: '2026-03-16' }],
    returnDays: [],
  },
  categories: [{ id: 'c', name: '', items: [{ id: 'i', name: '', quantity: 3, _ownedGearId: 'lens' }] }],
}
/**
 * Refers to the line of the rental by its id, not to the gear. Of 3 units 2 are back, which leaves
 * 1.
 */
const someBack = {
  id: 'n',
  finalizedAt: '2026-03-15T08:00:00Z',
  itemSelection: [{ itemId: 'line', quantity: 2 }],
}

// Each place is expected as its id, units and `rentalId`. A rental that is only agreed has its
// place but no `rentalId`, as there is nothing to take back yet.
it.each([
  ['is out', {}, [['r', 3, 'r']]],
  ['is late', { start_date: '2026-03-01', end_date: '2026-03-02' }, [['r', 3, 'r']]],
  ['is back in part', { returnNotes: [someBack] }, [['r', 1, 'r']]],
  ['is only agreed', { status: 'accepted' }, [['r', 3, undefined]]],
  ['was cancelled', { status: 'cancelled' }, []],
  ['went to an own project', { linked_project_id: 'shoot' }, [['shoot', 3, 'r']]],
] as const)('knows which sub-rental takes gear back that %s', (_, fields, places) => {
  // The project plans the same three lenses, so it is there only for the case that links to it.
  replaceAppState({
    ...getAppState(),
    projects: 'linked_project_id' in fields ? [shoot] : [],
    rentalTransactions: [rental(fields as Partial<RentalTransaction>)],
  })
  const { result } = renderHook(useReadGearFacts)
  const found = result.current.places.get('lens') ?? []
  expect(found.map(({ id, units, rentalId }) => [id, units, rentalId])).toEqual(places)
})
